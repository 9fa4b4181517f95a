using Tarnwick.Engine;

namespace Tarnwick.Main.Menus.Home.Map;

/// Loads an asset for its object, and releases it with the object.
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
