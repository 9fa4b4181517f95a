using System.Runtime.InteropServices;
using Tarnwick;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Menus.Start;
using Tarnwick.Tests.Play;
using Tarnwick.Window;

NativeHeap.KeepSmall();
if (args.Length == 0)
{
    Console.WriteLine(Player.Help);
    return 1;
}
using var display = VirtualDisplay.Open();
if (display == null)
{
    Console.Error.WriteLine("There is no display, and Xvfb is not installed.");
    return 1;
}

// Also closes the virtual display when the program is stopped from outside.
using var stopped = PosixSignalRegistration.Create(PosixSignal.SIGTERM, _ => display.Dispose());
if (Settings.Read(args[1..], out var settings) is { } fault)
{
    Console.Error.WriteLine(fault);
    return 1;
}
var isNew = !Directory.Exists(settings.Data) || !Directory.EnumerateFileSystemEntries(settings.Data).Any();
using var folder = new FolderLock(settings.Data);
if (folder.IsTaken)
{
    Console.Error.WriteLine($"Another program plays in {settings.Data}. Choose another folder with --data.");
    return 1;
}
using var log = new LogFile(Path.Combine(settings.Data, "game.log"));
using var window = new GameWindow(
    "Tarnwick",
    settings.Width > 0 ? settings.Width : 1600,
    settings.Height > 0 ? settings.Height : 900,
    hidden: true
);
var script = args[0] == "-" ? null : File.ReadAllText(args[0]);

// Sounds that are loaded before the order "record" must be heard too.
if (script?.Contains("record ") != false)
    SoundFiles.DecodeAll();
using var session = Open();
if (session == null)
    return 1;
BattleRecorder.Folder = Path.Combine(settings.Data, "BattleRecords");
var player = new Player(window, session);
if (isNew && session.Server != null)
    player.BeginAtNoon();
if (script != null)
    return player.Play(script) ? 0 : 1;

// In interactive use each order runs as soon as it is typed, and a failed one does not end the program.
var isFine = true;
while (Console.ReadLine() is { } order)
    isFine &= player.Play(order);
return isFine ? 0 : 1;

Session? Open()
{
    try
    {
        return Session.Open(settings, window);
    }
    catch (Exception error)
    {
        Log.Info(error.ToString());
        Console.Error.WriteLine(FailedStart.Show(StartFailure.Explain(error, settings.Data)));
        return null;
    }
}
