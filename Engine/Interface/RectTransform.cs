using System.Numerics;

namespace Tarnwick.Engine;

/// The rectangle of an interface object, placed by two anchors in its parent's rectangle. Y points up; (0, 0) is the lower left corner.
/// Where the anchors lie apart the rectangle grows with its parent, by <see cref="sizeDelta"/> more than the distance between them.
public sealed class RectTransform : Component
{
    Vector2 min = new(0.5f), max = new(0.5f), middle = new(0.5f), offset, delta = new(100);
    Vector2 size, place;
    bool stale = true;

    public Vector2 anchorMin { get => min; set => Set(ref min, value); }
    public Vector2 anchorMax { get => max; set => Set(ref max, value); }

    /// The point of the rectangle that <see cref="anchoredPosition"/> places and around which it turns and scales.
    public Vector2 pivot { get => middle; set => Set(ref middle, value); }

    /// From the anchors to the pivot.
    public Vector2 anchoredPosition { get => offset; set => Set(ref offset, value); }

    public Vector2 sizeDelta { get => delta; set => Set(ref delta, value); }

    public Vector2 Size
    {
        get
        {
            Resolve();
            return size;
        }
    }

    /// The rectangle in the object's own space, whose origin is the pivot.
    public Area Area => new(-middle * Size, Size);

    /// The pivot in the parent's space.
    internal Vector2 Place
    {
        get
        {
            Resolve();
            return place;
        }
    }

    void Resolve()
    {
        if (!stale) return;
        var outer = owner.Parent?.rect?.Area ?? default;
        size = (max - min) * outer.Size + delta;
        place = outer.Min + (min + (max - min) * middle) * outer.Size + offset;
        stale = false;
    }

    void Set(ref Vector2 field, Vector2 value)
    {
        if (field == value) return;
        field = value;
        Changed();
    }

    void Changed()
    {
        if (stale) return;
        stale = true;
        owner.MarkMoved();
        foreach (var child in owner.Children) child.rect?.Changed();
    }

    internal void MarkParentChanged() => Changed();

    /// The nearest layout group places its children anew before the next picture.
    public void MarkLayout() { }
}
