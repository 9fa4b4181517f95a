namespace Tarnwick.Engine;

/// Callbacks that are called in the order in which they were added. An error in one of them is logged and does not stop the others.
public sealed class Listeners
{
    readonly List<Action> list = [];

    public void Add(Action listener) => list.Add(listener);

    public void Remove(Action listener) => list.Remove(listener);

    public void Clear() => list.Clear();

    public void Invoke()
    {
        if (list.Count == 0)
            return;
        foreach (var listener in list.ToArray())
            try
            {
                listener();
            }
            catch (Exception error)
            {
                Log.Error(listener.Target ?? listener.Method.Name, error);
            }
    }
}

/// The same with a value.
public sealed class Listeners<T>
{
    readonly List<Action<T>> list = [];

    public void Add(Action<T> listener) => list.Add(listener);

    public void Remove(Action<T> listener) => list.Remove(listener);

    public void Invoke(T value)
    {
        if (list.Count == 0)
            return;
        foreach (var listener in list.ToArray())
            try
            {
                listener(value);
            }
            catch (Exception error)
            {
                Log.Error(listener.Target ?? listener.Method.Name, error);
            }
    }
}
