using System.Diagnostics;
using System.Threading.Channels;

namespace Tarnwick.Server;

/// Writes a line for each request, without tokens and bodies.
public sealed class RequestLog : IDisposable
{
    const long longest = 4 * 1024 * 1024;

    /// The most lines that wait to be written; further ones are dropped.
    const int waiting = 2000;
    const int longestText = 200;

    readonly Channel<string> lines = Channel.CreateBounded<string>(
        new BoundedChannelOptions(waiting) { SingleReader = true, FullMode = BoundedChannelFullMode.DropWrite }
    );
    readonly ServerClock clock;
    readonly Task writer;

    public RequestLog(string folder, ServerClock clock)
    {
        this.clock = clock;
        Path = System.IO.Path.Combine(folder, "requests.log");
        writer = Task.Run(Write);
    }

    public string Path { get; }

    /// Writes the line of a request when its answer leaves, or when it ends without one.
    public async Task Note(HttpContext context, RequestDelegate next)
    {
        var (watch, isNoted) = (Stopwatch.StartNew(), false);
        context.Response.OnStarting(Add);
        try
        {
            await next(context);
        }
        finally
        {
            await Add();
        }

        Task Add()
        {
            var (request, headers) = (context.Request, context.Request.Headers);
            if (!isNoted)
                lines.Writer.TryWrite(
                    $"{clock.Now:yyyy-MM-dd HH:mm:ss.fff} {request.Method, -4} {OneWord(request.Path)} account={context.Features.Get<Sessions.Session>()?.Account ?? 0} "
                        + $"request={OneWord(headers["Request-Id"])} attempt={OneWord(headers["Request-Attempt"])} "
                        + $"{context.Response.StatusCode} {watch.Elapsed.TotalMilliseconds:0.0}ms"
                );
            isNoted = true;
            return Task.CompletedTask;
        }
    }

    /// Keeps a caller from breaking the format: one short word, without spaces and control characters.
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
                // A full disk must not stop the game. These lines are lost.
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
