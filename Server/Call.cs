using System.Text.Json;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Server.Accounts;

namespace Tarnwick.Server;

/// One request on its way through the rules: what was asked, by whom, and what it changes.
public sealed class Call
{
    public required Services Services { get; init; }
    public required string Path { get; init; }

    /// The part of the path that an address pattern leaves open.
    public string Argument { get; init; } = "";
    public IReadOnlyDictionary<string, string> Query { get; init; } = new Dictionary<string, string>();

    /// The body as it came.
    public byte[] Content { get; init; } = [];
    public Func<string, string?> Header { get; init; } = _ => null;

    /// The address by which the caller has come: a server that listens to all has none of its own, and friends may know it by a name.
    public string Address => Header("Host") is { Length: > 0 } host ? "http://" + host : Services.Address;

    /// The account that calls; 0 for calls without a session.
    public long AccountId { get; init; }
    public string UserId { get; init; } = "";
    public string Session { get; init; } = "";

    StoredAccount? account;
    Changes? changes;

    /// What the records may know of the player: this call's account, and no other.
    public PlayerFacts Facts { get; }

    public Call() => Facts = new AccountFacts(this);

    /// The account's state. It is saved at the end of the call when somebody asked for it.
    public StoredAccount Account
    {
        get { return account ??= Services.LoadAccount(AccountId) ?? throw new Refusal("ACCOUNT_DOES_NOT_EXIST", 404); }
    }

    internal StoredAccount? TouchedAccount => account;

    internal void Begin(StoredAccount created) => account = created;

    public Changes Changes => changes ??= new(this);

    public DateTime Now => Services.Clock.Now;

    /// What the timetable has open now: `call.Open(ScheduleKind.Castle, castle.internalId)`. Its number and its end belong into the player's run.
    public TimetableEntry? Open(ScheduleKind kind, int? record = null) => Services.World.Timetable.Open(Now, kind, record);

    static readonly JsonDocumentOptions strict = new() { MaxDepth = 32, AllowDuplicateProperties = false };

    /// What was asked.
    public T Read<T>()
        where T : class, new() => Read<T>(Content);

    /// A body that is no such record is refused.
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

    /// A list with nothing in one of its places: no game writes it, and no rule expects it. Half a character throws as soon as somebody reads the text.
    static bool HasGaps(JsonElement json) =>
        json.ValueKind switch
        {
            JsonValueKind.String => json.GetString() == null,
            JsonValueKind.Array => json.EnumerateArray().Any(e => e.ValueKind == JsonValueKind.Null || HasGaps(e)),
            JsonValueKind.Object => json.EnumerateObject().Any(p => HasGaps(p.Value)),
            _ => false,
        };
}
