/*
 * Creates map regions through a cache of their own, where each instantiation adds a user that
 * ReleaseRegion takes off again.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home.Map;

namespace Tarnwick.Main.Core;

/// The regions of the map.
public sealed partial class AddressableAssetManager
{
    Cache<UiRegion> regionCache => field ??= Add(new Cache<UiRegion>(clearedByUpdates: true));

    /// <summary>
    /// The ComponentReference makes the cache item load a template, without which it could not
    /// create instances.
    /// </summary>
    public void InstantiateRegionAsync(AssetReference reference, SceneObject parent, Action<UiRegion?> callback) =>
        Instantiate(regionCache, new ComponentReference<UiRegion>(reference.Key), parent, callback);

    public void ReleaseRegion(AssetReference reference) => regionCache.Release(reference, nameof(ReleaseRegion));
}
