/*
 * Turns a fraction into a whole number between two bounds, and clamps values to them.
 */
namespace Tarnwick.Records.Core;

public sealed class LRange(long min, long max)
{
    public long min = min;
    public long max = max;

    public long Value(float percent) => min + (long)MathF.Round((max - min) * percent);

    public long Clamped(long value) => Math.Clamp(value, min, max);
}
