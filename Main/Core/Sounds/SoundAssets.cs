using System.Text.Json;
using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// How sounds and pieces of music are read from the content.
public static class SoundAssets
{
    public static void Register()
    {
        Assets.Register(s => AudioClip.Read(s.Key, s.Bytes()));
        Assets.Register(s =>
        {
            using var json = JsonDocument.Parse(s.Bytes());
            return new MusicConfig
            {
                name = s.Key,
                tracks = [.. json.RootElement.GetProperty("tracks").EnumerateArray().Select(t => s.Need<AudioClip>(t.GetString()!))],
                snapshotConfigName = json.RootElement.String("mix", "")!,
            };
        });
    }

    /// The sounds that all buttons share, in the order of `GenericButtonSfxEnum`. They are there when the start screen is.
    static readonly string[] buttons = ["button-action-1", "button-open", "button-close", "button-select-1", "button-open-quiet", "button-open-soft", "button-fight", "button-collect", "popup-open"];

    public static void LoadButtons(SoundManager sounds)
    {
        sounds.genericButtonAudioClips = [.. buttons.Select(_ => new MenuSound { pitchRandomizer = new(0.97f, 1.03f) }), new()];
        foreach (var (i, name) in buttons.Index())
        {
            if (!Assets.IsKnown("sounds/" + name)) continue;
            var loading = Assets.Load<AudioClip>("sounds/" + name);
            loading.Completed += () => sounds.genericButtonAudioClips[i].clip = loading.Result;
        }
    }
}
