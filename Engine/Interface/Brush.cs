/*
 * Turns one piece of an image into quads on the draw list, cut to the filled share. A full share
 * goes out as a single quad. A horizontal or vertical fill shortens the piece and its texture
 * range along one axis, while a radial fill clips it as a polygon and sends the rest as a fan. The
 * image may be null only if the share is at least 1, because only a partial fill reads it.
 */
using System.Numerics;

namespace Tarnwick.Engine;

/// Paints upright pieces of an image in one colour, without what its fill hides.
readonly ref struct Brush(DrawList list, uint color, uint effect, Image? image, float share)
{
    /// A piece between two corners, with its corners on the texture; the fill is relative to <paramref name="whole"/>.
    public void Paint(Texture texture, Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Area whole)
    {
        if (share < 1 && image!.fill == ImageFill.Radial)
        {
            PaintSector(texture, min, max, uvMin, uvMax, whole);
            return;
        }
        if (share < 1)
        {
            var axis = image!.fill == ImageFill.Horizontal ? 0 : 1;
            // The fill is measured on the whole image, so a piece may lie inside it, outside it or
            // across its edge.
            float from = whole.Min[axis],
                to = whole.Max[axis];
            if (image.fillReversed)
                from = to - (to - from) * share;
            else
                to = from + (to - from) * share;
            var length = max[axis] - min[axis];
            float first = Math.Max(from, min[axis]),
                last = Math.Min(to, max[axis]);
            // The fill does not reach this piece; a share of 0 ends here too.
            if (last <= first)
                return;
            var (uvFrom, uvTo, start) = (uvMin[axis], uvMax[axis], min[axis]);
            // With a whole of 0 to 100, a share of 0.5 and a piece from 40 to 80, the span left is
            // 40 to 50, so the first quarter of the texture range stays.
            uvMin[axis] = uvFrom + (uvTo - uvFrom) * (first - start) / length;
            uvMax[axis] = uvFrom + (uvTo - uvFrom) * (last - start) / length;
            (min[axis], max[axis]) = (first, last);
        }
        list.Quad(
            texture,
            Corner(min, uvMin),
            Corner(new(max.X, min.Y), new(uvMax.X, uvMin.Y)),
            Corner(max, uvMax),
            Corner(new(min.X, max.Y), new(uvMin.X, uvMax.Y))
        );
    }

    Vertex Corner(Vector2 position, Vector2 uv) =>
        new()
        {
            position = position,
            uv = uv,
            color = color,
            effect = effect,
        };

    void PaintSector(Texture texture, Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Area whole)
    {
        var turn = share * MathF.Tau;
        Span<Vector2> points = stackalloc Vector2[8],
            next = stackalloc Vector2[8];
        // Texture units for each unit of position, so that corners made by clipping get matching
        // coordinates.
        var scale = (uvMax - uvMin) / (max - min);
        for (var half = 0; half < 2; half++)
        {
            // A sector over half a turn is not convex, so it is painted in two halves.
            var (from, to) = half == 0 ? (0, Math.Min(turn, MathF.PI)) : (MathF.PI, turn);
            if (to <= from)
                return;
            points[0] = min;
            points[1] = new(max.X, min.Y);
            points[2] = max;
            points[3] = new(min.X, max.Y);
            // Two clips leave what lies between both rays. Each adds at most one corner to a
            // convex polygon, so four become at most six and fit the buffers. The second writes
            // back into points, which is why each half refills them.
            var count = Keep(points, next, 4, whole.Center, from, 1);
            count = Keep(next, points, count, whole.Center, to, -1);
            // Each quad covers two triangles of the fan around points[0]. With five corners the
            // second quad repeats the last one, so half of it has no area. Fewer than three
            // corners paint nothing.
            for (var i = 1; i + 1 < count; i += 2)
            {
                Vector2 a = points[0],
                    b = points[i],
                    c = points[i + 1],
                    d = points[Math.Min(i + 2, count - 1)];
                list.Quad(
                    texture,
                    Corner(a, uvMin + (a - min) * scale),
                    Corner(b, uvMin + (b - min) * scale),
                    Corner(c, uvMin + (c - min) * scale),
                    Corner(d, uvMin + (d - min) * scale)
                );
            }
        }
    }

    /// Keeps the part of a polygon that lies clockwise (side 1) or counter-clockwise (side -1) of a ray from the middle; angle 0 points up.
    int Keep(ReadOnlySpan<Vector2> points, Span<Vector2> kept, int count, Vector2 middle, float angle, float side)
    {
        var (x, y) = MathF.SinCos(angle);
        // Mirrors the ray left to right; the side to keep changes with it.
        if (image!.fillReversed)
            (x, side) = (-x, -side);
        var total = 0;
        for (var i = 0; i < count; i++)
        {
            Vector2 from = points[i],
                to = points[(i + 1) % count];
            // The signed distance from the line through the middle, positive on the kept side. At
            // angle 0 with side 1 it is the distance to the right of the middle.
            var a = side * (y * (from.X - middle.X) - x * (from.Y - middle.Y));
            var b = side * (y * (to.X - middle.X) - x * (to.Y - middle.Y));
            if (a >= 0)
                kept[total++] = from;
            // The edge crosses the line: distances 3 and -1 put the new corner at 3 / 4 of the
            // way. The signs differ, so the divisor is not zero.
            if (a >= 0 != b >= 0)
                kept[total++] = Vector2.Lerp(from, to, a / (a - b));
        }
        return total;
    }
}
