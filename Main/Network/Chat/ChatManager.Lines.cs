using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

/// What lines say, and what the player says.
public sealed partial class ChatManager
{
    /// A line for the screen; none for what is no line. Notes about a player come later, through <paramref name="completed"/>, when the name is known.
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
        if (fields[0] == "ANNOUNCEMENT" && Guilds.LastGuildUpdate < shown.date)
        {
            Guilds.Refresh(false);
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
            // Somebody whom nobody can find has come in all the same.
            shown.message = TextProvider.GetText(
                key,
                profile?.GetFriendlyName() ?? "???",
                fields.Length > 2 ? TextProvider.GetText($"GUILD_ROLE_{fields[2].Replace(" ", "")}_TEXT") : ""
            );
            completed(shown);
        });
        return shown;
    }

    /// The latest lines, the newest first, when all of them can be read. None when there is no chat now.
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
            // Known profiles answer at once, so the line is counted before it is asked for.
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
            && Guilds.LastGuildUpdate < page[0].date
            && Guilds.LastGuildUpdate.AddMilliseconds(Guilds.TimeToCheckRefresh) < DateTime.Now
        )
            Guilds.Refresh(false);
        Complete();
    }

    void OnMessageReceived(GuildLine line)
    {
        if (!this.IsAlive() || channel == null)
            return;
        if (line.type == GuildLine.Kind.Deleted)
        {
            channel.Messages.RemoveAll(m => m.id == line.id);
            MessageDeleted?.Invoke(line.id);
            return;
        }
        if (channel.Messages.Exists(m => m.id == line.id))
            return;
        channel.Messages.Add(line);
        if (channel.Messages.Count > 5 * MinToDisplay)
            channel.Messages.RemoveAt(0);
        // Whoever has signed out is told nothing until they are back.
        if (!Guilds.HasGuild)
            return;
        if (CreateChatMessage(line, Tell, out var isWaiting, out _) is { } shown && !isWaiting)
            Tell(shown);
        // Who comes, goes or rises changes what is shown of the guild.
        if (line.content is { } note && !note.StartsWith("ANNOUNCEMENT", StringComparison.Ordinal))
            Guilds.Refresh(false);

        static void Tell(ChatMessage message) => NotificationManager.Post(new ReceiveMessageNotification(message), true);
    }

    /// Says something. A line that failed before keeps its number, so that it is heard once, whatever got through the first time.
    /// <param name="callback">whether it was sent, and whether there is nothing to mend</param>
    public async void Send(string text, string id, Action<bool, bool> callback)
    {
        if (!client.IsConnected || channel == null)
            await UpdateChannelAsync(false);
        if (channel is not { } held)
        {
            callback(false, false);
            return;
        }
        try
        {
            var line = await client.Say(held.Guild, text, id);
            if (line.type == GuildLine.Kind.Error)
                ShowError(line.text);
            callback(true, line.type != GuildLine.Kind.Error);
        }
        catch (ChatServiceException failure)
        {
            if (failure.Code == ChatRefusal.NotAMember)
                Guilds.Refresh(false);
            callback(false, false);
        }
        catch (Exception failure) when (IsOfTheLine(failure) || failure is InvalidOperationException)
        {
            callback(false, false);
        }
    }

    /// Somebody will read it and decide.
    public async void Flag(ChatMessage message)
    {
        if (channel is not { } held)
            return;
        NetworkHelper.instance!.DisplayLoadingOverlay(true);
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
        GenericErrorPopup.ShowError(title, text, true, null);
    }

    /// Takes back what the player has said. It goes from all screens when the service tells everybody.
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
            ShowError("GUILD_CHAT_DELETE_ERROR");
        }
    }

    public bool IsBanned => GetBanExpires() != null || client.BannedUntil < 0;

    public DateTimeOffset? GetBanExpires() =>
        client.BannedUntil > TimeSyncManager.GetCurrentServerTime() ? DateTimeOffset.FromUnixTimeMilliseconds(client.BannedUntil) : null;
}
