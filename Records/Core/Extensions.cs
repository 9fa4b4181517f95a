/*
 * Gathers small helpers for enumerations, dictionaries of lists, scene objects and ranges. None
 * keeps state; AddInKey, OffsetPosition and Scale change the object they are given. SplitFlags
 * passes over zero and combined values, so 5 as a CastleBattleTypeFlag yields Standard and Boss.
 */
using System.Numerics;
using Tarnwick.Engine;

namespace Tarnwick.Records.Core;

public static class EnumExtensions
{
    /// The next value of its enumeration; after the last comes the first.
    public static T Next<T>(this T value)
        where T : struct, Enum
    {
        var all = Enum.GetValues<T>();
        // An undefined value has index −1 and so gives the first one.
        return all[(Array.IndexOf(all, value) + 1) % all.Length];
    }

    /// The single flags that a set of flags holds, in ascending order.
    public static IEnumerable<T> SplitFlags<T>(this T flags)
        where T : struct, Enum =>
        Enum.GetValues<T>().Where(f => Convert.ToInt64(f) is var bit && BitOperations.PopCount((ulong)bit) == 1 && flags.HasFlag(f));
}

public static class CollectionExtension
{
    public static void AddInKey<TKey, TValue>(this Dictionary<TKey, List<TValue>> map, TKey key, TValue value)
        where TKey : notnull
    {
        if (!map.TryGetValue(key, out var list))
            map[key] = list = [];
        list.Add(value);
    }

    public static int TotalCount<TKey, TValue>(this Dictionary<TKey, List<TValue>> map)
        where TKey : notnull => map.Values.Sum(l => l.Count);
}

public static class PlaceExtensions
{
    public static void OffsetPosition(this SceneObject place, float x, float y, float z) => place.localPosition += new Vector3(x, y, z);

    /// <summary>
    /// Multiplies the present scale, so repeated calls compound: 2 applied twice gives 4.
    /// </summary>
    public static void Scale(this SceneObject place, float factor) => place.localScale *= factor;

    /// <summary>
    /// X is the lower and Y the upper bound, both included; if X exceeds Y, no value is in range.
    /// </summary>
    public static bool IsInRange(this Vector2 range, float value) => range.X <= value && value <= range.Y;
}
