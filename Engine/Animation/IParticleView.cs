namespace Tarnwick.Engine;

/// A component that shows an emitter, in the world or on a canvas.
public interface IParticleView
{
    Particles Particles { get; }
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
