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

    public bool playOnEnable = true;

    /// If off, the particles stop while the game is paused.
    public bool unscaledTime = true;

    protected override void OnEnable()
    {
        if (playOnEnable)
            Particles.Play();
    }

    protected override void OnDisable() => Particles.Clear();

    protected override void OnAfterAnimation() => Particles.Advance(unscaledTime ? Clock.UnscaledStep : Clock.Step, owner.World);

    public override void Draw(DrawList list, float alpha) => Particles.Draw(list, owner.World, color.WithAlpha(color.A * alpha));
}
