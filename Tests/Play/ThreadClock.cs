using System.Runtime.InteropServices;

namespace Tarnwick.Tests.Play;

/// The processor time of this thread, and of those that paint for it where there is no graphics card.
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

    static readonly Lazy<string[]> painters = new(() =>
        OperatingSystem.IsLinux()
            ?
            [
                .. Directory
                    .EnumerateDirectories("/proc/self/task")
                    .Where(t => File.ReadAllText(t + "/comm").StartsWith("llvmpipe"))
                    .Select(t => t + "/schedstat"),
            ]
            : []
    );

    /// The time of the software driver's own threads.
    public static double Painting =>
        painters.Value.Sum(p => File.ReadAllText(p) is var text ? double.Parse(text.AsSpan(0, text.IndexOf(' '))) / 1e6 : 0);
}
