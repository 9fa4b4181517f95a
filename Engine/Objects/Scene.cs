namespace Tarnwick.Engine;

/// A named set of object trees that is loaded and unloaded as one.
public sealed class Scene(string name)
{
    internal readonly List<SceneObject> roots = [];

    public string Name { get; } = name;

    public bool IsLoaded { get; internal set; } = true;

    public IReadOnlyList<SceneObject> Roots => roots;

    /// Adds a tree to the scene. It wakes inside this call.
    public SceneObject Add(SceneObject root)
    {
        root.Detach();
        roots.Add(root);
        root.EnterScene(this);
        Lifecycle.Refresh(root);
        return root;
    }
}

/// How a scene is made: a function that returns its root objects. All of them are created before any is started.
public delegate IEnumerable<SceneObject> SceneTemplate();
