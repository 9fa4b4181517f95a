using System.Text.Json;
using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// The channels of the audio mixer.
public static class GameMixer
{
    const int tracks = 4;

    /// In decibels. The player's volumes begin in the middle, which lowers everything by 15.
    const float level = 9.5f;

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
        return new(new AudioGroup("Master", music, sounds) { volumeParameter = "Volume", level = level }, mixes);
    }

    /// The mixer for the start screen, before the content is loaded.
    public static AudioMixer CreateForStart() =>
        Create(
            new("Default", new Dictionary<string, float>()),
            new("Fadeout", new Dictionary<string, float> { ["Musics"] = -40 }),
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
