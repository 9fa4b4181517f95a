/*
 * Runs the benchmarks named on the command line in the given order, or all of them if none is
 * named.
 */
using Tarnwick.Benchmarks;

// Each benchmark is a plain loop that prints its results and their limits.
var all = new Dictionary<string, Action>
{
    ["battle"] = BattleBenchmark.Run,
    ["content"] = ContentBenchmark.Run,
    ["core"] = CoreBenchmark.Run,
    ["interface"] = InterfaceBenchmark.Run,
    ["screens"] = ScreenBenchmark.Run,
    ["server"] = ServerBenchmark.Run,
    ["start"] = StartBenchmark.Run,
    ["units"] = UnitsBenchmark.Run,
};
foreach (var name in args.Length > 0 ? args : [.. all.Keys])
{
    // An unknown name ends the program with code 1, though the benchmarks named before it have
    // already run.
    if (!all.TryGetValue(name, out var run))
    {
        Console.Error.WriteLine($"There is no benchmark \"{name}\", only {string.Join(", ", all.Keys)}");
        return 1;
    }
    Console.WriteLine($"{name}:");
    run();
}
return 0;
