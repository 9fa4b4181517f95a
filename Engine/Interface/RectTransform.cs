using System.Numerics;

namespace Tarnwick.Engine;

/// The rectangle of an interface object, placed by two anchors in its parent's rectangle. Y points up; (0, 0) is the lower left corner. If
/// the anchors differ, the rectangle grows with its parent and is larger than their distance by <see cref="sizeDelta"/>.
public sealed class RectTransform : Component
{
    Vector2 size;
    Vector2 origin;
    bool stale = true;

    /// The last size for which <see cref="SizeChanged"/> was raised.
    internal Vector2 toldSize = new(float.NaN);
    internal bool isMarked;

    /// A temporary transform for the animation of presses, applied before the object's own scale and place.
    internal Matrix3x2 gesture = Matrix3x2.Identity;

    /// Raised once after the layout pass of a frame in which the size has changed.
    public event Action? SizeChanged;

    /// A rectangle of a fixed size at a reference point of its parent; x points right and y up.
    public static RectTransform At(Anchor anchor, float x, float y, float width, float height)
    {
        var share = anchor.Share();
        return new()
        {
            anchorMin = share,
            anchorMax = share,
            pivot = share,
            anchoredPosition = new(x, y),
            sizeDelta = new(width, height),
        };
    }

    /// A rectangle of a fixed size around a point, relative to the parent's centre.
    public static RectTransform At(float x, float y, float width, float height) => At(Anchor.MiddleCenter, x, y, width, height);

    /// As large as the parent, minus the margins.
    public static RectTransform Fill(float left = 0, float right = 0, float top = 0, float bottom = 0) =>
        new()
        {
            anchorMin = Vector2.Zero,
            anchorMax = Vector2.One,
            anchoredPosition = new((left - right) / 2, (bottom - top) / 2),
            sizeDelta = new(-left - right, -bottom - top),
        };

    public Vector2 anchorMin
    {
        get;
        set => Set(ref field, value);
    } = new(0.5f);
    public Vector2 anchorMax
    {
        get;
        set => Set(ref field, value);
    } = new(0.5f);

    /// The point of the rectangle that <see cref="anchoredPosition"/> places, and around which it rotates and scales.
    public Vector2 pivot
    {
        get;
        set => Set(ref field, value);
    } = new(0.5f);

    /// From the anchors to the pivot.
    public Vector2 anchoredPosition
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (!stale)
                owner.MarkMoved();
        }
    }

    public Vector2 sizeDelta
    {
        get;
        set
        {
            if (field == value)
                return;
            Set(ref field, value);
            if (!Layout.IsRebuilding && HasOwner)
                owner.Parent?.rect?.MarkLayout();
        }
    } = new(100);

    /// The lower left corner, relative to the lower left anchor.
    public Vector2 offsetMin
    {
        get => anchoredPosition - sizeDelta * pivot;
        set
        {
            var change = value - offsetMin;
            sizeDelta -= change;
            anchoredPosition += change * (Vector2.One - pivot);
        }
    }

    /// The upper right corner, relative to the upper right anchor.
    public Vector2 offsetMax
    {
        get => anchoredPosition + sizeDelta * (Vector2.One - pivot);
        set
        {
            var change = value - offsetMax;
            sizeDelta += change;
            anchoredPosition += change * pivot;
        }
    }

    public Vector2 Size
    {
        get
        {
            Resolve();
            return size;
        }
    }

    /// The rectangle in the object's own space, whose origin is the pivot.
    public Area Area => new(-pivot * Size, size);

    /// Changes the size along one axis (0 is horizontal) without moving the anchors.
    public void SetSize(int axis, float length)
    {
        var wanted = sizeDelta;
        wanted[axis] = length - ParentSize[axis] * (anchorMax[axis] - anchorMin[axis]);
        sizeDelta = wanted;
    }

    /// Places the rectangle at a distance from the left edge of its parent (axis 0) or the top edge (axis 1).
    public void SetInset(int axis, float inset, float length)
    {
        Vector2 from = anchorMin,
            to = anchorMax,
            wanted = sizeDelta,
            place = anchoredPosition;
        from[axis] = to[axis] = axis;
        wanted[axis] = length;
        place[axis] = axis == 1 ? -inset - length * (1 - pivot[axis]) : inset + length * pivot[axis];
        anchorMin = from;
        anchorMax = to;
        sizeDelta = wanted;
        anchoredPosition = place;
    }

    Vector2 ParentSize => owner.Parent?.rect?.Size ?? default;

    /// Converts a point of the screen to this object's own space, using the camera of its canvas.
    public Vector2 ScreenToLocal(Vector2 screen) => owner.ToLocal(Canvas.Above(owner)?.ScreenToWorld(screen) ?? screen);

    public Vector2 LocalToScreen(Vector2 point)
    {
        var world = owner.ToWorld(point);
        return Canvas.Above(owner)?.WorldToScreen(world) ?? world;
    }

    public bool ContainsScreenPoint(Vector2 screen) => Area.Contains(ScreenToLocal(screen));

    /// The pivot in the parent's space.
    internal Vector2 Place
    {
        get
        {
            Resolve();
            return origin + anchoredPosition;
        }
    }

    void Resolve()
    {
        if (!stale)
            return;
        var outer = owner.Parent?.rect?.Area ?? default;
        size = (anchorMax - anchorMin) * outer.Size + sizeDelta;
        origin = outer.Min + (anchorMin + (anchorMax - anchorMin) * pivot) * outer.Size;
        stale = false;
    }

    void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value)
            return;
        field = value;
        Changed();
    }

    // Everything below a stale rectangle is stale too, because reading a rectangle updates those above it.
    void Changed()
    {
        if (stale)
            return;
        stale = true;
        owner.MarkMoved();
        Layout.Suspect(this);
        foreach (var child in owner.children)
            child.rect?.Changed();
    }

    protected override void OnEnable() => Layout.Suspect(this);

    internal void MarkParentChanged() => Changed();

    internal bool HasListeners => SizeChanged != null;

    internal void TellSize() => SizeChanged?.Invoke();

    /// Requests a layout of the nearest layout group before the next frame is drawn.
    public void MarkLayout() => Layout.Mark(this);
}

static class Anchors
{
    /// As a share of a rectangle, from its lower left corner.
    public static Vector2 Share(this Anchor anchor) => new((int)anchor % 3 / 2f, 1 - (int)anchor / 3 / 2f);
}
