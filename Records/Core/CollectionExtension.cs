/*
 * Lets a dictionary of lists hold several values per key: a key's list is created on first use,
 * and a value added twice counts twice.
 */
namespace Tarnwick.Records.Core;

public static class CollectionExtension
{
    /// Appends a value to the list of its key.
    public static void AddInKey<TKey, T>(this IDictionary<TKey, List<T>> lists, TKey key, T value)
        where TKey : notnull
    {
        if (!lists.TryGetValue(key, out var list))
            lists[key] = list = [];
        list.Add(value);
    }

    public static int TotalCount<TKey, T>(this IDictionary<TKey, List<T>> lists)
        where TKey : notnull => lists.Values.Sum(static l => l.Count);
}
