using System.Numerics;

namespace Tarnwick.Records.Core;

public static class EnumExtensions
{
    /// The single flags that are set, in ascending order.
    public static IEnumerable<T> SplitFlags<T>(this T flags)
        where T : struct, Enum =>
        Enum.GetValues<T>().Where(f => Convert.ToInt64(f) is var bit && BitOperations.PopCount((ulong)bit) == 1 && flags.HasFlag(f));
}
