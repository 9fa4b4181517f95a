/*
 * A rectangle for hit tests and clipping, in which the lower and left edges belong to it and the
 * upper and right ones do not.
 */
using System.Numerics;

namespace Tarnwick.Engine;

/// An axis-aligned rectangle, given by its lower left corner.
public readonly record struct Area(Vector2 Min, Vector2 Size)
{
    public Area(float x, float y, float width, float height)
        : this(new(x, y), new(width, height)) { }

    public Vector2 Max => Min + Size;
    public Vector2 Center => Min + Size / 2;
    public float Width => Size.X;
    public float Height => Size.Y;

    public bool Contains(Vector2 point) => point.X >= Min.X && point.Y >= Min.Y && point.X < Max.X && point.Y < Max.Y;

    /// <summary>
    /// Areas that only share an edge do not overlap.
    /// </summary>
    public bool Overlaps(Area other) => Min.X < other.Max.X && other.Min.X < Max.X && Min.Y < other.Max.Y && other.Min.Y < Max.Y;

    public Area Intersect(Area other)
    {
        var min = Vector2.Max(Min, other.Min);
        // Without the clamp, areas that lie apart would give a negative size.
        return new(min, Vector2.Max(Vector2.Zero, Vector2.Min(Max, other.Max) - min));
    }
}
