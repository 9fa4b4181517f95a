using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// Loads several assets under keys of the caller's choice, calls back when all are loaded, and releases them together.
public sealed class AddressableMassLoader<T, T2>
    where T : notnull
    where T2 : class
{
    readonly Dictionary<T, AssetHandle<T2>> assets = [];
    int loadCount;
    Action? onComplete;

    /// Ignores keys that are already loaded, and references without an asset.
    public void LoadAsset(T key, AssetReference? reference)
    {
        if (assets.ContainsKey(key) || !Assets.IsKnown(reference))
            return;
        var loading = Assets.Load<T2>(reference!);
        assets[key] = loading;
        loadCount++;
        loading.Completed += () =>
        {
            if (loading.Error != null)
                Log.Warning($"\"{reference}\" cannot be loaded: {loading.Error}");
            if (--loadCount == 0)
                onComplete?.Invoke();
        };
    }

    /// Null while it is loading.
    public T2? GetAsset(T key) => assets.GetValueOrDefault(key)?.Result;

    /// Calls back immediately if nothing is loading.
    public void SetOnComplete(Action callback)
    {
        onComplete += callback;
        if (loadCount == 0)
            callback();
    }

    public void ReleaseAll()
    {
        foreach (var loading in assets.Values)
            loading.Release();
        assets.Clear();
        onComplete = null;
    }
}
