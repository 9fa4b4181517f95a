/*
 * Decodes a big-endian TrueType file held in memory. The constructor notes where each table
 * starts, reads the metrics, the character map and the kerning, and measures the capital H.
 * Outlines are decoded when Shape is first asked for a glyph and then kept: Outline chooses
 * between Simple, which turns curves into short lines, and Composite, which calls Outline again
 * for its parts. Metrics and outlines are in font units, and reading beyond the data throws.
 */
using System.Buffers.Binary;
using System.Numerics;

namespace Tarnwick.Engine;

/// The outline of a glyph in font units, with y up: closed polygons.
public sealed record GlyphShape(List<Vector2[]> Rings, Vector2 Min, Vector2 Max)
{
    public static readonly GlyphShape Empty = new([], default, default);
}

/// Reads a TrueType font: the glyph of each character, its width, its outline, and the kerning.
public sealed partial class FontFile
{
    /// The number of lines that approximate a curve; more would not be visible at any size in use.
    const int CurveSteps = 6;
    /// <summary>
    /// Parts may refer to each other in a circle; beyond this depth Outline returns nothing, which
    /// ends the recursion.
    /// </summary>
    const int DeepestComposite = 8;

    readonly byte[] data;
    readonly Dictionary<string, int> tables = [];
    readonly Dictionary<int, ushort> characters = [];
    readonly Dictionary<ushort, GlyphShape> shapes = [];
    readonly bool longOffsets;
    readonly int wideMetrics;

    public FontFile(byte[] data)
    {
        this.data = data;
        for (var i = 0; i < U16(4); i++)
        {
            var at = 12 + i * 16;
            tables[System.Text.Encoding.ASCII.GetString(data, at, 4)] = I32(at + 8);
        }
        // The tables must be known before this, and longOffsets before Shape below. Without head,
        // hhea or cmap the constructor throws; without GPOS there is only no kerning.
        UnitsPerEm = U16(tables["head"] + 18);
        longOffsets = I16(tables["head"] + 50) != 0;
        Ascent = I16(tables["hhea"] + 4);
        Descent = I16(tables["hhea"] + 6);
        wideMetrics = U16(tables["hhea"] + 34);
        ReadCharacters();
        ReadKerning();
        CapHeight = characters.TryGetValue('H', out var capital) ? Shape(capital).Max.Y : Ascent * 0.75f;
    }

    public float UnitsPerEm { get; }
    public float Ascent { get; }

    /// Negative, because it is below the baseline.
    public float Descent { get; }
    public float CapHeight { get; }

    int U16(int at) => BinaryPrimitives.ReadUInt16BigEndian(data.AsSpan(at));

    int I16(int at) => BinaryPrimitives.ReadInt16BigEndian(data.AsSpan(at));

    int I32(int at) => BinaryPrimitives.ReadInt32BigEndian(data.AsSpan(at));

    void ReadCharacters()
    {
        var start = tables["cmap"];
        for (var i = 0; i < U16(start + 2); i++)
        {
            var table = start + I32(start + 4 + i * 8 + 4);
            // Only format 4 is read, which covers characters up to 0xFFFE. Where several such
            // tables map a character, the last one wins.
            if (U16(table) != 4)
                continue;
            var segments = U16(table + 6) / 2;
            int ends = table + 14,
                starts = ends + segments * 2 + 2,
                deltas = starts + segments * 2,
                offsets = deltas + segments * 2;
            for (var s = 0; s < segments; s++)
            for (int c = U16(starts + s * 2), end = U16(ends + s * 2); c <= end && c != 0xFFFF; c++)
            {
                var offset = U16(offsets + s * 2);
                // A nonzero offset counts from its own position in the file. Without one the glyph
                // is the character plus the delta, modulo 65536: character 65 with delta -29 gives
                // glyph 36.
                var glyph = offset == 0 ? c : U16(offsets + s * 2 + offset + (c - U16(starts + s * 2)) * 2);
                // A 0 from the glyph array means that the character is missing, so the delta must
                // not turn it into a glyph.
                if (offset == 0 || glyph != 0)
                    glyph = glyph + I16(deltas + s * 2) & 0xFFFF;
                if (glyph != 0)
                    characters[c] = (ushort)glyph;
            }
        }
    }

    /// The glyph of a character, 0 when the font has none.
    public ushort Find(int character) => characters.GetValueOrDefault(character);

    /// <summary>
    /// Glyphs beyond the last full entry of hmtx share its width: with wideMetrics 1, glyph 50
    /// reads entry 0.
    /// </summary>
    public float Advance(ushort glyph) => U16(tables["hmtx"] + Math.Min(glyph, wideMetrics - 1) * 4);

    public GlyphShape Shape(ushort glyph) => shapes.TryGetValue(glyph, out var shape) ? shape : shapes[glyph] = Finish(Outline(glyph, 0));

    static GlyphShape Finish(List<Vector2[]> rings)
    {
        if (rings.Count == 0)
            return GlyphShape.Empty;
        var (min, max) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        foreach (var ring in rings)
        foreach (var point in ring)
            (min, max) = (Vector2.Min(min, point), Vector2.Max(max, point));
        return new(rings, min, max);
    }

    /// <summary>
    /// Short offsets are stored halved: an entry of 50 means byte 100.
    /// </summary>
    int GlyphStart(int glyph) => tables["glyf"] + (longOffsets ? I32(tables["loca"] + glyph * 4) : U16(tables["loca"] + glyph * 2) * 2);

    List<Vector2[]> Outline(int glyph, int depth)
    {
        int at = GlyphStart(glyph),
            end = GlyphStart(glyph + 1);
        // A glyph ends where the next begins; equal positions mean that it has no outline, as for
        // a space.
        if (end <= at || depth > DeepestComposite)
            return [];
        var rings = I16(at);
        return rings >= 0 ? Simple(at, rings) : Composite(at + 10, depth);
    }

    List<Vector2[]> Composite(int at, int depth)
    {
        const int Words = 1;
        const int Offsets = 2;
        const int Scale = 8;
        const int More = 32;
        const int TwoScales = 64;
        const int Matrix = 128;
        var rings = new List<Vector2[]>();
        int flags;
        do
        {
            flags = U16(at);
            var part = Outline(U16(at + 2), depth + 1);
            at += 4;
            var offset = (flags & Words) != 0 ? new Vector2(I16(at), I16(at + 2)) : new((sbyte)data[at], (sbyte)data[at + 1]);
            at += (flags & Words) != 0 ? 4 : 2;
            // Without this flag the two numbers are point indices and not a distance. They do not
            // move the part, but at still had to pass them.
            if ((flags & Offsets) == 0)
                offset = default;
            float a = 1,
                b = 0,
                c = 0,
                d = 1;
            // Reads a signed number with 14 fractional bits and moves on: 8192 is 0.5. The calls
            // must keep the order of the file.
            float Next() => I16((at += 2) - 2) / 16384f;
            if ((flags & Scale) != 0)
                a = d = Next();
            else if ((flags & TwoScales) != 0)
                (a, d) = (Next(), Next());
            else if ((flags & Matrix) != 0)
            {
                a = Next();
                b = Next();
                c = Next();
                d = Next();
            }
            var place = new Matrix3x2(a, b, c, d, offset.X, offset.Y);
            foreach (var ring in part)
                rings.Add([.. ring.Select(p => Vector2.Transform(p, place))]);
        } while ((flags & More) != 0);
        return rings;
    }

    List<Vector2[]> Simple(int start, int count)
    {
        const int OnCurve = 1;
        const int ShortX = 2;
        const int ShortY = 4;
        const int Repeat = 8;
        const int SameX = 16;
        const int SameY = 32;
        var at = start + 10;
        var ends = new int[count];
        for (var i = 0; i < count; i++, at += 2)
            ends[i] = U16(at);
        // Skips the hinting instructions, whose length comes first.
        at += 2 + U16(at);
        var total = count == 0 ? 0 : ends[^1] + 1;
        var flags = new byte[total];
        for (var i = 0; i < total; )
        {
            var flag = data[at++];
            // The byte after a repeated flag counts the further points: 3 makes 4 points in all.
            for (var times = (flag & Repeat) != 0 ? data[at++] + 1 : 1; times > 0 && i < total; times--)
                flags[i++] = flag;
        }
        var points = new Vector2[total];
        for (int i = 0, x = 0; i < total; i++)
        {
            // Coordinates are differences from the previous point. A short one is a byte with its
            // sign in the Same flag; otherwise that flag means no change, and without it two
            // signed bytes follow. All x come before all y, so the loops cannot be merged.
            if ((flags[i] & ShortX) != 0)
                x += (flags[i] & SameX) != 0 ? data[at++] : -data[at++];
            else if ((flags[i] & SameX) == 0)
                x += I16((at += 2) - 2);
            points[i].X = x;
        }
        for (int i = 0, y = 0; i < total; i++)
        {
            if ((flags[i] & ShortY) != 0)
                y += (flags[i] & SameY) != 0 ? data[at++] : -data[at++];
            else if ((flags[i] & SameY) == 0)
                y += I16((at += 2) - 2);
            points[i].Y = y;
        }
        var rings = new List<Vector2[]>();
        // ends holds the last point of each ring: with 3 and 7 the second starts at 4 and has 4
        // points.
        for (int r = 0, first = 0; r < count; first = ends[r++] + 1)
            rings.Add(Ring(points, flags, first, ends[r] - first + 1));
        return rings;

        static Vector2[] Ring(Vector2[] points, byte[] flags, int first, int length)
        {
            var ring = new List<Vector2>();
            Vector2 At(int i) => points[first + (i + length) % length];
            bool On(int i) => (flags[first + (i + length) % length] & OnCurve) != 0;
            for (var i = 0; i < length; i++)
            {
                if (On(i))
                {
                    ring.Add(At(i));
                    continue;
                }
                // Between two control points lies a point of the curve.
                var from = On(i - 1) ? At(i - 1) : (At(i - 1) + At(i)) / 2;
                var to = On(i + 1) ? At(i + 1) : (At(i) + At(i + 1)) / 2;
                // Neighbours on the curve add themselves, so those ends are left out here: a
                // control point between two of them gives steps 1 to 5. Towards another control
                // point the middle is included.
                for (var step = On(i - 1) ? 1 : 0; step <= CurveSteps - (On(i + 1) ? 1 : 0); step++)
                {
                    var t = step / (float)CurveSteps;
                    ring.Add(Vector2.Lerp(Vector2.Lerp(from, At(i), t), Vector2.Lerp(At(i), to, t), t));
                }
            }
            return [.. ring];
        }
    }
}
