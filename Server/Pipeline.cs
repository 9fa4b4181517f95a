/*
 * Puts the steps that a request passes in order and turns failures into answers. A step made by
 * Serve ends the way when its service has answered; what none of them takes reaches the call
 * handler at the end. TellFailures wraps the steps added after it, so a Refusal thrown in one of
 * them is sent with its status and its JSON.
 */
using Microsoft.AspNetCore.HttpOverrides;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Guilds;

namespace Tarnwick.Server;

/// The way of a request through the server. Each step answers it or hands it on to the next one.
sealed class Pipeline(Services services)
{
    readonly CallHandler calls = new(services);

    public void Build(IApplicationBuilder app)
    {
        // Only the named proxy and those on this machine are believed when they tell whose request they pass on.
        var forwarding = new ForwardedHeadersOptions { ForwardedHeaders = ForwardedHeaders.XForwardedFor };
        if (services.Options.Proxy is { } proxy)
            forwarding.KnownProxies.Add(proxy);
        // Comes first, so that the steps below see the player's address instead of the proxy's.
        app.UseForwardedHeaders(forwarding);
        app.Use(services.Log.Note);
        // Stands inside the log, so that the line noted there has the status that a failure was
        // given.
        app.Use(TellFailures);
        app.Use(services.Faults.Strike);
        app.Use(Serve(Pages.TryServe));
        app.Use(Serve(ChatService.TryListen));
        // Pages and chat get the request before the door does; content, letters and calls only
        // what it lets through.
        app.Use(new Door(services).Admit);
        app.Use(Serve(ContentDelivery.TryServe));
        app.Use(Serve(LetterBox.TryServe));
        app.Run(async context => await Send(context.Response, 200, await calls.Answer(context)));
    }

    Func<HttpContext, RequestDelegate, Task> Serve(Func<Services, HttpContext, Task<bool>> tryServe) =>
        async (context, next) =>
        {
            if (!await tryServe(services, context))
                await next(context);
        };

    async Task TellFailures(HttpContext context, RequestDelegate next)
    {
        try
        {
            await next(context);
        }
        catch (Refusal refusal)
        {
            if (refusal.Code == ServerError.LOCK_ERROR)
                context.Response.Headers["X-ZQ-Forbid"] = "account_locked";
            await Send(context.Response, refusal.Status, refusal.Answer);
        }
        catch (OperationCanceledException)
        {
            // A cancelled request gets no answer, its connection is just closed.
            context.Abort();
        }
        catch (Exception error) when (error is BadHttpRequestException or IOException or InvalidDataException)
        {
            // Once the headers have left, the status can no longer be set.
            if (!context.Response.HasStarted)
                context.Response.StatusCode = 400;
        }
    }

    async Task Send(HttpResponse response, int status, byte[] body)
    {
        response.StatusCode = status;
        response.ContentType = "application/json; charset=utf-8";
        // Without a usable revision the header is left out.
        if (services.Revisions.Current is { Length: > 1 } revision)
            response.Headers["BO-Metadata"] = $$"""{"scheduleVersion":1,"segmentVersion":1,"activeDataRevision":"{{revision}}"}""";
        response.ContentLength = body.Length;
        await response.Body.WriteAsync(body);
    }
}
