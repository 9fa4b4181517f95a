using System.Diagnostics.CodeAnalysis;

namespace Tarnwick.Server;

/// A queue with a line for each address. The lines take turns, so whoever asks for much keeps only himself waiting.
public sealed class FairQueue<T>
{
    readonly Dictionary<string, Queue<T>> lines = [];
    readonly Queue<string> order = [];
    readonly SemaphoreSlim waiting = new(0);

    public void Enqueue(string address, T item)
    {
        lock (lines)
        {
            if (!lines.TryGetValue(address, out var line))
            {
                lines[address] = line = [];
                order.Enqueue(address);
            }
            line.Enqueue(item);
        }
        waiting.Release();
    }

    /// Waits until there is one.
    public async Task<T> Dequeue()
    {
        await waiting.WaitAsync();
        return Next();
    }

    public bool TryDequeue([MaybeNullWhen(false)] out T item)
    {
        var isThere = waiting.Wait(0);
        item = isThere ? Next() : default;
        return isThere;
    }

    T Next()
    {
        lock (lines)
        {
            var address = order.Dequeue();
            var line = lines[address];
            var item = line.Dequeue();
            if (line.Count > 0)
                order.Enqueue(address);
            else
                lines.Remove(address);
            return item;
        }
    }
}
