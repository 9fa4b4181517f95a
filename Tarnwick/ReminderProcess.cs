using System.Diagnostics;
using System.Runtime.InteropServices;
using Tarnwick.Client;

namespace Tarnwick;

/// A small process without window and server that shows reminders after the game was closed, if the player wants that. It ends after the
/// last reminder, or when the game starts again.
static class ReminderProcess
{
    public const string Order = "--remind";
    static readonly TimeSpan round = TimeSpan.FromSeconds(20);

    /// Starts the process for the reminders that were stored in a folder.
    public static void Begin(string folder)
    {
        // The program may have its own executable or be started by "dotnet".
        List<string> words =
            Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet" ? [Environment.GetCommandLineArgs()[0]] : [];
        using var watch = Process.Start(
            new ProcessStartInfo(Environment.ProcessPath!, [.. words, Order, folder])
            {
                // Otherwise a script that reads the game's output would wait for this process.
                RedirectStandardError = true,
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
            }
        );
    }

    public static void Run(string folder)
    {
        // The process continues when the terminal of the game is closed.
        using var hangup = PosixSignalRegistration.Create(PosixSignal.SIGHUP, signal => signal.Cancel = true);
        if (LeftReminders.Read(folder) is not { } left)
            return;
        foreach (var next in left.notifications)
        {
            for (TimeSpan rest; (rest = next.fireTime - DateTime.UtcNow) > TimeSpan.Zero; )
            {
                Thread.Sleep(rest < round ? rest : round);
                if (LeftReminders.Read(folder)?.name != left.name)
                    return;
            }
            if (!(next.until <= DateTime.UtcNow))
                DesktopMessage.Show(next.title, next.text);
        }
        LeftReminders.TakeAway(folder);
    }
}
