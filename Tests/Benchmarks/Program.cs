using Tarnwick.Benchmarks;

// Plain loops tell more here than a harness: each prints what the design sets a limit for.
var all = new Dictionary<string, Action>
{
    ["battle"] = BattleBenchmark.Run,
    ["content"] = ContentBenchmark.Run,
    ["core"] = CoreBenchmark.Run,
    ["interface"] = InterfaceBenchmark.Run,
    ["server"] = ServerBenchmark.Run,
    ["units"] = UnitsBenchmark.Run,
};
foreach (var name in args.Length > 0 ? args : [.. all.Keys])
{
    if (!all.TryGetValue(name, out var run))
    {
        Console.Error.WriteLine($"There is no benchmark \"{name}\", only {string.Join(", ", all.Keys)}");
        return 1;
    }
    Console.WriteLine($"{name}:");
    run();
}
return 0;
