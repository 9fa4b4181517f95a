using System.Numerics;

namespace Tarnwick.Engine;

/// Sets the sizes that its object asks for in a layout; they override everything else on it. Below 0 means "not set".
public sealed class LayoutElement : Component, ILayoutElement, ILayoutIgnorer, INeedsRect
{
    Vector2 least = new(-1);
    Vector2 wanted = new(-1);
    Vector2 share = new(-1);
    bool free;

    public Vector2 min
    {
        get => least;
        set => Set(ref least, value);
    }
    public Vector2 preferred
    {
        get => wanted;
        set => Set(ref wanted, value);
    }
    public Vector2 flexible
    {
        get => share;
        set => Set(ref share, value);
    }

    /// The object keeps its own place, although its parent is a layout group.
    public bool ignoreLayout
    {
        get => free;
        set => Set(ref free, value);
    }

    public Vector2 MinSize => least;
    public Vector2 PreferredSize => wanted;
    public Vector2 FlexibleSize => share;
    public int LayoutPriority => 1;
    public bool IgnoreLayout => free;

    void Set<T>(ref T field, T value)
    {
        field = value;
        if (HasOwner)
            owner.rect?.MarkLayout();
    }

    protected override void OnEnable() => owner.rect!.MarkLayout();

    protected override void OnDisable() => owner.rect!.MarkLayout();
}
