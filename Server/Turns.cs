using System.Threading.Channels;

namespace Tarnwick.Server;

/// Lets calls change something one after the other, in the order in which they came. Those that wait at the same time share a transaction,
/// because beginning and storing one takes longer than most calls. Each gets its answer once all are stored. Waiting takes no thread.
sealed class Turns
{
    /// The most calls in a transaction, so that the first of them gets its answer soon.
    const int most = 32;

    readonly Store store;
    readonly ServerClock clock;
    readonly World world;
    readonly Channel<Turn> waiting = Channel.CreateUnbounded<Turn>(new() { SingleReader = true });

    public Turns(Store store, ServerClock clock, World world)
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
    public Task<byte[]> Take(Func<byte[]> call)
    {
        var turn = new Turn(call);
        waiting.Writer.TryWrite(turn);
        return turn.End;
    }

    async Task Work()
    {
        while (await waiting.Reader.WaitToReadAsync())
        {
            var turns = new List<Turn>();
            while (turns.Count < most && waiting.Reader.TryRead(out var turn))
                turns.Add(turn);
            try
            {
                store.Change(() =>
                {
                    world.Renew();
                    var before = store.ChangedRows;
                    turns.ForEach(Run);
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
