using System.Runtime.InteropServices;

namespace Tarnwick.Tests.Play;

/// The processor time of this thread.
static partial class ThreadClock
{
    const int ThreadTime = 3;

    [StructLayout(LayoutKind.Sequential)]
    struct Time
    {
        public long seconds;
        public long nanoseconds;
    }

    [LibraryImport("libc")]
    private static partial int clock_gettime(int clock, out Time time);

    [LibraryImport("libc")]
    private static partial int gettid();

    /// The system's number of this thread.
    public static int Thread => gettid();

    public static double Milliseconds
    {
        get
        {
            _ = clock_gettime(ThreadTime, out var time);
            return time.seconds * 1e3 + time.nanoseconds / 1e6;
        }
    }
}
