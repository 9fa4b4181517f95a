using System.Numerics;

namespace Tarnwick.Records.Core;

public static class EnumExtensions
{
    /// The next value of its enumeration; after the last comes the first.
    public static T Next<T>(this T value)
        where T : struct, Enum
    {
        var all = Enum.GetValues<T>();
        return all[(Array.IndexOf(all, value) + 1) % all.Length];
    }

    /// The single flags that a set of flags holds, in ascending order.
    public static IEnumerable<T> SplitFlags<T>(this T flags)
        where T : struct, Enum =>
        Enum.GetValues<T>().Where(f => Convert.ToInt64(f) is var bit && BitOperations.PopCount((ulong)bit) == 1 && flags.HasFlag(f));
}
