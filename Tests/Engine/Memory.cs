namespace Tarnwick.Tests.Engine;

static class Memory
{
    /// What something costs each time that it is done, in bytes for a hundred times: the least of several rounds.
    /// The runtime books things of its own to whichever thread is running: a few bytes when it puts faster code in place of the first,
    /// more when another test calls the collector.
    public static long CostOf(Action work)
    {
        long Round()
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 100; i++)
                work();
            return GC.GetAllocatedBytesForCurrentThread() - before;
        }
        Round();
        return Enumerable.Range(0, 5).Min(_ => Round());
    }
}
