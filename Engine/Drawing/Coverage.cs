using System.Numerics;

namespace Tarnwick.Engine;

/// Which batch was the last to paint in each part of a picture. A quad may join an earlier batch if nothing has been painted over its place
/// since.
sealed class Coverage
{
    const int columns = 128;
    const int rows = 72;

    readonly short[] last = new short[columns * rows];

    /// The parts that a quad touches, both ends included.
    public readonly record struct Place(int Left, int Bottom, int Right, int Top);

    public void Clear() => Array.Clear(last);

    public static Place Find(Vector2 min, Vector2 max, Vector2 whole)
    {
        var parts = new Vector2(columns, rows) / whole;
        // Soft edges may reach into the next pixel.
        var (from, to) = ((min - Vector2.One) * parts, (max + Vector2.One) * parts);
        return new(
            Math.Clamp((int)from.X, 0, columns - 1),
            Math.Clamp((int)from.Y, 0, rows - 1),
            Math.Clamp((int)to.X, 0, columns - 1),
            Math.Clamp((int)to.Y, 0, rows - 1)
        );
    }

    public int LastIn(Place place)
    {
        var latest = 0;
        for (var row = place.Bottom; row <= place.Top; row++)
            foreach (var batch in last.AsSpan(row * columns)[place.Left..(place.Right + 1)])
                latest = Math.Max(latest, batch);
        return latest;
    }

    public void Paint(Place place, int batch)
    {
        for (var row = place.Bottom; row <= place.Top; row++)
            last.AsSpan(row * columns)[place.Left..(place.Right + 1)].Fill((short)batch);
    }
}
