/*
 * Produces whole numbers from 0 to 2147483646, on which the other draws are built. The constructor
 * spreads the seed over state[1] to state[55], leaving slot 0 unused; each Next() subtracts one
 * slot from another and stores the draw in place of the first. The order and number of calls
 * therefore determine every later value.
 */
namespace BattleLib;

/// Knuth's subtractive generator with 55 lagged values. Recorded battles depend on its exact sequence, so it must never change.
sealed class LaggedGenerator
{
    const int Big = int.MaxValue;
    const int StartValue = 161803398;

    readonly int[] state = new int[56];
    int next;
    /// <summary>
    /// Keeps this index 21 places ahead of next, wrapping from 55 to 1: the first draw is state[1]
    /// - state[22].
    /// </summary>
    int nextLagged = 21;

    public LaggedGenerator(int seed)
    {
        unchecked
        {
            // Math.Abs would throw for int.MinValue. Seeds 5 and -5 give the same sequence.
            var value = StartValue - (seed == int.MinValue ? int.MaxValue : Math.Abs(seed));
            var step = 1;
            state[55] = value;
            for (var i = 1; i < 55; i++)
            {
                // 21 and 55 share no factor, so each slot from 1 to 54 is filled once: 21, 42, 8
                // and so on.
                var at = 21 * i % 55;
                state[at] = step;
                step = value - step;
                if (step < 0)
                    step += Big;
                value = state[at];
            }
            for (var pass = 0; pass < 4; pass++)
            for (var i = 1; i < 56; i++)
            {
                state[i] -= state[1 + (i + 30) % 55];
                if (state[i] < 0)
                    state[i] += Big;
            }
        }
    }

    public int Next()
    {
        if (++next >= 56)
            next = 1;
        if (++nextLagged >= 56)
            nextLagged = 1;
        var draw = unchecked(state[next] - state[nextLagged]);
        // Keeps Sample() below 1, so that Next(100) cannot return 100.
        if (draw == Big)
            draw--;
        if (draw < 0)
            draw += Big;
        state[next] = draw;
        return draw;
    }

    public double Sample() => Next() * (1.0 / Big);

    public int Next(int max)
    {
        ArgumentOutOfRangeException.ThrowIfNegative(max);
        return (int)(Sample() * max);
    }

    public int Next(int min, int max)
    {
        ArgumentOutOfRangeException.ThrowIfGreaterThan(min, max);
        // Computed as long, because the distance between two ints can exceed an int. An empty
        // range returns min but still uses up a draw.
        var range = (long)max - min;
        if (range <= int.MaxValue)
            return (int)(Sample() * range) + min;
        // One sample has too few bits for such a range.
        var draw = Next();
        if (Next() % 2 == 0)
            draw = -draw;
        // Shifts -2147483646..2147483646 to 0..4294967292, so the share stays below 1.
        var share = (draw + 2147483646.0) / 4294967293.0;
        return (int)((long)(share * range) + min);
    }
}
