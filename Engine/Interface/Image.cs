using System.Numerics;

namespace Tarnwick.Engine;

public enum ImageFill
{
    None,
    Horizontal,
    Vertical,
    Radial,
}

/// A sprite on a canvas, or a plain colour without one. The borders of a sprite are not stretched.
public class Image : Graphic
{
    public Sprite? sprite;

    /// Replaces the sprite, for instance while a button is pressed.
    public Sprite? overrideSprite;

    /// Repeats the sprite instead of stretching it.
    public bool tiled;

    /// Keeps the aspect ratio of the sprite, which is centred.
    public bool preserveAspect;

    /// Shows only a part: see <see cref="fillAmount"/>.
    public ImageFill fill;

    /// The visible share from 0 to 1: from the left, from the bottom, or clockwise from the top.
    public float fillAmount = 1;

    /// Fills from the right, from the top, or counter-clockwise.
    public bool fillReversed;

    /// Presses pass through pixels with less alpha. Needs a texture that keeps its pixels.
    public float alphaThreshold;

    /// Added light; its alpha is the share of grey.
    public Color effect = Color.Clear;

    protected Sprite? Shown => overrideSprite ?? sprite;

    /// A section of the sprite and its place on the canvas, along one axis.
    readonly record struct Span(float From, float To, float At, float End);

    const int MostTiles = 64;

    /// How much larger than its rectangle the sprite is drawn, around the same centre.
    protected virtual float Bleed => 1;

    Area Inner(Sprite? shown)
    {
        var area = owner.rect!.Area;
        if (Bleed != 1)
            area = new(area.Center - area.Size * Bleed / 2, area.Size * Bleed);
        if (!preserveAspect || shown == null || shown.size.X <= 0 || shown.size.Y <= 0)
            return area;
        var size = shown.size * Math.Min(area.Width / shown.size.X, area.Height / shown.size.Y);
        return new(area.Center - size / 2, size);
    }

    public override void Draw(DrawList list, float alpha)
    {
        var tone = (color * tint).WithAlpha(color.A * tint.A * alpha);
        var share = fill == ImageFill.None ? 1 : Math.Clamp(fillAmount, 0, 1);
        if (tone.A <= 0 || share <= 0)
            return;
        var outer = list.view;
        list.view = owner.World * outer;
        var brush = new Brush(list, (tone * list.light).Pack(), effect.PackPlain(), this, share);
        var shown = Shown;
        var area = Inner(shown);
        if (shown == null)
            brush.Paint(Texture.White, area.Min, area.Max, new(0.5f), new(0.5f), area);
        else
        {
            Span<Span> columns = stackalloc Span[MostTiles],
                rows = stackalloc Span[MostTiles];
            var (across, up) = Cut(shown, area, columns, rows);
            // From units of the sprite to shares of the texture, whose y axis points down.
            var covered = shown.Covered;
            var texture = new Vector2(shown.texture.Width, shown.texture.Height);
            var scale = shown.source.Size / covered.Size / texture;
            var left = shown.source.Min.X / texture.X - covered.Min.X * scale.X;
            var bottom = shown.source.Max.Y / texture.Y + covered.Min.Y * scale.Y;
            foreach (var row in rows[..up])
            foreach (var column in columns[..across])
                brush.Paint(
                    shown.texture,
                    new(column.At, row.At),
                    new(column.End, row.End),
                    new(left + column.From * scale.X, bottom - row.From * scale.Y),
                    new(left + column.To * scale.X, bottom - row.To * scale.Y),
                    area
                );
        }
        list.view = outer;
    }

    (int Across, int Up) Cut(Sprite shown, Area area, Span<Span> columns, Span<Span> rows)
    {
        var (border, size) = (shown.border, shown.size);
        // A small copy in the same proportions, such as the cell of an item, is scaled as a whole, because its middle may have an ornament.
        if (area.Width < size.X && Math.Abs(area.Width / area.Height - size.X / size.Y) < 0.05f)
            border = default;
        // Borders that do not fit shrink by the same factor, so that round corners stay round.
        var shrink = Math.Min(
            1,
            Math.Min(area.Width / Math.Max(1e-3f, border.X + border.Z), area.Height / Math.Max(1e-3f, border.Y + border.W))
        );
        var covered = shown.Covered;
        return (
            Cut(columns, size.X, border.X, border.Z, shrink, area.Min.X, area.Max.X, covered.Min.X, covered.Max.X),
            Cut(rows, size.Y, border.Y, border.W, shrink, area.Min.Y, area.Max.Y, covered.Min.Y, covered.Max.Y)
        );
    }

    int Cut(Span<Span> spans, float size, float first, float last, float shrink, float from, float to, float trimFrom, float trimTo)
    {
        var count = 0;
        var (start, end) = (from + first * shrink, to - last * shrink);
        if (first > 0)
            Add(spans, ref count, new(0, first, from, start), trimFrom, trimTo);
        var middle = size - first - last;
        if (tiled && middle > 0)
        {
            // Limits the number of tiles by making very small ones larger.
            var step = Math.Max(middle, (end - start) / (MostTiles - 3));
            for (var at = start; at < end - 1e-3f; at += step)
                Add(
                    spans,
                    ref count,
                    new(first, first + middle * Math.Min(1, (end - at) / step), at, Math.Min(end, at + step)),
                    trimFrom,
                    trimTo
                );
        }
        else if (end > start)
            Add(spans, ref count, new(first, size - last, start, end), trimFrom, trimTo);
        if (last > 0)
            Add(spans, ref count, new(size - last, size, end, to), trimFrom, trimTo);
        return count;
    }

    /// Adds a section without the transparent edges that the packer has cut off.
    static void Add(Span<Span> spans, ref int count, Span span, float trimFrom, float trimTo)
    {
        var (from, to) = (Math.Max(span.From, trimFrom), Math.Min(span.To, trimTo));
        if (to <= from || span.End <= span.At)
            return;
        var scale = (span.End - span.At) / (span.To - span.From);
        spans[count++] = new(from, to, span.At + (from - span.From) * scale, span.At + (to - span.From) * scale);
    }

    public override bool Hits(Vector2 point) => alphaThreshold <= 0 || PixelAt(point) is not { } pixel || pixel.A >= alphaThreshold;

    /// The pixel of the sprite at a point in the object's own space: transparent beside the sprite, null if the texture has not kept its
    /// pixels.
    public Color? PixelAt(Vector2 point)
    {
        if (Shown is not { texture.pixels: { } pixels } shown)
            return null;
        Span<Span> columns = stackalloc Span[MostTiles],
            rows = stackalloc Span[MostTiles];
        var (across, up) = Cut(shown, Inner(shown), columns, rows);
        if (Unit(columns[..across], point.X) is not { } x || Unit(rows[..up], point.Y) is not { } y)
            return Color.Clear;
        var covered = shown.Covered;
        var source = shown.source;
        var column = (int)Math.Clamp(source.Min.X + (x - covered.Min.X) / covered.Width * source.Width, source.Min.X, source.Max.X - 1);
        var row = (int)Math.Clamp(source.Max.Y - (y - covered.Min.Y) / covered.Height * source.Height, source.Min.Y, source.Max.Y - 1);
        var at = (row * shown.texture.Width + column) * 4;
        var alpha = pixels[at + 3] / 255f;
        return alpha == 0
            ? Color.Clear
            : new(pixels[at] / 255f / alpha, pixels[at + 1] / 255f / alpha, pixels[at + 2] / 255f / alpha, alpha);
    }

    static float? Unit(ReadOnlySpan<Span> spans, float at)
    {
        foreach (var span in spans)
            if (at >= span.At && at < span.End)
                return span.From + (at - span.At) / (span.End - span.At) * (span.To - span.From);
        return null;
    }
}
