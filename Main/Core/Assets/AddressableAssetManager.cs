using Tarnwick.Client;
using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// Shares loaded templates and assets between their users, with a separate cache for each kind. Units and regions have
/// methods of their own beside them. What is already loaded is returned within the call, everything else in a later frame.
public sealed class AddressableAssetManager : Manager<AddressableAssetManager>
{
    readonly List<ICache> caches = [];

    public readonly Cache<Component> unlockAssetCache;
    public readonly Cache<Component> decorations;
    public readonly Cache<SkeletonData> ultimateAssets;

    public AddressableAssetManager()
    {
        unlockAssetCache = Add(new Cache<Component>());
        decorations = Add(new Cache<Component>(clearedByUpdates: true));
        // Each takes up to 40 MB. Keeping them saves little, because their pictures are only read when they are shown.
        ultimateAssets = Add(new Cache<SkeletonData>(clearedByUpdates: true, purged: true, mostIdle: 0));
    }

    /// Registers a cache for another kind.
    public Cache<T> Add<T>(Cache<T> cache)
        where T : class
    {
        caches.Add(cache);
        return cache;
    }

    /// The only cache of a kind. It is made when it is first needed.
    public Cache<T> CacheOf<T>(Func<Cache<T>> make)
        where T : class => caches.OfType<Cache<T>>().FirstOrDefault() ?? Add(make());

    protected override void OnStart()
    {
        World.LowMemory += ReleaseAllUnusedCachedUnits;
        DLCManager.instance.OnDlcUpdateStartPreparation += ClearCache;
    }

    /// Loads the asset if necessary, and adds a user.
    public void Load<T>(Cache<T> cache, AssetReference reference, Action<T?> callback, bool preventAutoDispose = false)
        where T : class => StartRoutine(cache.GetAddressableAssetCacheItem(reference, preventAutoDispose).LoadAsync(callback));

    /// Creates an instance of a template under a parent, and adds a user.
    public void Instantiate<T>(
        Cache<T> cache,
        ComponentReference<T> reference,
        SceneObject? parent,
        Action<T?> callback,
        bool preventAutoDispose = false
    )
        where T : class =>
        StartRoutine(cache.GetAddressableAssetCacheItem(reference, preventAutoDispose).InstantiateAsync(parent, callback));

    public void InstantiateUnlockAssetSync(ComponentReference<Component> reference, SceneObject? parent, Action<Component?> callback) =>
        Instantiate(unlockAssetCache, reference, parent, callback);

    public void ReleaseUnlockAsset(AssetReference reference) => unlockAssetCache.Release(reference, nameof(ReleaseUnlockAsset));

    public void InstantiateDecoration(ComponentReference<Component> reference, SceneObject? parent, Action<Component?> callback) =>
        Instantiate(decorations, reference, parent, callback);

    public void ReleaseDecoration(AssetReference reference) => decorations.Release(reference, nameof(ReleaseDecoration));

    public void LoadUltimatePortrait(AssetReference reference, Action<SkeletonData?> callback) =>
        Load(ultimateAssets, reference, callback, preventAutoDispose: true);

    public void ReleaseUltimatePortrait(AssetReference reference) => ultimateAssets.Release(reference, nameof(ReleaseUltimatePortrait));

    public void ReleaseAllCachedultiPortraits() => ultimateAssets.ReleaseAll();

    public void ReleaseAllUnusedCachedUnits()
    {
        foreach (var cache in caches)
            if (cache.IsPurged)
                cache.ReleaseUnusedFromCache();
    }

    /// New content is about to replace the old one.
    public void ClearCache()
    {
        foreach (var cache in caches)
            if (cache.IsClearedByUpdates)
                cache.Clear();
    }
}
