namespace Tarnwick.Engine;

/// A manager that exists as long as the program, so that everybody can rely on it.
public abstract class Manager<T> : Singleton<T>
    where T : Manager<T>
{
    public static new T instance =>
        Singleton<T>.instance ?? throw new InvalidOperationException($"There is no {typeof(T).Name} in this scene");
}
