namespace Tarnwick.Engine;

/// A loaded asset, or one that is being loaded. Each handle must be released once.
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
