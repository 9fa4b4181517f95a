using System.ComponentModel;
using System.Diagnostics;
using Tarnwick.Engine;

namespace Tarnwick.Client;

/// Shows messages through the player's desktop.
public static class DesktopMessage
{
    const string program = "notify-send";

    /// Whether the desktop has a program for it.
    public static bool IsPossible =>
        (Environment.GetEnvironmentVariable("PATH") ?? "").Split(Path.PathSeparator).Any(f => File.Exists(Path.Combine(f, program)));

    /// Returns false if that has failed.
    public static bool Show(string title, string text)
    {
        try
        {
            using var sent = Process.Start(
                new ProcessStartInfo(program, ["--app-name=Tarnwick", "--", title, text])
                {
                    RedirectStandardError = true,
                    RedirectStandardOutput = true,
                }
            );
            return sent != null;
        }
        catch (Win32Exception error)
        {
            Log.Info($"This desktop shows no messages: {error.Message}");
            return false;
        }
    }
}
