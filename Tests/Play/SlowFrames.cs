using System.Diagnostics.Tracing;
using System.Runtime;
using Tarnwick.Engine;

namespace Tarnwick.Tests.Play;

/// Reports slow frames and what they spent their time on. It measures the processor time of this thread, because the machine may be busy
/// with other things.
static class SlowFrames
{
    const int MostNames = 12;

    /// Frames with more milliseconds are reported.
    public static double Limit { get; set; } = double.PositiveInfinity;

    static Compiled? compiled;
    static long number;

    /// Runs a frame, and draws it if <see cref="Screens.Drawing"/> is set.
    public static void Pass(float seconds)
    {
        if (double.IsFinite(Limit))
            compiled ??= new();
        lock (Compiled.names)
            Compiled.names.Clear();
        var isCovered = Picture.IsCovered;
        var (start, compiling, collections) = (ThreadClock.Milliseconds, JitInfo.GetCompilationTime(true), GC.CollectionCount(0));
        World.Frame(seconds);
        var game = ThreadClock.Milliseconds;
        Screens.Drawing?.Invoke();
        var end = ThreadClock.Milliseconds;
        number++;
        if (end - start < Limit)
            return;
        compiling = JitInfo.GetCompilationTime(true) - compiling;
        Console.WriteLine(
            $"        frame {number}: game {game - start:0.0} ms, drawing {end - game:0.0} ms{(GC.CollectionCount(0) > collections ? $", with the collector ({TellCollection()})" : "")}{(isCovered || Picture.IsCovered ? ", behind the curtain" : "")}; {compiling.TotalMilliseconds:0.0} ms for compiling"
        );
        lock (Compiled.names)
            foreach (var name in Compiled.names.Take(MostNames))
                Console.WriteLine($"            {name}");
    }

    static string TellCollection()
    {
        var last = GC.GetGCMemoryInfo(GCKind.Any);
        return $"generation {last.Generation}{(last.Compacted ? " compacted" : "")}{(last.Concurrent ? " in the background" : "")}, {last.PauseDurations[0].TotalMilliseconds:0.0} ms";
    }

    /// Counts the methods that are compiled on this thread.
    sealed class Compiled : EventListener
    {
        const EventKeywords Compiling = (EventKeywords)0x10;

        public static readonly List<string> names = [];
        static readonly int thread = ThreadClock.Thread;

        protected override void OnEventSourceCreated(EventSource source)
        {
            if (source.Name == "Microsoft-Windows-DotNETRuntime")
                EnableEvents(source, EventLevel.Verbose, Compiling);
        }

        protected override void OnEventWritten(EventWrittenEventArgs e)
        {
            if (e.EventName?.StartsWith("MethodJittingStarted") != true || e.OSThreadId != thread)
                return;
            lock (names)
                names.Add($"{e.Payload![4]}.{e.Payload[5]}");
        }
    }
}
