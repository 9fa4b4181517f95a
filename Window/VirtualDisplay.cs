using System.Diagnostics;

namespace Tarnwick.Window;

/// A display without a monitor, for pictures and tests on machines that have none.
public sealed class VirtualDisplay : IDisposable
{
    Process? server;

    /// Uses the display that is there, or starts a virtual one. Null when neither is possible.
    public static VirtualDisplay? Open(int width = 2560, int height = 1440)
    {
        if (HasDisplay) return new();
        for (var number = 90 + Environment.ProcessId % 400; number < 600; number++)
        {
            if (File.Exists($"/tmp/.X{number}-lock")) continue;
            try
            {
                var server = Process.Start(new ProcessStartInfo("Xvfb", [$":{number}", "-screen", "0", $"{width}x{height}x24", "-nolisten", "tcp"]) { RedirectStandardError = true, RedirectStandardOutput = true });
                for (var wait = 0; wait < 100 && !File.Exists($"/tmp/.X11-unix/X{number}"); wait++) Thread.Sleep(20);
                if (server == null || server.HasExited) continue;
                SetVariable("DISPLAY", $":{number}");
                return new() { server = server };
            }
            catch (System.ComponentModel.Win32Exception)
            {
                return null;
            }
        }
        return null;
    }

    public static bool HasDisplay => !OperatingSystem.IsLinux() || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("DISPLAY")) || !string.IsNullOrEmpty(Environment.GetEnvironmentVariable("WAYLAND_DISPLAY"));

    // The runtime keeps its own copy of the variables; native libraries read the process's.
    [System.Runtime.InteropServices.DllImport("libc")]
    static extern int setenv(string name, string value, int overwrite);

    static void SetVariable(string name, string value)
    {
        Environment.SetEnvironmentVariable(name, value);
        _ = setenv(name, value, 1);
    }

    public void Dispose()
    {
        if (server == null) return;
        server.Kill();
        server.WaitForExit(1000);
        server.Dispose();
    }
}
