/*
 * Shows one emitter among the world's sprites, playing it on enable and clearing it on disable.
 */
namespace Tarnwick.Engine;

/// Particles in the world, sorted with sprites and figures by their object.
public sealed class ParticleRenderer : Renderer, IParticleView
{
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
    /// Scaled time makes the particles follow the game's speed, and they stand still at a step of
    /// 0.
    /// </summary>
    protected override void OnAfterAnimation() => Particles.Advance(Clock.Step, owner.World);

    public override void Draw(DrawList list) => Particles.Draw(list, owner.World, Color.White);
}
