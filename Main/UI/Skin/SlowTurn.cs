/*
 * Adds nine times the unscaled frame step to the rotation.
 */
using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Rotates slowly.
public sealed class SlowTurn : Component
{
    protected override void OnFrame() => owner.localRotation += Clock.UnscaledStep * 9;
}
