using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Window;

/// Compares each picture with the last one, so that only what has changed is painted. The picture is divided into cells, and each cell
/// keeps a hash of everything that is drawn there, in order.
sealed unsafe class Changes
{
    public const int Columns = 64;
    public const int Rows = 36;

    /// Painting one more area costs about as much as painting this many cells again.
    const int CellsOfArea = 8;

    /// Cells, with both ends included.
    public readonly record struct Part(byte Left, byte Bottom, byte Right, byte Top)
    {
        public static readonly Part Whole = new(0, 0, Columns - 1, Rows - 1);

        public int Cells => (Right - Left + 1) * (Top - Bottom + 1);

        public bool Touches(Part other) => Left <= other.Right && Right >= other.Left && Bottom <= other.Top && Top >= other.Bottom;

        public Part With(Part other) =>
            new(Math.Min(Left, other.Left), Math.Min(Bottom, other.Bottom), Math.Max(Right, other.Right), Math.Max(Top, other.Top));
    }

    ulong[] cells = new ulong[Columns * Rows];
    ulong[] before = new ulong[Columns * Rows];
    Part[] quads = new Part[1024];

    /// The changed areas of the last picture, which do not overlap.
    public List<Part> Areas { get; } = [];

    /// Where a quad is drawn; they are counted through all shots of the picture.
    public Part this[int quad] => quads[quad];

    /// Finds the changed areas. Soft edges reach into the next pixel, whose size is given in units of the shots.
    public void Find(ReadOnlySpan<Shot> shots, float pixel)
    {
        (cells, before) = (before, cells);
        Array.Clear(cells);
        var count = 0;
        foreach (var shot in shots)
        {
            if (shot.background is { } background)
                Array.Fill(cells, Join(1, background.Pack()));
            count = Add(shot.list, count, new(pixel));
        }
        Areas.Clear();
        for (var row = 0; row < Rows; row++)
        for (var column = 0; column < Columns; column++)
            if (IsChanged(column, row))
            {
                var left = column;
                while (column + 1 < Columns && IsChanged(column + 1, row))
                    column++;
                Mark(new((byte)left, (byte)row, (byte)column, (byte)row));
            }
    }

    /// Takes the whole picture as changed.
    public void FindAll()
    {
        Areas.Clear();
        Areas.Add(Part.Whole);
    }

    bool IsChanged(int column, int row) => cells[row * Columns + column] != before[row * Columns + column];

    /// Joins a row of changed cells with each area that it touches, or that is so near that one area costs less than two.
    void Mark(Part part)
    {
        for (var i = 0; i < Areas.Count; i++)
        {
            var both = part.With(Areas[i]);
            if (!part.Touches(Areas[i]) && both.Cells - part.Cells - Areas[i].Cells > CellsOfArea)
                continue;
            part = both;
            Areas.RemoveAt(i);
            // The larger area may touch earlier ones.
            i = -1;
        }
        Areas.Add(part);
    }

    /// The next picture paints a part again, for instance because a texture was missing.
    public void Forget(Part part)
    {
        for (var row = part.Bottom; row <= part.Top; row++)
            cells.AsSpan(row * Columns)[part.Left..(part.Right + 1)].Fill(ulong.MaxValue);
    }

    int Add(DrawList list, int count, Vector2 edge)
    {
        if (quads.Length < count + list.Quads)
            Array.Resize(ref quads, (count + list.Quads) * 2);
        var scale = new Vector2(Columns, Rows) / list.targetSize;
        var last = new Vector2(Columns - 1, Rows - 1);
        fixed (Vertex* vertices = list.vertices)
            for (var i = 0; i < list.BatchCount; i++)
            {
                var batch = list[i];
                ulong looks = 0;
                for (var slot = 0; slot < DrawList.Slots && batch.textures[slot] is { } texture; slot++)
                    looks = Join(Join(looks, (ulong)texture.Number), (ulong)texture.Version);
                for (var quad = batch.firstQuad; quad < batch.firstQuad + batch.quads; quad++)
                {
                    var corners = vertices + quad * 4;
                    var hash = looks;
                    foreach (var word in new ReadOnlySpan<ulong>(corners, 4 * sizeof(Vertex) / sizeof(ulong)))
                        hash = Join(hash, word);
                    var min = Vector2.Min(
                        Vector2.Min(corners[0].position, corners[1].position),
                        Vector2.Min(corners[2].position, corners[3].position)
                    );
                    var max = Vector2.Max(
                        Vector2.Max(corners[0].position, corners[1].position),
                        Vector2.Max(corners[2].position, corners[3].position)
                    );
                    min = Vector2.Clamp((min - edge) * scale, Vector2.Zero, last);
                    max = Vector2.Clamp((max + edge) * scale, Vector2.Zero, last);
                    var part = quads[count++] = new((byte)min.X, (byte)min.Y, (byte)max.X, (byte)max.Y);
                    for (int row = part.Bottom; row <= part.Top; row++)
                        foreach (ref var cell in cells.AsSpan(row * Columns)[part.Left..(part.Right + 1)])
                            cell = Join(cell, hash);
                }
            }
        return count;
    }

    static ulong Join(ulong hash, ulong value)
    {
        hash = (hash ^ value) * 0x9E3779B97F4A7C15;
        return hash ^ hash >> 32;
    }
}
