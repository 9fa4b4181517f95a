using System.Diagnostics.Tracing;
using System.Runtime;
using Tarnwick.Engine;

namespace Tarnwick.Tests.Play;

/// Reports slow frames and what they spent their time on. It measures processor time, because the machine may be busy with other things.
/// Without a graphics card the driver's threads paint the picture, and a weak machine has two processors for that.
static class SlowFrames
{
    const int MostNames = 12;

    /// Frames with more milliseconds are reported.
    public static double Limit { get; set; } = double.PositiveInfinity;

    static Compiled? compiled;
    static long number;
    const int Processors = 2;

    /// The time of each frame that a player has seen.
    static readonly List<double> visible = [];

    /// What was measured since the last call.
    public static string Tell()
    {
        visible.Sort();
        var text =
            visible.Count == 0
                ? "no visible frames"
                : $"{visible.Count} visible frames with a median of {visible[visible.Count / 2]:0.0} ms, {visible.Count(f => f > 16)} over 16 ms, {visible.Count(f => f > 33)} over 33 ms";
        visible.Clear();
        return text;
    }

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
        var (game, painting) = (ThreadClock.Milliseconds, 0.0);
        if (Screens.Drawing is { } draw)
        {
            painting = -ThreadClock.Painting;
            draw();
            painting += ThreadClock.Painting;
        }
        var end = ThreadClock.Milliseconds;
        number++;
        isCovered |= Picture.IsCovered;
        if (!isCovered)
            visible.Add(end - start + painting / Processors);
        if (end - start + painting / Processors < Limit)
            return;
        compiling = JitInfo.GetCompilationTime(true) - compiling;
        Console.WriteLine(
            $"        frame {number}: game {game - start:0.0} ms, drawing {end - game:0.0} ms and {painting:0.0} ms of the driver's threads{(GC.CollectionCount(0) > collections ? $", with the collector ({TellCollection()})" : "")}{(isCovered ? ", behind the curtain" : "")}; {compiling.TotalMilliseconds:0.0} ms for compiling"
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
