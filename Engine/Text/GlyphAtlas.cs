using System.Numerics;

namespace Tarnwick.Engine;

/// The position of a glyph in a texture, drawn for one size.
readonly record struct GlyphImage(Texture? Texture, Vector2 UvMin, Vector2 UvMax, int Left, int Bottom, int Width, int Height);

/// Draws glyphs when they are first needed at a size, and keeps them in a few textures. Old textures are only given up between two
/// pictures, so that no letter is missing in the one that is being composed.
static class GlyphAtlas
{
    const int Size = 1024;
    const int UsualPages = 6;

    /// Only the last pages get new glyphs.
    const int OpenPages = 2;

    /// Below this row of the last page the next one is made, because the window needs some frames to allocate it.
    const int AlmostFull = Size * 3 / 4;

    /// After so many pixels of new glyphs, texts that can wait leave theirs to the next picture.
    const int PixelsAtOnce = 100_000;

    readonly record struct Key(FontFile File, ushort Glyph, int Size, int Line, int Shift);

    sealed class Page
    {
        public readonly Texture texture = new("glyphs", Size, Size, new byte[Size * Size]) { IsCoverage = true, KeepPixels = true };
        public readonly List<Key> keys = [];
        public int x;
        public int y;
        public int rowHeight;
        public long used = Clock.FrameCount;
    }

    static readonly Dictionary<Key, (GlyphImage Image, Page Page)> images = [];
    static readonly List<Page> pages = [];

    static bool mayWait;
    static int painted;

    /// Whether the current picture has had enough new glyphs. A large popup would need too many at once.
    public static bool IsBusy => mayWait && painted > PixelsAtOnce;

    /// Increases when glyphs were removed, so that positions read earlier are no longer valid.
    public static int Evictions { get; private set; }

    /// Marks a texture as still in use.
    public static void Touch(Texture texture)
    {
        foreach (var page in pages)
            if (page.texture == texture)
                page.used = Clock.FrameCount;
    }

    /// Sizes are in quarters of a pixel, shifts in quarters, outlines in eighths.
    public static GlyphImage Get(FontFile file, ushort glyph, int quarterSize, int eighthLine, int quarterShift)
    {
        var key = new Key(file, glyph, quarterSize, eighthLine, quarterShift);
        if (images.TryGetValue(key, out var known))
        {
            known.Page.used = Clock.FrameCount;
            return known.Image;
        }
        var shape = file.Shape(glyph);
        if (shape.Rings.Count == 0)
            return default;
        var picture = GlyphPainter.Paint(shape, quarterSize / 4f / file.UnitsPerEm, quarterShift / 4f, eighthLine / 8f);
        painted += picture.Width * picture.Height;
        if (picture.Width + 2 > Size || picture.Height + 2 > Size)
            return default;
        var page = MakeRoom(picture.Width + 2, picture.Height + 2);
        Copy(picture, page);
        var (x, y) = (page.x + 1, page.y + 1);
        var image = new GlyphImage(
            page.texture,
            new Vector2(x, y) / Size,
            new Vector2(x + picture.Width, y + picture.Height) / Size,
            picture.Left,
            picture.Bottom,
            picture.Width,
            picture.Height
        );
        page.x += picture.Width + 2;
        page.rowHeight = Math.Max(page.rowHeight, picture.Height + 2);
        page.used = Clock.FrameCount;
        page.keys.Add(key);
        images[key] = (image, page);
        if (page.y > AlmostFull && page == pages[^1])
        {
            pages.Add(new());
            Texture.WillBeSeen?.Invoke(pages[^1].texture);
        }
        return image;
    }

    static void Copy(GlyphPainter.Picture picture, Page page)
    {
        var pixels = page.texture.pixels!;
        for (var row = 0; row < picture.Height; row++)
            picture.Coverage.AsSpan(row * picture.Width, picture.Width).CopyTo(pixels.AsSpan((page.y + 1 + row) * Size + page.x + 1));
        page.texture.MarkChanged(page.y, page.y + picture.Height + 2);
    }

    static Page MakeRoom(int width, int height)
    {
        foreach (var page in pages)
        {
            if (page.texture.pixels == null)
                continue;
            if (page.x + width <= Size && page.y + height <= Size)
                return page;
            if (page.y + page.rowHeight + height > Size)
                continue;
            page.x = 0;
            page.y += page.rowHeight;
            page.rowHeight = 0;
            return page;
        }
        pages.Add(new());
        return pages[^1];
    }

    /// To be called before each picture. Texts may appear some pictures late if they <paramref name="mayWait"/>.
    public static void Begin(bool mayWait)
    {
        GlyphAtlas.mayWait = mayWait;
        painted = 0;
        while (pages.Count > UsualPages)
        {
            var oldest = pages.MinBy(p => p.used)!;
            pages.Remove(oldest);
            foreach (var key in oldest.keys)
                images.Remove(key);
            oldest.texture.Release();
            Evictions++;
        }
        // The others need no pixels any more, once the window has all of them.
        for (var i = 0; i < pages.Count - OpenPages; i++)
            if (pages[i].texture.ChangedRows == default)
                pages[i].texture.pixels = null;
    }
}
