using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// The channels through which everything is heard, and the mixes between which the game moves.
public static class GameMixer
{
    const int tracks = 4;

    public static AudioMixer Create()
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
        return new(
            new AudioGroup("Master", music, sounds) { volumeParameter = "Volume" },
            [
                new("Default", Mix()),
                new("Fadeout", Mix(("Musics", -80))),
                new("Popup", Mix(("Track1", -6), ("Track2", -9), ("Track3", -9))),
                // The tracks are base, rhythm and melody.
                new("Calm", Mix(("Track2", -14), ("Track3", -6))),
            ]
        );
    }

    static Dictionary<string, float> Mix(params ReadOnlySpan<(string, float)> groups)
    {
        var mix = new Dictionary<string, float>();
        foreach (var (group, decibels) in groups)
            mix[group] = decibels;
        return mix;
    }
}
