using System.Text.Json;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Accounts;

namespace Tarnwick.Server;

/// One call for the rules: what is asked, by whom, and what it changes.
public sealed class Call
{
    public required Services Services { get; init; }
    public required string Path { get; init; }

    /// The part of the path that stands for {0} in the contract.
    public string Argument { get; init; } = "";
    public IReadOnlyDictionary<string, string> Query { get; init; } = new Dictionary<string, string>();

    /// The body as it came.
    public byte[] Content { get; init; } = [];
    public Func<string, string?> Header { get; init; } = _ => null;

    /// The network address from which the call came. Behind a proxy that the server does not know all calls have the same.
    public string Origin { get; init; } = "";

    /// The address that the caller used. A server on all interfaces has no single one, it may have a host name, and a proxy may add
    /// encryption.
    public string Address =>
        Header("Host") is { Length: > 0 } host
            ? (Header("X-Forwarded-Proto") == "https" ? "https://" : "http://") + host
            : Services.Address;

    /// The account that calls; 0 for calls without a session.
    public long AccountId { get; init; }
    public string UserId { get; init; } = "";
    public string Session { get; init; } = "";

    StoredAccount? account;
    Changes? changes;

    /// Answers what records ask about the player, from this call's account.
    public PlayerFacts Facts { get; }

    public Call() => Facts = new AccountFacts(this);

    /// The account's state. Once read, it is saved at the end of the call.
    public StoredAccount Account => account ??= Services.LoadAccount(AccountId) ?? throw new Refusal("ACCOUNT_DOES_NOT_EXIST", 404);

    /// What the game sees of the account.
    public AccountPlayer Player => Account.player;

    internal StoredAccount? TouchedAccount => account;

    internal void Begin(StoredAccount created) => account = created;

    public Changes Changes => changes ??= new(this);

    public Store Store => Services.Store;

    /// The published content.
    public GameDataManager Catalogue => Services.World.Catalogue;

    public DateTime Now => Services.Clock.Now;

    /// The same in milliseconds since 1970, as accounts and answers hold times.
    public long ServerTime => Services.Clock.Milliseconds;

    /// When the present day has begun, for everything that a player can do so many times a day.
    public long Today => new DateTimeOffset(TimeSyncManager.StartOfDay(Now, Services.Options.Day)).ToUnixTimeMilliseconds();

    /// The timetable's present entry: `call.Open(ScheduleKind.Castle, castle.internalId)`.
    public TimetableEntry? Open(ScheduleKind kind, int? record = null) => Services.World.Timetable.Open(Now, kind, record);

    static readonly JsonDocumentOptions strict = new() { MaxDepth = 32, AllowDuplicateProperties = false };

    public T Read<T>()
        where T : class, new() => Read<T>(Content);

    /// Refuses a body that is no such record.
    public static T Read<T>(byte[] content)
        where T : class, new()
    {
        if (content.Length == 0)
            return new();
        try
        {
            using var json = JsonDocument.Parse(content, strict);
            return json.RootElement.ValueKind == JsonValueKind.Object && !HasGaps(json.RootElement)
                ? (T)Json.Read(typeof(T), json.RootElement)!
                : throw new Refusal("BAD_REQUEST");
        }
        catch (Exception error)
            when (error is JsonException or JsonRecordException or FormatException or InvalidOperationException or ArgumentException)
        {
            throw new Refusal("BAD_REQUEST");
        }
    }

    /// Nulls in lists, which no rule expects, and texts with half a surrogate pair, which throw when they are read.
    static bool HasGaps(JsonElement json) =>
        json.ValueKind switch
        {
            JsonValueKind.String => json.GetString() == null,
            JsonValueKind.Array => json.EnumerateArray().Any(e => e.ValueKind == JsonValueKind.Null || HasGaps(e)),
            JsonValueKind.Object => json.EnumerateObject().Any(p => HasGaps(p.Value)),
            _ => false,
        };
}
