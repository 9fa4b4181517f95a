using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Rays turn slowly behind what is celebrated.
public sealed class SlowTurn : Component
{
    protected override void OnFrame() => owner.localRotation += Clock.UnscaledStep * 9;
}
