/*
 * Brings the game up step by step and returns early where no window is needed: for the reminder
 * process, the help, faulty arguments or a missing display. From there folder.IsTaken decides the
 * course: a taken folder gets no log, no builder and no session, just a failure screen and a
 * knock. When the window loop ends, the using declarations close the session before the window,
 * the builder, the log and the lock.
 */
using System.Runtime.InteropServices;
using Tarnwick;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Start;
using Tarnwick.Records.Core;
using Tarnwick.Window;

NativeHeap.KeepSmall();
Console.SetError(new Terminal(Console.Error));
// Matches exactly two arguments, as ReminderProcess.Begin passes them. It must come before
// Settings.Read, whose table does not contain this option.
if (args is [ReminderProcess.Order, var watched])
{
    ReminderProcess.Run(watched);
    return 0;
}
if (args.Contains("--help") || args.Contains("-h"))
{
    Notice.Tell(Settings.Help);
    return 0;
}
if (Settings.Read(args, out var settings) is { } fault)
{
    Notice.Complain(fault);
    return 1;
}
if (!VirtualDisplay.HasDisplay)
{
    Notice.Complain("Tarnwick needs a display to open its window on, and there is none.");
    return 1;
}
NativeWindow.TellFailure = () => Notice.Complain(StartTexts.Get("START_FAILED_WINDOW"));
using var folder = FolderLock.Await(settings.Data, TimeSpan.FromSeconds(5));
folder.Wanted += () => MainThread.Post(ComeForward);
using var log = folder.IsTaken ? null : new LogFile(Path.Combine(settings.Data, "game.log"));
using var build = folder.IsTaken || settings.Builder == null ? null : new ContentBuild(settings.Builder);
using var window =
    settings.Width > 0
        ? new GameWindow("Tarnwick", settings.Width, settings.Height)
        : new GameWindow("Tarnwick", memory: folder.IsTaken ? null : Path.Combine(settings.Data, "window"));

// Ctrl+C, SIGTERM and closing the terminal end the game like closing its window.
using var interrupted = PosixSignalRegistration.Create(PosixSignal.SIGINT, Stop);
using var terminated = PosixSignalRegistration.Create(PosixSignal.SIGTERM, Stop);
using var hungUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, Stop);
var hasFailed = false;
using var session = Open();
// Environment.Exit skips the using declarations, so the session and the window's place are seen to
// here.
SessionEnd.Listen(() =>
{
    session?.Dispose();
    window.KeepPlace();
    Environment.Exit(0);
});
window.Run();
if (session != null && DesktopMessage.IsPossible && LocalNotificationsManager.instance.Leave() != null)
    ReminderProcess.Begin(LocalNotificationsManager.instance.folder);
return hasFailed ? 1 : 0;

/// Null when the player has already left, or when the game cannot start; then the window shows why.
Session? Open()
{
    // This reason remains only if the folder is taken, since a caught exception replaces it.
    TextProvider.LocaInfo reason = "START_FAILED_TWICE";
    if (!folder.IsTaken)
        try
        {
            build?.Wait(window);
            return World.IsQuitting ? null : Session.Open(settings, window);
        }
        catch (Exception error)
        {
            Log.Info(error.ToString());
            reason = StartFailure.Explain(error, settings.Data);
        }
    hasFailed = true;
    Console.Error.WriteLine(FailedStart.Show(reason));
    if (folder.IsTaken)
        folder.Knock();
    return null;
}

void ComeForward()
{
    if (World.IsQuitting)
        return;
    GameWindow.Raise();
    folder.Answer();
}

static void Stop(PosixSignalContext signal)
{
    // Without this the runtime would end the process at once, before World.Quit could close the
    // game in order.
    signal.Cancel = true;
    MainThread.Post(World.Quit);
}
