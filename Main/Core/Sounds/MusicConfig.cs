using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// A piece of music: tracks that play together, and the mixer snapshot for them.
public sealed class MusicConfig
{
    public AudioClip[] tracks = [];

    /// Empty for the default snapshot.
    public string snapshotConfigName = "";

    /// Whether it is released when another piece starts.
    public bool shouldReleaseOnSwitch;

    public bool HasSameTracks(MusicConfig other) => tracks.Select(t => t.Name).SequenceEqual(other.tracks.Select(t => t.Name));
}

public sealed class MusicConfigAssetReference(string? key) : AssetReference(key);
