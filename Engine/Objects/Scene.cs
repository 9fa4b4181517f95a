namespace Tarnwick.Engine;

/// A named set of object trees that is loaded and unloaded as a whole.
public sealed class Scene(string name)
{
    internal readonly List<SceneObject> roots = [];

    public string Name { get; } = name;

    public bool IsLoaded { get; internal set; } = true;

    public IReadOnlyList<SceneObject> Roots => roots;

    /// Adds a tree to the scene. Its components are created inside this call.
    public SceneObject Add(SceneObject root)
    {
        root.Detach();
        roots.Add(root);
        root.EnterScene(this);
        Lifecycle.Refresh(root);
        return root;
    }
}

/// A function that creates the root objects of a scene. All of them exist before any is started.
public delegate IEnumerable<SceneObject> SceneTemplate();
