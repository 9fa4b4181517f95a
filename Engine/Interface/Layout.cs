using System.Numerics;

namespace Tarnwick.Engine;

/// Says how large something wants to be. Among several on one object the highest priority wins, then the largest value; below 0 means "not
/// set".
public interface ILayoutElement
{
    Vector2 MinSize { get; }
    Vector2 PreferredSize { get; }
    Vector2 FlexibleSize { get; }
    int LayoutPriority { get; }

    /// Called before the sizes along an axis are read. Everything below has been calculated by then.
    void CalculateLayoutInputHorizontal() { }

    /// The widths are final by now, so a text can calculate its height.
    void CalculateLayoutInputVertical() { }
}

/// Sets sizes and places during the layout pass: first all widths, then all heights.
public interface ILayoutController : INeedsRect
{
    void SetLayoutHorizontal();
    void SetLayoutVertical();
}

/// Places its children.
public interface ILayoutGroup : ILayoutController;

/// Sets the size of its own rectangle; groups do not change that size.
public interface ILayoutSelfController : ILayoutController;

/// The pass that sizes and places everything in layout groups, once a frame before drawing. Widths first: sizes are calculated from the
/// leaves up and set from the root down; then the same for heights.
public static class Layout
{
    /// Groups and fitters may depend on each other's sizes; after this many rounds the rest waits for the next frame.
    const int MostRounds = 8;

    static List<RectTransform> marked = [];
    static List<RectTransform> working = [];
    static readonly List<RectTransform> later = [];
    static readonly List<RectTransform> suspects = [];
    static readonly List<RectTransform> resized = [];

    static readonly Comparison<RectTransform> outerFirst = static (a, b) => Level(a).CompareTo(Level(b));

    public static bool IsRebuilding { get; private set; }

    /// Requests a layout of the outermost group in an unbroken chain of groups above the rectangle. Requests made during the pass wait a
    /// frame.
    internal static void Mark(RectTransform rect)
    {
        if (!rect.HasOwner)
            return;
        var root = rect.owner;
        while (root.Parent is { rect: not null } parent && Has<ILayoutGroup>(parent))
            root = parent;
        if (Has<ILayoutController>(root))
            Mark(root.rect!, IsRebuilding ? later : marked);
    }

    static void Mark(RectTransform root, List<RectTransform> list)
    {
        if (root.isMarked)
            return;
        root.isMarked = true;
        list.Add(root);
    }

    /// The size of the rectangle may have changed.
    internal static void Suspect(RectTransform rect) => suspects.Add(rect);

    internal static void Step()
    {
        Canvas.FitAll();
        for (var round = 0; round < MostRounds; round++)
        {
            CompareSizes();
            if (marked.Count == 0)
                break;
            (marked, working) = (working, marked);
            if (working.Count > 1)
                working.Sort(outerFirst);
            foreach (var root in working)
            {
                root.isMarked = false;
                if (root.IsActiveAndEnabled)
                    Rebuild(root);
            }
            working.Clear();
        }
        marked.AddRange(later);
        later.Clear();
        for (var i = 0; i < resized.Count; i++)
            Tell(resized[i]);
        resized.Clear();
    }

    static void CompareSizes()
    {
        for (var i = 0; i < suspects.Count; i++)
        {
            var rect = suspects[i];
            if (!rect.IsActiveAndEnabled || rect.Size == rect.toldSize)
                continue;
            rect.toldSize = rect.Size;
            if (rect.HasListeners && !resized.Contains(rect))
                resized.Add(rect);
            if (Has<ILayoutController>(rect.owner) && !(rect.owner.Parent is { } parent && Has<ILayoutGroup>(parent)))
                Mark(rect, marked);
        }
        suspects.Clear();
    }

    static void Tell(RectTransform rect)
    {
        try
        {
            if (rect.IsActiveAndEnabled)
                rect.TellSize();
        }
        catch (Exception error)
        {
            Log.Error(rect, error);
        }
    }

    /// Lays out a rectangle and everything below it immediately.
    public static void Rebuild(RectTransform rect)
    {
        var outermost = !IsRebuilding;
        IsRebuilding = true;
        try
        {
            for (var axis = 0; axis < 2; axis++)
            {
                Ask(rect.owner, axis);
                Place(rect.owner, axis);
            }
        }
        finally
        {
            if (outermost)
                IsRebuilding = false;
        }
    }

    /// Lays out all canvases immediately, as otherwise happens before drawing.
    public static void RebuildAll()
    {
        if (!IsRebuilding)
            Step();
    }

    static void Ask(SceneObject o, int axis)
    {
        foreach (var child in o.children)
            if (child.Active && !child.IsGone)
                Ask(child, axis);
        foreach (var component in o.components)
        {
            if (component is not ILayoutElement element || !component.IsActiveAndEnabled)
                continue;
            try
            {
                if (axis == 0)
                    element.CalculateLayoutInputHorizontal();
                else
                    element.CalculateLayoutInputVertical();
            }
            catch (Exception error)
            {
                Log.Error(component, error);
            }
        }
    }

    static void Place(SceneObject o, int axis)
    {
        // Fitters go first, so that a group on the same object places its children in the final size.
        for (var self = 1; self >= 0; self--)
            foreach (var component in o.components)
            {
                if (
                    component is not ILayoutController controller
                    || component is ILayoutSelfController != (self == 1)
                    || !component.IsActiveAndEnabled
                )
                    continue;
                try
                {
                    if (axis == 0)
                        controller.SetLayoutHorizontal();
                    else
                        controller.SetLayoutVertical();
                }
                catch (Exception error)
                {
                    Log.Error(component, error);
                }
            }
        foreach (var child in o.children)
            if (child.Active && !child.IsGone)
                Place(child, axis);
    }

    enum SizeKind
    {
        Min,
        Preferred,
        Flexible,
    }

    /// The smallest length of a child along an axis (0 is horizontal); 0 if nothing on it sets one.
    public static float MinSize(RectTransform rect, int axis) => Math.Max(0, SizeOf(rect, axis, SizeKind.Min));

    /// The length that a child asks for, at least its smallest.
    public static float PreferredSize(RectTransform rect, int axis) =>
        Math.Max(MinSize(rect, axis), SizeOf(rect, axis, SizeKind.Preferred));

    /// The child's share of free space.
    public static float FlexibleSize(RectTransform rect, int axis) => Math.Max(0, SizeOf(rect, axis, SizeKind.Flexible));

    /// Whether anything on the child sets its length.
    public static bool HasSize(RectTransform rect, int axis) =>
        SizeOf(rect, axis, SizeKind.Min) >= 0 || SizeOf(rect, axis, SizeKind.Preferred) >= 0;

    /// Below 0 if nothing on the child sets it.
    static float SizeOf(RectTransform rect, int axis, SizeKind kind)
    {
        var best = -1f;
        var priority = int.MinValue;
        foreach (var component in rect.owner.components)
        {
            if (component is not ILayoutElement element || !component.IsActiveAndEnabled || element.LayoutPriority < priority)
                continue;
            var size = (
                kind switch
                {
                    SizeKind.Min => element.MinSize,
                    SizeKind.Preferred => element.PreferredSize,
                    _ => element.FlexibleSize,
                }
            )[axis];
            if (size < 0 || element.LayoutPriority == priority && size <= best)
                continue;
            best = size;
            priority = element.LayoutPriority;
        }
        return best;
    }

    internal static bool Has<T>(SceneObject o)
        where T : class
    {
        foreach (var component in o.components)
            if (component is T && component.IsActiveAndEnabled)
                return true;
        return false;
    }

    static int Level(RectTransform rect)
    {
        var level = 0;
        for (var o = rect.HasOwner ? rect.owner : null; o != null; o = o.Parent)
            level++;
        return level;
    }

    internal static void Reset()
    {
        marked.Clear();
        working.Clear();
        later.Clear();
        suspects.Clear();
        resized.Clear();
        IsRebuilding = false;
    }
}
