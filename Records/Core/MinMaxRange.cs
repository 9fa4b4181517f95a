namespace Tarnwick.Records.Core;

public sealed class MinMaxRange
{
    public float rangeStart;
    public float rangeEnd;

    public MinMaxRange() { }

    public MinMaxRange(float rangeStart, float rangeEnd) => (this.rangeStart, this.rangeEnd) = (rangeStart, rangeEnd);

    /// For pictures and sounds only: battles have their own random numbers.
    public float GetRandomFloat() => rangeStart + (rangeEnd - rangeStart) * Random.Shared.NextSingle();
}
