/*
 * Holds a range of floats to draw random values from, and one of whole numbers that converts
 * between a value and its position as a fraction.
 */
namespace Tarnwick.Records.Core;

public sealed class MinMaxRange
{
    public float rangeStart;
    public float rangeEnd;

    public MinMaxRange() { }

    public MinMaxRange(float rangeStart, float rangeEnd) => (this.rangeStart, this.rangeEnd) = (rangeStart, rangeEnd);

    /// Looks and sounds only: battles have dice of their own.
    public float GetRandomFloat() => rangeStart + (rangeEnd - rangeStart) * Random.Shared.NextSingle();
}

public sealed class LRange(long min, long max)
{
    public long min = min;
    public long max = max;

    public float Percent(long value) => (float)(value - min) / (max - min);

    /// <summary>
    /// Halves round to the even number: between 10 and 20, 0.25 gives 2.5, hence 12.
    /// </summary>
    public long Value(float percent) => min + (long)MathF.Round((max - min) * percent);

    public long Clamped(long value) => Math.Clamp(value, min, max);
}
