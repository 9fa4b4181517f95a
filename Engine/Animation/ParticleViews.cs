namespace Tarnwick.Engine;

/// A component that shows an emitter, in the world or on a canvas.
public interface IParticleView
{
    Particles Particles { get; }
}

/// Particles in the world, sorted with sprites and figures by their object.
public sealed class ParticleRenderer : Renderer, IParticleView
{
    public Particles Particles { get; } = new();

    public ParticleEffect? effect
    {
        get => Particles.effect;
        set => Particles.effect = value;
    }

    public Color color = Color.White;
    public Material? material;

    /// Starts whenever the object appears.
    public bool playOnEnable = true;

    protected override void OnEnable()
    {
        if (playOnEnable)
            Particles.Play();
    }

    protected override void OnDisable() => Particles.Clear();

    protected override void OnAfterAnimation() => Particles.Advance(Clock.Step, owner.World);

    public override void Draw(DrawList list) => Particles.Draw(list, owner.World, color, material);
}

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

    /// Off stands still with the game.
    public bool unscaledTime = true;

    protected override void OnEnable()
    {
        if (playOnEnable)
            Particles.Play();
    }

    protected override void OnDisable() => Particles.Clear();

    protected override void OnAfterAnimation() => Particles.Advance(unscaledTime ? Clock.UnscaledStep : Clock.Step, owner.World);

    public override void Draw(DrawList list, float alpha) => Particles.Draw(list, owner.World, color.WithAlpha(color.A * alpha), material);
}

/// An effect is often a tree of emitters that belong together.
public static class ParticleTrees
{
    /// Nothing new is born anywhere below; what lives goes on to its end.
    public static void StopParticles(this SceneObject top)
    {
        foreach (var view in top.GetAllBelow<IParticleView>(inactive: true))
            view.Particles.Stop();
    }

    public static bool HasLiveParticles(this SceneObject top)
    {
        foreach (var view in top.GetAllBelow<IParticleView>())
            if (view.Particles.IsAlive)
                return true;
        return false;
    }
}
