namespace Tarnwick.BattleLib;

/// Knuth's subtractive generator. Written out here, and not taken from the runtime,
/// because a seed must give the same battle on every machine and in every year.
public sealed class SeededRandom
{
    const int Big = int.MaxValue;
    const int Start = 161803398;

    readonly int[] state = new int[56];
    int next;
    int nextPartner = 21;

    public SeededRandom(int seed)
    {
        int j = Start - (seed == int.MinValue ? int.MaxValue : Math.Abs(seed));
        int k = 1;
        state[55] = j;
        for (int i = 1; i < 55; i++)
        {
            int at = 21 * i % 55;
            state[at] = k;
            k = j - k;
            if (k < 0) k += Big;
            j = state[at];
        }
        for (int pass = 0; pass < 4; pass++)
        {
            for (int i = 1; i < 56; i++)
            {
                state[i] -= state[1 + (i + 30) % 55];
                if (state[i] < 0) state[i] += Big;
            }
        }
    }

    /// One raw draw, 0 to 2147483646.
    public int Next()
    {
        if (++next == 56) next = 1;
        if (++nextPartner == 56) nextPartner = 1;
        int draw = state[next] - state[nextPartner];
        if (draw == Big) draw--;
        if (draw < 0) draw += Big;
        return state[next] = draw;
    }

    public double NextDouble() => Next() * (1.0 / Big);

    public int Next(int max)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(max);
        return (int)(NextDouble() * max);
    }

    public int Next(int min, int max)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(min, max);
        long range = (long)max - min;
        if (range <= Big) return (int)(NextDouble() * range) + min;

        // One draw has too few values for such a range: a second one gives the sign.
        int size = Next();
        if (Next() % 2 == 0) size = -size;
        return (int)((long)((size + (Big - 1.0)) / (2.0 * Big - 1) * range) + min);
    }
}
