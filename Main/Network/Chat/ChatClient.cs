using System.Net.Http.Headers;
using System.Text;
using Tarnwick.Engine;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

/// The chat service said no, with its own code.
public sealed class ChatServiceException(int status, int? code) : Exception($"The chat service answers {status}, {code}")
{
    public int? Code => code;
}

/// The way to the chat service for one player. New lines come as they are said; whoever waits for an answer goes on between two frames.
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

    /// The service gives a sign of life every second.
    static readonly TimeSpan silence = TimeSpan.FromSeconds(8);

    readonly HttpClient http = new() { Timeout = TimeSpan.FromSeconds(10) };
    CancellationTokenSource? listening;
    string address = "";

    public ConnectionState State { get; private set; }
    public string UserId { get; private set; } = "";

    /// Milliseconds since 1970; 0 for who may write, −1 for who may never.
    public long BannedUntil { get; private set; }

    public bool IsConnected => State == ConnectionState.Connected;
    public bool IsListening => listening != null;

    public event Action<GuildLine>? MessageReceived;
    public event Action<ConnectionState>? ConnectionStateChanged;

    /// The player does not belong to the guild any more.
    public event Action? Expelled;

    void Enter(ConnectionState state)
    {
        if (State == state)
            return;
        State = state;
        ConnectionStateChanged?.Invoke(state);
    }

    /// Introduces the player. The channel is another step.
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

    /// The latest lines, or those before a moment.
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

    /// Hears a guild from a cursor on, until the connection is lost. The cursor moves with what was heard, so that nothing is missed the next time.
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
            while (await reader.ReadLineAsync(mine.Token).AsTask().WaitAsync(silence, mine.Token) is { } text)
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

    public void Dispose()
    {
        DisconnectUser();
        http.Dispose();
    }
}

/// What is said in one guild.
public sealed class ChatChannel(long guild)
{
    public long Guild => guild;

    /// The lines that were there when the player came in, the oldest first.
    public List<GuildLine> Messages { get; init; } = [];

    /// How far the player has heard.
    public required string Cursor { get; set; }
}
