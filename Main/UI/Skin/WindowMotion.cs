using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// A window swings open.
public sealed class WindowMotion : Component
{
    protected override void OnStart() =>
        new Tween(this, 0.8f, 1, 0.26f, s => owner.localScale = new(s)) { ease = Ease.OutBack, unscaled = true };
}

/// Rays turn slowly behind what is celebrated.
public sealed class SlowTurn : Component
{
    protected override void OnFrame() => owner.localRotation += Clock.UnscaledStep * 9;
}
