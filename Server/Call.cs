using System.Text.Json;
using System.Text.Json.Nodes;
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
    public JsonObject Body { get; init; } = [];
    public Func<string, string?> Header { get; init; } = _ => null;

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

    public int Int(string name) => Optional<int>(name) ?? throw new Refusal("BAD_REQUEST");

    public string Text(string name) =>
        Optional(name) is JsonValue value && value.TryGetValue<string>(out var text) ? text : throw new Refusal("BAD_REQUEST");

    public bool Flag(string name) => Optional<bool>(name) ?? false;

    public T? Optional<T>(string name)
        where T : struct =>
        Optional(name) is JsonValue value
            ? value.TryGetValue<T>(out var found)
                ? found
                : throw new Refusal("BAD_REQUEST")
            : null;

    public JsonNode? Optional(string name) => Body.TryGetPropertyValue(name, out var node) ? node : null;

    public List<int> Ints(string name)
    {
        if (Optional(name) is not JsonArray list || list.Count > 1000)
            return Optional(name) == null ? [] : throw new Refusal("BAD_REQUEST");
        return list.Select(n => n is JsonValue v && v.TryGetValue<int>(out var i) ? i : throw new Refusal("BAD_REQUEST")).ToList();
    }

    public T? Record<T>(string name)
        where T : class
    {
        try
        {
            return Optional(name) is { } record ? Wire.Read<T>(JsonSerializer.SerializeToUtf8Bytes(record)) : null;
        }
        catch (JsonRecordException)
        {
            throw new Refusal("BAD_REQUEST");
        }
    }
}
