using System.Diagnostics;

namespace Tarnwick.Server;

/// Lets calls change something one after the other. Those that wait at the same time share a transaction, because beginning and storing one
/// takes longer than most calls. Each gets its answer once all are stored. Waiting takes no thread.
sealed class Turns
{
    /// A transaction takes no more calls after so many and after this time, so that the first of them gets its answer soon.
    const int most = 32;
    static readonly TimeSpan longest = TimeSpan.FromMilliseconds(10);

    readonly Store store;
    readonly ServerClock clock;
    readonly PublishedWorld world;
    readonly FairQueue<Turn> waiting = new();

    public Turns(Store store, ServerClock clock, PublishedWorld world)
    {
        (this.store, this.clock, this.world) = (store, clock, world);
        Task.Run(Work);
    }

    sealed class Turn(Func<byte[]> call)
    {
        readonly TaskCompletionSource<byte[]> end = new(TaskCreationOptions.RunContinuationsAsynchronously);
        byte[] answer = [];

        public Task<byte[]> End => end.Task;

        public Exception? Failure { get; set; }

        public void Run() => answer = call();

        public void Finish()
        {
            if (Failure != null)
                end.SetException(Failure);
            else
                end.SetResult(answer);
        }
    }

    /// The answer of a call. An exception undoes what the call has changed, and nothing else.
    public Task<byte[]> Take(string address, Func<byte[]> call)
    {
        var turn = new Turn(call);
        waiting.Enqueue(address, turn);
        return turn.End;
    }

    async Task Work()
    {
        while (true)
        {
            var turns = new List<Turn> { await waiting.Dequeue() };
            try
            {
                store.Change(() =>
                {
                    world.Renew();
                    var (before, began) = (store.ChangedRows, Stopwatch.GetTimestamp());
                    Run(turns[0]);
                    while (turns.Count < most && Stopwatch.GetElapsedTime(began) < longest && waiting.TryDequeue(out var turn))
                    {
                        turns.Add(turn);
                        Run(turn);
                    }
                    if (store.ChangedRows > before)
                        clock.Keep();
                });
            }
            catch (Exception error)
            {
                // Nothing is stored, not even what went well.
                turns.ForEach(t => t.Failure = error);
            }
            turns.ForEach(t => t.Finish());
        }
    }

    void Run(Turn turn)
    {
        try
        {
            store.Change(turn.Run);
        }
        catch (Exception error) when (store.IsChanging)
        {
            turn.Failure = error;
        }
    }
}
