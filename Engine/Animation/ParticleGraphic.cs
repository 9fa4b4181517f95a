/*
 * Shows one emitter as a canvas graphic: enabling plays it, disabling clears it, and drawing
 * multiplies the inherited alpha into the tint.
 */
namespace Tarnwick.Engine;

/// Particles on a canvas, drawn in tree order.
public sealed class ParticleGraphic : Graphic, IParticleView
{
    public ParticleGraphic() => raycastTarget = false;

    public Particles Particles { get; } = new();

    public ParticleEffect? effect
    {
        get => Particles.effect;
        set => Particles.effect = value;
    }

    protected override void OnEnable()
    {
        Particles.Play();
    }

    protected override void OnDisable() => Particles.Clear();

    /// <summary>
    /// Unscaled time keeps it running while the game is paused.
    /// </summary>
    protected override void OnAfterAnimation() => Particles.Advance(Clock.UnscaledStep, owner.World);

    public override void Draw(DrawList list, float alpha) => Particles.Draw(list, owner.World, color.WithAlpha(color.A * alpha));
}
