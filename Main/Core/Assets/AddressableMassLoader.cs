using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// Loads a set of assets under keys of the caller's choice, tells when all have arrived, and lets go of them together.
public sealed class AddressableMassLoader<T, T2>
    where T : notnull
    where T2 : class
{
    readonly Dictionary<T, AssetHandle<T2>> assets = [];
    int loadCount;
    Action? onComplete;

    /// The same key is loaded once. An empty reference, or one to nothing, is passed over.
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

    /// Nothing as long as it is on its way.
    public T2? GetAsset(T key) => assets.GetValueOrDefault(key)?.Result;

    /// Calls back at once when nothing is on its way.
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
