using System.Globalization;
using Microsoft.Data.Sqlite;
using Tarnwick.Engine;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Guilds;

/// The `/chat/…` addresses, described in this folder's README.
/// The token identifies the player, and each call checks the membership.
static class ChatService
{
    /// The game gets it with the server's status.
    public const string Key = "local";

    const int longestId = 60;
    const int largestSpeech = 64 << 10;

    static readonly TimeSpan pulse = TimeSpan.FromSeconds(1);

    sealed class ChatFailure(int status, int code) : Exception
    {
        public int Status => status;
        public int Code => code;
    }

    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.GetChatToken, Access.Session, (call, _) =>
        {
            if (call.Query.GetValueOrDefault("user") != call.UserId)
                throw new Refusal("FORBIDDEN", 403);
            var until = call.Now.AddDays(1);
            return new()
            {
                token = call.Services.Keys.Sign("chat", call.UserId, until),
                exp = new DateTimeOffset(until).ToUnixTimeSeconds(),
            };
        });
        // { "user": "100000001", "seconds": 60 }
        routes.ForDevelopers("/developer/chatBan", call =>
        {
            var order = System.Text.Json.Nodes.JsonNode.Parse(call.Content)!;
            var until = call.ServerTime + 1000 * (long)order["seconds"]!;
            call.Services.Chat.Ban(long.Parse((string)order["user"]!, CultureInfo.InvariantCulture), until);
            return [];
        });
    }

    public static async Task<bool> TryServe(Services services, HttpContext context)
    {
        var path = context.Request.Path.Value ?? "";
        if (!path.StartsWith("/chat/", StringComparison.Ordinal))
            return false;
        try
        {
            await Serve(services, path, context);
        }
        catch (ChatFailure failure)
        {
            context.Response.StatusCode = failure.Status;
            await context.Response.Body.WriteAsync(Json.WriteBytes(new ChatRefusal { code = failure.Code }));
        }
        catch (SqliteException error) when (CallHandler.IsOfTheDisk(error))
        {
            Console.Error.WriteLine($"{path}: {error.Message}");
            throw new Refusal(ServerError.DISK_ERROR, 503);
        }
        return true;
    }

    static async Task Serve(Services services, string path, HttpContext context)
    {
        var (request, chat) = (context.Request, services.Chat);
        if (
            request.Headers["x-chat-key"] != Key
            || services.Keys.Read("chat", Sessions.TokenOf(request), services.Clock.Now) is not { } user
        )
            throw new ChatFailure(401, 40);
        var player = long.Parse(user, CultureInfo.InvariantCulture);
        long Number(string name, long missing = 0) =>
            long.TryParse(request.Query[name], NumberStyles.None, CultureInfo.InvariantCulture, out var number) ? number : missing;
        switch (request.Method, path)
        {
            case ("GET", "/chat/lines"):
                RequireMember(services, player, Number("guild"));
                await Answer(
                    services.Store.Change(() =>
                        chat.Before(Number("guild"), Number("before", long.MaxValue), (int)Math.Clamp(Number("count", 25), 1, 100), player)
                    )
                );
                break;
            case ("GET", "/chat/live"):
                await Listen(services, player, Number("guild"), request.Query["cursor"].ToString(), context);
                break;
            case ("POST", "/chat/say"):
                var speech = await Speech(services, player, request);
                if (chat.BannedUntil(player) != 0)
                    throw new ChatFailure(400, 17);
                await Answer(chat.Say(player, speech));
                break;
            case ("POST", "/chat/flag"):
                var flagged = await Speech(services, player, request);
                chat.Flag(player, flagged.guild, flagged.id);
                await Answer(new BaseResponse());
                break;
            case ("POST", "/chat/delete"):
                var regretted = await Speech(services, player, request);
                if (!chat.Delete(player, regretted.guild, regretted.id))
                    throw new ChatFailure(404, 16);
                await Answer(new BaseResponse());
                break;
            default:
                throw new ChatFailure(404, 16);
        }

        async Task Answer(object record)
        {
            context.Response.ContentType = "application/json; charset=utf-8";
            await context.Response.Body.WriteAsync(Json.WriteBytes(record));
        }
    }

    static void RequireMember(Services services, long player, long guild)
    {
        if (services.Guilds.Of(player)?.Guild != guild)
            throw new ChatFailure(403, ChatRefusal.NotAMember);
    }

    /// Reads the body: what is said, or which line is meant.
    static async Task<GuildSpeech> Speech(Services services, long player, HttpRequest request)
    {
        if (request.ContentLength is not < largestSpeech)
            throw new ChatFailure(400, 4);
        using var memory = new MemoryStream();
        await request.Body.CopyToAsync(memory);
        GuildSpeech speech;
        try
        {
            speech = Call.Read<GuildSpeech>(memory.ToArray());
        }
        catch (Refusal)
        {
            throw new ChatFailure(400, 4);
        }
        RequireMember(services, player, speech.guild);
        return speech.id.Length <= longestId ? speech : throw new ChatFailure(400, 4);
    }

    /// An endless answer with new lines as they come, and an empty list every second as a sign of life.
    static async Task Listen(Services services, long player, long guild, string place, HttpContext context)
    {
        RequireMember(services, player, guild);
        if (
            place.Split(':') is not [var first, var second]
            || !long.TryParse(first, NumberStyles.None, CultureInfo.InvariantCulture, out var row)
            || !long.TryParse(second, NumberStyles.None, CultureInfo.InvariantCulture, out var time)
        )
            throw new ChatFailure(400, 4);
        var cursor = (Row: row, Time: time);
        var language = services.Chat.Language(player);
        var stopping = context.RequestServices.GetRequiredService<IHostApplicationLifetime>().ApplicationStopping;
        using var end = CancellationTokenSource.CreateLinkedTokenSource(context.RequestAborted, stopping);
        context.Response.ContentType = "application/x-ndjson";
        try
        {
            while (services.Guilds.Of(player)?.Guild == guild)
            {
                if (services.Faults.Next("/chat/live").Kind != Faults.Kind.None)
                {
                    context.Abort();
                    return;
                }
                var bell = services.Chat.Bell;
                (var lines, cursor) = services.Store.Change(() => services.Chat.Since(guild, cursor, language));
                var news = new GuildLines
                {
                    lines = lines,
                    cursor = string.Create(CultureInfo.InvariantCulture, $"{cursor.Row}:{cursor.Time}"),
                    bannedUntil = services.Chat.BannedUntil(player),
                };
                await context.Response.Body.WriteAsync((byte[])[.. Json.WriteBytes(news), (byte)'\n'], end.Token);
                await context.Response.Body.FlushAsync(end.Token);
                await Task.WhenAny(bell, Task.Delay(pulse, end.Token));
                end.Token.ThrowIfCancellationRequested();
            }
        }
        catch (OperationCanceledException) { }
    }
}
