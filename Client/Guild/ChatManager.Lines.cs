using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Converts received lines, and sends those of the player.
public sealed partial class ChatManager
{
    /// Converts a line; null if it is not to be shown. If the name of a player has to be loaded first, the line arrives later through
    /// <paramref name="completed"/>.
    ChatMessage? CreateChatMessage(GuildLine line, Action<ChatMessage> completed, out bool isWaiting, out bool refreshes)
    {
        (isWaiting, refreshes) = (false, false);
        if (line.type == GuildLine.Kind.Error || line.content == "")
            return null;
        var shown = new ChatMessage
        {
            streamMessage = line,
            date = DateTimeOffset.FromUnixTimeMilliseconds(line.time).LocalDateTime,
            message = line.text,
        };
        if (line.content == null && line.author != GuildLine.Owner)
        {
            shown.playerId = line.author;
            return shown;
        }
        var fields = (line.content ?? line.text).Split(';');
        var key = "GUILD_LOG_" + fields[0];
        if (fields[0] == "ANNOUNCEMENT" && Guilds.LastGuildUpdate < line.time)
        {
            Guilds.Refresh();
            refreshes = true;
        }
        if (fields.Length < 2)
        {
            shown.message = TextProvider.GetText(key);
            return shown;
        }
        isWaiting = true;
        UserGeneratedContentHelper.DownloadPublicProfile(fields[1].Replace(" ", ""), profile =>
        {
            if (!this.IsAlive())
                return;
            // Also used if the player's profile cannot be found.
            shown.message = TextProvider.GetText(
                key,
                profile?.GetFriendlyName() ?? "???",
                fields.Length > 2 ? TextProvider.GetText($"GUILD_ROLE_{fields[2].Replace(" ", "")}_TEXT") : ""
            );
            completed(shown);
        });
        return shown;
    }

    /// The latest lines, newest first, once all names are loaded. Null if the chat is unavailable.
    public void GetMessages(Action<List<ChatMessage>?> callback)
    {
        if (channel is not { } held)
        {
            ShowError("GUILD_CHAT_ERROR_LOAD_MESSAGE");
            callback(null);
            return;
        }
        var (page, waiting, refreshed) = (new List<ChatMessage>(), 1, false);
        void Complete()
        {
            if (--waiting == 0)
                callback(page);
        }
        foreach (var line in held.Messages.AsEnumerable().Reverse())
        {
            if (page.Count == MinToDisplay)
                break;
            // Count the line before the request, because known profiles are returned immediately.
            waiting++;
            if (CreateChatMessage(line, _ => Complete(), out var isWaiting, out var refreshes) is { } shown)
                page.Add(shown);
            refreshed |= refreshes;
            if (!isWaiting)
                waiting--;
        }
        if (
            page.Count == MinToDisplay
            && !refreshed
            && Guilds.LastGuildUpdate < page[0].streamMessage.time
            && Guilds.LastGuildUpdate + Guilds.TimeToCheckRefresh < TimeSyncManager.GetCurrentServerTime()
        )
            Guilds.Refresh();
        Complete();
    }

    void OnMessageReceived(GuildLine line)
    {
        if (!this.IsAlive() || channel == null)
            return;
        if (line.type == GuildLine.Kind.Deleted)
        {
            channel.Messages.RemoveAll(m => m.id == line.id);
            return;
        }
        if (channel.Messages.Exists(m => m.id == line.id))
            return;
        // Arrivals of members may be noted later than they happened.
        channel.Messages.Insert(channel.Messages.FindLastIndex(m => m.time <= line.time) + 1, line);
        if (channel.Messages.Count > 5 * MinToDisplay)
            channel.Messages.RemoveAt(0);
        // Without a guild, the player has signed out.
        if (!Guilds.HasGuild)
            return;
        if (CreateChatMessage(line, Tell, out var isWaiting, out _) is { } shown && !isWaiting)
            Tell(shown);
        // The guild's members or roles have changed.
        if (line.content is { } note && !note.StartsWith("ANNOUNCEMENT", StringComparison.Ordinal))
            Guilds.Refresh();

        static void Tell(ChatMessage message) => NotificationManager.Post(new ReceiveMessageNotification(message), true);
    }

    /// A line that could not be sent.
    public sealed record UnsentLine(string Author, long Guild, string Text, string Id, DateTime Date);

    readonly List<UnsentLine> unsent = [];

    /// They stay until they can be sent, or until the player has another guild.
    public IEnumerable<UnsentLine> Unsent => unsent.Where(l => l.Guild == Guilds.Guild?.id && l.Author == UserHelper.GetUserId());

    /// Sends a line. A repeated line keeps its id, so that it only appears once.
    /// <param name="callback">whether it was sent, and whether it was accepted</param>
    public async void Send(string text, string id, Action<bool, bool> callback)
    {
        // The answer may come after the player has signed out or changed the guild.
        var (author, guild) = (UserHelper.GetUserId(), Guilds.Guild?.id);
        var (sent, isFine) = await Send(text, id);
        if (sent)
            unsent.RemoveAll(l => l.Id == id);
        else if (guild is { } addressee && !unsent.Exists(l => l.Id == id))
            unsent.Add(new(author, addressee, text, id, DateTime.Now));
        callback(sent, isFine);
    }

    async Task<(bool Sent, bool IsFine)> Send(string text, string id)
    {
        if (!client.IsConnected || channel == null)
            await UpdateChannelAsync(false);
        if (channel is not { } held)
            return (false, false);
        try
        {
            var line = await client.Say(held.Guild, text, id);
            var isFine = line.type != GuildLine.Kind.Error;
            if (!isFine)
                ShowError(line.text);
            else if (channel?.Guild == held.Guild)
                OnMessageReceived(line);
            return (true, isFine);
        }
        catch (ChatServiceException failure)
        {
            if (failure.Code == ChatRefusal.NotAMember)
                Guilds.Refresh();
            return (false, false);
        }
        catch (Exception failure) when (IsOfTheLine(failure) || failure is InvalidOperationException)
        {
            return (false, false);
        }
    }

    /// Reports a line to the moderators.
    public async void Flag(ChatMessage message)
    {
        if (channel is not { } held)
            return;
        NetworkHelper.instance.DisplayLoadingOverlay(true);
        TextProvider.LocaInfo title = "GUILD_CHAT_FLAG_ERROR",
            text;
        try
        {
            await client.Flag(held.Guild, message.streamMessage.id);
            (title, text) = ("GUILD_CHAT_FLAG_DONE_TITLE", "GUILD_CHAT_FLAG_DONE_DESC");
        }
        catch (ChatServiceException failure)
        {
            text = ("GUILD_CHAT_GENERIC_ERROR", $"{failure.Code}");
        }
        catch (Exception failure) when (IsOfTheLine(failure) || failure is InvalidOperationException)
        {
            text = ("GUILD_CHAT_GENERIC_ERROR", "22");
        }
        NetworkHelper.instance.DisplayLoadingOverlay(false);
        Screens.Tell(title, text);
    }

    /// Deletes a line of the player. Those who see it keep it until they open the chat again.
    public async void DeleteMessage(GuildLine line)
    {
        if (channel is not { } held)
            return;
        try
        {
            await client.Delete(held.Guild, line.id);
        }
        catch (Exception failure) when (IsOfTheLine(failure) || failure is InvalidOperationException or ChatServiceException)
        {
            Log.Warning($"The line {line.id} could not be deleted: {failure.Message}");
        }
    }

    public bool IsBanned => GetBanExpires() != null || client.BannedUntil < 0;

    public DateTimeOffset? GetBanExpires() =>
        client.BannedUntil > TimeSyncManager.GetCurrentServerTime() ? DateTimeOffset.FromUnixTimeMilliseconds(client.BannedUntil) : null;
}
