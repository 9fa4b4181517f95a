using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Units;

/// Heroes are what players look at most: their faces are fetched while home is still being admired, and kept. So the list opens without a long wait.
/// Their large cards take more memory than the rest of home, and come behind the curtain.
public sealed class HeroFaces : Component
{
    protected override void OnStart() => Delay(Fetch, 1);

    /// One picture brings its whole atlas.
    static void Fetch()
    {
        foreach (var name in (ReadOnlySpan<string>)["shard/wren", "card-foot", "stats/Power"])
            Pieces.Get(name, static _ => { });
    }
}
