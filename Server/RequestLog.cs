using System.Threading.Channels;

namespace Tarnwick.Server;

/// One line for each request: when, what, by whom, which attempt, with which end. Neither tokens nor bodies.
public sealed class RequestLog : IDisposable
{
    const long Longest = 4 * 1024 * 1024;

    readonly Channel<string> lines = Channel.CreateUnbounded<string>(new() { SingleReader = true });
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
            $"{time:yyyy-MM-dd HH:mm:ss.fff} {method, -4} {path} account={account} request={request ?? "-"} attempt={attempt ?? "-"} {status} {milliseconds:0.0}ms"
        );

    async Task Write()
    {
        try
        {
            if (File.Exists(Path) && new FileInfo(Path).Length > Longest)
                File.Move(Path, Path + ".old", overwrite: true);
            await using var file = new StreamWriter(new FileStream(Path, FileMode.Append, FileAccess.Write, FileShare.ReadWrite));
            while (await lines.Reader.WaitToReadAsync())
            {
                while (lines.Reader.TryRead(out var line))
                    await file.WriteLineAsync(line);
                await file.FlushAsync();
            }
        }
        catch (IOException error)
        {
            // A full disk must not stop the game; the log just ends.
            Console.Error.WriteLine($"The request log ends: {error.Message}");
        }
    }

    public void Dispose()
    {
        lines.Writer.TryComplete();
        writer.Wait(1000);
    }
}
