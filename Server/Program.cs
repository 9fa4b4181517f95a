using Tarnwick.Server;

// The server alone: for several programs that share it, and for developers.
var options = new Dictionary<string, string>();
for (var i = 0; i + 1 < args.Length; i += 2)
    options[args[i].TrimStart('-')] = args[i + 1];
await using var server = await GameServer.StartAsync(
    new()
    {
        DataFolder = options.GetValueOrDefault("data")
            ?? Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "tarnwick", "server"),
        ContentFolder = options.GetValueOrDefault("content") ?? Path.Combine(Directory.GetCurrentDirectory(), ".built", "content"),
        Port = int.TryParse(options.GetValueOrDefault("port"), out var port) ? port : 0,
        Developer = options.GetValueOrDefault("developer") == "yes",
    }
);
Console.WriteLine($"Tarnwick's server listens on {server.Address}");
using var end = new ManualResetEventSlim();
Console.CancelKeyPress += (_, e) =>
{
    e.Cancel = true;
    end.Set();
};
end.Wait();
