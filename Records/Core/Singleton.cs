using Tarnwick.Engine;

namespace Tarnwick.Records.Core;

/// A manager that exists once: the first copy stays, a later one destroys its own object. Managers lie in scenes, and loading a scene again makes copies.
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

/// A manager that exists once: the newest copy takes over and the older one goes with its object.
public abstract class SingletonCurrentInstance<T> : Component
    where T : SingletonCurrentInstance<T>
{
    static T? current;

    /// None once its scene has gone.
    public static T? instance => current.IsAlive() ? current : null;

    protected override void OnCreate()
    {
        instance?.owner.Destroy();
        current = (T)this;
    }
}

/// Keeps its object when scenes change.
public sealed class DontDestroy : Component
{
    protected override void OnCreate() => owner.KeepAcrossScenes();
}
