using System.Numerics;

namespace Tarnwick.Engine;

/// Random numbers for visuals only. Battles have their own, which visuals must not use.
public sealed class Dice(int seed)
{
    ulong state = (ulong)seed;

    /// For callers that need no reproducible series.
    public static Dice Any { get; private set; } = new(Environment.TickCount);

    /// From 0 to below 1.
    public float Share()
    {
        state += 0x9E3779B97F4A7C15;
        var mixed = (state ^ state >> 30) * 0xBF58476D1CE4E5B9;
        mixed = (mixed ^ mixed >> 27) * 0x94D049BB133111EB;
        return ((mixed ^ mixed >> 31) >> 40) * (1f / (1 << 24));
    }

    public float Between(float from, float to) => from + (to - from) * Share();

    /// A whole number from 0 to below <paramref name="count"/>.
    public int Below(int count) => (int)(Share() * count);

    /// A point of a disc with radius 1.
    public Vector2 InCircle()
    {
        var (sin, cos) = MathF.SinCos(Share() * MathF.Tau);
        return new Vector2(cos, sin) * MathF.Sqrt(Share());
    }

    internal static void Reset() => Any = new(1);
}
