using System.Diagnostics;
using System.Globalization;
using System.Text.RegularExpressions;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Start;
using Tarnwick.Window;

namespace Tarnwick;

/// Runs the content builder beside the game's window. It only draws what is missing or has changed.
sealed partial class ContentBuild : IDisposable
{
    /// Ctrl+C in the terminal also ends the builder.
    const int EndedByCtrlC = 130;

    readonly Process builder;
    readonly List<string> said = [];
    float progress;

    public ContentBuild(string program)
    {
        // The builder ends when its input does, so that it does not go on alone if the game is killed.
        builder = Process.Start(
            new ProcessStartInfo("dotnet", [program, "publish", "for-game"]) { RedirectStandardInput = true, RedirectStandardOutput = true }
        )!;
        builder.OutputDataReceived += (_, line) => Hear(line.Data);
        builder.BeginOutputReadLine();
    }

    [GeneratedRegex(@", (\d+) of (\d+)$")]
    private static partial Regex Count { get; }

    void Hear(string? line)
    {
        if (string.IsNullOrEmpty(line))
            return;
        said.Add(line);
        if (Count.Match(line) is { Success: true } count)
            progress = Number(count.Groups[1]) / Number(count.Groups[2]);
    }

    static float Number(Group digits) => float.Parse(digits.ValueSpan, CultureInfo.InvariantCulture);

    /// Shows the progress until the content is complete or the player leaves.
    public void Wait(GameWindow window)
    {
        DrawingScreen? screen = null;
        window.Run(() =>
        {
            // Usually nothing has changed, and there is nothing to show.
            if (progress > 0)
                (screen ??= new()).Show(progress);
            // Few frames leave the processor to the builder.
            return builder.WaitForExit(screen == null ? 1 : 50);
        });
        screen?.Leave();
        if (World.IsQuitting)
            return;
        // Also waits for the last lines.
        builder.WaitForExit();
        if (builder.ExitCode == EndedByCtrlC)
            World.Quit();
        else if (builder.ExitCode != 0)
            throw new ContentBuildException(said);
    }

    public void Dispose()
    {
        if (!builder.HasExited)
            builder.Kill();
        builder.Dispose();
    }
}

/// The message is the last line of the builder, which names the reason.
sealed class ContentBuildException(List<string> said) : Exception(said.LastOrDefault())
{
    public override string ToString() => string.Join('\n', said);
}
