/*
 * Limits how many requests of one caller run at once and how many more may wait. Admit finds the
 * session, counts the request in with Come, waits for a free place, reads the body into memory and
 * only then calls the next step. Leave counts it out again, and the last one to leave removes the
 * caller, so the dictionary holds only callers with requests under way.
 */
using Microsoft.AspNetCore.Http.Features;

namespace Tarnwick.Server;

/// Lets each caller in with a few requests at a time, and hands them on with their whole body. Those that have to wait take hardly any
/// room, because their bodies have not been read yet.
sealed class Door(Services services)
{
    sealed class Caller(int atOnce)
    {
        public readonly int AtOnce = atOnce;
        public readonly SemaphoreSlim Free = new(atOnce);
        public int Requests;
    }

    readonly Dictionary<string, Caller> callers = [];

    public async Task Admit(HttpContext context, RequestDelegate next)
    {
        var session = Sessions.Find(services, Sessions.TokenOf(context.Request));
        context.Features.Set(session);
        var address = $"{context.Connection.RemoteIpAddress}";
        var (name, atOnce) = ContentDelivery.IsFor(context.Request)
            ? ($"files for {address}", Limits.FilesAtOnce)
            : (session?.User ?? address, Limits.AtOnce);
        var caller = Come(name, atOnce);
        try
        {
            // If the client gives up while waiting, this throws before the inner try, so no place
            // is released that was never taken, but Leave still runs.
            await caller.Free.WaitAsync(context.RequestAborted);
            try
            {
                context.Request.Body = await ReadBody(context);
                await next(context);
            }
            finally
            {
                caller.Free.Release();
            }
        }
        finally
        {
            Leave(name, caller);
        }
    }

    Caller Come(string name, int atOnce)
    {
        lock (callers)
        {
            if (!callers.TryGetValue(name, out var caller))
                callers[name] = caller = new(atOnce);
            // Requests counts both running and waiting ones. A refusal comes before the count goes
            // up and before Admit enters its try, so there is nothing to undo.
            if (caller.Requests >= caller.AtOnce + Limits.Waiting)
                throw new Refusal("SERVICE_UNAVAILABLE", 503);
            caller.Requests++;
            return caller;
        }
    }

    void Leave(string name, Caller caller)
    {
        lock (callers)
            if (--caller.Requests == 0)
                callers.Remove(name);
    }

    static async Task<MemoryStream> ReadBody(HttpContext context)
    {
        var body = new MemoryStream();
        if (context.Request.ContentLength is null or 0 && !context.Request.Headers.TransferEncoding.Contains("chunked"))
            return body;
        // The limit can be changed only before reading of the body begins.
        if (context.Request.Path.StartsWithSegments("/upload"))
            context.Features.GetRequiredFeature<IHttpMaxRequestBodySizeFeature>().MaxRequestBodySize = Limits.BattleLog;
        using var patience = CancellationTokenSource.CreateLinkedTokenSource(context.RequestAborted);
        patience.CancelAfter(Limits.BodyTime);
        await context.Request.Body.CopyToAsync(body, patience.Token);
        // Copying leaves the position at the end, where the next reader would find nothing.
        body.Position = 0;
        return body;
    }
}
