using System.Text.Json;
using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// The channels of the audio mixer.
public static class GameMixer
{
    const int tracks = 4;

    static AudioMixer Create(params IEnumerable<AudioSnapshot> mixes)
    {
        var music = new AudioGroup(
            "Musics",
            new AudioGroup("MusicTracks", [.. Enumerable.Range(1, tracks).Select(i => new AudioGroup($"Track{i}"))])
        )
        {
            volumeParameter = "MusicVolume",
        };
        var sounds = new AudioGroup(
            "Sounds",
            new AudioGroup("Menus SFX"),
            new AudioGroup("Battles SFX") { pitchParameter = "BattleSfxPitch" },
            new AudioGroup("Jingles")
        )
        {
            volumeParameter = "SfxVolume",
        };
        return new(new AudioGroup("Master", music, sounds) { volumeParameter = "Volume" }, mixes);
    }

    /// The mixer for the start screen, before the content is loaded.
    public static AudioMixer CreateForStart() =>
        Create(
            new("Default", new Dictionary<string, float>()),
            new("Fadeout", new Dictionary<string, float> { ["Musics"] = -80 }),
            new("Popup", new Dictionary<string, float> { ["Musics"] = -6 })
        );

    /// The mixer with the content's snapshots.
    public static AudioMixer Read(byte[] json) =>
        Create(
            JsonSerializer
                .Deserialize<Dictionary<string, Dictionary<string, float>>>(json)!
                .Select(mix => new AudioSnapshot(mix.Key, mix.Value))
        );
}
