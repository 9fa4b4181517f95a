using System.Runtime.InteropServices;
using Tarnwick;
using Tarnwick.Engine;
using Tarnwick.Window;

var settings = Settings.Read(args);
if (!VirtualDisplay.HasDisplay)
{
    Console.Error.WriteLine("Tarnwick needs a display to open its window on, and there is none.");
    return 1;
}
using var log = new LogFile(Path.Combine(settings.Data, "game.log"));
using var window =
    settings.Width > 0
        ? new GameWindow("Tarnwick", settings.Width, settings.Height)
        : new GameWindow("Tarnwick", memory: Path.Combine(settings.Data, "window"));
using var session = Session.Open(settings, window);

// Ctrl+C and a kind kill end the game as the closed window does.
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
window.Run();
return 0;

static void Stop(PosixSignalContext signal)
{
    signal.Cancel = true;
    MainThread.Post(World.Quit);
}
