namespace Tarnwick.Engine;

/// Ways to find components and objects from an object.
public sealed partial class SceneObject
{
    /// The first component of a class, a base class or an interface on this object.
    public T? Get<T>()
        where T : class
    {
        foreach (var component in components)
            if (component is T found && !component.IsGone)
                return found;
        return null;
    }

    /// Like <see cref="Get{T}"/>, but throws if there is none.
    public T Need<T>()
        where T : class => Get<T>() ?? throw new InvalidOperationException($"\"{name}\" has no {typeof(T).Name}");

    /// The first one on this object or below, in tree order.
    public T? GetBelow<T>(bool inactive = false)
        where T : class
    {
        if (!inactive && !Active || IsGone)
            return null;
        if (Get<T>() is { } own)
            return own;
        foreach (var child in children)
            if (child.GetBelow<T>(inactive) is { } found)
                return found;
        return null;
    }

    /// All on this object and below, in tree order.
    public List<T> GetAllBelow<T>(bool inactive = false)
        where T : class
    {
        var all = new List<T>();
        Collect(all, inactive);
        return all;
    }

    internal void Collect<T>(List<T> into, bool inactive)
        where T : class
    {
        if (!inactive && !Active || IsGone)
            return;
        foreach (var component in components)
            if (component is T found && !component.IsGone)
                into.Add(found);
        foreach (var child in children)
            child.Collect(into, inactive);
    }

    /// On this object or the nearest ancestor that has one.
    public T? GetAbove<T>()
        where T : class
    {
        for (var o = this; o != null; o = o.Parent)
            if (o.Get<T>() is { } found)
                return found;
        return null;
    }

    /// A child by name, or deeper by a path such as "Panel/Title".
    public SceneObject? Find(string path)
    {
        var slash = path.IndexOf('/');
        var first = slash < 0 ? path : path[..slash];
        foreach (var child in children)
            if (child.name == first && !child.IsGone)
                return slash < 0 ? child : child.Find(path[(slash + 1)..]);
        return null;
    }

    /// A descendant by name, depth first in tree order.
    public SceneObject? FindDeep(string wanted)
    {
        foreach (var child in children)
        {
            if (child.IsGone)
                continue;
            if (child.name == wanted)
                return child;
            if (child.FindDeep(wanted) is { } found)
                return found;
        }
        return null;
    }

    /// Sets the render layer of the whole subtree.
    public void SetLayerBelow(int wanted)
    {
        layer = wanted;
        foreach (var child in children)
            child.SetLayerBelow(wanted);
    }
}
