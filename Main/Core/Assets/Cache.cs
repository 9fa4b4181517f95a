using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

public interface ICache
{
    /// Whether it is cleared when new content replaces the old one.
    bool IsClearedByUpdates { get; }

    /// Whether unused items are released when memory is low.
    bool IsPurged { get; }

    void Clear();
    int ReleaseUnusedFromCache();
}

/// Assigns a number to each key. Unlike hashes, two keys never share one.
static class AssetNumbers
{
    static readonly Dictionary<string, int> numbers = [];

    public static int Of(AssetReference reference)
    {
        if (!numbers.TryGetValue(reference.Key, out var number))
            numbers[reference.Key] = number = numbers.Count + 1;
        return number;
    }
}

/// Loaded templates or assets of one kind, shared by all users of a key. At most <paramref name="mostIdle"/> items without users are kept.
public sealed class Cache<T>(bool clearedByUpdates = false, bool purged = false, int mostIdle = int.MaxValue) : ICache
    where T : class
{
    const double idleSeconds = 30;

    readonly Dictionary<int, AddressableAssetCacheItem<T>> items = [];

    public bool IsClearedByUpdates => clearedByUpdates;
    public bool IsPurged => purged;
    public int Count => items.Count;

    public AddressableAssetCacheItem<T>? GetAddressableAssetCacheItem(
        AssetReference reference,
        bool shouldBeCached = true,
        bool createIfNotPresent = true,
        bool increaseRef = true,
        bool preventAutoDispose = false
    )
    {
        var key = AssetNumbers.Of(reference);
        if (!items.TryGetValue(key, out var item))
        {
            if (!createIfNotPresent)
                return null;
            item = new(reference, key, reference is ComponentReference<T>, shouldBeCached);
            if (shouldBeCached)
            {
                items[key] = item;
                if (preventAutoDispose)
                    item.PreventAutoDispose = true;
            }
        }
        if (increaseRef)
            item.IncreaseRefCount();
        return item;
    }

    public void Release(AssetReference reference, string name) => Release(AssetNumbers.Of(reference), name, reference.Key);

    void Release(int key, string name, string shown)
    {
        if (!items.TryGetValue(key, out var item))
            Log.Error($"{name} - element not cached: {shown}");
        else if (item.DecreaseRefCount(true) && !item.PreventAutoDispose)
            items.Remove(key);
        else if (items.Values.Count(i => i.RefCount <= 0) > mostIdle)
            Remove(items.Where(i => i.Value.RefCount <= 0).MinBy(i => i.Value.LastUsedTime).Key);
    }

    void Remove(int key)
    {
        if (items.Remove(key, out var item))
            item.Dispose();
    }

    public int ReleaseUnusedFromCache()
    {
        foreach (var (key, item) in items.ToList())
            if (item.CanBePurged(0, idleSeconds))
                Remove(key);
        return 0;
    }

    /// Disposes all items, even those in use.
    public void Clear()
    {
        foreach (var item in items.Values)
            item.Dispose();
        items.Clear();
    }

    /// Releases all items on behalf of their users.
    public void ReleaseAll()
    {
        foreach (var item in items.Values)
        {
            item.PreventAutoDispose = false;
            while (item.RefCount > 0)
                item.DecreaseRefCount(true);
        }
        items.Clear();
    }
}
