using System.Diagnostics;

namespace Tarnwick.Benchmarks;

/// Plays the real program on a virtual display, and prints its memory at home, and the frames that took longer than they may, unless a
/// curtain hid them. The world must have been drawn before.
static class ScreenBenchmark
{
    const string script = """
        begin demo
        slow 16
        draw
        enter
        home
        wait 5
        pictures
        press Heroes
        curtain 1
        key Escape
        curtain 1
        press Market
        curtain 1
        """;

    public static void Run()
    {
        var folder = Directory.CreateTempSubdirectory("tarnwick-bench").FullName;
        var file = Path.Combine(folder, "script.txt");
        File.WriteAllText(file, script);
        var start = new ProcessStartInfo(
            "dotnet",
            [Path.Combine(AppContext.BaseDirectory, "Play.dll"), file, "--data", Path.Combine(folder, "data")]
        )
        {
            RedirectStandardOutput = true,
        };
        // As in "play".
        start.Environment["GLIBC_TUNABLES"] = "glibc.malloc.arena_max=2";
        using (var game = Process.Start(start)!)
        {
            var slow = 0;
            while (game.StandardOutput.ReadLine() is { } line)
                if (line.Contains(" MB in all"))
                    Console.WriteLine($"  at home (at most 350 MB): {line.Trim()}");
                else if (line.TrimStart().StartsWith("frame ") && !line.Contains("behind the curtain"))
                    Console.WriteLine($"  {++slow}. {line.Trim()}");
            game.WaitForExit();
            Console.WriteLine($"  {slow} visible frames over 16 ms (none){(game.ExitCode == 0 ? "" : ", and the script has failed")}");
        }
        Directory.Delete(folder, true);
    }
}
