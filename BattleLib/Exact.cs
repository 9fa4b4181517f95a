namespace BattleLib;

/// The one way from the content's numbers to whole points. Shares are kept as 32-bit floats, where 0.2 is a little more than a fifth;
/// widened through their decimal value a fifth of 100 is 20, not 21.
static class Exact
{
    public static double Widen(float share)
    {
        if (share == MathF.Truncate(share) || MathF.Abs(share) > 1e9f || float.IsNaN(share))
            return share;
        return (double)(decimal)share;
    }

    /// A share of a value, rounded up.
    public static double CeilingOf(float share, double value) => Math.Ceiling(Widen(share) * value);
}
