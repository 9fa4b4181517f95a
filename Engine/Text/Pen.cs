/*
 * Builds the quads for one run of text and appends them to a list that the caller owns. Letters go
 * through Glyph, which takes an image from GlyphAtlas at a rounded pixel size and places it. Icons
 * and underlines go through Box, which maps two corners with the matrix and rounds nothing.
 * Positions come in the label's units and leave in pixels, and each colour is multiplied by the
 * light before it is packed.
 */
using System.Numerics;

namespace Tarnwick.Engine;

/// A quad of a text in pixels, kept until the text changes.
readonly record struct Stroke(Texture Texture, Vertex A, Vertex B, Vertex C, Vertex D);

/// Turns letters into strokes. Upright letters are aligned to whole pixels; rotated ones are not.
readonly ref struct Pen(List<Stroke> strokes, Matrix3x2 toPixels, float unit, Color light)
{
    const float Slant = 0.2f;
    const float BoldLine = 0.02f;

    readonly bool upright = toPixels.M12 == 0 && toPixels.M21 == 0 && toPixels is { M11: > 0, M22: > 0 };
    /// <summary>
    /// Pixels per label unit along the x axis now, whereas unit is the scale for which the images
    /// are requested. Glyph bridges the two by stretching.
    /// </summary>
    readonly float real = new Vector2(toPixels.M11, toPixels.M12).Length();

    public void Glyph(PlacedGlyph glyph, Vector2 at, Color upper, Color lower, float line)
    {
        var pixels = glyph.Size * unit;
        // Small letters are drawn at quarters of a pixel, so that their distances are even.
        var isSmall = pixels < 40;
        // Counted in quarters of a pixel: 12.3 pixels become 49, while 50.4 become 200, a whole 50
        // pixels.
        var size = isSmall ? (int)MathF.Round(pixels * 4) : (int)MathF.Round(pixels) * 4;
        if (size <= 0 || upper.A <= 0 && lower.A <= 0)
            return;
        var point = Vector2.Transform(at, toPixels);
        var shift = 0;
        if (upright)
        {
            // A small letter at x = 10.3 snaps to 10.25, so its quad starts at pixel 10 and the
            // atlas supplies an image shifted by 1 quarter.
            var x = MathF.Floor(point.X * 4 + 0.5f) / 4;
            shift = isSmall ? (int)((x - MathF.Floor(x)) * 4) : 0;
            point = new(isSmall ? MathF.Floor(x) : MathF.Round(point.X), MathF.Round(point.Y));
        }
        if (glyph.Style.Bold)
            line += BoldLine * glyph.Size;
        // The line width is passed in eighths of a pixel, so nearly equal widths ask for the same
        // image.
        var image = GlyphAtlas.Get(glyph.File!, glyph.Glyph, size, (int)MathF.Round(line * unit * 8), shift);
        if (image.Texture == null)
            return;
        // The letters were drawn for another size and are scaled until the size is constant again.
        var stretch = real / unit;
        // The steps on the screen for one pixel of the image, to the right and up.
        var right = upright ? new Vector2(stretch, 0) : Vector2.TransformNormal(Vector2.UnitX, toPixels) / unit;
        var up = upright ? new Vector2(0, stretch) : Vector2.TransformNormal(Vector2.UnitY, toPixels) / unit;
        var lean = glyph.Style.Italic ? right * Slant : Vector2.Zero;
        var corner = point + right * image.Left + up * image.Bottom;
        Vector2 wide = right * image.Width,
            high = up * image.Height;
        // Italics lean around the baseline. With an image from 5 pixels below it to 20 above, the
        // lower edge moves 1 pixel left and the upper edge 4 right.
        Vector2 low = lean * image.Bottom,
            top = lean * (image.Bottom + image.Height);
        uint a = (lower * light).Pack(),
            b = (upper * light).Pack();
        strokes.Add(
            new(
                image.Texture,
                new()
                {
                    position = corner + low,
                    uv = new(image.UvMin.X, image.UvMax.Y),
                    color = a,
                },
                new()
                {
                    position = corner + wide + low,
                    uv = image.UvMax,
                    color = a,
                },
                new()
                {
                    position = corner + wide + high + top,
                    uv = new(image.UvMax.X, image.UvMin.Y),
                    color = b,
                },
                new()
                {
                    position = corner + high + top,
                    uv = image.UvMin,
                    color = b,
                }
            )
        );
    }

    public void Icon(PlacedGlyph glyph, Vector2 at, float alpha)
    {
        // The advance from TextLayout sets the scale for both axes, so the icon keeps its
        // proportions. At size 40 an icon 46 high reaches from 9 below the baseline to 37 above.
        var icon = glyph.Icon!;
        var covered = icon.Covered;
        var scale = new Vector2(glyph.Advance / icon.size.X);
        // Icons are centred on the capitals.
        var foot = at + new Vector2(0, glyph.Size * 0.35f - icon.size.Y * scale.Y / 2);
        var texture = new Vector2(icon.texture.Width, icon.texture.Height);
        Box(
            icon.texture,
            foot + covered.Min * scale,
            foot + covered.Max * scale,
            icon.source.Min / texture,
            icon.source.Max / texture,
            Color.White.WithAlpha(alpha)
        );
    }

    public void Underline(PlacedGlyph glyph, Vector2 at, Color color) =>
        Box(
            Texture.White,
            at + new Vector2(0, -glyph.Size * 0.14f),
            at + new Vector2(glyph.Advance, -glyph.Size * 0.08f),
            Vector2.Zero,
            Vector2.One,
            color
        );

    void Box(Texture texture, Vector2 min, Vector2 max, Vector2 uvMin, Vector2 uvMax, Color color)
    {
        var packed = (color * light).Pack();
        // A local function in a struct cannot use the parameters of the primary constructor, so
        // the matrix is copied first.
        var place = toPixels;
        Vertex Corner(float x, float y, float u, float v) =>
            new()
            {
                position = Vector2.Transform(new(x, y), place),
                uv = new(u, v),
                color = packed,
            };
        strokes.Add(
            new(
                texture,
                Corner(min.X, min.Y, uvMin.X, uvMax.Y),
                Corner(max.X, min.Y, uvMax.X, uvMax.Y),
                Corner(max.X, max.Y, uvMax.X, uvMin.Y),
                Corner(min.X, max.Y, uvMin.X, uvMin.Y)
            )
        );
    }
}
