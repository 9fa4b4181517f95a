namespace Tarnwick.Engine;

/// A loaded asset, or one that is being loaded. Whoever got it releases it once.
public sealed class AssetHandle<T> : AssetOperation<T>
    where T : class
{
    internal LoadedAsset? asset;

    public void Release()
    {
        asset?.Release();
        asset = null;
    }
}
