using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Network;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Player;

/// The player's letters. How many there are is asked now and then, for the badges; what they say when somebody opens the inbox.
public sealed partial class Inbox
{
    public delegate void OnMessagesUpdated(bool error);

    const float secondsBetweenChecks = 360;
    const float secondsBetweenLoads = 30;

    /// How many letters the server has, as far as is known.
    public int total;

    /// What the badges show.
    public int numUnRead;
    public readonly Dictionary<long, Message> messages = [];

    /// Numbers that the server has named of letters that were not here. They stay until the server no longer names them.
    public readonly List<long> unknownMessages = [];

    /// Numbers whose letters have come since, even if nobody can read them.
    readonly HashSet<long> loadedMessages = [];

    bool requestRunning;
    bool guildRefreshNeeded;
    bool isCounted;

    /// 0: never.
    double lastCheckTime;

    public bool HasRequestRunning() => requestRunning;

    /// Somebody else may play by the time that an answer comes.
    bool IsCurrent => User.instance?.Inbox == this;

    public static void Tell() => NotificationManager.Post(new Notification(Notification.Type.INBOX_UPDATE), true);

    public void Init()
    {
        LoadLocal();
        CheckUpdateStats();
    }

    /// For whoever shows the number: asks again if it has been a while.
    public void UpdateStatRegularly()
    {
        if (lastCheckTime == 0 || Clock.Real - lastCheckTime > secondsBetweenChecks)
            CheckUpdateStats();
    }

    public void CheckUpdateStats() => Ask(() => InboxNetworkHelper.ListNotificationIds(new(), UpdateStat));

    void Ask(Action send)
    {
        requestRunning = true;
        lastCheckTime = Clock.Real;
        send();
        CheckGuildRefresh();
    }

    void UpdateStat(NetworkResult result)
    {
        requestRunning = false;
        if (!IsCurrent || !result.Succeeded(out NotificationsListResponse? answer) || answer.notifications is not { Count: > 0 } ids)
            return;
        total = ids.Count;
        var listed = ids.ToHashSet();
        unknownMessages.RemoveAll(id => !listed.Contains(id));
        unknownMessages.AddRange(ids.Where(id => !messages.ContainsKey(id)).Except(unknownMessages).ToList());
        foreach (var gone in messages.Keys.Where(id => !listed.Contains(id)).ToList())
            messages.Remove(gone);
        CheckExpiredMessage();
    }

    /// Asks for the letters themselves, unless all are here and that was not long ago.
    public void LoadNotifications()
    {
        if (messages.Count > 0 && unknownMessages.Count == 0 && Clock.Real - lastCheckTime <= secondsBetweenLoads)
            return;
        Log.Info("Launch load inbox");
        Ask(() => InboxNetworkHelper.LoadNotificationMessages(new() { outputStatus = true }, UpdateNotifications));
    }

    void UpdateNotifications(NetworkResult result)
    {
        requestRunning = false;
        if (!IsCurrent || !result.Succeeded(out NotificationsLoadResponse? answer) || answer.notifications is not { Count: > 0 } letters)
            return;
        var wasGivenUnseen = false;
        for (var i = 0; i < letters.Count; i++)
        {
            loadedMessages.Add(letters[i].id);
            if (NotificationConverter.Read(letters[i]) is not { } message)
                continue;
            if (answer.status?.ElementAtOrDefault(i) is { } status)
            {
                if (status.consumed)
                    (message.state, message.isRead) = (Message.State.COLLECTED, true);
                if (!string.IsNullOrEmpty(status.deliveryTime))
                    message.sentAt = TimeSyncManager.ParseServerTimeString(status.deliveryTime).Ticks;
            }
            if (messages.TryGetValue(message.id, out var known))
            {
                message.isRead |= known.isRead;
                wasGivenUnseen |= known.state != message.state && message.state == Message.State.COLLECTED;
            }
            else
                guildRefreshNeeded |= message is GuildMessage;
            messages[message.id] = message;
        }
        total = messages.Count;
        CheckGuildRefresh();
        // The answer that brought a present never came, or another machine took it.
        if (wasGivenUnseen)
            User.instance!.CatchUp();
        SaveLocal();
        CheckExpiredMessage();
    }

    /// News of a guild may mean that the player has come in, or is out.
    void CheckGuildRefresh()
    {
        if (guildRefreshNeeded)
            UserInfo.Get().GuildManager.Refresh(false);
        guildRefreshNeeded = false;
    }

    /// Whatever is unread here or has not been looked at yet. It is counted again when the first letter runs out.
    void Count()
    {
        var unread = messages
            .Values.Where(m => !m.ConsideredAsReadForNotifications())
            .Select(m => m.GetRemainingTime())
            .Where(t => t > 0)
            .ToList();
        var known = numUnRead;
        numUnRead = unread.Count + unknownMessages.Count(id => !loadedMessages.Contains(id));
        if (isCounted && numUnRead > known)
            SoundAssets.Play("notification");
        isCounted = true;
        if (unread.Count > 0)
            User.instance!.CheckRemainingMessage(unread.Min());
        else
            User.instance!.CancelCheckRemainingMessage();
    }

    public void CheckExpiredMessage()
    {
        Count();
        Tell();
    }
}
