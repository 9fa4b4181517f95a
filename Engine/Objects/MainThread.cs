using System.Collections.Concurrent;

namespace Tarnwick.Engine;

/// Runs work from other threads on the main thread. Awaited tasks continue there automatically.
public sealed class MainThread : SynchronizationContext
{
    static readonly ConcurrentQueue<Action> waiting = new();

    public static void Install() => SetSynchronizationContext(new MainThread());

    /// Runs an action between two frames.
    public static void Post(Action action) => waiting.Enqueue(action);

    public override void Post(SendOrPostCallback callback, object? state) => Post(() => callback(state));

    internal static void Step()
    {
        // Actions posted meanwhile wait for the next frame.
        for (var count = waiting.Count; count > 0 && waiting.TryDequeue(out var action); count--)
        {
            try
            {
                action();
            }
            catch (Exception error)
            {
                Log.Error("Answer", error);
            }
        }
    }

    internal static void Reset() => waiting.Clear();
}
