using System.Numerics;
using SkiaSharp;
using Tarnwick.Engine;

namespace Tarnwick.Content.Builder.Art;

/// Draws the game's quads without a graphics card, as the window's shader would: for contact sheets, film strips and tests of pictures.
public sealed class SoftPainter(int width, int height)
{
    readonly Vector4[] pixels = new Vector4[width * height];

    public DrawList List { get; } = new() { targetSize = new(width, height) };

    public void Fill(Engine.Color color) => Array.Fill(pixels, new Vector4(color.R, color.G, color.B, 1) * color.A);

    /// The colour at a point, from the lower left corner; not multiplied by its alpha.
    public Engine.Color this[int x, int y]
    {
        get
        {
            var p = pixels[(height - 1 - y) * width + x];
            return p.W <= 0 ? Engine.Color.Clear : new(p.X / p.W, p.Y / p.W, p.Z / p.W, p.W);
        }
    }

    /// Draws what the list holds, and empties it.
    public void Flush()
    {
        const int bands = 16;
        Parallel.For(0, bands, band =>
        {
            for (var b = 0; b < List.BatchCount; b++)
            {
                var batch = List[b];
                for (var q = batch.firstQuad; q < batch.firstQuad + batch.quads; q++)
                {
                    var v = List.vertices.AsSpan(q * 4, 4);
                    var texture = batch.textures[(int)v[0].slot]!;
                    Triangle(texture, v[0], v[1], v[2], band * height / bands, (band + 1) * height / bands);
                    Triangle(texture, v[0], v[2], v[3], band * height / bands, (band + 1) * height / bands);
                }
            }
        });
        var (view, light) = (List.view, List.light);
        List.Clear();
        (List.view, List.light) = (view, light);
    }

    void Triangle(Texture texture, in Vertex a, in Vertex b, in Vertex c, int fromRow, int toRow)
    {
        Vector2 p = Flip(a.position), q = Flip(b.position), r = Flip(c.position);
        var area = Cross(q - p, r - p);
        if (MathF.Abs(area) < 0.0001f) return;
        int top = Math.Max(fromRow, (int)MathF.Floor(MathF.Min(p.Y, MathF.Min(q.Y, r.Y)))), bottom = Math.Min(toRow - 1, (int)MathF.Ceiling(MathF.Max(p.Y, MathF.Max(q.Y, r.Y))));
        int left = Math.Max(0, (int)MathF.Floor(MathF.Min(p.X, MathF.Min(q.X, r.X)))), right = Math.Min(width - 1, (int)MathF.Ceiling(MathF.Max(p.X, MathF.Max(q.X, r.X))));
        Vector4 tint = Four(a.color), added = Four(a.effect) with { W = 0 };
        var grey = (a.effect >> 24) / 255f;
        for (var y = top; y <= bottom; y++)
            for (var x = left; x <= right; x++)
            {
                var at = new Vector2(x + 0.5f, y + 0.5f);
                float u = Cross(q - at, r - at) / area, v = Cross(r - at, p - at) / area, w = 1 - u - v;
                // A shared edge belongs to one of its triangles only.
                if (u < 0 || v < 0 || w < 0 || u == 0 && area > 0 || v == 0 && area > 0 || w == 0 && area > 0) continue;
                var color = Sample(texture, a.uv * u + b.uv * v + c.uv * w);
                var covered = color.W * (tint.W > 0 ? tint.W : 0);
                color = color * tint + added * covered;
                if (grey > 0)
                {
                    var light = color.X * 0.3f + color.Y * 0.59f + color.Z * 0.11f;
                    color = Vector4.Lerp(color, new(light, light, light, color.W), grey);
                }
                ref var under = ref pixels[y * width + x];
                under = Vector4.Min(Vector4.One, color + under * (1 - color.W));
            }
    }

    Vector2 Flip(Vector2 v) => new(v.X, height - v.Y);

    static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    static Vector4 Four(uint c) => new Vector4(c & 255, c >> 8 & 255, c >> 16 & 255, c >> 24) / 255;

    static Vector4 Sample(Texture texture, Vector2 uv)
    {
        float x = uv.X * texture.Width - 0.5f, y = uv.Y * texture.Height - 0.5f;
        int left = (int)MathF.Floor(x), top = (int)MathF.Floor(y);
        return Vector4.Lerp(Vector4.Lerp(Texel(texture, left, top), Texel(texture, left + 1, top), x - left),
            Vector4.Lerp(Texel(texture, left, top + 1), Texel(texture, left + 1, top + 1), x - left), y - top);
    }

    static Vector4 Texel(Texture texture, int x, int y)
    {
        var at = (Math.Clamp(y, 0, texture.Height - 1) * texture.Width + Math.Clamp(x, 0, texture.Width - 1)) * 4;
        var p = texture.pixels!;
        return new Vector4(p[at], p[at + 1], p[at + 2], p[at + 3]) / 255;
    }

    public void Save(string file)
    {
        using var picture = new SKBitmap(new SKImageInfo(width, height, SKColorType.Rgba8888, SKAlphaType.Premul));
        var bytes = picture.GetPixelSpan();
        for (var i = 0; i < pixels.Length; i++)
        {
            var p = pixels[i] * 255;
            (bytes[i * 4], bytes[i * 4 + 1], bytes[i * 4 + 2], bytes[i * 4 + 3]) = ((byte)(p.X + 0.5f), (byte)(p.Y + 0.5f), (byte)(p.Z + 0.5f), (byte)(p.W + 0.5f));
        }
        using var read = picture.PeekPixels();
        using var stream = File.Create(file);
        read.Encode(stream, new SKPngEncoderOptions(SKPngEncoderFilterFlags.AllFilters, 6));
    }
}
