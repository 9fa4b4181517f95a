using Tarnwick.Engine;

namespace Tarnwick.Records.Core;

/// What a sound may do: how its pitch and loudness vary, and how often it may be heard at once.
public abstract class BaseSound
{
    public enum SoundConditionType
    {
        NONE,
        LOCAL,
        GLOBAL,
        BOTH,
    }

    /// Plays in progress of each clip, whichever record they come from.
    protected static readonly Dictionary<int, int> globalUsed = [];

    public MinMaxRange pitchRandomizer = new(1f, 1f);
    public MinMaxRange volumeRandomizer = new(1f, 1f);
    public SoundConditionType soundConditionType = SoundConditionType.BOTH;
    public int maxLocalSound = 2;
    public int maxGlobalSound = 2;
    public float timeToResetSound = 1;
    protected internal float currentTimeUsed;
    protected internal int currentUsedSound;

    public float GetRandomPitch() => pitchRandomizer.GetRandomFloat();

    public float GetRandomVolume() => volumeRandomizer.GetRandomFloat();

    protected void CopyTo(BaseSound other)
    {
        other.pitchRandomizer = pitchRandomizer;
        other.volumeRandomizer = volumeRandomizer;
        other.soundConditionType = soundConditionType;
        other.maxLocalSound = maxLocalSound;
        other.maxGlobalSound = maxGlobalSound;
        other.timeToResetSound = timeToResetSound;
        other.currentTimeUsed = currentTimeUsed;
        other.currentUsedSound = currentUsedSound;
    }
}

/// A short sound of the interface or of a battle, with its clip at hand.
public class MenuSound : BaseSound
{
    public AudioClip? clip;
    public double lastTime;
    AssetHandle<AudioClip>? loading;

    /// The same sound, recorded more than once; this one is among them.
    public MenuSound[] recordings = [];

    /// The one to be heard this time.
    public MenuSound Any => recordings.Length > 0 ? recordings[Dice.Any.Below(recordings.Length)] : this;

    /// Its clip arrives between two frames.
    public void Load(string key)
    {
        loading = Assets.Load<AudioClip>(key);
        loading.Completed += () => clip = loading.Result;
    }

    /// True for a sound that is asked for before its clip is there: it plays as soon as it is.
    public bool TryWait(Action play)
    {
        if (loading is not { IsDone: false })
            return false;
        loading.Completed += play;
        return true;
    }

    int ClipKey => clip!.GetHashCode();

    public bool CanPlay()
    {
        if (clip == null)
            return false;
        if (soundConditionType == SoundConditionType.NONE)
            return true;
        UpdateSound((float)(Clock.Now - lastTime));
        lastTime = Clock.Now;
        if (!globalUsed.TryGetValue(ClipKey, out var everywhere))
            return true;
        var (local, global) = (soundConditionType != SoundConditionType.GLOBAL, soundConditionType != SoundConditionType.LOCAL);
        if (local && maxLocalSound <= 0 || global && maxGlobalSound <= 0)
        {
            Log.Error(
                $"The value of {clip.Name}{(local && global ? " is set in both mode but the value is wrong" : global ? " is set in global mode but the value is wrong" : " is set in local mode but the value is wrong")}"
            );
            return true;
        }
        return !(local && currentUsedSound >= maxLocalSound) && !(global && everywhere >= maxGlobalSound);
    }

    public void PlaySound()
    {
        currentUsedSound++;
        globalUsed[ClipKey] = globalUsed.GetValueOrDefault(ClipKey) + 1;
    }

    public void StopSound()
    {
        currentUsedSound--;
        globalUsed[ClipKey] = Math.Max(0, globalUsed.GetValueOrDefault(ClipKey) - 1);
        if (currentUsedSound <= 0)
            (currentTimeUsed, currentUsedSound) = (0, 0);
    }

    /// Counts the time since the last play in whole periods.
    public void UpdateSound(float elapsed)
    {
        currentTimeUsed += elapsed;
        if (timeToResetSound <= 0)
            Log.Error($"{clip?.Name} is set with a timeToUsedNew under 0");
        else
            currentTimeUsed %= timeToResetSound;
    }
}

/// A sound of the content, by reference: its clip comes when it is asked for.
public sealed class MenuSoundRef : BaseSound
{
    public AssetReference? clipref;
    public double lastTime;
    AssetHandle<AudioClip>? loading;

    public void Load()
    {
        if (clipref is { IsSet: true } && loading == null)
            loading = Assets.Load<AudioClip>(clipref);
    }

    public void Release()
    {
        loading?.Release();
        loading = null;
    }

    /// None until the clip is there.
    public MenuSound? GetMenuSound()
    {
        if (loading?.Result is not { } clip)
            return null;
        var sound = new MenuSound { clip = clip, lastTime = lastTime };
        CopyTo(sound);
        return sound;
    }
}
