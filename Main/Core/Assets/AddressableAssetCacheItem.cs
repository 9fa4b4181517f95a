using System.Collections;
using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// A loaded template or asset, with the number of its users.
public sealed class AddressableAssetCacheItem<T> : IDisposable
    where T : class
{
    readonly AssetReference reference;

    Template? template;
    AssetOperation? loading;
    Action? release;
    bool isLoaded;

    /// In seconds of unscaled time.
    public double LastUsedTime { get; private set; }

    /// Starts loading immediately.
    public AddressableAssetCacheItem(AssetReference reference, int users)
    {
        (this.reference, RefCount) = (reference, users);
        Load();
    }

    /// The asset. For a component, one in an invisible object that must not be shown itself. Null if loading has failed.
    public T? LoadedItem { get; private set; }
    public int RefCount { get; private set; }
    public bool HasFailed => isLoaded && LoadedItem == null;

    /// Keeps the item when it has no users left.
    public bool PreventAutoDispose { get; init; }

    void Load()
    {
        LastUsedTime = Clock.UnscaledNow;
        if (reference is ComponentReference<T>)
        {
            var operation = Template.Load(reference.Key);
            loading = operation;
            operation.Completed += () => OnLoadCompleted(operation, operation.Result == null ? null : operation.Result.Release, () =>
                {
                    template = operation.Result;
                    LoadedItem = template?.Create().GetBelow<T>(true);
                });
        }
        else
        {
            var operation = Assets.Load<T>(reference);
            loading = operation;
            operation.Completed += () => OnLoadCompleted(operation, operation.Release, () => LoadedItem = operation.Result);
        }
    }

    void OnLoadCompleted(AssetOperation operation, Action? letGo, Action take)
    {
        // It was disposed while loading, so it has to be released here.
        if (loading != operation)
        {
            letGo?.Invoke();
            return;
        }
        if (operation.Succeeded)
        {
            release = letGo;
            take();
        }
        else
        {
            letGo?.Invoke();
            Log.Warning($"\"{reference}\" cannot be loaded: {operation.Error}");
        }
        isLoaded = true;
    }

    public T? Instantiate(SceneObject? parent)
    {
        LastUsedTime = Clock.UnscaledNow;
        if (template?.Create() is not { } made)
            return null;
        if (parent == null)
            Scenes.Active.Add(made);
        else
            parent.Add(made);
        return made.GetBelow<T>(true);
    }

    /// Calls back immediately if the asset is loaded, otherwise in the first frame after that.
    public IEnumerator LoadAsync(Action<T?> callback) => Deliver(() => callback(LoadedItem));

    public IEnumerator InstantiateAsync(SceneObject? parent, Action<T?> callback)
    {
        LastUsedTime = Clock.UnscaledNow;
        return Deliver(() => callback(Instantiate(parent)));
    }

    IEnumerator Deliver(Action hand)
    {
        while (!isLoaded)
            yield return null;
        hand();
    }

    public void IncreaseRefCount() => RefCount++;

    /// Returns true if no users are left.
    public bool DecreaseRefCount()
    {
        if (RefCount <= 0)
        {
            Log.Error("DecreaseRefCount called on a fully released item");
            return true;
        }
        RefCount--;
        if (RefCount == 0 && !PreventAutoDispose)
            Dispose();
        return RefCount == 0;
    }

    /// Releases the item on behalf of all its users.
    public void ReleaseAll()
    {
        RefCount = 0;
        Dispose();
    }

    public void Dispose()
    {
        if (RefCount > 0)
            Log.Warning($"Dispose called on an item still being referenced. There might be some issues somewhere. - count: {RefCount}");
        release?.Invoke();
        release = null;
        loading = null;
        template = null;
        LoadedItem = null;
        // Everyone who is still waiting receives null.
        isLoaded = true;
    }
}
