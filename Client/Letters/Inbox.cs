using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The player's letters. Their number is requested regularly for the badges, their contents when the inbox is opened.
public sealed partial class Inbox
{
    public delegate void OnMessagesUpdated(bool error);

    const float secondsBetweenChecks = 360;
    const float secondsBetweenLoads = 30;

    /// The last known number of letters on the server.
    public int total;

    /// The number on the badges.
    public int numUnRead;
    public readonly Dictionary<long, Message> messages = [];

    /// Ids of letters that the server has but this machine does not, until the server no longer lists them.
    public readonly List<long> unknownMessages = [];

    /// Ids of those that were loaded since, even if they could not be read.
    readonly HashSet<long> loadedMessages = [];

    bool requestRunning;
    bool guildRefreshNeeded;
    bool isCounted;

    /// 0 for never.
    double lastCheckTime;

    public bool HasRequestRunning() => requestRunning;

    public void Init()
    {
        LoadLocal();
        CheckUpdateStats();
    }

    /// Requests the number again if the last request was some time ago.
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

    void UpdateStat(NetworkResult<NotificationsListResponse> result)
    {
        requestRunning = false;
        if (!result.Succeeded(out NotificationsListResponse? answer))
            return;
        // An empty list leaves the letters as they are: nobody else knows which of them were read.
        if (answer.notifications is { Count: > 0 } ids)
            Follow(ids);
        CheckExpiredMessage();
    }

    void Follow(List<long> ids)
    {
        total = ids.Count;
        var listed = ids.ToHashSet();
        unknownMessages.RemoveAll(id => !listed.Contains(id));
        unknownMessages.AddRange(ids.Where(id => !messages.ContainsKey(id)).Except(unknownMessages).ToList());
        foreach (var gone in messages.Keys.Where(id => !listed.Contains(id)).ToList())
            messages.Remove(gone);
    }

    /// Loads the letters, unless all are present and were loaded recently.
    public void LoadNotifications()
    {
        if (messages.Count > 0 && unknownMessages.Count == 0 && Clock.Real - lastCheckTime <= secondsBetweenLoads)
            return;
        Reload();
    }

    void Reload(Action<NetworkResult<NotificationsLoadResponse>>? done = null)
    {
        Log.Info("Launch load inbox");
        Ask(() => InboxNetworkHelper.LoadNotificationMessages(new() { outputStatus = true }, UpdateNotifications + done));
    }

    void UpdateNotifications(NetworkResult<NotificationsLoadResponse> result)
    {
        requestRunning = false;
        if (!result.Succeeded(out NotificationsLoadResponse? answer))
            return;
        if (answer.notifications is not { Count: > 0 } letters)
        {
            // Those that were announced have expired.
            loadedMessages.UnionWith(unknownMessages);
            CheckExpiredMessage();
            return;
        }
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
                message.isRead = known.isRead;
                wasGivenUnseen |= known.state != message.state && message.state == Message.State.COLLECTED;
            }
            guildRefreshNeeded |= message is GuildMessage;
            messages[message.id] = message;
        }
        total = messages.Count;
        CheckGuildRefresh();
        // The response with the gift was lost, or it was collected on another device.
        if (wasGivenUnseen)
            User.instance.CatchUp();
        SaveLocal();
        CheckExpiredMessage();
    }

    /// A guild letter can mean that the player was accepted or removed.
    void CheckGuildRefresh()
    {
        if (guildRefreshNeeded)
            UserInfo.Get().GuildManager.Refresh();
        guildRefreshNeeded = false;
    }

    /// Counts unread letters and those not loaded yet, and counts again when the first of them expires.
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
            User.instance.LetterArrived?.Invoke();
        isCounted = true;
        if (unread.Count > 0)
            User.instance.CheckRemainingMessage(unread.Min());
        else
            User.instance.CancelCheckRemainingMessage();
    }

    /// After each change of the letters, and when one expires.
    public void CheckExpiredMessage()
    {
        Count();
        NotificationManager.Post(new Notification(Notification.Type.INBOX_UPDATE), true);
    }
}
