using Tarnwick.Engine;
using Tarnwick.Main.Core;

namespace Tarnwick.Main.Menus.Home.Map;

/// A loaded region. It is hidden as soon as the camera has left it, and removed ten seconds later.
public sealed class UIRegionCache(UiRegion region, AssetReference reference)
{
    const float patience = 10;
    AssetReference? assetReference = reference;
    double expirationDate = -1;

    public UiRegion GetRegion => region;
    public bool IsUsed => expirationDate < 0;
    public bool IsExpired => expirationDate >= 0 && expirationDate <= Clock.Now;

    public void StartExpiration()
    {
        expirationDate = Clock.Now + patience;
        region.SetObjectState(false);
    }

    public void StopExpiration()
    {
        expirationDate = -1;
        region.SetObjectState(true);
    }

    public void DestroyRegion()
    {
        region.owner.DestroyNow();
        Release();
    }

    /// The object itself is destroyed with the map.
    public void Release()
    {
        if (assetReference != null)
            AddressableAssetManager.instance.ReleaseRegion(assetReference);
        assetReference = null;
    }
}
