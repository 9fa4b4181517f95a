using System.Net;
using System.Runtime.InteropServices;
using Microsoft.AspNetCore.Connections;
using Tarnwick.Records.Core;
using Tarnwick.Server;

// Runs the server alone, for several players who share it and for developers.
var options = new Dictionary<string, string>();
for (var i = 0; i + 1 < args.Length; i += 2)
    options[args[i].TrimStart('-')] = args[i + 1];
if (!IPAddress.TryParse(options.GetValueOrDefault("listen") ?? "127.0.0.1", out var listen))
{
    Console.Error.WriteLine("--listen takes an address of this machine, such as 192.168.1.20");
    return 1;
}
var isDeveloper = options.GetValueOrDefault("developer") == "yes";
if (isDeveloper && !IPAddress.IsLoopback(listen))
{
    Console.Error.WriteLine("A developer's server gives to whoever asks, so it listens to this machine only");
    return 1;
}
var settings = new ServerOptions
{
    DataFolder = options.GetValueOrDefault("data")
        ?? Path.Combine(
            Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify),
            "tarnwick",
            "server"
        ),
    ContentFolder = options.GetValueOrDefault("content") ?? PublishedContent.Folder,
    Listen = listen,
    Port = int.TryParse(options.GetValueOrDefault("port"), out var port) ? port : 0,
    Developer = isDeveloper,
    Day =
        isDeveloper && int.TryParse(options.GetValueOrDefault("day"), out var minutes) && minutes > 0
            ? TimeSpan.FromMinutes(minutes)
            : TimeSpan.FromDays(1),
};
if (!PublishedContent.IsIn(settings.ContentFolder))
{
    Console.Error.WriteLine(
        options.ContainsKey("content") ? $"There is no content of the game in {settings.ContentFolder}." : PublishedContent.Missing
    );
    return 1;
}
GameServer started;
try
{
    started = await GameServer.StartAsync(settings);
}
catch (IOException error) when (error.InnerException is AddressInUseException)
{
    Console.Error.WriteLine($"Port {port} is taken, perhaps by a server that runs already. Choose another one with --port.");
    return 1;
}
await using var server = started;
Console.WriteLine($"Tarnwick's server listens on {server.Address}");
using var end = new ManualResetEventSlim();
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
end.Wait();
return 0;

void Stop(PosixSignalContext signal)
{
    signal.Cancel = true;
    end.Set();
}
