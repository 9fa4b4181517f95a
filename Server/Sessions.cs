using Tarnwick.Records.Wire;
using Tarnwick.Server.Accounts;

namespace Tarnwick.Server;

/// Game sessions, and the lock that lets only one of them change an account.
static class Sessions
{
    /// The game renews a session ten minutes before its end.
    static readonly TimeSpan life = TimeSpan.FromDays(1);

    public sealed record Session(long Account, string User);

    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.CheckMapping, Access.Version, (call, _) =>
        {
            var identity = call.Query.GetValueOrDefault("id") ?? "";
            return new()
            {
                externalId = identity,
                playerId = AccountOf(call, identity) is { } account && call.Services.HasState(account) ? account.ToString() : "",
            };
        });
        routes.On(Calls.OpenSession, Access.Version, (call, _) =>
        {
            var identity = Identity.Require(call);
            Deletions.Sweep(call.Services);
            var account = AccountOf(call, identity) ?? Reserve(call, identity);
            var until = call.Now + life;
            return new()
            {
                token = call.Services.Keys.Sign("session", account.ToString(), until),
                session = new()
                {
                    expirationTime = new DateTimeOffset(until).ToUnixTimeSeconds().ToString(),
                    userId = UserOf(account),
                    accountId = account.ToString(),
                },
            };
        });
        routes.On(Calls.Lock, Access.Session, TakeLock);
        routes.On(Calls.StealLock, Access.Session, TakeLock);
    }

    static BaseResponse TakeLock(Call call, BaseRequest _)
    {
        call.Store.Execute("UPDATE accounts SET lock = $2 WHERE id = $1", call.AccountId, Keys.Fingerprint(call.Session));
        return new();
    }

    /// The number by which other players, guilds and boards know the player of this account.
    public static long UserNumberOf(long account) => 100_000_000 + account;

    public static string UserOf(long account) => UserNumberOf(account).ToString();

    public static long? AccountOf(string user) => long.TryParse(user, out var id) && id > 100_000_000 ? id - 100_000_000 : null;

    static long? AccountOf(Call call, string identity) =>
        call.Store.Scalar("SELECT account FROM identities WHERE id = $1", identity) as long?;

    /// The account gets its number with the first session, and its state when it is created.
    static long Reserve(Call call, string identity)
    {
        call.Store.Execute("INSERT INTO accounts (state) VALUES (NULL)");
        var account = (long)call.Store.Scalar("SELECT last_insert_rowid()")!;
        if (call.Store.Execute("UPDATE identities SET account = $2 WHERE id = $1", identity, account) == 0)
            throw new Refusal("USER_NOT_FOUND", 401);
        return account;
    }

    /// The token that a request brings; empty for none.
    public static string TokenOf(HttpRequest request) =>
        request.Headers.Authorization.ToString() is var header && header.StartsWith("Bearer ", StringComparison.Ordinal)
            ? header["Bearer ".Length..]
            : "";

    public static Session? Find(Services services, string token) =>
        services.Keys.Read("session", token, services.Clock.Now) is { } subject && long.TryParse(subject, out var account)
            ? new(account, UserOf(account))
            : null;

    /// While nobody has the lock, any session may change the account.
    public static bool HoldsLock(Call call) =>
        call.Store.Scalar("SELECT lock FROM accounts WHERE id = $1", call.AccountId) is not string holder
        || holder == Keys.Fingerprint(call.Session);
}
