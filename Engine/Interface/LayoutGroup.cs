using System.Numerics;

namespace Tarnwick.Engine;

/// Whole units kept free at the four sides of a group.
public readonly record struct Borders(int Left, int Right, int Top, int Bottom)
{
    public Borders(int all)
        : this(all, all, all, all) { }

    /// Both sides of an axis together; 0 is horizontal.
    public int Sum(int axis) => axis == 0 ? Left + Right : Top + Bottom;

    /// The side where children start: left or top.
    public int Start(int axis) => axis == 0 ? Left : Top;
}

/// What rows, columns and grids share: the children that take part, free borders and the alignment of the whole.
public abstract class LayoutGroup : Component, ILayoutElement, ILayoutGroup
{
    Borders borders;
    Anchor alignment = Anchor.UpperLeft;
    bool reserves;
    Vector2 min = Vector2.Zero;
    Vector2 preferred = Vector2.Zero;
    Vector2 flexible = Vector2.Zero;

    /// The children of the current pass: active (or with a place of their own), not about to go, and not ignoring layouts.
    protected readonly List<RectTransform> children = [];

    public Borders padding
    {
        get => borders;
        set => Set(ref borders, value);
    }

    /// Where the children stand when there is more space than they need.
    public Anchor childAlignment
    {
        get => alignment;
        set => Set(ref alignment, value);
    }

    /// Children that are off keep their place free, so that the others stand still when they appear.
    public bool keepsPlaces
    {
        get => reserves;
        set => Set(ref reserves, value);
    }

    public Vector2 MinSize => min;
    public Vector2 PreferredSize => preferred;
    public Vector2 FlexibleSize => flexible;
    public int LayoutPriority => 0;

    protected RectTransform Rect => owner.rect!;

    /// Gathers the children. Overrides call it first and then tell their sizes.
    public virtual void CalculateLayoutInputHorizontal()
    {
        children.Clear();
        foreach (var child in owner.children)
            if (child is { IsGone: false, rect: { } rect } && (child.ActiveSelf || reserves) && !IsIgnored(child))
                children.Add(rect);
    }

    public abstract void CalculateLayoutInputVertical();
    public abstract void SetLayoutHorizontal();
    public abstract void SetLayoutVertical();

    static bool IsIgnored(SceneObject child)
    {
        foreach (var component in child.components)
            if (component is ILayoutIgnorer { IgnoreLayout: true } && component.IsRunning)
                return true;
        return false;
    }

    protected void SetSizes(int axis, float minimum, float wanted, float share)
    {
        min[axis] = minimum;
        preferred[axis] = Math.Max(minimum, wanted);
        flexible[axis] = share;
    }

    /// Where the first child starts, from the left or the top, when all of them need so much space.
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

    /// Stores a property and lays out anew when it is another one.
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
