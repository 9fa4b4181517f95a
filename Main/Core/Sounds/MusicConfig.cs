using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// A piece of music: tracks that play together, and the mix in which they are heard.
public sealed class MusicConfig
{
    public string name = "";
    public AudioClip[] tracks = [];

    /// Empty for the ordinary mix.
    public string snapshotConfigName = "";

    /// Given back when another piece takes over.
    public bool shouldReleaseOnSwitch;

    public bool HasSameTracks(MusicConfig other) => tracks.Select(t => t.Name).SequenceEqual(other.tracks.Select(t => t.Name));
}

public sealed class MusicConfigAssetReference(string? key) : AssetReference(key);
