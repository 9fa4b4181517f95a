using System.Numerics;
using System.Runtime.CompilerServices;

namespace Tarnwick.Engine;

/// Draws an outline as coverage: how much of each pixel the glyph fills, optionally with a line around it.
static class GlyphPainter
{
    /// Pixels from the top, and the position of the lower left corner relative to the pen, in whole pixels.
    public readonly record struct Picture(int Width, int Height, int Left, int Bottom, byte[] Coverage);

    /// <paramref name="scale"/> converts font units to pixels; <paramref name="shift"/> moves the glyph to the right by a part of a pixel.
    public static Picture Paint(GlyphShape shape, float scale, float shift, float line)
    {
        var reach = line > 0 ? line + 1 : 0;
        int left = (int)MathF.Floor(shape.Min.X * scale + shift - reach),
            right = (int)MathF.Ceiling(shape.Max.X * scale + shift + reach) + 1;
        int bottom = (int)MathF.Floor(shape.Min.Y * scale - reach),
            top = (int)MathF.Ceiling(shape.Max.Y * scale + reach) + 1;
        int width = right - left,
            height = top - bottom;
        // From here on x and y are relative to the upper left corner.
        var rings = shape
            .Rings.Select(ring => Array.ConvertAll(ring, p => new Vector2(p.X * scale + shift - left, top - p.Y * scale)))
            .ToList();
        var filled = Fill(rings, width, height);
        if (line > 0)
            Widen(filled, rings, width, height, line);
        return new(width, height, left, bottom, Array.ConvertAll(filled, c => (byte)(Math.Min(1, c) * 255 + 0.5f)));
    }

    /// Adds up, for each edge, the area to its right in the pixels that it crosses; a running sum along each row then gives the exact
    /// coverage.
    static float[] Fill(List<Vector2[]> rings, int width, int height)
    {
        var sums = new float[width * height + 2];
        foreach (var ring in rings)
            for (var i = 0; i < ring.Length; i++)
                Edge(sums, width, height, ring[i], ring[(i + 1) % ring.Length]);
        var total = 0f;
        for (var i = 0; i < width * height; i++)
        {
            if (i % width == 0)
                total = 0;
            total += sums[i];
            sums[i] = Math.Abs(total);
        }
        return sums;
    }

    static void Edge(float[] sums, int width, int height, Vector2 from, Vector2 to)
    {
        if (from.Y == to.Y)
            return;
        var direction = from.Y < to.Y ? 1f : -1f;
        if (direction < 0)
            (from, to) = (to, from);
        var slope = (to.X - from.X) / (to.Y - from.Y);
        var x = from.X;
        for (var y = Math.Max(0, (int)from.Y); y < Math.Min(height, (int)MathF.Ceiling(to.Y)); y++)
        {
            var row = y * width;
            var covered = Math.Min(y + 1, to.Y) - Math.Max(y, from.Y);
            var next = x + slope * covered;
            var amount = covered * direction;
            var (x0, x1) = x < next ? (x, next) : (next, x);
            var first = MathF.Floor(x0);
            var i = (int)first;
            var last = MathF.Ceiling(x1);
            if (last <= i + 1)
            {
                var middle = 0.5f * (x + next) - first;
                sums[row + i] += amount - amount * middle;
                sums[row + i + 1] += amount * middle;
            }
            else
            {
                var s = 1 / (x1 - x0);
                var start = x0 - first;
                var a0 = 0.5f * s * (1 - start) * (1 - start);
                var end = x1 - last + 1;
                var am = 0.5f * s * end * end;
                sums[row + i] += amount * a0;
                if (last == i + 2)
                    sums[row + i + 1] += amount * (1 - a0 - am);
                else
                {
                    var a1 = s * (1.5f - start);
                    sums[row + i + 1] += amount * (a1 - a0);
                    for (var k = i + 2; k < last - 1; k++)
                        sums[row + k] += amount * s;
                    var a2 = a1 + (last - i - 3) * s;
                    sums[row + (int)last - 1] += amount * (1 - a2 - am);
                }
                sums[row + (int)last] += amount * am;
            }
            x = next;
        }
    }

    /// Fills everything within the line width of the outline; corners become round.
    /// Vectors cannot be compiled ahead, and without optimisation the first letters would delay frames.
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    static void Widen(float[] filled, List<Vector2[]> rings, int width, int height, float line)
    {
        // Several pixels of a row at once, aligned to vectors.
        var step = Vector<float>.Count;
        var row = (width + step - 1) / step * step;
        var nearest = new float[row * height];
        Array.Fill(nearest, float.MaxValue);
        var reach = line + 1;
        foreach (var ring in rings)
            for (var i = 0; i < ring.Length; i++)
            {
                Vector2 a = ring[i],
                    b = ring[(i + 1) % ring.Length],
                    way = b - a;
                var length = way.LengthSquared();
                var inverse = length > 0 ? 1 / length : 0;
                int x0 = Math.Max(0, (int)(Math.Min(a.X, b.X) - reach)) / step * step,
                    x1 = Math.Min(width - 1, (int)(Math.Max(a.X, b.X) + reach));
                int y0 = Math.Max(0, (int)(Math.Min(a.Y, b.Y) - reach)),
                    y1 = Math.Min(height - 1, (int)(Math.Max(a.Y, b.Y) + reach));
                for (var y = y0; y <= y1; y++)
                {
                    var down = y + 0.5f - a.Y;
                    for (var x = x0; x <= x1; x += step)
                    {
                        var right = Vector<float>.Indices + new Vector<float>(x + 0.5f - a.X);
                        var share = Vector.Clamp(
                            (right * way.X + new Vector<float>(down * way.Y)) * inverse,
                            Vector<float>.Zero,
                            Vector<float>.One
                        );
                        var (dx, dy) = (right - share * way.X, new Vector<float>(down) - share * way.Y);
                        var known = nearest.AsSpan(y * row + x, step);
                        Vector.Min(new Vector<float>(known), dx * dx + dy * dy).CopyTo(known);
                    }
                }
            }
        for (var y = 0; y < height; y++)
        for (var x = 0; x < width; x++)
            if (nearest[y * row + x] is var distance && distance < reach * reach)
                filled[y * width + x] = Math.Max(filled[y * width + x], Math.Clamp(line + 0.5f - MathF.Sqrt(distance), 0, 1));
    }
}
