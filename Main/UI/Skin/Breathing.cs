using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// Scales up and down slowly, to attract attention.
public sealed class Breathing : Component
{
    const float period = 1.6f;
    const float strength = 0.04f;

    protected override void OnFrame() => owner.localScale = new(1 + strength * MathF.Sin((float)Clock.UnscaledNow * MathF.Tau / period));
}
