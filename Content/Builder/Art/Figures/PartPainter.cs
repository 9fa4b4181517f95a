using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// A painted path: filled, or drawn as a line of a given width.
readonly record struct Coat(SKPath Path, SKColor Colour, float Line = 0);

/// Paints the flat shapes of a part in the style of the game: each solid gets two tones, a rim of light and an ink line. Light comes from
/// the upper right on figures and from the upper left on things of the map (-1).
sealed class PartPainter(PartLibrary library, float side = 1)
{
    /// Shade is the shadow that other parts cast on this one. The returned outline is that for the thick line of the figure.
    public (List<Coat> Coats, SKPath Outline) Paint(
        string part,
        IReadOnlyDictionary<string, string> colours,
        float scale = 1,
        SKPath? shade = null
    )
    {
        var coats = new List<Coat>();
        var outline = new SKPath();
        Shape? solid = null;
        var layers = new List<Coat>();

        foreach (var shape in library[part])
        {
            var colour = library.Colour(shape.Role, colours);
            var path = shape.Line ? Brush(shape.Path, shape.Wide) : shape.Path;
            if (shape.In && solid != null)
            {
                layers.Add(new(Combine(path, SKPathOp.Intersect, solid.Path), colour));
                continue;
            }
            Finish();
            if (shape.Line || shape.Flat)
            {
                Fill(path, colour, shape.Opacity);
                if (shape.Out)
                    outline = Combine(outline, SKPathOp.Union, path);
                continue;
            }
            solid = shape;
            layers.Add(new(path, colour));
            outline = Combine(outline, SKPathOp.Union, path);
        }
        Finish();
        return (coats, outline);

        void Fill(SKPath path, SKColor colour, float opacity = 1)
        {
            if (!path.IsEmpty)
                coats.Add(new(path, colour.WithAlpha((byte)(opacity * 255))));
        }

        void Finish()
        {
            if (solid == null)
                return;
            var body = solid.Path;
            var small = Math.Min(body.TightBounds.Width, body.TightBounds.Height);
            float depth = solid.Shade ?? Math.Clamp(small * 0.15f, 2.5f, 13),
                rim = (solid.Rim ?? (small > 16 ? 3.6f : 0)) / scale,
                ink = (solid.Ink ?? 3) / scale;
            var dark = depth > 0 ? Combine(body, SKPathOp.Difference, Moved(body, side * depth * 0.75f, -depth)) : new SKPath();
            if (shade != null)
                dark = Combine(dark, SKPathOp.Union, Combine(shade, SKPathOp.Intersect, body));
            foreach (var layer in layers)
                Fill(layer.Path, layer.Colour);
            foreach (var layer in layers)
                Fill(Combine(layer.Path, SKPathOp.Intersect, dark), Tones.Shade(layer.Colour));
            if (rim > 0)
                Fill(
                    Combine(Combine(body, SKPathOp.Difference, Moved(body, side * -rim, rim * 0.9f)), SKPathOp.Difference, dark),
                    Tones.Light,
                    0.5f
                );
            if (ink > 0)
                coats.Add(new(body, Tones.Ink, ink));
            solid = null;
            layers.Clear();
        }
    }

    public static void Draw(SKCanvas canvas, IEnumerable<Coat> coats)
    {
        using var paint = new SKPaint { IsAntialias = true, StrokeJoin = SKStrokeJoin.Round };
        foreach (var coat in coats)
        {
            paint.Color = coat.Colour;
            paint.StrokeWidth = coat.Line;
            paint.Style = coat.Line > 0 ? SKPaintStyle.Stroke : SKPaintStyle.Fill;
            canvas.DrawPath(coat.Path, paint);
        }
    }

    public static SKPath Moved(SKPath path, SKMatrix by)
    {
        var moved = new SKPath(path);
        moved.Transform(by);
        return moved;
    }

    static SKPath Moved(SKPath path, float x, float y) => Moved(path, SKMatrix.CreateTranslation(x, y));

    public static SKPath Combine(SKPath a, SKPathOp how, SKPath b) => a.Op(b, how) ?? new SKPath();

    /// An ink stroke that is thicker in the middle and thin at both ends.
    static SKPath Brush(SKPath line, float width)
    {
        const int steps = 18;
        using var b = new SKPathBuilder();
        using var measure = new SKPathMeasure(line, false);
        do
        {
            var sides = new SKPoint[2 * steps + 2];
            for (var i = 0; i <= steps; i++)
            {
                measure.GetPositionAndTangent(measure.Length * i / steps, out var p, out var t);
                var w = width / 2 * (0.28f + 0.72f * MathF.Sin(MathF.PI * i / steps));
                sides[i] = new(p.X - t.Y * w, p.Y + t.X * w);
                sides[2 * steps + 1 - i] = new(p.X + t.Y * w, p.Y - t.X * w);
            }
            b.AddPoly(sides, true);
        } while (measure.NextContour());
        return b.Detach();
    }
}
