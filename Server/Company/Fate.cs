namespace Tarnwick.Server.Company;

/// Random numbers that are a function of their arguments, so that nothing about readers needs to be stored.
static class Fate
{
    /// At least 0 and less than 1.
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
