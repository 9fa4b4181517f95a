using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Core;

/// A short sound of the interface or of a battle, with its clip.
public class MenuSound : BaseSound
{
    /// The number of sounds that currently play each clip.
    static readonly Dictionary<int, int> globalUsed = [];

    public AudioClip? clip;
    public double lastTime;
    float currentTimeUsed;
    int currentUsedSound;
    AssetHandle<AudioClip>? loading;

    /// Several recordings of the same sound, including this one.
    public MenuSound[] recordings = [];

    /// One of the recordings at random.
    public MenuSound Any => recordings.Length > 0 ? recordings[Dice.Any.Below(recordings.Length)] : this;

    /// Loads the clip in the background.
    public void Load(string key)
    {
        loading = Assets.Load<AudioClip>(key);
        loading.Completed += () => clip = loading.Result;
    }

    /// Returns false if the clip is not loading. Otherwise the sound plays once the clip is loaded.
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
            var mode = soundConditionType switch
            {
                SoundConditionType.LOCAL => "local",
                SoundConditionType.GLOBAL => "global",
                _ => "both",
            };
            Log.Error($"The value of {clip.Name} is set in {mode} mode but the value is wrong");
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

    /// Adds the time since the last play. Whole periods are removed.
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
    /// Creates a playable sound; null until its clip is loaded.
    public static MenuSound? GetMenuSound(this MenuSoundRef reference)
    {
        if (reference.Clip is not { } clip)
            return null;
        var sound = new MenuSound { clip = clip };
        reference.CopyTo(sound);
        return sound;
    }
}
