using System.Diagnostics;
using System.Runtime.InteropServices;

namespace Tarnwick.Window;

/// A clock that nobody can set, and that goes on while the computer sleeps. On Linux a stopwatch stands still then.
static unsafe class MachineTime
{
    const int SinceBoot = 7;

    public static double Seconds
    {
        get
        {
            // Seconds and nanoseconds.
            var time = stackalloc nint[2];
            return OperatingSystem.IsLinux() && clock_gettime(SinceBoot, time) == 0
                ? time[0] + time[1] / 1e9
                : Stopwatch.GetTimestamp() / (double)Stopwatch.Frequency;
        }
    }

    [DllImport("libc")]
    static extern int clock_gettime(int clock, nint* time);
}
