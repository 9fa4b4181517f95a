namespace Tarnwick.Engine;

/// An asset in memory with its reference count.
sealed class LoadedAsset(Type type, string key)
{
    int count = 1;

    public Type Type { get; } = type;
    public string Key { get; } = key;
    public Task<object> Value { get; set; } = null!;
    public System.Collections.Concurrent.ConcurrentBag<LoadedAsset> Needs { get; } = [];

    /// False after the last release, or when loading has failed: then the asset must be loaded anew.
    public bool TryTake()
    {
        if (Value.IsFaulted)
            return false;
        for (var now = Volatile.Read(ref count); now > 0; now = Volatile.Read(ref count))
            if (Interlocked.CompareExchange(ref count, now + 1, now) == now)
                return true;
        return false;
    }

    public void Release()
    {
        if (Interlocked.Decrement(ref count) != 0)
            return;
        Assets.Forget(this);
        Value.ContinueWith(
            loading =>
            {
                if (loading.IsCompletedSuccessfully)
                {
                    (loading.Result as Texture)?.Release();
                    (loading.Result as IDisposable)?.Dispose();
                }
                foreach (var needed in Needs)
                    needed.Release();
            },
            TaskContinuationOptions.ExecuteSynchronously
        );
    }
}
