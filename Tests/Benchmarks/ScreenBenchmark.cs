using System.Diagnostics;

namespace Tarnwick.Benchmarks;

/// Plays the real program on a virtual display, and prints its memory at home and how long its frames took on two processors, unless a
/// curtain hid them. The world must have been drawn before, and the current folder must be that of the project.
static class ScreenBenchmark
{
    const string script = """
        begin demo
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
        frames
        """;

    public static void Run()
    {
        // As in "play". Otherwise the frames would compile the game.
        if (!Succeeds("dotnet", ["msbuild", ".ci/Ahead.csproj", "-restore", "-t:CompileAhead", "-p:Program=Tests/Play"], out var output))
        {
            Console.WriteLine($"  not measured, because the program could not be compiled ahead:\n{output}");
            return;
        }
        var folder = Directory.CreateTempSubdirectory("tarnwick-bench").FullName;
        var file = Path.Combine(folder, "script.txt");
        File.WriteAllText(file, script);
        var isMeasured = Succeeds(
            "dotnet",
            ["Tests/Play/bin/Release/net10.0/Play.dll", file, "--data", Path.Combine(folder, "data"), "--content", ".built/content"],
            out output
        );
        Directory.Delete(folder, true);
        if (!isMeasured)
        {
            Console.WriteLine($"  not measured, because the script has failed:\n{output}");
            return;
        }
        var lines = output.Split('\n', StringSplitOptions.TrimEntries);
        Console.WriteLine($"  at home (at most 350 MB): {lines.First(l => l.Contains(" MB in all"))}");
        Console.WriteLine($"  {lines.First(l => l.Contains(" visible frames "))}");
    }

    static bool Succeeds(string program, string[] words, out string output)
    {
        var start = new ProcessStartInfo(program, words) { RedirectStandardOutput = true };
        // As in "play".
        start.Environment["GLIBC_TUNABLES"] = "glibc.malloc.arena_max=2";
        using var process = Process.Start(start)!;
        output = process.StandardOutput.ReadToEnd();
        process.WaitForExit();
        return process.ExitCode == 0;
    }
}
