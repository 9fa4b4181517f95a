using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// The short sounds of battles by name. "swing" stands for any of its recordings. Each one is loaded once and kept.
public static class BattleSounds
{
    static readonly Dictionary<string, BattleAudio[]> known = [];

    /// To be called when the content changes.
    public static void Renew() => known.Clear();

    public static BattleAudio? Of(string name) => All(name) is { Length: > 0 } all ? all[Dice.Any.Below(all.Length)] : null;

    /// The first sound of a series, which continues with <see cref="BattleAudio.next"/>.
    public static BattleAudio? First(string name) => All(name).FirstOrDefault();

    static BattleAudio[] All(string name)
    {
        if (!known.TryGetValue(name, out var all) || all.Length == 0)
            known[name] = all = Load(name);
        return all;
    }

    static BattleAudio[] Load(string name)
    {
        var all = Array.ConvertAll(SoundAssets.Recordings(name), key =>
        {
            // Many sounds have a pitch that fits the music, so the variation is small.
            var sound = new BattleAudio { priority = SoundManager.AudioPriority.EFFECT, pitchRandomizer = new(0.99f, 1.01f) };
            sound.Load(key);
            return sound;
        });
        for (var i = 0; i < all.Length; i++)
            all[i].next = all[(i + 1) % all.Length];
        return all;
    }

    /// The delay is in game time. A missing sound is ignored.
    public static void Play(BattleAudio? sound, float delay = 0)
    {
        if (sound != null)
            SoundManager.instance.PlayBattleSound(sound, delay);
    }
}
