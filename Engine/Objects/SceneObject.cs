using System.Collections;
using System.Numerics;

namespace Tarnwick.Engine;

/// A named node in the tree of a scene, with components and children. A tree is built with <c>new</c> and becomes active when it is added
/// to an active parent or scene, so a template is a plain function that returns one.
public sealed partial class SceneObject : IEnumerable<SceneObject>
{
    static int lastId;

    // Lists instead of interfaces, so that loops over the tree in every frame allocate nothing.
    internal readonly List<SceneObject> children = [];
    internal readonly List<Component> components = [];

    public SceneObject(string name, params ReadOnlySpan<Component?> components)
    {
        this.name = name;
        foreach (var component in components)
            if (component != null)
                Add(component);
    }

    public string name;
    public string tag = "";

    /// The render layer: a camera draws only objects whose layer it sees.
    public int layer;

    /// Unique while the program runs.
    public int Id { get; } = Interlocked.Increment(ref lastId);

    public SceneObject? Parent { get; private set; }

    /// The scene that contains this object, directly or through its ancestors.
    public Scene? Scene { get; internal set; }

    public IReadOnlyList<SceneObject> Children => children;

    public IReadOnlyList<Component> Components => components;

    /// Set for interface objects, whose place follows from the parent's rectangle.
    public RectTransform? rect { get; internal set; }

    internal bool IsAwake { get; set; }
    internal bool IsGone { get; set; }

    /// Whether the object is active itself; its ancestors count in <see cref="ActiveInHierarchy"/>. Components on it and below are notified
    /// inside the call that changes it.
    public bool Active
    {
        get;
        set
        {
            if (field == value || IsGone)
                return;
            field = value;
            Lifecycle.Refresh(this);
            Parent?.rect?.MarkLayout();
            if (value)
                rect?.MarkLayout();
        }
    } = true;

    public bool ActiveInHierarchy { get; internal set; }

    /// Adds a component and returns it. On an active object it is created and enabled inside this call.
    public T Add<T>(T component)
        where T : Component
    {
        if (component.HasOwner)
            throw new InvalidOperationException($"{component} already has an object");
        component.owner = this;
        components.Add(component);
        if (component is RectTransform rectangle)
        {
            // An earlier component of the template may have added one automatically.
            if (rect != null)
                components.Remove(rect);
            rect = rectangle;
        }
        else if (component is INeedsRect && rect == null)
            Add(new RectTransform());
        if (IsAwake)
            Lifecycle.Wake(component);
        return component;
    }

    /// Appends a child. If this object is active, the child's whole tree becomes active too.
    public void Add(SceneObject? child) => child?.SetParent(this, false);

    public void Add(IEnumerable<SceneObject?> more)
    {
        foreach (var child in more)
            Add(child);
    }

    /// Moves the object below another one, or to the root of the active scene. It keeps its local position, or on request its position in
    /// the world.
    public void SetParent(SceneObject? parent, bool keepWorldPlace = false)
    {
        if (IsGone || parent == Parent && (parent != null || Scene != null))
            return;
        for (var above = parent; above != null; above = above.Parent)
            if (above == this)
                throw new InvalidOperationException($"\"{name}\" cannot move below itself");
        var (place, turn, size) = (position, Rotation, LossyScale);
        Detach();
        Parent = parent;
        if (parent != null)
            parent.children.Add(this);
        else
            Scenes.Active.roots.Add(this);
        MarkMoved();
        if (keepWorldPlace)
        {
            (position, Rotation) = (place, turn);
            var outer = parent?.LossyScale ?? Vector2.One;
            localScale = new(size.X / Solid(outer.X), size.Y / Solid(outer.Y));
        }
        EnterScene(parent != null ? parent.Scene : Scenes.Active);
        Lifecycle.Refresh(this);
        rect?.MarkParentChanged();
        parent?.rect?.MarkLayout();

        static float Solid(float scale) => scale == 0 ? 1 : scale;
    }

    internal void Detach()
    {
        if (Parent != null)
        {
            Parent.children.Remove(this);
            Parent.rect?.MarkLayout();
        }
        else
            Scene?.roots.Remove(this);
        Parent = null;
    }

    internal void EnterScene(Scene? scene)
    {
        if (Scene == scene)
            return;
        Scene = scene;
        foreach (var child in children)
            child.EnterScene(scene);
    }

    /// The index among the parent's children, which is also the drawing order inside a canvas.
    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            var siblings = Siblings;
            siblings.Remove(this);
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            Parent?.rect?.MarkLayout();
        }
    }

    List<SceneObject> Siblings => Parent?.children ?? Scene?.roots ?? [];

    /// Keeps the object when scenes are replaced.
    public void KeepAcrossScenes()
    {
        if (Scene == Scenes.Persistent)
            return;
        Detach();
        Scenes.Persistent.roots.Add(this);
        EnterScene(Scenes.Persistent);
        MarkMoved();
    }

    /// Destroys the object with everything below it before this frame is drawn. <see cref="Alive.IsAlive(SceneObject?)"/> is false from now
    /// on.
    public void Destroy() => Lifecycle.DestroyLater(this);

    /// Destroys the object immediately.
    public void DestroyNow() => Lifecycle.DestroyNow(this);

    internal void Forget(Component component)
    {
        components.Remove(component);
        if (component == rect)
            rect = null;
    }

    public IEnumerator<SceneObject> GetEnumerator() => children.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => children.GetEnumerator();

    public override string ToString() => name;
}

/// Marks components for interface objects; their object automatically gets a rectangle.
public interface INeedsRect;
