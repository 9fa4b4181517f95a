/*
 * Callers fill the list with quads and call Flush, which paints them into an array of pixels that
 * the indexer then reads. Flush splits the picture into 16 horizontal strips that run in parallel;
 * Paint blends one shape into one strip, with its colours from Sample. The pixels are kept between
 * calls, so a later Flush paints over an earlier one.
 */
using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Content.Builder.Art;

/// Draws the game's quads without a graphics card, with the same result as the window's shader: for contact sheets, film strips and tests.
public sealed class SoftPainter(int width, int height)
{
    /// <summary>
    /// Premultiplied, row by row from the top, whereas the list and the indexer count y from below.
    /// </summary>
    readonly Vector4[] pixels = new Vector4[width * height];

    public DrawList List { get; } = new() { targetSize = new(width, height) };

    /// The colour at a point, from the lower left corner; not premultiplied.
    public Engine.Color this[int x, int y]
    {
        get
        {
            // With a height of 900, y = 0 reads row 899. Dividing by alpha undoes the
            // premultiplying, which a pixel without alpha cannot have.
            var p = pixels[(height - 1 - y) * width + x];
            return p.W <= 0 ? Engine.Color.Clear : new(p.X / p.W, p.Y / p.W, p.Z / p.W, p.W);
        }
    }

    /// Draws the content of the list and clears it.
    public void Flush()
    {
        const int bands = 16;
        List.Arrange();
        Parallel.For(0, bands, band =>
        {
            // Every strip walks all quads in the list's order, so overlaps blend correctly, and
            // writes only its own rows, so no lock is needed. At a height of 900, strip 0 has rows
            // 0 to 55 and strip 1 rows 56 to 111.
            for (var b = 0; b < List.BatchCount; b++)
            {
                var batch = List[b];
                for (var q = batch.firstQuad; q < batch.firstQuad + batch.quads; q++)
                {
                    var v = List.vertices.AsSpan(q * 4, 4);
                    var texture = batch.textures[(int)v[0].slot]!;
                    // Nearly all quads are parallelograms, except those cut by a mask.
                    var whole = Vector2.DistanceSquared(v[0].position + v[2].position, v[1].position + v[3].position) < 0.01f;
                    // Three corners define a parallelogram; any other quad is split along the line
                    // from corner 0 to corner 2.
                    Paint(texture, v[0], v[1], whole ? v[3] : v[2], whole, band * height / bands, (band + 1) * height / bands);
                    if (!whole)
                        Paint(texture, v[0], v[2], v[3], false, band * height / bands, (band + 1) * height / bands);
                }
            }
        });
        var (view, light) = (List.view, List.light);
        List.Clear();
        (List.view, List.light) = (view, light);
    }

    /// Draws a triangle, or the parallelogram in which b and c are the neighbours of corner a.
    void Paint(Texture texture, in Vertex a, in Vertex b, in Vertex c, bool whole, int fromRow, int toRow)
    {
        Vector2 p = Flip(a.position),
            along = Flip(b.position) - p,
            up = Flip(c.position) - p;
        var area = Cross(along, up);
        // u and v are divided by the area, so shapes with almost none are dropped.
        if (MathF.Abs(area) < 0.0001f)
            return;
        Vector2 min = Vector2.Min(Vector2.Min(p, p + along), p + up),
            max = Vector2.Max(Vector2.Max(p, p + along), p + up);
        if (whole)
            (min, max) = (Vector2.Min(min, p + along + up), Vector2.Max(max, p + along + up));
        int top = Math.Max(fromRow, (int)MathF.Floor(min.Y)),
            bottom = Math.Min(toRow - 1, (int)MathF.Ceiling(max.Y));
        int left = Math.Max(0, (int)MathF.Floor(min.X)),
            right = Math.Min(width - 1, (int)MathF.Ceiling(max.X));
        Vector4 tint = Four(a.color),
            added = Four(a.effect) with { W = 0 };
        var grey = (a.effect >> 24) / 255f;
        for (var y = top; y <= bottom; y++)
        for (var x = left; x <= right; x++)
        {
            var at = new Vector2(x + 0.5f, y + 0.5f) - p;
            // Shares of the way from a to b and from a to c. The area keeps its sign, so both
            // windings work.
            float u = Cross(at, up) / area,
                v = Cross(along, at) / area;
            // u = 0 is painted but u = 1 is not, so that quads side by side do not both blend a
            // pixel on their common edge.
            if (u < 0 || v < 0 || (whole ? u >= 1 || v >= 1 : u + v >= 1))
                continue;
            var color = Sample(texture, a.uv + (b.uv - a.uv) * u + (c.uv - a.uv) * v);
            var covered = color.W * (tint.W > 0 ? tint.W : 0);
            color = color * tint + added * covered;
            if (grey > 0)
            {
                var light = color.X * 0.3f + color.Y * 0.59f + color.Z * 0.11f;
                color = Vector4.Lerp(color, new(light, light, light, color.W), grey);
            }
            ref var under = ref pixels[y * width + x];
            // A tint with alpha 0 hides nothing underneath and only adds its light, which is
            // capped at one.
            under = Vector4.Min(Vector4.One, color + under * (1 - color.W));
        }
    }

    Vector2 Flip(Vector2 v) => new(v.X, height - v.Y);

    static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    static Vector4 Four(uint c) => new Vector4(c & 255, c >> 8 & 255, c >> 16 & 255, c >> 24) / 255;

    static Vector4 Sample(Texture texture, Vector2 uv)
    {
        // Texels have their middles at halves: at width 4, u = 0.5 gives x = 1.5, an equal mix of
        // texels 1 and 2.
        float x = uv.X * texture.Width - 0.5f,
            y = uv.Y * texture.Height - 0.5f;
        int left = (int)MathF.Floor(x),
            top = (int)MathF.Floor(y);
        return Vector4.Lerp(
            Vector4.Lerp(Texel(texture, left, top), Texel(texture, left + 1, top), x - left),
            Vector4.Lerp(Texel(texture, left, top + 1), Texel(texture, left + 1, top + 1), x - left),
            y - top
        );
    }

    static Vector4 Texel(Texture texture, int x, int y)
    {
        var at = (Math.Clamp(y, 0, texture.Height - 1) * texture.Width + Math.Clamp(x, 0, texture.Width - 1)) * 4;
        var p = texture.pixels!;
        return new Vector4(p[at], p[at + 1], p[at + 2], p[at + 3]) / 255;
    }
}
