/*
 * Tests points against a polygon and finds the nearest point on its edges, in local coordinates
 * from which Shape has already subtracted the offset.
 */
using System.Numerics;

namespace Tarnwick.Engine;

/// A closed polygon of at least three corners, which need not be convex.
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
            // Each edge crossed toward larger x flips the result; horizontal edges fail the first
            // test, so the division never meets zero.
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
            // The share runs from 0 at corner j to 1 at corner i; without the check, two equal
            // neighbouring corners would give 0 / 0.
            var share = way == default ? 0 : Math.Clamp(Vector2.Dot(point - from, way) / way.LengthSquared(), 0, 1);
            var here = from + way * share;
            if (Vector2.DistanceSquared(here, point) is var d && d < distance)
                (best, distance) = (here, d);
        }
        return best;
    }
}
