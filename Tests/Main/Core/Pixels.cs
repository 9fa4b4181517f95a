using Tarnwick.Engine;

namespace Tarnwick.Tests.Main.Core;

static class Pixels
{
    /// Reads every picture as a single pixel with its name.
    public static Sprite Read(AssetSource source) =>
        new()
        {
            name = source.Key,
            texture = new(source.Key, 1, 1, new byte[4]),
            source = default,
        };
}
