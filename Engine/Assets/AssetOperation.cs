namespace Tarnwick.Engine;

/// Work of the asset layer on its way. It ends between two frames on the main thread, never inside the call that started it.
public class AssetOperation : IPending
{
    static int underWay;
    Action? completed;

    /// Operations that have begun and not ended yet.
    public static int UnderWay => underWay;

    public bool IsDone { get; private set; }
    public bool Succeeded => IsDone && Error == null;

    /// What went wrong, in words for the log.
    public string? Error { get; private set; }

    /// From 0 to 1.
    public float Progress { get; internal set; }

    /// Called once at the end; at once for an operation that has ended.
    public event Action Completed
    {
        add
        {
            if (IsDone)
                value();
            else
                completed += value;
        }
        remove => completed -= value;
    }

    internal void Finish(Exception? error)
    {
        IsDone = true;
        Progress = 1;
        Error = error?.Message;
        completed?.Invoke();
        completed = null;
    }

    /// Runs work beside the frames and ends the operation on the main thread.
    internal void Run(Func<Task> work)
    {
        Interlocked.Increment(ref underWay);
        Task.Run(async () =>
        {
            Exception? error = null;
            try
            {
                await work();
            }
            catch (Exception failure)
            {
                error = failure;
            }
            MainThread.Post(() => Finish(error));
            Interlocked.Decrement(ref underWay);
        });
    }
}

public class AssetOperation<T> : AssetOperation
{
    public T? Result { get; internal set; }
}
