using Microsoft.Data.Sqlite;
using SQLitePCL;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Accounts;
using Tarnwick.Server.Guilds;

namespace Tarnwick.Server;

/// Answers calls: checks who calls and lets the rule work, all in one transaction. A refusal undoes everything.
sealed class CallHandler(Services services)
{
    readonly Routes routes = new();

    public async Task<byte[]> Answer(HttpContext context)
    {
        var request = context.Request;
        var path = request.Path.Value ?? "/";
        var route = routes.Find(request.Method, path, services.Options.Developer) ?? throw new Refusal("NOT_FOUND", 404);
        Admit(route, request);
        var session = route.Access switch
        {
            Access.Session or Access.Account => SessionOf(context),
            Access.Chat => ChatService.SessionOf(services, request),
            _ => null,
        };
        context.Features.Set(session);
        var call = new Call
        {
            Services = services,
            Path = path,
            Argument = route.Argument,
            Query = request.Query.ToDictionary(q => q.Key, q => q.Value.ToString()),
            Content = ((MemoryStream)request.Body).ToArray(),
            Header = name => request.Headers[name],
            Origin = $"{context.Connection.RemoteIpAddress}",
            AccountId = session?.Account ?? 0,
            UserId = session?.User ?? "",
            Session = Sessions.TokenOf(request),
        };
        try
        {
            var rule = await route.Begin(call);
            // Public answers change nothing, so they need not wait for their turn.
            return route.Access == Access.Open && request.Method == "GET"
                ? Run(call, rule)
                : await services.Turns.Take(call.Origin, () => Change(call, route.Access, rule, request.Headers["Request-Id"].ToString()));
        }
        catch (Exception error) when (IsOfTheDisk(error))
        {
            Console.Error.WriteLine($"{request.Method} {path}: {error.Message}");
            throw new Refusal(ServerError.DISK_ERROR, 503);
        }
        catch (Exception error) when (error is not (Refusal or OutOfMemoryException or OperationCanceledException))
        {
            Console.Error.WriteLine($"{request.Method} {path}: {error}");
            throw new Refusal("INTERNAL_ERROR", 500);
        }
    }

    void Admit(Route route, HttpRequest request)
    {
        if (route.Access is Access.Open or Access.Chat)
            return;
        if (services.Faults.Maintenance)
            throw new Refusal(ServerError.MAINTENANCE_MODE, 503);
        if (!Discovery.IsAllowed(services, request.Headers["x-zq-app-ver"]))
            throw new Refusal(ServerError.INVALID_GAME_VERSION, 412);
    }

    static Sessions.Session SessionOf(HttpContext context)
    {
        var session = context.Features.Get<Sessions.Session>() ?? throw new Refusal(ServerError.TTL_ERROR, 401);
        // The id that the client names must be its own.
        return
            context.Request.Headers["account-id"].ToString() is { Length: > 0 } named
            && named != session.Account.ToString()
            && named != session.User
            ? throw new Refusal("FORBIDDEN", 403)
            : session;
    }

    /// Runs a call that may change something.
    byte[] Change(Call call, Access access, Func<byte[]> rule, string id)
    {
        // Another session may have taken the account in the meantime.
        if (access == Access.Account && !Sessions.HoldsLock(call))
            throw new Refusal(ServerError.LOCK_ERROR, 403);
        return call.AccountId != 0 && id.Length is > 0 and < 40 ? Once(call, rule, $"{call.Path} {id}") : Save(call, rule);
    }

    /// A repeated request gets its first answer.
    byte[] Once(Call call, Func<byte[]> rule, string key)
    {
        if (services.Store.Scalar("SELECT body FROM answers WHERE account = $1 AND request = $2", call.AccountId, key) is byte[] known)
            return known;
        var answer = Save(call, rule);
        Remember(call.AccountId, key, answer);
        return answer;
    }

    byte[] Save(Call call, Func<byte[]> rule)
    {
        var answer = Run(call, rule);
        if (call.TouchedAccount is { } account)
            services.SaveAccount(account);
        return answer;
    }

    /// While the rule runs, the records of this thread find each other in the call's catalogue, and ask about its account.
    static byte[] Run(Call call, Func<byte[]> rule)
    {
        (GameDataManager.Current, PlayerFacts.Current, ShopFacts.Current) = (call.Catalogue, call.Facts, new MarketFacts(call));
        try
        {
            return rule();
        }
        finally
        {
            (GameDataManager.Current, PlayerFacts.Current, ShopFacts.Current) = (null, null, null);
        }
    }

    /// A program sends one call after the other, so only its last answers can still be asked for again.
    void Remember(long account, string key, byte[] answer)
    {
        services.Store.Execute("INSERT INTO answers VALUES ($1, $2, 200, $3, $4)", account, key, answer, services.Clock.Milliseconds);
        // After each twentieth of what may be kept.
        if (Random.Shared.Next(Limits.Answers / 20) < answer.Length)
            services.Store.Execute(
                """
                DELETE FROM answers WHERE account = $1 AND request IN (
                    SELECT request FROM (
                        SELECT request, sum(length(body)) OVER (ORDER BY time DESC, request) AS weight FROM answers WHERE account = $1
                    ) WHERE weight > $2
                )
                """,
                account,
                Limits.Answers
            );
    }

    /// The disk is full or cannot be written. Nothing has changed, and the call may come again when there is room.
    internal static bool IsOfTheDisk(Exception error) =>
        error
            is IOException
                or SqliteException { SqliteErrorCode: raw.SQLITE_FULL or raw.SQLITE_IOERR or raw.SQLITE_READONLY or raw.SQLITE_CANTOPEN };
}
