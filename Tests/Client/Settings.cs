// The game uses static state and one thread, so its tests cannot run in parallel.
[assembly: Xunit.CollectionBehavior(DisableTestParallelization = true)]
