using System.Text.Json;
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Core;

/// Loads sounds and music from the content.
public static class SoundAssets
{
    public static void Register()
    {
        Assets.Register(s =>
        {
            using var ogg = s.Read();
            return AudioClip.Read(s.Key, ogg.Span);
        });
        Assets.Register(s => GameMixer.Read(s.Bytes()));
        Assets.Register(s =>
        {
            using var json = JsonDocument.Parse(s.Bytes());
            return new MusicConfig
            {
                tracks = [.. json.RootElement.GetProperty("tracks").EnumerateArray().Select(t => s.Need<AudioClip>(t.GetString()!))],
                snapshotConfigName = json.RootElement.String("mix", "")!,
            };
        });
    }

    /// The keys of all recordings: "frog-1" to "frog-3" for "frog".
    public static string[] Recordings(string name) =>
        Assets.IsKnown("sounds/" + name)
            ? ["sounds/" + name]
            : [.. Enumerable.Range(1, 4).Select(n => $"sounds/{name}-{n}").Where(Assets.IsKnown)];

    /// A sound by its name. Each play uses one of its recordings at random. With more variation its notes would not fit the music.
    public static MenuSound Sound(string name, float variation = 0.01f)
    {
        var all = Array.ConvertAll(Recordings(name), key =>
        {
            var sound = new MenuSound { pitchRandomizer = new(1 - variation, 1 + variation) };
            sound.Load(key);
            return sound;
        });
        if (all.Length == 0)
            return new();
        all[0].recordings = all;
        return all[0];
    }

    public static void Play(string name) => SoundManager.instance.PlayMenuSound(Sound(name));

    /// The sounds that all buttons share, in the order of `GenericButtonSfxEnum`. They are available from the start screen on.
    static readonly string[] buttons =
    [
        "button-action",
        "button-open",
        "button-close",
        "button-select",
        "button-open-quiet",
        "button-open-soft",
        "button-fight",
        "button-collect",
        "popup-open",
    ];

    public static void LoadButtons(SoundManager sounds)
    {
        sounds.genericButtonAudioClips = [.. buttons.Select(name => Sound(name)), new()];
        Control.Refusing = Refuse;
    }

    static long refusedIn = -1;

    /// Whether a press was refused in this frame. The message with the reason then has no sound of its own.
    public static bool IsRefusing => refusedIn == Clock.FrameCount;

    static void Refuse()
    {
        refusedIn = Clock.FrameCount;
        Play("refused");
    }
}
