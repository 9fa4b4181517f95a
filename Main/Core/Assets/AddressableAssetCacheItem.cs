using System.Collections;
using Tarnwick.Engine;

namespace Tarnwick.Main.Core;

/// Receives a loaded or instantiated asset, and the key for releasing it.
public delegate void AddressableAssetInstantiateCallback<in T>(T? result, int componentReferenceHash);

/// A loaded template or asset, with the number of its users.
public sealed class AddressableAssetCacheItem<T> : IDisposable
    where T : class
{
    readonly AssetReference reference;
    readonly bool isComponent;
    readonly bool isCached;
    readonly int hashCode;

    Template? template;
    AssetOperation? loading;
    Action? release;
    bool isLoaded;

    /// In seconds of unscaled time.
    public double LastUsedTime { get; private set; }

    /// Starts loading immediately.
    public AddressableAssetCacheItem(AssetReference reference, int key, bool isComponent, bool isCached)
    {
        this.reference = reference;
        this.isComponent = isComponent;
        this.isCached = isCached;
        hashCode = key;
        Load();
    }

    /// The asset. For a component, one in an invisible object that must not be shown itself. Null if loading has failed.
    public T? LoadedItem { get; private set; }
    public int RefCount { get; private set; }

    /// Keeps the item when it has no users left.
    public bool PreventAutoDispose
    {
        get;
        set
        {
            field = value;
            if (!value && RefCount <= 0)
                Dispose();
        }
    }

    void Load()
    {
        LastUsedTime = Clock.UnscaledNow;
        if (isComponent)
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
        release = letGo;
        if (operation.Succeeded)
            take();
        else
            Log.Warning($"\"{reference}\" cannot be loaded: {operation.Error}");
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
    public IEnumerator LoadAsync(AddressableAssetInstantiateCallback<T> callback) => Deliver(() => callback(LoadedItem, hashCode));

    public IEnumerator InstantiateAsync(SceneObject? parent, AddressableAssetInstantiateCallback<T> callback)
    {
        LastUsedTime = Clock.UnscaledNow;
        return Deliver(() => callback(Instantiate(parent), hashCode));
    }

    IEnumerator Deliver(Action hand)
    {
        while (!isLoaded)
            yield return null;
        hand();
        if (!isCached)
            Dispose();
    }

    public void IncreaseRefCount() => RefCount++;

    /// Returns true if no users are left.
    public bool DecreaseRefCount(bool autoDispose)
    {
        if (RefCount <= 0)
        {
            Log.Error("DecreaseRefCount called on a fully released item");
            return true;
        }
        RefCount--;
        if (RefCount == 0 && autoDispose && !PreventAutoDispose)
            Dispose();
        return RefCount == 0;
    }

    public bool CanBePurged(int minRefCount, double timeout) => RefCount <= minRefCount && LastUsedTime + timeout < Clock.UnscaledNow;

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
