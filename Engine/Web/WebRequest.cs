using System.Net.Sockets;
using System.Text;

namespace Tarnwick.Engine;

/// One HTTP request. Headers are sent exactly as they are given. Its result is available between two frames. A missing answer is different
/// from any status.
public sealed class WebRequest(string method, string url) : IPending, IDisposable
{
    /// The longest wait for an answer.
    public static TimeSpan Patience { get; set; } = TimeSpan.FromSeconds(30);

    /// The largest answer in bytes, to protect the memory.
    public const int LargestAnswer = 32 << 20;

    static readonly HttpClient http = new(
        new SocketsHttpHandler
        {
            AllowAutoRedirect = false,
            UseCookies = false,
            UseProxy = false,
            ConnectTimeout = TimeSpan.FromSeconds(10),
            PooledConnectionIdleTimeout = TimeSpan.FromMinutes(2),
        }
    )
    {
        Timeout = Timeout.InfiniteTimeSpan,
        MaxResponseContentBufferSize = LargestAnswer,
    };

    readonly Dictionary<string, string> headers = new(StringComparer.OrdinalIgnoreCase);
    readonly CancellationTokenSource cancel = new();
    Dictionary<string, string> answerHeaders = [];

    public string Method { get; } = method;
    public string Url { get; } = url;
    public byte[]? Body { get; set; }

    /// Called on another thread when an answer has arrived, before <see cref="IsDone"/>. Reading a long one would delay a frame.
    public Action? Answered { get; set; }

    static int waiting;

    /// The number of unanswered requests.
    public static int Waiting => waiting;

    public bool IsDone { get; private set; }

    /// Whether no answer arrived: no connection, or a timeout.
    public bool IsConnectionError { get; private set; }
    public string? Error { get; private set; }

    /// The HTTP status, 0 without an answer.
    public int Status { get; private set; }
    public byte[] Answer { get; private set; } = [];
    public string Text => Encoding.UTF8.GetString(Answer);
    public long BytesSent => Body?.Length ?? 0;

    /// Replaces a header of the same name.
    public void SetHeader(string name, string value) => headers[name] = value;

    public string? GetHeader(string name) => answerHeaders.GetValueOrDefault(name);

    /// Sends the request. Yield it in a routine, or ask <see cref="IsDone"/>.
    public WebRequest Send()
    {
        if (!Uri.TryCreate(Url, UriKind.Absolute, out var address) || address.Scheme is not ("http" or "https"))
        {
            Finish($"\"{Url}\" is no web address");
            return this;
        }
        Interlocked.Increment(ref waiting);
        _ = Task.Run(async () =>
        {
            string? error = null;
            try
            {
                await Exchange(address);
                Answered?.Invoke();
            }
            catch (Exception failure) when (failure is HttpRequestException or IOException or SocketException or OperationCanceledException)
            {
                error = cancel.IsCancellationRequested ? "The server did not answer in time" : failure.Message;
            }
            catch (Exception failure)
            {
                // An answer that cannot be read is as good as lost.
                Log.Error(Url, failure);
                error = failure.Message;
            }
            finally
            {
                MainThread.Post(() => Finish(error));
                Interlocked.Decrement(ref waiting);
            }
        });
        return this;
    }

    async Task Exchange(Uri address)
    {
        using var message = new HttpRequestMessage(new(Method), address);
        // Only requests with a body can have a content type, so an empty one is sent too.
        message.Content = new ByteArrayContent(Body ?? []);
        foreach (var (name, value) in headers)
            if (!message.Headers.TryAddWithoutValidation(name, value))
                message.Content.Headers.TryAddWithoutValidation(name, value);
        cancel.CancelAfter(Patience);
        using var answer = await http.SendAsync(message, cancel.Token);
        var body = await answer.Content.ReadAsByteArrayAsync(cancel.Token);
        answerHeaders = answer
            .Headers.Concat(answer.Content.Headers)
            .ToDictionary(h => h.Key, h => string.Join(",", h.Value), StringComparer.OrdinalIgnoreCase);
        (Status, Answer) = ((int)answer.StatusCode, body);
    }

    void Finish(string? error)
    {
        if (IsDone)
            return;
        IsDone = true;
        IsConnectionError = error != null;
        Error = error;
    }

    /// Cancels the request.
    public void Dispose()
    {
        if (!IsDone)
            cancel.Cancel();
    }
}
