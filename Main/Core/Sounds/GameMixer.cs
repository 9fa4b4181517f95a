using System.Text.Json;
using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// The channels through which everything is heard.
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

    /// What the start screen needs before the content is there.
    public static AudioMixer CreateForStart() =>
        Create(
            new("Default", new Dictionary<string, float>()),
            new("Fadeout", new Dictionary<string, float> { ["Musics"] = -80 }),
            new("Popup", new Dictionary<string, float> { ["Musics"] = -6 })
        );

    /// With the mixes of the content.
    public static AudioMixer Read(byte[] json) =>
        Create(
            JsonSerializer
                .Deserialize<Dictionary<string, Dictionary<string, float>>>(json)!
                .Select(mix => new AudioSnapshot(mix.Key, mix.Value))
        );
}
