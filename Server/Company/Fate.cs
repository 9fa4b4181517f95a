namespace Tarnwick.Server.Company;

/// Chance that never changes its mind: the same question always gets the same answer. So nobody's life has to be stored.
static class Fate
{
    /// From 0 up to 1, by whom and by what is asked.
    public static double Of(params ReadOnlySpan<long> question)
    {
        var state = 0x9E3779B97F4A7C15ul;
        foreach (var word in question)
        {
            state = (state ^ (ulong)word) * 0xBF58476D1CE4E5B9ul;
            state = (state ^ (state >> 27)) * 0x94D049BB133111EBul;
            state ^= state >> 31;
        }
        return (state >> 11) / (double)(1ul << 53);
    }

    public static T Pick<T>(IReadOnlyList<T> from, params ReadOnlySpan<long> question) => from[(int)(Of(question) * from.Count)];
}
