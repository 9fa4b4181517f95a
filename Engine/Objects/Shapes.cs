using System.Numerics;

namespace Tarnwick.Engine;

/// A flat form in the world that can be touched: part of a figure, a tile of the map, a thing in a scene.
/// It gets pointer events like an interface object, after everything on canvases.
public abstract class Shape : Component
{
    static readonly List<Shape> all = [];

    /// From the object's own origin.
    public Vector2 offset;

    protected override void OnEnable() => all.Add(this);

    protected override void OnDisable() => all.Remove(this);

    public bool Contains(Vector2 world) => ContainsLocal(owner.ToLocal(world) - offset);

    /// The nearest point of the form, the given one if it lies inside.
    public Vector2 ClosestPoint(Vector2 world)
    {
        var local = owner.ToLocal(world) - offset;
        return ContainsLocal(local) ? world : owner.ToWorld(ClosestLocal(local) + offset);
    }

    /// An upright rectangle in the world around the form.
    public abstract Area Bounds { get; }

    protected abstract bool ContainsLocal(Vector2 point);

    /// For points outside.
    protected abstract Vector2 ClosestLocal(Vector2 point);

    /// The nearest form under a point of the screen that a camera sees, on one render layer or on all.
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

    /// The same through all cameras that show their picture on the screen, the last drawn first.
    public static Shape? At(Vector2 screen)
    {
        if (all.Count == 0)
            return null;
        for (var i = Camera.All.Count - 1; i >= 0; i--)
            if (Camera.All[i] is { target: null } camera && At(camera, screen) is { } found)
                return found;
        return null;
    }

    internal static Camera? Viewer(SceneObject o)
    {
        for (var i = Camera.All.Count - 1; i >= 0; i--)
            if (Camera.All[i] is { target: null } camera && camera.Sees(o))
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

public sealed class CircleShape : Shape
{
    public float radius = 0.5f;

    public override Area Bounds => Around([new(-radius, -radius), new(radius, -radius), new(radius, radius), new(-radius, radius)]);

    protected override bool ContainsLocal(Vector2 point) => point.LengthSquared() <= radius * radius;

    protected override Vector2 ClosestLocal(Vector2 point) => Vector2.Normalize(point) * radius;
}

public sealed class BoxShape : Shape
{
    /// A mirrored figure may leave a negative width; only the absolute value counts.
    public Vector2 size = Vector2.One;

    Vector2 Half => Vector2.Abs(size) / 2;

    public override Area Bounds => Around([-Half, new(Half.X, -Half.Y), Half, new(-Half.X, Half.Y)]);

    protected override bool ContainsLocal(Vector2 point) => Math.Abs(point.X) <= Half.X && Math.Abs(point.Y) <= Half.Y;

    protected override Vector2 ClosestLocal(Vector2 point) => Vector2.Clamp(point, -Half, Half);
}

/// A closed outline of three corners or more, which may have dents.
public sealed class PolygonShape : Shape
{
    public Vector2[] corners = [];

    public override Area Bounds => Around(corners);

    protected override bool ContainsLocal(Vector2 point)
    {
        var inside = false;
        for (int i = 0, j = corners.Length - 1; i < corners.Length; j = i++)
        {
            Vector2 a = corners[i],
                b = corners[j];
            if (a.Y > point.Y != b.Y > point.Y && point.X < (b.X - a.X) * (point.Y - a.Y) / (b.Y - a.Y) + a.X)
                inside = !inside;
        }
        return inside;
    }

    protected override Vector2 ClosestLocal(Vector2 point)
    {
        var best = point;
        var distance = float.MaxValue;
        for (int i = 0, j = corners.Length - 1; i < corners.Length; j = i++)
        {
            Vector2 from = corners[j],
                way = corners[i] - from;
            var share = way == default ? 0 : Math.Clamp(Vector2.Dot(point - from, way) / way.LengthSquared(), 0, 1);
            var here = from + way * share;
            if (Vector2.DistanceSquared(here, point) is var d && d < distance)
                (best, distance) = (here, d);
        }
        return best;
    }
}
