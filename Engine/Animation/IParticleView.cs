namespace Tarnwick.Engine;

/// A component that shows an emitter, in the world or on a canvas.
public interface IParticleView
{
    Particles Particles { get; }
}

/// Works on a whole tree of emitters, of which many effects consist.
public static class ParticleTrees
{
    public static bool HasLiveParticles(this SceneObject top)
    {
        foreach (var view in top.GetAllBelow<IParticleView>())
            if (view.Particles.IsAlive)
                return true;
        return false;
    }
}
