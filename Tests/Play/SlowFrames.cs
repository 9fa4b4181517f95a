using System.Diagnostics.Tracing;
using System.Runtime;
using Tarnwick.Engine;

namespace Tarnwick.Tests.Play;

/// Tells which frames hold up the player, and what they spent their time on. Counts the processor's time of this thread, for the machine may be busy with other things.
static class SlowFrames
{
    const int MostNames = 12;

    /// Milliseconds that nobody minds. No frame is told before this is set.
    public static double Limit { get; set; } = double.PositiveInfinity;

    static Compiled? compiled;
    static long number;

    /// Lets a frame pass, and draws it if somebody wants that.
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
            $"        frame {number}: game {game - start:0.0} ms, drawing {end - game:0.0} ms{(GC.CollectionCount(0) > collections ? ", with the collector" : "")}{(isCovered || Picture.IsCovered ? ", behind the curtain" : "")}; {compiling.TotalMilliseconds:0.0} ms for compiling"
        );
        lock (Compiled.names)
            foreach (var name in Compiled.names.Take(MostNames))
                Console.WriteLine($"            {name}");
    }

    /// Hears of each method that this thread has to compile before it can call it.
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
