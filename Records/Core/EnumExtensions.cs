using System.Numerics;

namespace Tarnwick.Records.Core;

public static class EnumExtensions
{
    /// The next value of the enumeration; the first one after the last.
    public static T Next<T>(this T value)
        where T : struct, Enum
    {
        var all = Enum.GetValues<T>();
        return all[(Array.IndexOf(all, value) + 1) % all.Length];
    }

    /// The single flags that are set, in ascending order.
    public static IEnumerable<T> SplitFlags<T>(this T flags)
        where T : struct, Enum =>
        Enum.GetValues<T>().Where(f => Convert.ToInt64(f) is var bit && BitOperations.PopCount((ulong)bit) == 1 && flags.HasFlag(f));
}
