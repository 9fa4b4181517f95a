/*
 * Starts the game server from the command line and keeps it running until a signal ends it. The
 * arguments are read first; then the server starts, and the failures expected there become one
 * line on the error stream and exit code 1. After that the main thread only waits for the event
 * that Stop sets, and returning from there disposes the server.
 */
using System.Net;
using System.Net.Sockets;
using System.Runtime.InteropServices;
using Microsoft.AspNetCore.Connections;
using Microsoft.Data.Sqlite;
using Tarnwick.Engine;
using Tarnwick.Server;

// Runs the server alone, for several players who share it and for developers.
Console.SetOut(new Terminal(Console.Out));
Console.SetError(new Terminal(Console.Error));
if (args.Contains("--help") || args.Contains("-h"))
{
    Console.WriteLine(CommandLine.Help);
    return 0;
}
if (CommandLine.Read(args, out var options) is { } fault)
    return Fail(fault);
GameServer started;
// A taken port arrives as an IOException, too, so its catch must stand before the general one,
// which would blame the data folder.
try
{
    started = await GameServer.StartAsync(options);
}
catch (IOException error) when (error.InnerException is AddressInUseException)
{
    return Fail($"Port {options.Port} is taken, perhaps by a server that runs already. Choose another one with --port.");
}
catch (SocketException error)
{
    return Fail($"The server cannot listen on {options.Listen}, port {options.Port}: {error.Message.TrimEnd('.')}.");
}
catch (Exception error) when (error is IOException or UnauthorizedAccessException or SqliteException or NewerStoreException)
{
    return Fail($"The server cannot keep its accounts in {options.DataFolder}: {error.Message}");
}
await using var server = started;
Console.WriteLine(
    options.Listen.Equals(IPAddress.Any) || options.Listen.Equals(IPAddress.IPv6Any)
        ? $"Tarnwick's server listens on all addresses of this machine, port {new Uri(server.Address).Port}"
        : $"Tarnwick's server listens on {server.Address}"
);
// Disposal runs backwards: the signal handlers go first, then the event they set, and the server
// last.
using var end = new ManualResetEventSlim();
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);

// Its terminal is closed.
using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Stop);
end.Wait();
return 0;

void Stop(PosixSignalContext signal)
{
    // Otherwise the signal would end the process before the server is disposed.
    signal.Cancel = true;
    end.Set();
    // Windows kills the program as soon as this returns, except after Ctrl+C.
    if (OperatingSystem.IsWindows() && signal.Signal != PosixSignal.SIGINT)
        Thread.Sleep(TimeSpan.FromSeconds(10));
}

static int Fail(string reason)
{
    Console.Error.WriteLine(reason);
    return 1;
}
