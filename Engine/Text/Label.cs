using System.Numerics;

namespace Tarnwick.Engine;

public enum TextOverflow
{
    Overflow,
    Truncate,
    Ellipsis,
}

/// A text on a canvas (in the world, use a canvas there). Its letters are drawn for the exact pixel size, so it is sharp at every size.
public partial class Label : Graphic, ILayoutElement, ICaretText
{
    readonly TextLayout layout = new();
    RichText? parsed;
    float builtSize;
    bool stale = true;
    Vector2 builtFor = new(-1);
    float lastPixels;
    float drawnPixels;
    int builds;

    /// Everything except the position that affects the strokes.
    readonly record struct Look(
        int Build,
        int Evictions,
        float Unit,
        float Alpha,
        Color Color,
        Color Tint,
        Color? Lower,
        Color Outline,
        float Line,
        int Visible,
        HorizontalAlignment Horizontal,
        VerticalAlignment Vertical,
        Color Light
    );

    readonly List<Stroke> strokes = [];
    Look drawn;
    Matrix3x2 drawnAt;

    public Label() => raycastTarget = false;

    public Label(string text, float size = 34)
        : this() => (this.text, this.size) = (text, size);

    public string text
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value ?? "";
            parsed = null;
            Changed();
        }
    } = "";

    public Font typeface
    {
        get;
        set => Set(ref field, value);
    } = Font.Title;

    /// The height of the font in canvas units. Capitals are about 0.7 of it.
    public float size
    {
        get;
        set => Set(ref field, value);
    } = 34;

    public float lineHeight
    {
        get;
        set => Set(ref field, value);
    } = 1;

    /// Between paragraphs, in canvas units.
    public float paragraphSpace
    {
        get;
        set => Set(ref field, value);
    }

    public bool wrap
    {
        get;
        set => Set(ref field, value);
    } = true;
    public TextOverflow overflow
    {
        get;
        set => Set(ref field, value);
    }

    /// Off shows tags as plain text: for input of players.
    public bool richText
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            parsed = null;
            Changed();
        }
    } = true;

    /// Above 0 the text shrinks down to this size to fit into its rectangle.
    public float smallestSize;

    public HorizontalAlignment horizontal = HorizontalAlignment.Left;
    public VerticalAlignment vertical = VerticalAlignment.Middle;

    /// The colour of the lower edge of the letters, if it differs from the upper one.
    public Color? lowerColor;

    static readonly Color outlineColor = Color.Hex("#2A1B3D");

    /// In shares of the font size; 0 draws none.
    public float outline;

    /// The number of characters shown, for texts that appear letter by letter.
    public int visibleCharacters = int.MaxValue;

    /// Finds the icons in the text; call <see cref="Changed"/> when it can find more than before.
    public Func<string, Sprite?>? icons;

    RichText Parsed => parsed ??= new(text, richText);

    /// The text without tags; each icon is one character.
    public string characters => Parsed.Characters;

    public int characterCount => Parsed.Characters.Length;

    /// Without tags and icons, and only the visible characters.
    public override string Words => Parsed.Characters[..Math.Clamp(visibleCharacters, 0, characterCount)].Replace($"{RichText.Icon}", "");

    /// The text may be larger than its rectangle.
    public override Area? Reach
    {
        get
        {
            var area = owner.rect!.Area;
            var beyond = Vector2.Max(Vector2.Zero, Built().Size - area.Size) + new Vector2(size * (outline + 0.25f));
            return new(area.Min - beyond, area.Size + beyond * 2);
        }
    }

    /// The font size in use, after shrinking to fit the rectangle.
    public float ShownSize
    {
        get
        {
            Built();
            return builtSize;
        }
    }

    /// The area of the letters, in the object's own space.
    public Area Ink
    {
        get
        {
            var built = Built();
            var (left, right) = (float.MaxValue, float.MinValue);
            foreach (var line in built.Lines)
                (left, right) = (Math.Min(left, Indent(line)), Math.Max(right, Indent(line) + line.Width));
            var origin = Origin(built);
            return new(origin.X + left, origin.Y - built.Size.Y + built.Foot, right - left, built.Size.Y - built.CapGap - built.Foot);
        }
    }

    void Set<T>(ref T field, T value)
    {
        if (EqualityComparer<T>.Default.Equals(field, value))
            return;
        field = value;
        Changed();
    }

    /// To be called when <see cref="icons"/> has new icons.
    public void Changed()
    {
        stale = true;
        if (HasOwner)
            owner.rect?.MarkLayout();
    }

    TextLayout Built()
    {
        var area = owner.rect!.Size;
        if (!stale && builtFor == area)
            return layout;
        (stale, builtFor) = (false, area);
        builds++;
        for (builtSize = size; ; builtSize = Math.Max(smallestSize, builtSize * 0.94f))
        {
            Arrange(false);
            if (
                smallestSize <= 0
                || builtSize <= smallestSize
                || layout.Size.X <= area.X + 0.01f
                    && layout.Size.Y - layout.CapGap * 0.5f <= area.Y
                    && layout is { WasCut: false, BrokeWord: false }
            )
                break;
        }
        // In centred texts the lines are balanced, so that no word stands alone on the last one.
        if (wrap && horizontal == HorizontalAlignment.Center && layout is { WasCut: false, BrokeWord: false, Lines.Count: > 1 })
            Arrange(true);
        return layout;

        void Arrange(bool even) =>
            layout.Build(Parsed, typeface, builtSize, lineHeight, paragraphSpace, wrap ? area.X : 0, area.Y, overflow, icons, even);
    }

    /// The size of the text in a column of some width; 0 is without limit.
    public Vector2 Measure(float width = 0)
    {
        var measured = new TextLayout();
        measured.Build(Parsed, typeface, size, lineHeight, paragraphSpace, width, 0, TextOverflow.Overflow, icons);
        return measured.Size;
    }

    Vector2 natural;
    (string, float, Font) naturalOf;

    /// As wide as the longest line, and as high as the text is at its current width.
    public Vector2 PreferredSize
    {
        get
        {
            if (naturalOf != (text, size, typeface))
                (natural, naturalOf) = (Measure(), (text, size, typeface));
            var width = owner.rect!.Size.X;
            return !wrap || width <= 0 || width >= natural.X ? natural : new(natural.X, Built().Size.Y);
        }
    }

    public Vector2 MinSize => Vector2.Zero;
    public Vector2 FlexibleSize => new(-1);
    public int LayoutPriority => 0;

    /// The number of characters up to the end of each line.
    public int[] LineEnds()
    {
        var lines = Built().Lines;
        return [.. lines.Select((_, i) => i + 1 < lines.Count ? Math.Min(lines[i + 1].Start, characterCount) : characterCount)];
    }

    /// The areas of the characters, in the object's own space.
    public IEnumerable<Area> CharacterAreas => Boxes().Select(b => b.Box);

    /// The boxes of the characters, in the object's own space. A link that is broken over lines has several.
    IEnumerable<(PlacedGlyph Glyph, Area Box)> Boxes()
    {
        var built = Built();
        var origin = Origin(built);
        var rowHeight = built.Lines.Count > 0 ? built.Size.Y / built.Lines.Count : 0;
        for (var l = 0; l < built.Lines.Count; l++)
        {
            var row = built.Lines[l];
            var indent = Indent(row);
            for (var i = row.From; i < row.To; i++)
            {
                var glyph = built.Glyphs[i];
                yield return (glyph, new(origin.X + glyph.Pen.X + indent, origin.Y - (l + 1) * rowHeight, glyph.Advance, rowHeight));
            }
        }
    }

    /// The id of the link under a point in the object's own space.
    public string? FindLink(Vector2 point)
    {
        foreach (var (glyph, box) in Boxes())
            if (glyph.Style.Link > 0 && box.Contains(point))
                return Parsed.Links[glyph.Style.Link - 1];
        return null;
    }

    /// The same for a point on the screen.
    public string? FindLinkOnScreen(Vector2 screen) => FindLink(owner.rect!.ScreenToLocal(screen));

    public Area CaretAt(int index)
    {
        var built = Built();
        var origin = Origin(built);
        var height = built.Size.Y / built.Lines.Count;
        var l = built.Lines.FindLastIndex(line => line.Start <= index);
        var row = built.Lines[Math.Max(0, l)];
        var x = 0f;
        for (var i = row.From; i < row.To; i++)
        {
            if (built.Glyphs[i].Index >= index)
            {
                x = built.Glyphs[i].Pen.X;
                break;
            }
            x = built.Glyphs[i].Pen.X + built.Glyphs[i].Advance;
        }
        return new(origin.X + Indent(row) + x, origin.Y - (Math.Max(0, l) + 1) * height, 0, height);
    }

    public int IndexAt(Vector2 point)
    {
        var (best, nearest) = (Parsed.Characters.Length, float.MaxValue);
        for (var i = 0; i <= Parsed.Characters.Length; i++)
        {
            var caret = CaretAt(i);
            var away = new Vector2(point.X - caret.Min.X, Math.Max(0, Math.Max(caret.Min.Y - point.Y, point.Y - caret.Max.Y)) * 100);
            if (away.LengthSquared() < nearest)
                (best, nearest) = (i, away.LengthSquared());
        }
        return best;
    }
}
