using System.Diagnostics;

namespace Tarnwick.Benchmarks;

/// `./play` on a clean clone of the last commit, and again. It needs a display, and the packages of an earlier build.
static class StartBenchmark
{
    public static void Run()
    {
        if (Environment.GetEnvironmentVariable("DISPLAY") is not { Length: > 0 })
        {
            Console.WriteLine("  not measured, because there is no display: xvfb-run provides one");
            return;
        }
        var folder = Directory.CreateTempSubdirectory("tarnwick-bench").FullName;
        var clone = Path.Combine(folder, "clone");
        Process.Start("git", ["clone", "-q", ".", clone]).WaitForExit();
        Play(clone, "the first ./play", "under 20");
        for (var i = 0; i < 3; i++)
            Play(clone, "the next one", "under 0.5");
        Directory.Delete(folder, true);
    }

    /// The log begins just before the window opens, and the stamp is written when the world is drawn.
    static void Play(string clone, string what, string limit)
    {
        var data = Path.Combine(clone, "..", "data");
        if (Directory.Exists(data))
            Directory.Delete(data, true);
        var stamp = Path.Combine(clone, ".built", "content.stamp");
        var isDrawn = File.Exists(stamp);
        var watch = Stopwatch.StartNew();
        using var game = Process.Start(Path.Combine(clone, "play"), ["--data", data])!;
        Console.WriteLine($"  {what}: the window after {Wait(Path.Combine(data, "game.log")):0.0} s ({limit})");
        if (!isDrawn)
            Console.WriteLine($"  {what}: the whole world after {Wait(stamp):0.0} s");
        game.Kill(entireProcessTree: true);
        game.WaitForExit();

        double Wait(string file)
        {
            while (!File.Exists(file) && !game.HasExited)
                Thread.Sleep(10);
            return watch.Elapsed.TotalSeconds;
        }
    }
}
