namespace Tarnwick.Engine;

/// A manager that exists once: the first copy stays, a later one destroys its own object. Managers lie in scenes, and loading a scene again
/// makes copies.
public abstract class Singleton<T> : Component
    where T : Singleton<T>
{
    /// The live manager. It may be gone: ask <see cref="Alive.IsAlive(Component)"/>.
    public static T? instance;

    /// Overrides call this first and must do nothing outside of their own object: this copy may be about to go.
    protected override void OnCreate()
    {
        if (instance.IsAlive())
            owner.Destroy();
        else
            instance = (T)this;
    }
}
