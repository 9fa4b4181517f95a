using System.Diagnostics;
using System.Runtime.InteropServices;
using Tarnwick.Main.Core;

namespace Tarnwick;

/// Stays when the window has closed, if the player wants to be reminded then, too: a small process without a window and without a server.
/// It leaves when everything has been said, or when the game opens again.
static class NightWatch
{
    public const string Order = "--remind";
    static readonly TimeSpan round = TimeSpan.FromSeconds(20);

    /// Sends somebody on the watch over what was left in the folder.
    public static void Begin(string folder)
    {
        // The program may have a runner of its own or be started by "dotnet".
        List<string> words =
            Path.GetFileNameWithoutExtension(Environment.ProcessPath) == "dotnet" ? [Environment.GetCommandLineArgs()[0]] : [];
        using var watch = Process.Start(
            new ProcessStartInfo(Environment.ProcessPath!, [.. words, Order, folder])
            {
                // Whoever reads what the game says need not wait.
                RedirectStandardError = true,
                RedirectStandardInput = true,
                RedirectStandardOutput = true,
            }
        );
    }

    public static void Run(string folder)
    {
        // The terminal from which the game was started may close.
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
            DesktopMessage.Show(next.title, next.text);
        }
        LeftReminders.TakeAway(folder);
    }
}
