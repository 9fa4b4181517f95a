using System.Diagnostics;

namespace Tarnwick.Window;

/// A virtual display, for pictures and tests on machines without a monitor.
public sealed class VirtualDisplay : IDisposable
{
    Process? server;

    /// Uses the existing display, or starts a virtual one. Null when neither is possible.
    public static VirtualDisplay? Open(int width = 2560, int height = 1440)
    {
        if (HasDisplay)
            return new();
        try
        {
            // Xvfb selects a free number itself, so that two that start together do not collide. It ends with the window, also when the
            // program is killed.
            var server = Process.Start(
                new ProcessStartInfo("Xvfb", ["-displayfd", "1", "-screen", "0", $"{width}x{height}x24", "-nolisten", "tcp", "-terminate"])
                {
                    RedirectStandardError = true,
                    RedirectStandardOutput = true,
                }
            );
            if (server?.StandardOutput.ReadLine() is not { Length: > 0 } number)
                return null;
            SetVariable("DISPLAY", ":" + number);
            return new() { server = server };
        }
        catch (System.ComponentModel.Win32Exception)
        {
            return null;
        }
    }

    public static bool HasDisplay =>
        !OperatingSystem.IsLinux()
        || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY"))
        || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("WAYLAND_DISPLAY"));

    // .NET keeps its own copy of the environment variables; native libraries read those of the process.
    [System.Runtime.InteropServices.DllImport("libc")]
    static extern int setenv(string name, string value, int overwrite);

    static void SetVariable(string name, string value)
    {
        Environment.SetEnvironmentVariable(name, value);
        _ = setenv(name, value, 1);
    }

    public void Dispose()
    {
        if (server == null)
            return;
        server.Kill();
        server.WaitForExit(1000);
        server.Dispose();
        SetVariable("DISPLAY", "");
    }
}
