// The game lives on one thread and in static state: tests take turns.
[assembly: Xunit.CollectionBehavior(DisableTestParallelization = true)]
