/*
 * Places a laid-out label on its object and emits its letters as quads. Draw compares what the
 * letters depend on with the last drawing: while it matches, the kept strokes are only moved and
 * sent to the list again; otherwise Write refills them, calling Paint for the letters and, before
 * that, twice for an outline. Origin, Indent and Stretch turn layout positions into places on the
 * object, and RasterScale picks the scale at which glyphs are drawn.
 */
using System.Numerics;

namespace Tarnwick.Engine;

/// The positions of the letters on the object, and drawing them.
public partial class Label
{
    /// The upper left corner of the layout in the object's own space.
    Vector2 Origin(TextLayout built)
    {
        var area = owner.rect!.Area;
        // The middle alignment centres the capitals, not the whole box. With a height of 30, a
        // CapGap of 4 and a Foot of 6 they are 20 high, so top lies 14 above the centre.
        var capitals = built.Size.Y - built.CapGap - built.Foot;
        var top = vertical switch
        {
            VerticalAlignment.Top => area.Max.Y,
            VerticalAlignment.Bottom => area.Min.Y + built.Size.Y,
            VerticalAlignment.Baseline => area.Center.Y - (built.Lines.Count > 0 ? built.Lines[0].Baseline : 0),
            _ => area.Center.Y + capitals / 2 + built.CapGap,
        };
        return new(area.Min.X, top);
    }

    float Indent(TextLayout.Line line)
    {
        var free = owner.rect!.Size.X - line.Width;
        return horizontal switch
        {
            HorizontalAlignment.Center or HorizontalAlignment.Geometry => free / 2,
            HorizontalAlignment.Right => free,
            _ => 0,
        };
    }

    /// The width that justified lines add to each blank. The last line of a text is not stretched, unless the alignment is flush.
    float Stretch(TextLayout built, int index)
    {
        var line = built.Lines[index];
        if (horizontal != HorizontalAlignment.Flush && (horizontal != HorizontalAlignment.Justified || index == built.Lines.Count - 1))
            return 0;
        var blanks = 0;
        // Blanks that start at or beyond the line's width are not counted. With an object 200
        // wide, a line of 180 and 4 blanks, each grows by 5.
        for (var i = line.From; i < line.To; i++)
            if (built.Glyphs[i].File == null && built.Glyphs[i].Icon == null && built.Glyphs[i].Pen.X < line.Width)
                blanks++;
        return blanks == 0 ? 0 : (owner.rect!.Size.X - line.Width) / blanks;
    }

    public override void Draw(DrawList list, float alpha)
    {
        if (text.Length == 0)
            return;
        var built = Built();
        var view = list.view;
        var toPixels = owner.World * view;
        var unit = new Vector2(toPixels.M11, toPixels.M12).Length();
        if (unit <= 0)
            return;
        unit = RasterScale(unit);
        // Whatever changes the result of Write must be part of this, or old strokes would stay on
        // the screen. Evictions belongs to it because strokes hold positions in textures that may
        // be gone.
        var look = new Look(
            builds,
            GlyphAtlas.Evictions,
            unit,
            alpha,
            color,
            tint,
            lowerColor,
            outlineColor,
            outline,
            visibleCharacters,
            horizontal,
            vertical,
            list.light
        );
        if (look != drawn || !IsNear(toPixels))
        {
            // With nothing to show yet the label can wait; drawn stays as it was, so the next
            // picture tries again. A label with strokes is redrawn even when the atlas is busy.
            if (strokes.Count == 0 && GlyphAtlas.IsBusy)
                return;
            strokes.Clear();
            Write(built, toPixels, unit, alpha, list.light);
            (drawn, drawnAt) = (look, toPixels);
        }
        // The strokes are in pixels, so that upright text can be aligned to them.
        list.view = Matrix3x2.CreateTranslation(MathF.Round(toPixels.M31 - drawnAt.M31), MathF.Round(toPixels.M32 - drawnAt.M32));
        Texture? page = null;
        foreach (ref readonly var stroke in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(strokes))
        {
            // Kept strokes do not pass through GlyphAtlas.Get, so without this their page would
            // look unused and could be removed.
            if (stroke.Texture != page)
                GlyphAtlas.Touch(page = stroke.Texture);
            list.Quad(stroke.Texture, stroke.A, stroke.B, stroke.C, stroke.D);
        }
        list.view = view;
    }

    /// Whether the strokes only need to be moved by whole pixels, as in a scrolling list.
    bool IsNear(Matrix3x2 at)
    {
        if (at == drawnAt)
            return true;
        if (at.M12 != 0 || at.M21 != 0 || at.M11 != drawnAt.M11 || at.M22 != drawnAt.M22 || drawnAt.M12 != 0 || drawnAt.M21 != 0)
            return false;
        // Glyphs are drawn for quarter shifts of a pixel, so about half a quarter is tolerated:
        // 10.1 pixels sideways pass, 10.3 do not. Vertical movement is not checked, as Draw rounds
        // it.
        var beside = at.M31 - drawnAt.M31;
        return MathF.Abs(beside - MathF.Round(beside)) < 0.13f;
    }

    void Write(TextLayout built, Matrix3x2 toPixels, float unit, float alpha, Color light)
    {
        var pen = new Pen(strokes, toPixels, unit, light);
        var origin = Origin(built);
        if (outline > 0)
        {
            // Outlines lie over each other, so they fade faster than the letters. Otherwise a dark shadow would remain last.
            Paint(pen, built, origin, alpha * alpha, outline, 0.8f * Math.Max(outline * builtSize, 2.5f));
            Paint(pen, built, origin, alpha * alpha, outline, 0);
        }
        Paint(pen, built, origin, alpha, 0, 0);
    }

    /// While the size of a text changes, its letters are scaled; when it is constant again, they are drawn anew for that size.
    float RasterScale(float unit)
    {
        // Compares with the previous call, so this must run once per drawing. From a drawn scale
        // of 2, a growing text keeps 2 up to 3 and is redrawn beyond; a steady one takes its exact
        // scale unless the atlas is busy.
        var stands = MathF.Abs(unit - lastPixels) < 0.0005f * unit;
        lastPixels = unit;
        if (stands && !GlyphAtlas.IsBusy || drawnPixels <= 0 || unit > drawnPixels * 1.5f || unit < drawnPixels * 0.6f)
            drawnPixels = unit;
        return drawnPixels;
    }

    void Paint(in Pen pen, TextLayout built, Vector2 origin, float alpha, float line, float lower)
    {
        for (var l = 0; l < built.Lines.Count; l++)
        {
            var row = built.Lines[l];
            var (indent, stretch, added) = (Indent(row), Stretch(built, l), 0f);
            for (var i = row.From; i < row.To; i++)
            {
                var glyph = built.Glyphs[i];
                // Ends the whole text, so Index must not fall from one glyph to the next.
                if (glyph.Index >= visibleCharacters)
                    return;
                var at = origin + glyph.Pen + new Vector2(indent + added, -lower);
                if (glyph.File == null && glyph.Icon == null)
                    added += stretch;
                else if (glyph.Icon != null)
                {
                    if (line == 0)
                        pen.Icon(glyph, at, color.A * alpha);
                }
                else
                {
                    var paint = line > 0 ? outlineColor : (glyph.Style.Color ?? color) * tint;
                    var foot = line > 0 || glyph.Style.Color != null || lowerColor == null ? paint : lowerColor.Value * tint;
                    // Plain letters already carry the alpha of color in paint; an outline or a
                    // styled colour does not and gets it here.
                    var fade =
                        alpha
                        * (
                            line > 0 ? color.A
                            : glyph.Style.Color != null ? color.A
                            : 1
                        );
                    pen.Glyph(
                        glyph,
                        at,
                        paint.WithAlpha(paint.A * fade),
                        foot.WithAlpha(foot.A * fade),
                        line > 0 ? Math.Max(line * glyph.Size, 2.5f) : 0
                    );
                }
                // Stands after the branches so that blanks are underlined too.
                if (glyph.Style.Underlined && line == 0 && glyph.Advance > 0)
                    pen.Underline(glyph, at, (glyph.Style.Color ?? color) is var under ? under.WithAlpha(under.A * alpha) : default);
            }
        }
    }
}
