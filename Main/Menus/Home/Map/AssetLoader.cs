using Tarnwick.Engine;

namespace Tarnwick.Main.Menus.Home.Map;

/// Fetches an asset for the object on which it lies, and keeps it as long as that lives.
public sealed class AssetLoader<T>(string key, Action<T> found) : Component
    where T : class
{
    AssetHandle<T>? loading;

    protected override void OnCreate()
    {
        if (!Assets.IsKnown(key))
            return;
        loading = Assets.Load<T>(key);
        loading.Completed += () =>
        {
            if (this.IsAlive() && loading?.Result is { } asset)
                found(asset);
        };
    }

    protected override void OnDestroy() => loading?.Release();
}
