/*
 * Connects the chat's addresses to GuildChat, which stores and computes the lines. A player first
 * fetches a signed token with the normal session; SessionOf then accepts it for the chat. Short
 * calls are registered in AddTo, while TryListen handles the live address itself and keeps its
 * answer open. Refusals of the chat carry a number in their body, which ChatFailure writes.
 */
using System.Globalization;
using Tarnwick.Engine;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Guilds;

/// The `/chat/…` addresses, described in this folder's README.
/// The chat's own token identifies the player, and each call checks the membership.
static class ChatService
{
    /// The game gets it with the server's status.
    public const string Key = "local";

    const string live = "/chat/live";
    const int longestId = 60;

    static readonly TimeSpan pulse = TimeSpan.FromSeconds(1);

    /// The game knows the chat's refusals by their numbers.
    sealed class ChatFailure(int status, int number) : Refusal($"CHAT_{number}", status)
    {
        public override byte[] Answer => Json.WriteBytes(new ChatRefusal { code = number });
    }

    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.GetChatToken, Access.Session, (call, _) =>
        {
            // A token is given only for the caller's own id; a missing one is refused too.
            if (call.Query.GetValueOrDefault("user") != call.UserId)
                throw new Refusal("FORBIDDEN", 403);
            var until = call.Now.AddDays(1);
            return new()
            {
                token = call.Services.Keys.Sign("chat", call.UserId, until),
                exp = new DateTimeOffset(until).ToUnixTimeSeconds(),
            };
        });
        routes.On(NetworkMethod.GET, "/chat/lines", Access.Chat, call =>
        {
            // Without "before" the largest number stands for the newest lines, since
            // GuildChat.Before limits it to the present.
            var (guild, time, count) = (Number(call, "guild"), Number(call, "before", long.MaxValue), Number(call, "count", 25));
            RequireMember(call.Services, Me(call), guild);
            return call.Services.Chat.Before(guild, time, (int)Math.Clamp(count, 1, 100), Me(call));
        });
        routes.On(NetworkMethod.POST, "/chat/say", Access.Chat, call =>
        {
            // Speech has checked the membership before the ban is looked up, so an outsider gets
            // the refusal for outsiders.
            var speech = Speech(call);
            return call.Services.Chat.BannedUntil(Me(call)) == 0
                ? call.Services.Chat.Say(Me(call), speech)
                : throw new ChatFailure(400, 17);
        });
        routes.On(NetworkMethod.POST, "/chat/flag", Access.Chat, call =>
        {
            var meant = Speech(call);
            call.Services.Chat.Flag(Me(call), meant.guild, meant.id);
            return new BaseResponse();
        });
        routes.On(NetworkMethod.POST, "/chat/delete", Access.Chat, call =>
        {
            var meant = Speech(call);
            // Delete says false unless the line is the player's own in that guild.
            return call.Services.Chat.Delete(Me(call), meant.guild, meant.id) ? new BaseResponse() : throw new ChatFailure(404, 16);
        });
        // { "user": "100000001", "seconds": 60 }
        routes.ForDevelopers("/developer/chatBan", call =>
        {
            var order = System.Text.Json.Nodes.JsonNode.Parse(call.Content)!;
            // Times are in milliseconds: 60 seconds add 60,000.
            var until = call.ServerTime + 1000 * (long)order["seconds"]!;
            call.Services.Chat.Ban(long.Parse((string)order["user"]!, CultureInfo.InvariantCulture), until);
            return [];
        });
    }

    /// The player's number.
    static long Me(Call call) => Sessions.UserNumberOf(call.AccountId);

    /// <summary>
    /// Takes digits only: a sign, a space or a separator makes it fail.
    /// </summary>
    static bool TryRead(string? text, out long number) => long.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out number);

    /// <summary>
    /// An unreadable number counts like a missing one.
    /// </summary>
    static long Number(Call call, string name, long missing = 0) =>
        TryRead(call.Query.GetValueOrDefault(name), out var number) ? number : missing;

    public static Sessions.Session SessionOf(Services services, HttpRequest request) =>
        request.Headers["x-chat-key"] == Key
        && services.Keys.Read("chat", Sessions.TokenOf(request), services.Clock.Now) is { } user
        && Sessions.AccountOf(user) is { } account
            ? new(account, user)
            : throw new ChatFailure(401, 40);

    static void RequireMember(Services services, long player, long guild)
    {
        // A player without a guild gives null, which differs from any number and is refused as
        // well.
        if (services.Guilds.Of(player)?.Guild != guild)
            throw new ChatFailure(403, ChatRefusal.NotAMember);
    }

    /// The body: what is said, or which line is meant.
    static GuildSpeech Speech(Call call)
    {
        // A body that cannot be read raises a general Refusal, which is turned into one with a
        // chat number that the game understands.
        GuildSpeech speech;
        try
        {
            speech = call.Read<GuildSpeech>();
        }
        catch (Refusal)
        {
            throw new ChatFailure(400, 4);
        }
        RequireMember(call.Services, Me(call), speech.guild);
        return speech.id.Length <= longestId ? speech : throw new ChatFailure(400, 4);
    }

    /// An endless answer with new lines as they come, and an empty list every second as a sign of life. It ends when the player leaves the
    /// guild.
    public static async Task<bool> TryListen(Services services, HttpContext context)
    {
        var request = context.Request;
        if (request.Path.Value != live)
            return false;
        var player = Sessions.UserNumberOf(SessionOf(services, request).Account);
        // The cursor has the form "row:time", as Listen writes it, for example "42:1000". All
        // checks up to here happen before the answer starts, so a failure can still set the
        // status.
        if (
            request.Query["cursor"].ToString().Split(':') is not [var first, var second]
            || !TryRead(first, out var row)
            || !TryRead(second, out var time)
            || !TryRead(request.Query["guild"], out var guild)
        )
            throw new ChatFailure(400, 4);
        var cursor = (Row: row, Time: time);
        string? language = null;
        // An endless answer would otherwise hold up the server's stop until its patience runs out.
        var stopping = context.RequestServices.GetRequiredService<IHostApplicationLifetime>().ApplicationStopping;
        using var end = CancellationTokenSource.CreateLinkedTokenSource(context.RequestAborted, stopping);
        context.Response.ContentType = "application/x-ndjson";
        try
        {
            // Each round asks for a fault, and a kind other than None leaves the loop and cuts the
            // connection.
            while (services.Faults.Next(live).Kind == Faults.Kind.None)
            {
                // Taken before the lines are read. A line said between reading and waiting
                // completes this very task, so the wait ends at once; a bell fetched afterwards
                // would miss it until the next pulse. It rings for all guilds, so a round may
                // bring no lines.
                var bell = services.Chat.Bell;
                // Reading goes through the shared turns under the caller's address, so one address
                // with many listeners does not crowd out others.
                var news = await services.Turns.Take($"{context.Connection.RemoteIpAddress}", Listen);
                await context.Response.Body.WriteAsync((byte[])[.. news, (byte)'\n'], end.Token);
                await context.Response.Body.FlushAsync(end.Token);
                await Task.WhenAny(bell, Task.Delay(pulse, end.Token));
                // WhenAny does not throw when the delay is cancelled, so the end has to be checked
                // here.
                end.Token.ThrowIfCancellationRequested();
            }
            context.Abort();
        }
        catch (Exception error) when (error is OperationCanceledException || error is ChatFailure && context.Response.HasStarted) { }
        // Once the answer has begun its status is fixed, so losing the membership simply ends it.
        // A ChatFailure before that passes through to the caller.
        return true;

        byte[] Listen()
        {
            // Checked in every round, which is how leaving the guild ends the answer.
            RequireMember(services, player, guild);
            (var lines, cursor) = services.Chat.Since(guild, cursor, language ??= services.Chat.Language(player));
            return Json.WriteBytes(
                new GuildLines
                {
                    lines = lines,
                    cursor = string.Create(CultureInfo.InvariantCulture, $"{cursor.Row}:{cursor.Time}"),
                    bannedUntil = services.Chat.BannedUntil(player),
                }
            );
        }
    }
}
