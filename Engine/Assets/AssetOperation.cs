namespace Tarnwick.Engine;

/// A running operation of the asset layer. It ends between two frames on the main thread, never inside the call that started it.
public class AssetOperation : IPending
{
    static int underWay;
    Action? completed;

    /// The number of operations that have not ended yet.
    public static int UnderWay => underWay;

    public bool IsDone { get; private set; }
    public bool Succeeded => IsDone && Error == null;

    /// The reason for a failure, for the log.
    public string? Error { get; private set; }

    /// From 0 to 1.
    public float Progress { get; internal set; }

    /// Raised once at the end; called at once if the operation has already ended.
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

    /// Runs work in the background and ends the operation on the main thread.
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
