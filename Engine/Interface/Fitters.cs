/*
 * Three components that influence the size of a rectangle during layout. One only reports wishes,
 * through the interfaces it implements; the other two write the size of their own rectangle when
 * their horizontal and vertical steps are called. Setters store the value and mark the layout as
 * outdated rather than resizing at once. Before there is an owner they only store, and OnEnable
 * does the marking later.
 */
using System.Numerics;

namespace Tarnwick.Engine;

/// Says how large its object wants to be, over everything else on it. Below 0 means "no opinion".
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

    /// The object stands where it wants, although its parent is a group.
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

    /// <summary>
    /// Marks even if the value is the same as before. An owner without a rectangle is tolerated
    /// here, but not in OnEnable and OnDisable.
    /// </summary>
    void Set<T>(ref T field, T value)
    {
        field = value;
        if (HasOwner)
            owner.rect?.MarkLayout();
    }

    protected override void OnEnable() => owner.rect!.MarkLayout();

    protected override void OnDisable() => owner.rect!.MarkLayout();
}

public enum FitMode
{
    Unconstrained,
    MinSize,
    PreferredSize,
}

/// Makes a rectangle as large as its content asks.
public sealed class SizeFitter : Component, ILayoutSelfController
{
    /// <summary>
    /// Both start as Unconstrained, the first value of the enum, so a new fitter changes no size
    /// until a mode is set.
    /// </summary>
    FitMode width;
    FitMode height;

    public FitMode horizontalFit
    {
        get => width;
        set => Set(ref width, value);
    }
    public FitMode verticalFit
    {
        get => height;
        set => Set(ref height, value);
    }

    public void SetLayoutHorizontal() => Fit(0, width);

    public void SetLayoutVertical() => Fit(1, height);

    /// <summary>
    /// Axis 0 is the width and 1 the height. Unconstrained leaves the size on that axis as it is.
    /// </summary>
    void Fit(int axis, FitMode mode)
    {
        var rect = owner.rect!;
        if (mode != FitMode.Unconstrained)
            rect.SetSize(axis, mode == FitMode.MinSize ? Layout.MinSize(rect, axis) : Layout.PreferredSize(rect, axis));
    }

    void Set(ref FitMode field, FitMode value)
    {
        field = value;
        if (HasOwner)
            owner.rect!.MarkLayout();
    }

    protected override void OnEnable() => owner.rect!.MarkLayout();
}

public enum AspectMode
{
    WidthControlsHeight,
    HeightControlsWidth,
    FitInParent,
    EnvelopeParent,
}

/// Keeps the proportion of a rectangle.
public sealed class AspectFitter : Component, ILayoutSelfController
{
    float ratio = 1;
    AspectMode rule;

    /// Width divided by height.
    public float aspectRatio
    {
        get => ratio;
        // The lower bound keeps the ratio above zero, because heights are found by dividing by it.
        set => Set(ref ratio, Math.Max(0.001f, value));
    }

    public AspectMode aspectMode
    {
        get => rule;
        set => Set(ref rule, value);
    }

    /// <summary>
    /// The two parent modes set both axes here, so the vertical step has nothing left to do for
    /// them.
    /// </summary>
    public void SetLayoutHorizontal()
    {
        var rect = owner.rect!;
        if (rule == AspectMode.HeightControlsWidth)
            rect.SetSize(0, rect.Size.Y * ratio);
        if (rule is not (AspectMode.FitInParent or AspectMode.EnvelopeParent))
            return;
        // Stretched anchors tell this fitter when the parent changes.
        (rect.anchorMin, rect.anchorMax, rect.anchoredPosition) = (Vector2.Zero, Vector2.One, Vector2.Zero);
        // Without a parent, or with one that has no rectangle, the room is zero and so is the
        // resulting size.
        var room = owner.Parent?.rect?.Size ?? default;
        // With a room of 200 by 100 and ratio 1, 200 < 100 is false. FitInParent then goes by the
        // height and gives 100 by 100, EnvelopeParent by the width and gives 200 by 200.
        var widthDecides = room.X < room.Y * ratio == (rule == AspectMode.FitInParent);
        // With stretched anchors sizeDelta is the difference to the parent's size, hence the
        // subtraction: 100 by 100 in that room becomes (-100, 0).
        rect.sizeDelta = (widthDecides ? new(room.X, room.X / ratio) : new Vector2(room.Y * ratio, room.Y)) - room;
    }

    public void SetLayoutVertical()
    {
        var rect = owner.rect!;
        // Reads the width as it is now, so it must be settled before this step. A width of 300 at
        // ratio 2 gives a height of 150.
        if (rule == AspectMode.WidthControlsHeight)
            rect.SetSize(1, rect.Size.X / ratio);
    }

    void Set<T>(ref T field, T value)
    {
        field = value;
        if (HasOwner)
            owner.rect!.MarkLayout();
    }

    protected override void OnEnable() => owner.rect!.MarkLayout();
}
