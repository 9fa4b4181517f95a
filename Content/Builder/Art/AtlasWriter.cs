using System.Text.Json;
using SkiaSharp;

namespace Tarnwick.Content.Builder.Art;

/// Packs drawings on pages, and writes these with the list that <see cref="Engine.AtlasData"/> reads.
static class AtlasWriter
{
    /// The largest side of a page.
    const int Largest = 2048;

    /// The outermost pixels of each sprite are repeated this far, so that smaller copies of the page do not mix neighbours.
    const int Gap = 4;

    /// Returns the paths of the written files, relative to the folder.
    public static IEnumerable<string> Write(string folder, string name, IEnumerable<Drawing> drawings)
    {
        var cuts = new List<Cut>();
        var same = new Dictionary<string, Cut>();
        var entries = new List<(Drawing Drawing, Cut Cut)>();
        // They are drawn in parallel; in a fixed order the same sources always give the same page.
        foreach (var drawing in drawings.OrderBy(d => d.Name, StringComparer.Ordinal))
        {
            var cut = Cut.Of(drawing);
            var key = cut.Key();
            if (!same.TryGetValue(key, out var first))
            {
                same[key] = first = cut;
                cuts.Add(cut);
            }
            // Drawings with the same pixels share one place on the page.
            entries.Add((drawing, cut with { First = first }));
        }
        var pages = Pack(cuts);
        var files = new List<string>();
        for (var i = 0; i < pages.Count; i++)
        {
            var file = pages.Count == 1 ? $"{name}.png" : $"{name}-{i + 1}.png";
            files.Add(file);
            WritePage(Path.Combine(folder, file), pages[i], cuts.Where(c => c.Page == i));
        }
        WriteList(Path.Combine(folder, name + ".atlas.json"), files, entries);
        return [name + ".atlas.json", .. files];
    }

    /// For each sprite: page, place on it, size in points, the remaining part after trimming, pivot, then borders and bleed if it has any.
    /// Here y points up.
    static void WriteList(string file, List<string> pages, List<(Drawing Drawing, Cut Cut)> entries)
    {
        using var stream = File.Create(file);
        using var json = new Utf8JsonWriter(stream);
        json.WriteStartObject();
        json.WriteStartArray("pages");
        foreach (var page in pages)
            json.WriteStringValue(Path.GetFileName(page));
        json.WriteEndArray();
        json.WriteStartObject("sprites");
        foreach (var (d, cut) in entries.OrderBy(e => e.Drawing.Name, StringComparer.Ordinal))
        {
            var at = cut.First ?? cut;
            float x = d.Size.Width / d.Width,
                y = d.Size.Height / d.Height;
            json.WriteStartArray(d.Name);
            json.Numbers([at.Page, at.X, at.Y, cut.Width, cut.Height]);
            json.Numbers([d.Size.Width, d.Size.Height], 3);
            json.Numbers([cut.Left * x, (d.Height - cut.Top - cut.Height) * y, cut.Width * x, cut.Height * y], 3);
            json.Numbers([d.Pivot.X / d.Size.Width, 1 - d.Pivot.Y / d.Size.Height], 4);
            if (d.Slice.Any(s => s != 0) || d.Bleed != 1)
                json.Numbers([d.Slice[0], d.Slice[3], d.Slice[2], d.Slice[1]]);
            if (d.Bleed != 1)
                json.Numbers([d.Bleed]);
            json.WriteEndArray();
        }
        json.WriteEndObject();
        json.WriteEndObject();
    }

    /// The sprite names of an existing atlas.
    public static List<string> Names(string file)
    {
        using var atlas = JsonDocument.Parse(File.ReadAllBytes(file));
        return [.. atlas.RootElement.GetProperty("sprites").EnumerateObject().Select(s => s.Name)];
    }

    /// Tries many widths and several orders, and keeps what wastes least.
    static List<SKSizeI> Pack(List<Cut> cuts)
    {
        Func<Cut, int>[] orders = [c => c.Height, c => Math.Max(c.Width, c.Height), c => c.Width * c.Height, c => c.Width];
        var widest = cuts.Max(c => c.Width) + 2 * Gap;
        List<SKSizeI>? best = null;
        List<(int Page, int X, int Y)> places = [];
        // A single large picture gets a page of its own width.
        int[] widths = [.. Enumerable.Range(2, Largest / 64 - 1).Select(i => i * 64), Math.Min(widest + 3 & ~3, Largest)];
        foreach (var width in widths.Where(w => w >= widest || w == Largest))
        foreach (var first in orders)
        {
            var order = cuts.OrderByDescending(first).ThenByDescending(c => c.Height).ThenByDescending(c => c.Width);
            var pages = new List<Skyline>();
            foreach (var cut in order)
            {
                int w = cut.Width + 2 * Gap,
                    h = cut.Height + 2 * Gap,
                    page = 0;
                if (w > Largest || h > Largest)
                    throw new InvalidOperationException($"\"{cut.Drawing.Name}\" is larger than a page");
                for (; ; page++)
                {
                    if (page == pages.Count)
                        pages.Add(new(width, Largest));
                    if (pages[page].Place(w, h) is not { } at)
                        continue;
                    cut.Page = page;
                    cut.X = at.X + Gap;
                    cut.Y = at.Y + Gap;
                    break;
                }
            }
            List<SKSizeI> sizes = [.. pages.Select(p => new SKSizeI(width, (p.Used + 3) & ~3))];
            if (best != null && Cost(sizes) >= Cost(best))
                continue;
            best = sizes;
            places = [.. cuts.Select(c => (c.Page, c.X, c.Y))];
        }
        foreach (var (i, cut) in cuts.Index())
            (cut.Page, cut.X, cut.Y) = places[i];
        return best!;
    }

    /// A further page counts as a tenth of a full one, because sprites on few pages share a batch.
    static long Cost(List<SKSizeI> pages) => pages.Sum(s => (long)s.Width * s.Height + Largest * Largest / 10);

    static void WritePage(string file, SKSizeI size, IEnumerable<Cut> cuts)
    {
        using var page = new SKBitmap(new SKImageInfo(size.Width, size.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        var pixels = page.GetPixelSpan();
        pixels.Clear();
        foreach (var cut in cuts)
            cut.Copy(pixels, size.Width);
        using var read = page.PeekPixels();
        using var stream = File.Create(file);
        read.Encode(stream, new SKPngEncoderOptions(SKPngEncoderFilterFlags.Sub | SKPngEncoderFilterFlags.Up, 6));
    }

    /// The part of a drawing that is not transparent.
    sealed record Cut(Drawing Drawing, int Left, int Top, int Width, int Height)
    {
        public Cut? First { get; init; }
        public int Page { get; set; }
        public int X { get; set; }
        public int Y { get; set; }

        public static Cut Of(Drawing d)
        {
            int left = d.Width,
                top = d.Height,
                right = -1,
                bottom = -1;
            for (var y = 0; y < d.Height; y++)
            for (var x = 0; x < d.Width; x++)
                if (d.Pixels[(y * d.Width + x) * 4 + 3] > 2)
                {
                    left = Math.Min(left, x);
                    top = Math.Min(top, y);
                    right = Math.Max(right, x);
                    bottom = Math.Max(bottom, y);
                }
            if (right < 0)
                return new(d, 0, 0, 1, 1);
            // A transparent border of one pixel keeps the edge smooth. A drawing that fills its box has none: see Copy.
            left = Math.Max(0, left - 1);
            top = Math.Max(0, top - 1);
            right = Math.Min(d.Width - 1, right + 1);
            bottom = Math.Min(d.Height - 1, bottom + 1);
            return new(d, left, top, right - left + 1, bottom - top + 1);
        }

        public string Key()
        {
            using var hash = System.Security.Cryptography.IncrementalHash.CreateHash(System.Security.Cryptography.HashAlgorithmName.SHA256);
            for (var y = 0; y < Height; y++)
                hash.AppendData(Drawing.Pixels, ((Top + y) * Drawing.Width + Left) * 4, Width * 4);
            return $"{Width}x{Height} {Convert.ToHexString(hash.GetHashAndReset())}";
        }

        /// Copies the pixels to the page, with the outermost ones repeated through the gap.
        public void Copy(Span<byte> page, int pageWidth)
        {
            for (var y = -Gap; y < Height + Gap; y++)
            {
                var from = ((Top + Math.Clamp(y, 0, Height - 1)) * Drawing.Width + Left) * 4;
                var to = ((Y + y) * pageWidth + X) * 4;
                var row = Drawing.Pixels.AsSpan(from, Width * 4);
                row.CopyTo(page[to..]);
                for (var x = 0; x < Gap; x++)
                {
                    row[..4].CopyTo(page[(to - 4 * (x + 1))..]);
                    row[^4..].CopyTo(page[(to + (Width + x) * 4)..]);
                }
            }
        }
    }

    /// The upper edge of the boxes already placed; each new box is put where it lies lowest.
    sealed class Skyline(int width, int height)
    {
        readonly List<(int X, int Y, int Width)> line = [(0, 0, width)];

        public int Used { get; private set; }

        public SKPointI? Place(int w, int h)
        {
            int best = -1,
                low = int.MaxValue;
            for (var i = 0; i < line.Count; i++)
            {
                if (line[i].X + w > width)
                    break;
                var y = 0;
                for (int j = i, left = w; left > 0; left -= line[j++].Width)
                    y = Math.Max(y, line[j].Y);
                if (y + h <= height && y < low)
                    (best, low) = (i, y);
            }
            if (best < 0)
                return null;
            var at = new SKPointI(line[best].X, low);
            var end = at.X + w;
            line.Insert(best, (at.X, low + h, w));
            for (var i = best + 1; i < line.Count && line[i].X < end; )
            {
                var (x, y, wide) = line[i];
                line.RemoveAt(i);
                if (x + wide <= end)
                    continue;
                line.Insert(i, (end, y, x + wide - end));
                break;
            }
            Used = Math.Max(Used, low + h);
            return at;
        }
    }
}
