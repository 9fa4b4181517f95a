using System.Net.Http.Headers;
using System.Text;
using Tarnwick.Engine;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// An error reported by the chat service.
public sealed class ChatServiceException(int status, int? code) : Exception($"The chat service answers {status}, {code}")
{
    public int? Code => code;
}

/// The player's connection to the chat service. New lines arrive as events, and requests continue on the main thread.
public sealed class ChatClient : IDisposable
{
    public enum ConnectionState
    {
        Disconnected,
        Connecting,
        WaitingToReconnect,
        Connected,
        Closing,
    }

    /// The service sends a signal every second, so the connection is lost after this time without one.
    static readonly TimeSpan silence = TimeSpan.FromSeconds(8);

    /// In letters. What another server sends must not fill the memory.
    const int longestNews = 1 << 20;

    readonly HttpClient http = new() { Timeout = TimeSpan.FromSeconds(10), MaxResponseContentBufferSize = 4 * longestNews };
    CancellationTokenSource? listening;
    string address = "";

    public ConnectionState State { get; private set; }
    public string UserId { get; private set; } = "";

    /// When the player's ban ends, in milliseconds since 1970: 0 if there is none, −1 if it never ends.
    public long BannedUntil { get; private set; }

    public bool IsConnected => State == ConnectionState.Connected;
    public bool IsListening => listening != null;

    public event Action<GuildLine>? MessageReceived;
    public event Action<ConnectionState>? ConnectionStateChanged;

    /// The player is no longer a member of the guild.
    public event Action? Expelled;

    void Enter(ConnectionState state)
    {
        if (State == state)
            return;
        State = state;
        ConnectionStateChanged?.Invoke(state);
    }

    /// Sets the player. The channel is joined separately.
    public void ConnectUser(string url, string key, string user, string token)
    {
        (address, UserId) = (url, user);
        http.DefaultRequestHeaders.Clear();
        http.DefaultRequestHeaders.Add("x-chat-key", key);
        http.DefaultRequestHeaders.Authorization = new AuthenticationHeaderValue("Bearer", token);
        State = ConnectionState.Connected;
    }

    public void DisconnectUser()
    {
        listening?.Cancel();
        listening = null;
        State = ConnectionState.Disconnected;
    }

    async Task<T> Ask<T>(HttpRequestMessage request)
        where T : class
    {
        using (request)
        using (var answer = await http.SendAsync(request))
        {
            await Check(answer);
            return Json.Read<T>(await answer.Content.ReadAsByteArrayAsync())!;
        }
    }

    static async Task Check(HttpResponseMessage answer)
    {
        if (answer.IsSuccessStatusCode)
            return;
        int? code = null;
        try
        {
            code = Json.Read<ChatRefusal>(await answer.Content.ReadAsByteArrayAsync())?.code;
        }
        catch (JsonRecordException) { }
        throw new ChatServiceException((int)answer.StatusCode, code);
    }

    HttpRequestMessage Post(string path, GuildSpeech speech) =>
        new(HttpMethod.Post, address + path) { Content = new StringContent(Json.Write(speech), Encoding.UTF8, "application/json") };

    /// The latest lines, or the latest before a given time.
    public async Task<GuildLines> Load(long guild, int count, long? before = null)
    {
        var page = await Ask<GuildLines>(
            new(HttpMethod.Get, $"{address}/chat/lines?guild={guild}&count={count}{(before == null ? "" : $"&before={before}")}")
        );
        BannedUntil = page.bannedUntil;
        return page;
    }

    public Task<GuildLine> Say(long guild, string text, string id) =>
        Ask<GuildLine>(
            Post(
                "/chat/say",
                new()
                {
                    guild = guild,
                    text = text,
                    id = id,
                }
            )
        );

    public Task Flag(long guild, string line) => Ask<BaseResponse>(Post("/chat/flag", new() { guild = guild, id = line }));

    public Task Delete(long guild, string line) => Ask<BaseResponse>(Post("/chat/delete", new() { guild = guild, id = line }));

    /// Receives a guild's lines from the channel's cursor on, until the connection is lost. The cursor advances with each line, so the next
    /// call continues without gaps.
    public async void Listen(ChatChannel channel)
    {
        listening?.Cancel();
        var mine = listening = new();
        try
        {
            using var request = new HttpRequestMessage(
                HttpMethod.Get,
                $"{address}/chat/live?guild={channel.Guild}&cursor={channel.Cursor}"
            );
            using var answer = await http.SendAsync(request, HttpCompletionOption.ResponseHeadersRead, mine.Token);
            await Check(answer);
            ConnectionStateChanged?.Invoke(ConnectionState.Connected);
            using var reader = new StreamReader(await answer.Content.ReadAsStreamAsync(mine.Token));
            while (await ReadNews(reader, mine.Token).WaitAsync(silence, mine.Token) is { } text)
            {
                if (mine.IsCancellationRequested)
                    return;
                var news = Json.Read<GuildLines>(text)!;
                (channel.Cursor, BannedUntil) = (news.cursor, news.bannedUntil);
                foreach (var line in news.lines)
                    MessageReceived?.Invoke(line);
            }
        }
        catch (Exception error)
            when (error
                    is HttpRequestException
                        or IOException
                        or TimeoutException
                        or OperationCanceledException
                        or JsonRecordException
                        or ChatServiceException
            )
        {
            if (mine.IsCancellationRequested)
                return;
            Log.Info($"The chat is interrupted: {error.Message}");
            if (error is ChatServiceException { Code: ChatRefusal.NotAMember })
                Expelled?.Invoke();
        }
        if (listening == mine)
            Enter(ConnectionState.Disconnected);
    }

    static async Task<string?> ReadNews(StreamReader reader, CancellationToken token)
    {
        var text = new StringBuilder();
        var letter = new char[1];
        while (await reader.ReadAsync(letter, token) > 0)
        {
            if (letter[0] == '\n')
                return text.ToString();
            if (text.Append(letter).Length > longestNews)
                throw new IOException("The chat service sends a line without an end");
        }
        return null;
    }

    public void Dispose()
    {
        DisconnectUser();
        http.Dispose();
    }
}

/// The chat of one guild.
public sealed class ChatChannel(long guild)
{
    public long Guild => guild;

    /// The lines from before the player joined, oldest first.
    public List<GuildLine> Messages { get; init; } = [];

    /// The position after the last received line.
    public required string Cursor { get; set; }
}
