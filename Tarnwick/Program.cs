using Tarnwick;
using Tarnwick.Window;

var settings = Settings.Read(args);
if (!VirtualDisplay.HasDisplay)
{
    Console.Error.WriteLine("Tarnwick needs a display to open its window on, and there is none.");
    return 1;
}
using var log = new LogFile(Path.Combine(settings.Data, "game.log"));
using var window = new GameWindow("Tarnwick", settings.Width, settings.Height);
using var session = Session.Open(settings, window);
window.Run();
return 0;
