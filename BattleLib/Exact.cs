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

    /// Rounds up, but not for the dust that products leave behind: 0.07 × 100 is a little more than 7, and counts as 7.
    public static double Ceiling(double value) => Math.Ceiling(Math.Round(value, 6));

    /// A share of a value, rounded up.
    public static double CeilingOf(float share, double value) => Ceiling(Widen(share) * value);

    /// A chance in percent, as a roll of a hundred is measured against it.
    public static double Percent(float share) => Math.Round(Widen(share) * 100, 6);
}
