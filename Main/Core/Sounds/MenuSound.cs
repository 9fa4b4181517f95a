using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Core;

/// A short sound of the interface or of a battle, with its clip at hand.
public class MenuSound : BaseSound
{
    /// Plays in progress of each clip, whichever sound they come from.
    static readonly Dictionary<int, int> globalUsed = [];

    public AudioClip? clip;
    public double lastTime;
    float currentTimeUsed;
    int currentUsedSound;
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

public static class MenuSoundRefExtension
{
    /// A sound of the content, ready to play. None until its clip is there.
    public static MenuSound? GetMenuSound(this MenuSoundRef reference)
    {
        if (reference.Clip is not { } clip)
            return null;
        var sound = new MenuSound { clip = clip };
        reference.CopyTo(sound);
        return sound;
    }
}
