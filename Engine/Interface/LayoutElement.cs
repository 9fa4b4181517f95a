using System.Numerics;

namespace Tarnwick.Engine;

/// Sets the sizes that its object asks for in a layout; they override everything else on it. Below 0 means "not set".
public sealed class LayoutElement : Component, ILayoutElement, INeedsRect
{
    public Vector2 min
    {
        get;
        set => Set(ref field, value);
    } = new(-1);
    public Vector2 preferred
    {
        get;
        set => Set(ref field, value);
    } = new(-1);
    public Vector2 flexible
    {
        get;
        set => Set(ref field, value);
    } = new(-1);

    public Vector2 MinSize => min;
    public Vector2 PreferredSize => preferred;
    public Vector2 FlexibleSize => flexible;
    public int LayoutPriority => 1;

    void Set(ref Vector2 field, Vector2 value)
    {
        field = value;
        if (HasOwner)
            owner.rect?.MarkLayout();
    }

    protected override void OnEnable() => owner.rect!.MarkLayout();

    protected override void OnDisable() => owner.rect!.MarkLayout();
}
