using System.Net;
using System.Net.Http.Headers;
using System.Security.Cryptography;
using System.Text;
using System.Text.Json.Nodes;

namespace Tarnwick.Tests.Server;

/// The calls of a player's program.
sealed class Caller : IDisposable
{
    /// Long, because the machine may be busy or suspended.
    readonly HttpClient http = new() { Timeout = TimeSpan.FromMinutes(5) };

    public string Address { get; set; }
    public string User { get; private set; } = "";
    public string Account { get; private set; } = "";
    public string Session { get; set; } = "";

    string identity = "";

    /// The password of the identity, which the server issues once.
    string secret = "";

    Caller(string address) => Address = address;

    public static Task<Caller> SignIn(string address, string? template = null) => new Caller(address).Begin(template);

    /// From another machine, for which a proxy passes on the calls.
    public static Task<Caller> SignInFrom(string machine, string address)
    {
        var client = new Caller(address);
        client.http.DefaultRequestHeaders.Add("X-Forwarded-For", machine);
        return client.Begin(null);
    }

    async Task<Caller> Begin(string? template)
    {
        var (status, me) = await Post("/identity/anonymous", []);
        if (status != HttpStatusCode.OK)
            throw new HttpRequestException((string?)me["error"], null, status);
        (identity, secret) = ((string)me["userId"]!, (string)me["secret"]!);
        await Renew();
        await Post("/api/auth/lock", []);
        await Post("/accounts/create", new() { ["deviceId"] = "test", ["desiredPlayerTemplate"] = template });
        return this;
    }

    /// Signs in on another device. A new name gets a new identity.
    public static async Task<Caller> SignIn(string address, string name, string word)
    {
        var client = new Caller(address);
        JsonObject credential = new()
        {
            ["provider"] = "google.com",
            ["name"] = name,
            ["word"] = word,
            ["isWordRepeated"] = true,
        };
        var (_, me) = await client.Post("/identity/credential", credential);
        if ((string?)me["error"] == "NAME_UNKNOWN")
        {
            (_, me) = await client.Post("/identity/anonymous", []);
            (credential["userId"], credential["secret"]) = ((string)me["userId"]!, (string)me["secret"]!);
            await client.Post("/identity/link", credential);
        }
        (client.identity, client.secret) = ((string)me["userId"]!, (string)me["secret"]!);
        await client.Renew();
        return client;
    }

    /// A new session, which takes over the account.
    public async Task Renew()
    {
        var (_, token) = await Post("/identity/token", new() { ["userId"] = identity, ["secret"] = secret });
        Session = (string)token["token"]!;
        var (_, session) = await Post("/api/auth/authorize/firebase", []);
        Session = (string)session["token"]!;
        (User, Account) = ((string)session["session"]!["userId"]!, (string)session["session"]!["accountId"]!);
        await Post("/api/auth/stealLock", []);
    }

    public Task<(HttpStatusCode Status, JsonObject Answer)> Post(string path, JsonObject body, string? requestId = null) =>
        Send(HttpMethod.Post, path, Encoding.UTF8.GetBytes(body.ToJsonString()), requestId);

    public async Task<(HttpStatusCode Status, JsonObject Answer)> Send(
        HttpMethod method,
        string path,
        byte[] body,
        string? requestId = null
    )
    {
        using var request = new HttpRequestMessage(method, Address + path) { Content = new ByteArrayContent(body) };
        if (Session.Length > 0)
            request.Headers.Authorization = new AuthenticationHeaderValue("Bearer", Session);
        if (requestId != null)
            request.Headers.Add("Request-Id", requestId);
        using var answer = await http.SendAsync(request);
        var text = await answer.Content.ReadAsStringAsync();
        return (answer.StatusCode, text.StartsWith('{') ? JsonNode.Parse(text)!.AsObject() : new() { ["text"] = text });
    }

    public async Task<JsonNode> Load() => (await Post("/accounts/load", [])).Answer["account"]!["player"]!;

    public async Task<long> Gold() => (long)(await Load())["currencies"]![GoldIndex]!["currentValue"]!;

    /// Everything in the inbox, the oldest letter first.
    public async Task<JsonArray> Letters() => (await Post("/api/notification/inbox/read/full", [])).Answer["notifications"]!.AsArray();

    /// What others see of a player, by default of this one.
    public async Task<JsonNode> Profile(string? user = null) =>
        (await Send(HttpMethod.Get, $"/api/ugc/file/100110/{user ?? User}/ugcdata.json", [])).Answer["data"]!;

    /// A name that no other guild has. The search also looks for numbers, so that it has no digits.
    public static string NewGuild(string first) => $"{first} {RandomNumberGenerator.GetString("bcdfghklmnprst", 8)}";

    public const int GoldIndex = (int)Tarnwick.Records.CurrencyEnum.GOLD;

    public void Dispose() => http.Dispose();
}
