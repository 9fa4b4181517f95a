using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

public interface ICache
{
    /// Whether it is cleared when new content replaces the old one.
    bool IsClearedByUpdates { get; }

    /// Whether unused items are released when memory is low.
    bool IsPurged { get; }

    void Clear();
    void ReleaseUnusedFromCache();
}

/// Loaded templates or assets of one kind, shared by all users of a key. At most <paramref name="mostIdle"/> items without users are kept.
public sealed class Cache<T>(bool clearedByUpdates = false, bool purged = false, int mostIdle = int.MaxValue) : ICache
    where T : class
{
    const double idleSeconds = 30;

    readonly Dictionary<string, AddressableAssetCacheItem<T>> items = [];

    public bool IsClearedByUpdates => clearedByUpdates;
    public bool IsPurged => purged;
    public int Count => items.Count;

    /// Adds a user to an item, which is loaded if it is not there. What could not be loaded for earlier users is tried again.
    public AddressableAssetCacheItem<T> GetAddressableAssetCacheItem(AssetReference reference, bool preventAutoDispose)
    {
        if (!items.TryGetValue(reference.Key, out var item) || item.HasFailed)
            items[reference.Key] = item = new(reference, item?.RefCount ?? 0) { PreventAutoDispose = preventAutoDispose };
        item.IncreaseRefCount();
        return item;
    }

    public void Release(AssetReference reference, string name)
    {
        if (!items.TryGetValue(reference.Key, out var item))
            Log.Error($"{name} - element not cached: {reference.Key}");
        else if (item.DecreaseRefCount() && !item.PreventAutoDispose)
            items.Remove(reference.Key);
        else if (items.Values.Count(i => i.RefCount <= 0) > mostIdle)
            Remove(items.Where(i => i.Value.RefCount <= 0).MinBy(i => i.Value.LastUsedTime).Key);
    }

    void Remove(string key)
    {
        if (items.Remove(key, out var item))
            item.Dispose();
    }

    public void ReleaseUnusedFromCache()
    {
        foreach (var (key, item) in items.ToList())
            if (item.RefCount <= 0 && item.LastUsedTime + idleSeconds < Clock.UnscaledNow)
                Remove(key);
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
            item.ReleaseAll();
        items.Clear();
    }
}
