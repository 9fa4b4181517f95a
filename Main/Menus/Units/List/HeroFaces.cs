using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Units;

/// Loads the heroes' faces in the background while the home screen is shown, so that the hero list opens quickly.
/// The large cards take too much memory for that and are loaded when the list opens.
public sealed class HeroFaces : Component
{
    protected override void OnStart() => Delay(Fetch, 1);

    /// Each of these loads a whole atlas.
    static void Fetch()
    {
        foreach (var name in (ReadOnlySpan<string>)["shard/wren", "card-foot", "stats/Power"])
            Pieces.Get(name, static _ => { });
    }
}
