using System.Numerics;

namespace Tarnwick.Engine;

/// A flat shape in the world that reacts to the pointer: part of a figure, a tile of the map, a thing in a scene. It gets pointer events
/// like an interface object, after all canvases.
public abstract class Shape : Component
{
    static readonly List<Shape> all = [];

    /// Relative to the object's position.
    public Vector2 offset;

    protected override void OnEnable() => all.Add(this);

    protected override void OnDisable() => all.Remove(this);

    public bool Contains(Vector2 world) => ContainsLocal(owner.ToLocal(world) - offset);

    /// The nearest point of the shape, or the given one if it lies inside.
    public Vector2 ClosestPoint(Vector2 world)
    {
        var local = owner.ToLocal(world) - offset;
        return ContainsLocal(local) ? world : owner.ToWorld(ClosestLocal(local) + offset);
    }

    /// The bounding rectangle in the world.
    public abstract Area Bounds { get; }

    protected abstract bool ContainsLocal(Vector2 point);

    /// Only called for points outside.
    protected abstract Vector2 ClosestLocal(Vector2 point);

    /// The nearest shape under a point of the screen that a camera sees, on one render layer or on all.
    public static Shape? At(Camera camera, Vector2 screen, int? layer = null)
    {
        var world = camera.ScreenToWorld(screen);
        Shape? best = null;
        foreach (var shape in all)
        {
            if (layer != null && shape.owner.layer != layer || !camera.Sees(shape.owner) || !shape.Contains(world))
                continue;
            if (best == null || InFront(shape, best))
                best = shape;
        }
        return best;
    }

    /// The same for all cameras that draw on the screen, the last drawn first.
    public static Shape? At(Vector2 screen)
    {
        if (all.Count == 0)
            return null;
        for (var i = Camera.All.Count - 1; i >= 0; i--)
            if (Camera.All[i] is var camera && At(camera, screen) is { } found)
                return found;
        return null;
    }

    internal static Camera? Viewer(SceneObject o)
    {
        for (var i = Camera.All.Count - 1; i >= 0; i--)
            if (Camera.All[i] is var camera && camera.Sees(o))
                return camera;
        return null;
    }

    static bool InFront(Shape a, Shape b)
    {
        if (a.owner.Get<Renderer>() is { } first && b.owner.Get<Renderer>() is { } second)
            return Picture.Compare(first, second) >= 0;
        return a.owner.Depth <= b.owner.Depth;
    }

    protected Area Around(ReadOnlySpan<Vector2> corners)
    {
        var min = new Vector2(float.MaxValue);
        var max = new Vector2(float.MinValue);
        foreach (var corner in corners)
        {
            var world = owner.ToWorld(corner + offset);
            (min, max) = (Vector2.Min(min, world), Vector2.Max(max, world));
        }
        return new(min, max - min);
    }
}
