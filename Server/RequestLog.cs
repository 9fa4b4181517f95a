using System.Threading.Channels;

namespace Tarnwick.Server;

/// One line for each request: when, what, by whom, which attempt, with which end. Neither tokens nor bodies.
public sealed class RequestLog : IDisposable
{
    const long longest = 4 * 1024 * 1024;

    /// Lines that wait to be written. Whoever asks faster than the disk writes is not told in full.
    const int waiting = 2000;
    const int longestText = 200;

    readonly Channel<string> lines = Channel.CreateBounded<string>(
        new BoundedChannelOptions(waiting) { SingleReader = true, FullMode = BoundedChannelFullMode.DropWrite }
    );
    readonly Task writer;

    public RequestLog(string folder)
    {
        Path = System.IO.Path.Combine(folder, "requests.log");
        writer = Task.Run(Write);
    }

    public string Path { get; }

    public void Add(
        DateTime time,
        string method,
        string path,
        long account,
        string? request,
        string? attempt,
        int status,
        double milliseconds
    ) =>
        lines.Writer.TryWrite(
            $"{time:yyyy-MM-dd HH:mm:ss.fff} {method, -4} {OneWord(path)} account={account} request={OneWord(request)} attempt={OneWord(attempt)} {status} {milliseconds:0.0}ms"
        );

    /// What callers write stays one word of one line, and a short one.
    static string OneWord(string? text)
    {
        if (string.IsNullOrEmpty(text))
            return "-";
        if (text.Length > longestText)
            text = text[..longestText] + "…";
        return text.Any(IsGap) ? string.Concat(text.Select(c => IsGap(c) ? '?' : c)) : text;

        static bool IsGap(char c) => char.IsWhiteSpace(c) || char.IsControl(c);
    }

    async Task Write()
    {
        while (await lines.Reader.WaitToReadAsync())
            try
            {
                await Append();
            }
            catch (Exception error) when (error is IOException or UnauthorizedAccessException)
            {
                // A full disk must not stop the game. These lines are lost; the next ones may find room.
                while (lines.Reader.TryRead(out _)) { }
            }
    }

    async Task Append()
    {
        if (new FileInfo(Path) is { Exists: true, Length: > longest })
            File.Move(Path, Path + ".old", overwrite: true);
        await using var file = new StreamWriter(new FileStream(Path, FileMode.Append, FileAccess.Write, FileShare.ReadWrite));
        for (var count = 0; count < waiting && lines.Reader.TryRead(out var line); count++)
            await file.WriteLineAsync(line);
    }

    public void Dispose()
    {
        lines.Writer.TryComplete();
        writer.Wait(1000);
    }
}
