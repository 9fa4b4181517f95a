namespace Tarnwick.Tests.Engine;

static class Memory
{
    /// The memory that 100 repetitions allocate, in bytes: the lowest of several rounds. The runtime also counts its own allocations for
    /// the current thread, for instance when it replaces code by a faster version, or when another test starts the garbage collector.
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
