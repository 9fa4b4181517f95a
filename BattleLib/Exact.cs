namespace BattleLib;

/// Converts the content's numbers to whole points. Shares are 32-bit floats, in which 0.2 is slightly more than a fifth. They are widened
/// through their decimal text, so that a fifth of 100 is 20 and not 21.
static class Exact
{
    public static double Widen(float share)
    {
        if (share == MathF.Truncate(share) || MathF.Abs(share) > 1e9f || float.IsNaN(share))
            return share;
        // Most shares are whole percents, for which a division gives the same number in less time.
        var nearest = Math.Round(share * 100.0) / 100;
        return (float)nearest == share && MathF.Abs(share) < 1000 ? nearest : (double)(decimal)share;
    }

    /// Rounds up, but ignores tiny errors of products: 0.07 × 100 is slightly more than 7 and still gives 7.
    public static double Ceiling(double value) => Math.Ceiling(Math.Round(value, 6));

    public static double CeilingOf(float share, double value) => Ceiling(Widen(share) * value);

    /// A chance in percent, to compare with a roll from 0 to 99.
    public static double Percent(float share) => Math.Round(Widen(share) * 100, 6);
}
