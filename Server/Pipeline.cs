using System.Diagnostics;
using SQLitePCL;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Accounts;
using Tarnwick.Server.Guilds;

namespace Tarnwick.Server;

/// Takes each request through the same gates: faults that developers planned, session, lock, a repeated "Request-Id", then the rule, all in one transaction.
sealed class Pipeline(Services services)
{
    readonly Routes routes = new();
    readonly SemaphoreSlim turn = new(1);

    public async Task Handle(HttpContext context)
    {
        var watch = Stopwatch.StartNew();
        var (request, response) = (context.Request, context.Response);
        var path = request.Path.Value ?? "/";
        var account = 0L;
        try
        {
            var fault = path.StartsWith("/developer", StringComparison.Ordinal) ? default : services.Faults.Next(path);
            if (fault.Kind == Faults.Kind.Drop)
            {
                context.Abort();
                return;
            }
            if (fault.Kind == Faults.Kind.Hang)
                await Task.Delay(TimeSpan.FromMinutes(5), context.RequestAborted);
            if (fault.Kind == Faults.Kind.Slow)
                await Task.Delay(TimeSpan.FromSeconds(fault.Seconds), context.RequestAborted);
            if (request.Method == "GET" && (await ContentDelivery.TryServe(services, path, context) || await Pages.TryServe(path, context)))
                return;

            if (await LetterBox.TryServe(services, path, context) || await ChatService.TryServe(services, path, context))
                return;

            Answer answer;
            if (fault.Kind is Faults.Kind.Error or Faults.Kind.Expired or Faults.Kind.Locked)
                answer = fault.Kind switch
                {
                    Faults.Kind.Expired => new(401, Answer.Error("TTL_ERROR")),
                    Faults.Kind.Locked => new(403, Answer.Error("LOCK_ERROR")) { Locked = true },
                    _ => new(fault.Status, Answer.Error(fault.Code)),
                };
            else
            {
                var body = await ReadBody(request, context.RequestAborted);
                (answer, account) = await Run(request, path, body);
            }
            if (fault.Kind == Faults.Kind.DropAnswer)
            {
                context.Abort();
                return;
            }
            await Write(response, answer);
        }
        catch (OperationCanceledException)
        {
            context.Abort();
        }
        catch (Exception error) when (error is BadHttpRequestException or IOException or InvalidDataException)
        {
            if (!response.HasStarted)
                response.StatusCode = 400;
        }
        finally
        {
            services.Log.Add(
                services.Clock.Now,
                request.Method,
                path,
                account,
                request.Headers["Request-Id"],
                request.Headers["Request-Attempt"],
                response.StatusCode,
                watch.Elapsed.TotalMilliseconds
            );
        }
    }

    static async Task<byte[]> ReadBody(HttpRequest request, CancellationToken cancellation)
    {
        if (request.ContentLength is null or 0 && !request.Headers.TransferEncoding.Contains("chunked"))
            return [];
        using var memory = new MemoryStream();
        await request.Body.CopyToAsync(memory, cancellation);
        return memory.ToArray();
    }

    async Task<(Answer, long Account)> Run(HttpRequest request, string path, byte[] body)
    {
        var accountId = 0L;
        try
        {
            if (routes.Find(request.Method, path, services.Options.Developer) is not { } route)
                return (new(404, Answer.Error("NOT_FOUND")), 0);
            if (services.Faults.Maintenance && route.Access != Access.Open)
                return (new(503, Answer.Error("MAINTENANCE_MODE")), 0);
            if (route.Access != Access.Open && !Discovery.IsAllowed(services, request.Headers["x-zq-app-ver"]))
                return (new(412, Answer.Error("INVALID_GAME_VERSION")), 0);

            var token =
                request.Headers.Authorization.ToString() is var header && header.StartsWith("Bearer ", StringComparison.Ordinal)
                    ? header["Bearer ".Length..]
                    : "";
            Sessions.Session? session = null;
            if (route.Access is Access.Session or Access.Account)
            {
                session = Sessions.Find(services, token);
                if (session == null)
                    return (new(401, Answer.Error("TTL_ERROR")), 0);
                accountId = session.Account;
                // The id that the client names must be its own.
                if (
                    request.Headers["account-id"].ToString() is { Length: > 0 } named
                    && named != session.Account.ToString()
                    && named != session.User
                )
                    return (new(403, Answer.Error("FORBIDDEN")), accountId);
            }

            var requestId = request.Headers["Request-Id"].ToString();
            var key = requestId.Length is > 0 and < 40 && accountId != 0 ? $"{path} {requestId}" : null;
            var call = new Call
            {
                Services = services,
                Path = path,
                Argument = route.Argument,
                Query = request.Query.ToDictionary(q => q.Key, q => q.Value.ToString()),
                Content = body,
                Header = name => request.Headers[name],
                AccountId = accountId,
                UserId = session?.User ?? "",
                Session = token,
            };
            // What anybody may read changes nothing, so nobody who plays waits for it.
            if (route.Access == Access.Open && request.Method == "GET")
                return (Once(call, route, key), accountId);
            // Whoever waits here holds no thread, and nobody is overtaken.
            await turn.WaitAsync(request.HttpContext.RequestAborted);
            try
            {
                // Another session may have taken the account in the meantime.
                if (route.Access == Access.Account && !Sessions.HoldsLock(services, session!, token))
                    return (new(403, Answer.Error("LOCK_ERROR")) { Locked = true }, accountId);
                return (services.Store.Change(() => Once(call, route, key)), accountId);
            }
            finally
            {
                turn.Release();
            }
        }
        catch (Refusal refusal)
        {
            return (new(refusal.Status, Answer.Error(refusal.Code)), accountId);
        }
        catch (Exception error) when (IsOfTheDisk(error))
        {
            Console.Error.WriteLine($"{request.Method} {path}: {error.Message}");
            return (new(503, Answer.Error(ServerError.DISK_ERROR)), accountId);
        }
        catch (Exception error) when (error is not (OutOfMemoryException or OperationCanceledException))
        {
            Console.Error.WriteLine($"{request.Method} {path}: {error}");
            return (new(500, Answer.Error("INTERNAL_ERROR")), accountId);
        }
    }

    /// The disk is full or cannot be written. Nothing has changed, and the call may come again when there is room.
    static bool IsOfTheDisk(Exception error) =>
        error
            is IOException
                or Microsoft.Data.Sqlite.SqliteException
                {
                    SqliteErrorCode: raw.SQLITE_FULL or raw.SQLITE_IOERR or raw.SQLITE_READONLY or raw.SQLITE_CANTOPEN
                };

    /// A request that comes again gets its first answer; a refusal is undone and may be tried anew.
    Answer Once(Call call, Route route, string? key)
    {
        if (
            key != null
            && services.Store.Rows("SELECT status, body FROM answers WHERE account = $1 AND request = $2", call.AccountId, key)
                is [[long status, byte[] known]]
        )
            return new((int)status, known);
        var answer = new Answer(200, Judge(call, route));
        if (call.TouchedAccount is { } account)
            services.SaveAccount(account);
        if (key != null)
            Remember(call.AccountId, key, answer);
        return answer;
    }

    /// Whatever a record asks while the rule runs, it asks of this call's account. Afterwards the thread knows nobody.
    static byte[] Judge(Call call, Route route)
    {
        (PlayerFacts.Current, ShopFacts.Current) = (call.Facts, new MarketFacts(call));
        try
        {
            return route.Answer(call);
        }
        finally
        {
            (PlayerFacts.Current, ShopFacts.Current) = (null, null);
        }
    }

    /// A program sends one call after the other, so only the last answers can still be missed.
    void Remember(long account, string key, Answer answer)
    {
        services.Store.Execute(
            "INSERT INTO answers VALUES ($1, $2, $3, $4, $5)",
            account,
            key,
            answer.Status,
            answer.Body,
            services.Clock.Milliseconds
        );
        if (Random.Shared.Next(20) == 0)
            services.Store.Execute(
                "DELETE FROM answers WHERE account = $1 AND time < (SELECT time FROM answers WHERE account = $1 ORDER BY time DESC LIMIT 1 OFFSET 100)",
                account
            );
    }

    async Task Write(HttpResponse response, Answer answer)
    {
        response.StatusCode = answer.Status;
        response.ContentType = "application/json; charset=utf-8";
        if (answer.Locked)
            response.Headers["X-ZQ-Forbid"] = "account_locked";
        if (Revisions.Current(services) is { Length: > 1 } revision)
            response.Headers["BO-Metadata"] = $$"""{"scheduleVersion":1,"segmentVersion":1,"activeDataRevision":"{{revision}}"}""";
        response.ContentLength = answer.Body.Length;
        await response.Body.WriteAsync(answer.Body);
    }
}
