/*
 * Adds loading and releasing of regions to the asset manager. Both go through one region cache
 * held by the manager, so a region should be released with the reference it was instantiated from.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.Menus.Home.Map;

/// Loads the regions of the map.
public static class RegionAssets
{
    extension(AddressableAssetManager assets)
    {
        Cache<UiRegion> regionCache => assets.CacheOf(() => new Cache<UiRegion>(clearedByUpdates: true));

        public void InstantiateRegionAsync(AssetReference reference, SceneObject parent, Action<UiRegion?> callback) =>
            assets.Instantiate(assets.regionCache, new ComponentReference<UiRegion>(reference.Key), parent, callback);

        public void ReleaseRegion(AssetReference reference) => assets.regionCache.Release(reference, nameof(ReleaseRegion));
    }
}
