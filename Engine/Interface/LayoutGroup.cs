using System.Numerics;

namespace Tarnwick.Engine;

/// The space that a group keeps free at its four sides.
public readonly record struct Borders(int Left, int Right, int Top, int Bottom)
{
    public Borders(int all)
        : this(all, all, all, all) { }

    /// Both sides of an axis together; 0 is horizontal.
    public int Sum(int axis) => axis == 0 ? Left + Right : Top + Bottom;

    /// The side where the children start: left or top.
    public int Start(int axis) => axis == 0 ? Left : Top;
}

/// The base of rows, columns and grids: their children, borders and alignment.
public abstract class LayoutGroup : Component, ILayoutElement, ILayoutGroup
{
    Vector2 min = Vector2.Zero;
    Vector2 preferred = Vector2.Zero;
    Vector2 flexible = Vector2.Zero;

    /// The children of the current pass: active (or reserving their place), not about to be destroyed, and not ignoring layouts.
    protected readonly List<RectTransform> children = [];

    public Borders padding
    {
        get;
        set => Set(ref field, value);
    }

    /// The position of the children when there is more space than they need.
    public Anchor childAlignment
    {
        get;
        set => Set(ref field, value);
    } = Anchor.UpperLeft;

    /// Inactive children keep their place, so that the others do not move when they appear.
    public bool keepsPlaces
    {
        get;
        set => Set(ref field, value);
    }

    public Vector2 MinSize => min;
    public Vector2 PreferredSize => preferred;
    public Vector2 FlexibleSize => flexible;
    public int LayoutPriority => 0;

    protected RectTransform Rect => owner.rect!;

    /// Collects the children. Overrides call it first and then set their sizes.
    public virtual void CalculateLayoutInputHorizontal()
    {
        children.Clear();
        foreach (var child in owner.children)
            if (child is { IsGone: false, rect: { } rect } && (child.Active || keepsPlaces))
                children.Add(rect);
    }

    public abstract void CalculateLayoutInputVertical();
    public abstract void SetLayoutHorizontal();
    public abstract void SetLayoutVertical();

    protected void SetSizes(int axis, float minimum, float wanted, float share)
    {
        min[axis] = minimum;
        preferred[axis] = Math.Max(minimum, wanted);
        flexible[axis] = share;
    }

    /// The distance of the first child to the left or the top, if all children need so much space.
    protected float StartOffset(int axis, float needed)
    {
        var free = Rect.Size[axis] - padding.Sum(axis) - needed;
        return padding.Start(axis) + free * AlignmentShare(axis);
    }

    /// 0 at the left or top, 1 at the right or bottom.
    protected float AlignmentShare(int axis)
    {
        var share = childAlignment.Share();
        return axis == 0 ? share.X : 1 - share.Y;
    }

    /// Places a child at a distance from the left or top edge.
    protected static void SetChild(RectTransform child, int axis, float position, float length) => child.SetInset(axis, position, length);

    /// Sets a property and requests a layout if it has changed.
    protected void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        if (HasOwner)
            Rect.MarkLayout();
    }

    protected override void OnEnable() => Rect.MarkLayout();

    protected override void OnDisable() => Rect.MarkLayout();
}
