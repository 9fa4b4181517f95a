/*
 * Places the characters of a RichText in lines for one font size and column width. Build calls
 * Fill once per line, which appends to Glyphs and returns where the next line starts; WidthOf then
 * measures the line. For even lines, Column first tries narrower widths with the same Fill and
 * removes its trial glyphs again. If the height allows no more lines, Build stops, and End may add
 * an ellipsis. Each Build clears the previous result, so an instance holds one layout at a time.
 */
using System.Numerics;

namespace Tarnwick.Engine;

/// A character with its pen position on the line and its style.
readonly record struct PlacedGlyph(
    int Index,
    FontFile? File,
    ushort Glyph,
    Vector2 Pen,
    float Advance,
    float Size,
    TextStyle Style,
    Sprite? Icon
);

/// Breaks a text into lines and places its characters. The origin is the upper left corner, y points up.
sealed class TextLayout
{
    /// <summary>
    /// Extra advance for bold letters in shares of their size, equal to the thickening by
    /// Pen.BoldLine: 1 unit at size 50.
    /// </summary>
    const float BoldSpread = 0.02f;
    const float IconScale = 1.15f;

    /// A range of glyphs, and the index of its first character.
    public readonly record struct Line(int From, int To, float Width, float Baseline, int Start);

    public List<PlacedGlyph> Glyphs { get; } = [];
    public List<Line> Lines { get; } = [];
    public Vector2 Size { get; private set; }

    /// From the top of the first line's box to the top of its capitals.
    public float CapGap { get; private set; }

    /// From the baseline of the last line to the lower edge.
    public float Foot { get; private set; }
    public bool WasCut { get; private set; }

    /// Whether a word was longer than a line.
    public bool BrokeWord { get; private set; }

    /// <param name="paragraphSpace">is added between paragraphs</param>
    /// <param name="even">gives the lines of a paragraph about the same length, without adding lines</param>
    public void Build(
        RichText text,
        Font font,
        float size,
        float lineSpacing,
        float paragraphSpace,
        float width,
        float height,
        TextOverflow overflow,
        Func<string, Sprite?>? icons,
        bool even = false
    )
    {
        Glyphs.Clear();
        Lines.Clear();
        WasCut = BrokeWord = false;
        // The descent is negative below the baseline. With ascent 0.9, descent -0.3 and size 40, a
        // step is 48. Larger styles within a line do not change it.
        var step = (font.Ascent - font.Descent) * size * lineSpacing;
        CapGap = (font.Ascent - font.CapHeight) * size;
        Foot = -font.Descent * size;
        float widest = 0,
            top = 0;
        // The last line may lack a quarter of its step: a height of 90 with steps of 48 holds 2
        // lines. At least one is always kept.
        var most = overflow == TextOverflow.Overflow || height <= 0 ? int.MaxValue : Math.Max(1, (int)((height + step * 0.25f) / step));
        var column = width;
        // The end is included, so an empty text still has one line, and a text that ends in a line
        // break has an empty last one.
        for (var start = 0; start <= text.Characters.Length; )
        {
            if (even && (start == 0 || text.Characters[start - 1] == '\n'))
                column = Column(text, font, size, width, start, icons);
            var first = Glyphs.Count;
            // As y points up, baselines are negative: -36 and then -84 for steps of 48 and a
            // scaled ascent of 36.
            var next = Fill(text, font, size, column, start, icons, -top - font.Ascent * size);
            var lineWidth = WidthOf(first);
            Lines.Add(new(first, Glyphs.Count, lineWidth, -top - font.Ascent * size, start));
            widest = Math.Max(widest, lineWidth);
            top += step;
            start = next;
            // Fill returns the length plus 1 at the end of the text, so the range must be checked
            // before looking at the previous character.
            if (start <= text.Characters.Length && text.Characters[start - 1] == '\n')
                top += paragraphSpace;
            // Reaching the last line counts as a cut only if there is text left.
            if (Lines.Count < most || start > text.Characters.Length)
                continue;
            WasCut = true;
            if (overflow == TextOverflow.Ellipsis)
                End(font, size, width, Lines[^1]);
            break;
        }
        Size = new(widest, top);
    }

    /// The narrowest column in which the paragraph has no more lines than in the full width.
    float Column(RichText text, Font font, float size, float width, int start, Func<string, Sprite?>? icons)
    {
        int Count(float column)
        {
            // A trial run that uses the end of Glyphs as scratch space and leaves it as it was. A
            // column that breaks a word counts as too narrow.
            var (lines, first) = (0, Glyphs.Count);
            for (var at = start; at <= text.Characters.Length && (at == start || text.Characters[at - 1] != '\n'); lines++)
                at = Fill(text, font, size, column, at, icons, 0);
            Glyphs.RemoveRange(first, Glyphs.Count - first);
            var broke = BrokeWord;
            BrokeWord = false;
            return broke ? int.MaxValue : lines;
        }

        var most = Count(width);
        if (most < 2)
            return width;
        var (narrow, wide) = (width / 2, width);
        // The wide end keeps to the allowed number of lines throughout. Six halvings bring a width
        // of 640 from a range of 320 down to 5.
        for (var i = 0; i < 6; i++)
        {
            var middle = (narrow + wide) / 2;
            (narrow, wide) = Count(middle) > most ? (middle, wide) : (narrow, middle);
        }
        return wide;
    }

    /// Blanks at the end of a line do not count.
    float WidthOf(int first)
    {
        // Blanks have neither file nor icon. The search runs from the end of the list, so it must
        // happen before the next line is filled.
        for (var i = Glyphs.Count - 1; i >= first; i--)
            if (Glyphs[i].File != null || Glyphs[i].Icon != null)
                return Glyphs[i].Pen.X + Glyphs[i].Advance;
        return 0;
    }

    /// Places one line and returns the start of the next one.
    int Fill(RichText text, Font font, float size, float width, int start, Func<string, Sprite?>? icons, float baseline)
    {
        var x = 0f;
        // The last place where the line may end: the character that would start the next line, and
        // the number of glyphs to keep.
        int breakAt = -1,
            glyphsAtBreak = 0;
        (FontFile? File, ushort Glyph) before = default;
        for (var i = start; i < text.Characters.Length; i++)
        {
            var character = text.Characters[i];
            if (character == '\n')
                return i + 1;
            var style = text.Styles[i];
            var own = size * style.Scale;
            var pen = new Vector2(x, baseline);
            if (text.Icons.TryGetValue(i, out var name))
            {
                var icon = icons?.Invoke(name);
                // Icons are 1.15 times as high as the font size and as wide as their proportions
                // demand. A missing icon keeps a glyph of no width.
                var advance = icon == null ? 0 : own * IconScale * icon.size.X / icon.size.Y;
                Glyphs.Add(new(i, null, 0, pen, advance, own, style, icon));
                x += advance;
                before = default;
            }
            else if (font.BlankWidth(character) is { } blank)
            {
                Glyphs.Add(new(i, null, 0, pen, blank * own, own, style, null));
                x += blank * own;
                before = default;
                if (character is ' ' or '\t' or '\u200B')
                    (breakAt, glyphsAtBreak) = (i + 1, Glyphs.Count);
                // Skips the width check, so blanks may hang over the edge without causing a break.
                continue;
            }
            else
            {
                // A surrogate pair gives one glyph with the index of its first half; the second
                // half is skipped.
                var code =
                    char.IsHighSurrogate(character) && i + 1 < text.Characters.Length
                        ? char.ConvertToUtf32(character, text.Characters[i + 1])
                    : char.IsLowSurrogate(character) ? -1
                    : character;
                if (code < 0)
                    continue;
                var (file, glyph) = font.Find(code);
                var unit = own / file.UnitsPerEm;
                // Kerning needs two neighbours from the same font file; blanks and icons interrupt
                // it. It moves x, so the glyph below cannot use the pen from above.
                if (before.File == file)
                    x += file.Kern(before.Glyph, glyph) * unit;
                var advance = file.Advance(glyph) * unit + (style.Bold ? own * BoldSpread : 0);
                Glyphs.Add(new(i, file, glyph, new(x, baseline), advance, own, style, null));
                x += advance;
                before = (file, glyph);
            }
            // The first character stays even if it is too wide; otherwise the line would be empty
            // and Build would never advance.
            if (width > 0 && x > width + 0.01f && i > start)
            {
                // A word that is longer than the line is broken anywhere.
                if (breakAt < 0)
                {
                    BrokeWord = true;
                    breakAt = i;
                    glyphsAtBreak = Glyphs.Count - 1;
                }
                // If the "d" of "ab cd" does not fit, "c" and "d" are removed and 3 is returned,
                // so the next line places them again.
                Glyphs.RemoveRange(glyphsAtBreak, Glyphs.Count - glyphsAtBreak);
                return breakAt;
            }
            // Comes after the width check, because the line may only end behind a character that
            // fits itself.
            if (character is '-' or '–' or '/' || character >= 0x3000 && character < 0xFF00)
                (breakAt, glyphsAtBreak) = (i + 1, Glyphs.Count);
        }
        return text.Characters.Length + 1;
    }

    void End(Font font, float size, float width, Line line)
    {
        var (file, glyph) = font.Find('…');
        var advance = file.Advance(glyph) * size / file.UnitsPerEm;
        // With a width of 200 and an ellipsis of 30, glyphs go until the last one ends at 170 or
        // before. If none remains, the ellipsis stands alone at the start.
        while (Glyphs.Count > line.From && Glyphs[^1].Pen.X + Glyphs[^1].Advance + advance > width)
            Glyphs.RemoveAt(Glyphs.Count - 1);
        var x = Glyphs.Count > line.From ? Glyphs[^1].Pen.X + Glyphs[^1].Advance : 0;
        var style = Glyphs.Count > line.From ? Glyphs[^1].Style : new TextStyle { Scale = 1 };
        Glyphs.Add(new(Glyphs.Count > line.From ? Glyphs[^1].Index : 0, file, glyph, new(x, line.Baseline), advance, size, style, null));
        // The line was added before its glyphs changed, so its range and width must be replaced.
        Lines[^1] = line with { To = Glyphs.Count, Width = x + advance };
    }
}
