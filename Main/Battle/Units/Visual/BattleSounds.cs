using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.Battle;

/// The short sounds of battles by name: "swing" is any of its recordings. Each is loaded once and kept.
public static class BattleSounds
{
    static readonly Dictionary<string, BattleAudio[]> known = [];

    public static BattleAudio? Of(string name, SoundManager.AudioPriority priority = SoundManager.AudioPriority.EFFECT)
    {
        if (!known.TryGetValue(name, out var all) || all.Length == 0)
            known[name] = all = Load(name, priority);
        return all.Length > 0 ? all[Dice.Any.Below(all.Length)] : null;
    }

    static BattleAudio[] Load(string name, SoundManager.AudioPriority priority)
    {
        var keys = Assets.IsKnown("sounds/" + name)
            ? ["sounds/" + name]
            : Enumerable.Range(1, 4).Select(n => $"sounds/{name}-{n}").Where(Assets.IsKnown).ToArray();
        return Array.ConvertAll(keys, key =>
        {
            var sound = new BattleAudio { priority = priority, pitchRandomizer = new(0.95f, 1.05f) };
            var loading = Assets.Load<AudioClip>(key);
            loading.Completed += () => sound.clip = loading.Result;
            return sound;
        });
    }

    /// In game time. What is missing stays silent.
    public static void Play(BattleAudio? sound, float delay = 0)
    {
        if (sound?.clip != null)
            SoundManager.instance?.PlayBattleSound(sound, delay);
    }
}
