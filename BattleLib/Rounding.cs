namespace Tarnwick.BattleLib;

/// Keeps shares exact before they are multiplied and rounded up.
public static class Rounding
{
    /// The number a designer wrote. 0.2f read straight as a double is a little more than 0.2,
    /// so that a fifth of 100 would be rounded up to 21.
    public static double Exact(this float share) =>
        share == MathF.Truncate(share) || !float.IsFinite(share) || MathF.Abs(share) > 1e6f ? share : (double)(decimal)share;

    public static float Up(double value) => (float)Math.Ceiling(value);
}
