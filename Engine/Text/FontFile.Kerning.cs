/*
 * Reads pair kerning from the font's GPOS table and answers lookups in font units. ReadKerning
 * runs once from the constructor, after tables is filled: it finds the lookups behind the kern
 * features and hands each pair table to ReadPairs. That stores single pairs in one dictionary and
 * class matrices in a list, with Covered and Classes decoding the glyph lists. Kern afterwards
 * only reads these collections.
 */
namespace Tarnwick.Engine;

/// Kerning: how much closer or wider two glyphs stand than their widths say.
public sealed partial class FontFile
{
    /// <summary>
    /// The key holds the left glyph in the upper 16 bits and the right one in the lower, so 3
    /// before 5 is 0x00030005.
    /// </summary>
    readonly Dictionary<uint, short> pairs = [];
    readonly List<(Dictionary<ushort, int> First, Dictionary<ushort, int> Second, short[,] Values, HashSet<ushort> Covered)> classes = [];

    public float Kern(ushort left, ushort right)
    {
        if (pairs.TryGetValue((uint)left << 16 | right, out var value))
            return value;
        // The first matrix that covers the left glyph decides, even when its value is 0. A glyph
        // without an entry belongs to class 0.
        foreach (var (first, second, values, covered) in classes)
            if (covered.Contains(left))
                return values[first.GetValueOrDefault(left), second.GetValueOrDefault(right)];
        return 0;
    }

    void ReadKerning()
    {
        if (!tables.TryGetValue("GPOS", out var table))
            return;
        int features = table + U16(table + 6),
            lookups = table + U16(table + 8);
        // A set, because several kern features, for instance of different scripts, can name the
        // same lookup, which is then read once.
        var wanted = new HashSet<int>();
        for (var i = 0; i < U16(features); i++)
        {
            var record = features + 2 + i * 6;
            if (data.AsSpan(record, 4).SequenceEqual("kern"u8))
                for (int feature = features + U16(record + 4), k = 0; k < U16(feature + 2); k++)
                    wanted.Add(U16(feature + 4 + k * 2));
        }
        foreach (var index in wanted)
        {
            var lookup = lookups + U16(lookups + 2 + index * 2);
            for (var s = 0; s < U16(lookup + 4); s++)
            {
                var part = lookup + U16(lookup + 6 + s * 2);
                var kind = U16(lookup);
                // An extension only contains the position of the real table.
                if (kind == 9)
                    (kind, part) = (U16(part + 2), part + I32(part + 4));
                if (kind == 2)
                    ReadPairs(part);
            }
        }
    }

    void ReadPairs(int table)
    {
        const int AdvanceX = 4;
        int firstFormat = U16(table + 4),
            secondFormat = U16(table + 6);
        if ((firstFormat & AdvanceX) == 0)
            return;
        var covered = Covered(table + U16(table + 2));
        // A value record stores two bytes for each bit set in its format, and the advance follows
        // the fields of lower bits. With format 5 the record takes 4 bytes and the advance lies at
        // 2.
        int firstSize = System.Numerics.BitOperations.PopCount((uint)firstFormat) * 2,
            size = firstSize + System.Numerics.BitOperations.PopCount((uint)secondFormat) * 2;
        var place = System.Numerics.BitOperations.PopCount((uint)firstFormat & (AdvanceX - 1)) * 2;
        if (U16(table) == 1)
            for (var i = 0; i < covered.Count; i++)
            {
                // Set i belongs to the glyph at position i of the coverage, so Covered must keep
                // the table's order.
                var set = table + U16(table + 10 + i * 2);
                for (var p = 0; p < U16(set); p++)
                {
                    var record = set + 2 + p * (2 + size);
                    // TryAdd keeps the value of the table read first.
                    pairs.TryAdd((uint)covered[i] << 16 | (uint)U16(record), (short)I16(record + 2 + place));
                }
            }
        else
        {
            int firstCount = U16(table + 12),
                secondCount = U16(table + 14);
            var values = new short[firstCount, secondCount];
            for (var a = 0; a < firstCount; a++)
            for (var b = 0; b < secondCount; b++)
                values[a, b] = (short)I16(table + 16 + (a * secondCount + b) * size + place);
            classes.Add((Classes(table + U16(table + 8)), Classes(table + U16(table + 10)), values, [.. covered]));
        }
    }

    List<ushort> Covered(int table)
    {
        var glyphs = new List<ushort>();
        if (U16(table) == 1)
            for (var i = 0; i < U16(table + 2); i++)
                glyphs.Add((ushort)U16(table + 4 + i * 2));
        else
            for (var i = 0; i < U16(table + 2); i++)
            for (int g = U16(table + 4 + i * 6), end = U16(table + 6 + i * 6); g <= end; g++)
                glyphs.Add((ushort)g);
        return glyphs;
    }

    Dictionary<ushort, int> Classes(int table)
    {
        var classes = new Dictionary<ushort, int>();
        if (U16(table) == 1)
            for (var i = 0; i < U16(table + 4); i++)
                classes[(ushort)(U16(table + 2) + i)] = U16(table + 6 + i * 2);
        else
            for (var i = 0; i < U16(table + 2); i++)
            for (int g = U16(table + 4 + i * 6), end = U16(table + 6 + i * 6); g <= end; g++)
                classes[(ushort)g] = U16(table + 8 + i * 6);
        return classes;
    }
}
