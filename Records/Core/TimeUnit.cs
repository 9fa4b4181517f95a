/*
 * Splits time into fixed millisecond lengths for countdowns and converts elapsed time to cycles
 * and back, both by one lookup from unit to length.
 */
namespace Tarnwick.Records.Core;

public enum TimeUnitEnum
{
    HOURS,
    MINUTES,
    SECONDS,
}

/// Lengths of time in milliseconds, and the units in which idle rewards are given.
public static class TimeUnit
{
    public const long SEC_IN_MS = 1000;
    public const long MIN_IN_MS = 60_000;
    public const long HOUR_IN_MS = 3_600_000;
    public const long DAY_IN_MS = 86_400_000;

    public enum Type
    {
        PER_MIN,
        PER_HOUR,
        PER_DAY,
    }

    static long Length(Type type) =>
        type switch
        {
            Type.PER_MIN => MIN_IN_MS,
            Type.PER_HOUR => HOUR_IN_MS,
            Type.PER_DAY => DAY_IN_MS,
            _ => 0,
        };

    /// <summary>
    /// Parts of a cycle count: 90,000 ms PER_MIN gives 1.5. The length 0 of an undefined type is
    /// never divided by.
    /// </summary>
    public static float GetNumCycles(long elapsedTime, Type type) => Length(type) is > 0 and var length ? (float)elapsedTime / length : 0;

    /// <summary>
    /// The product is a long: 30 days, 2,592,000,000 ms, would overflow an int.
    /// </summary>
    public static long GetDurationInMilliseconds(Type type, int numCycles) => Length(type) * numCycles;

    public static string? GetText(Type type) =>
        type switch
        {
            Type.PER_MIN => TextProvider.GetText("TIME_UNIT_PER_MIN"),
            Type.PER_HOUR => TextProvider.GetText("TIME_UNIT_PER_HOUR"),
            Type.PER_DAY => TextProvider.GetText("TIME_UNIT_PER_DAY"),
            _ => null,
        };
}
