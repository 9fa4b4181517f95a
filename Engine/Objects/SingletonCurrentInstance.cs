namespace Tarnwick.Engine;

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
