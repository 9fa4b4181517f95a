using System.Numerics;

namespace Tarnwick.Engine;

/// Tells layout groups how large something wants to be. Where several on one object speak, the highest priority wins, then the largest value; below 0 means "no opinion".
public interface ILayoutElement
{
    Vector2 MinSize { get; }
    Vector2 PreferredSize { get; }
    Vector2 FlexibleSize { get; }
    int LayoutPriority { get; }

    /// Called before the sizes are read along an axis, when everything below has been asked.
    void CalculateLayoutInputHorizontal() { }

    /// The widths are final by now, so a text can tell its height.
    void CalculateLayoutInputVertical() { }
}

/// Sets sizes and places during the layout pass, first all widths, then all heights.
public interface ILayoutController : INeedsRect
{
    void SetLayoutHorizontal();
    void SetLayoutVertical();
}

/// Places its children.
public interface ILayoutGroup : ILayoutController;

/// Sizes its own rectangle; groups leave that size alone.
public interface ILayoutSelfController : ILayoutController;

/// Lets a child of a group stand where it wants.
public interface ILayoutIgnorer
{
    bool IgnoreLayout { get; }
}

/// The pass that sizes and places everything that stands in groups, once a frame before drawing.
/// Widths go first: every element is asked from the leaves up, then placed from the root down; then the same for heights.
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

    /// The rectangle's outermost group in an unbroken row of groups will be laid out. Marks made during the pass wait a frame.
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

    /// The rectangle may have another size than before.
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
                if (root.IsRunning)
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
            if (!rect.IsRunning || rect.Size == rect.toldSize)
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
            if (rect.IsRunning)
                rect.TellSize();
        }
        catch (Exception error)
        {
            Log.Error(rect, error);
        }
    }

    /// Lays out a rectangle and everything below it inside this call.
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

    /// Does at once what would happen before the next picture, on all canvases.
    public static void RebuildAll()
    {
        if (!IsRebuilding)
            Step();
    }

    static void Ask(SceneObject o, int axis)
    {
        foreach (var child in o.children)
            if (child.ActiveSelf && !child.IsGone)
                Ask(child, axis);
        foreach (var component in o.components)
        {
            if (component is not ILayoutElement element || !component.IsRunning)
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
        // What sizes itself goes first, so that a group on the same object places its children in the final size.
        for (var self = 1; self >= 0; self--)
            foreach (var component in o.components)
            {
                if (
                    component is not ILayoutController controller
                    || component is ILayoutSelfController != (self == 1)
                    || !component.IsRunning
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
            if (child.ActiveSelf && !child.IsGone)
                Place(child, axis);
    }

    /// The smallest length a child accepts along an axis (0 is horizontal); 0 when nothing on it speaks.
    public static float MinSize(RectTransform rect, int axis) => Math.Max(0, Wish(rect, axis, 0));

    /// The length a child would like, at least its smallest.
    public static float PreferredSize(RectTransform rect, int axis) => Math.Max(MinSize(rect, axis), Wish(rect, axis, 1));

    /// The child's share of free space.
    public static float FlexibleSize(RectTransform rect, int axis) => Math.Max(0, Wish(rect, axis, 2));

    /// Whether anything on the child says how long it should be.
    public static bool HasWish(RectTransform rect, int axis) => Wish(rect, axis, 0) >= 0 || Wish(rect, axis, 1) >= 0;

    static float Wish(RectTransform rect, int axis, int kind)
    {
        var best = -1f;
        var priority = int.MinValue;
        foreach (var component in rect.owner.components)
        {
            if (component is not ILayoutElement element || !component.IsRunning || element.LayoutPriority < priority)
                continue;
            var value = (
                kind == 0 ? element.MinSize
                : kind == 1 ? element.PreferredSize
                : element.FlexibleSize
            )[axis];
            if (value < 0 || element.LayoutPriority == priority && value <= best)
                continue;
            (best, priority) = (value, element.LayoutPriority);
        }
        return best;
    }

    internal static bool Has<T>(SceneObject o)
        where T : class
    {
        foreach (var component in o.components)
            if (component is T && component.IsRunning)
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
