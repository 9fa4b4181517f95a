/*
 * Lets the player collect gifts, delete letters and mark them as read, all on the shared
 * `messages`. Collecting and deleting go through `InboxNetworkHelper` and change letters only when
 * the answer has come; marking as read changes them at once and sends nothing. If the outcome of a
 * request is unclear, the letters or their ids are fetched from the server before the callback is
 * called, with true for an error. Changes are followed by `CheckExpiredMessage`, which recounts
 * the badges, and by `SaveLocal`, which keeps them for the next start.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The player's actions on letters.
public sealed partial class Inbox
{
    /// <summary>
    /// A letter with `expiredAt` 0 is finished only by its state: `&amp;&amp;` binds before `||`,
    /// so its remaining time is not even asked for.
    /// </summary>
    static bool IsFinished(Message message) =>
        message.state != Message.State.ACTIVE || message.expiredAt != 0 && message.GetRemainingTime() <= 0;

    public void CollectRewards(GiftMessage message, OnMessagesUpdated? callback) => CollectRewards([message.id], callback);

    IEnumerable<Message> Parcels => messages.Values.Where(m => m.type == Message.Type.GIFT && !IsFinished(m));

    /// All letters except gifts that are not collected yet.
    IEnumerable<Message> Disposable => messages.Values.Where(m => (m.type == Message.Type.GIFT) == IsFinished(m));

    public bool WouldDeleteUnread => Disposable.Any(m => m.type != Message.Type.GIFT && !m.isRead);

    /// Without a gift to collect, no request is sent and the callback is not called.
    public void CollectAllRewards(OnMessagesUpdated? callback)
    {
        List<long> ids = [.. Parcels.Select(m => m.id)];
        if (ids.Count > 0)
            CollectRewards(ids, callback);
    }

    public void CollectRewards(List<long> ids, OnMessagesUpdated? callback)
    {
        requestRunning = true;
        InboxNetworkHelper.CollectNotificationMessagesItems(new() { notificationId = ids }, result =>
        {
            requestRunning = false;
            if (result.isAccountRead)
            {
                // Only the letters tell whether their gifts were collected.
                Reload(_ =>
                {
                    // `Reload` runs `UpdateNotifications` before this, so the letters are already
                    // merged. An id without a letter gives null and counts as collected; if
                    // loading failed, the letter is still ACTIVE and an error is reported.
                    var isLeft = ids.Exists(id => messages.GetValueOrDefault(id)?.state == Message.State.ACTIVE);
                    if (!isLeft)
                        result.Tell("INBOX_ERROR_TITLE");
                    callback?.Invoke(isLeft);
                });
                // The reload calls the callback later; going on here would call it twice.
                return;
            }
            if (result.Succeeded(out var answer))
                Collected(ids, answer);
            SaveLocal();
            callback?.Invoke(answer == null);
        });
    }

    void Collected(List<long> ids, BaseLootResponse answer)
    {
        TakePresents(answer);
        // Letters may have been removed while the request ran; their ids give null, which `OfType`
        // drops.
        foreach (var message in ids.Select(id => messages.GetValueOrDefault(id)).OfType<Message>())
            (message.isRead, message.state) = (true, Message.State.COLLECTED);
        CheckExpiredMessage();
        UserInfo.Get().ForceReceiveSource(ReceivableSourceEnum.GIFT);
    }

    static void TakePresents(BaseLootResponse answer)
    {
        if (answer.loots is not { } loots)
            return;
        // The sources are set first because `TakeLoots` is given this same answer.
        answer.baseSource = ReceivableSourceEnum.GIFT;
        foreach (var change in answer.changes ?? [])
            change.source = (int)ReceivableSourceEnum.GIFT;
        foreach (var loot in loots)
            loot.source = (int)ReceivableSourceEnum.GIFT;
        UserInfo.Get().TakeLoots(answer, new BaseTransactionData("Gift_Transaction", answer));
        if (loots.Count > 0)
            Screens.Current.ShowRewards(loots, ReceivableSourceEnum.GIFT);
        else
            // The rewards were given earlier, but the response was lost.
            User.instance.CatchUp();
    }

    /// Deletes everything except gifts that can still be collected.
    public void DeleteAllNotifications(OnMessagesUpdated? callback)
    {
        // The list is fixed now, so letters that arrive during the request are not forgotten with
        // the others.
        List<long> ids = [.. Disposable.Select(m => m.id)];
        if (ids.Count == 0)
            return;
        requestRunning = true;
        InboxNetworkHelper.DeleteNotificationMessages(new() { ids = ids }, result =>
        {
            requestRunning = false;
            if (result.Succeeded(out _))
                Forget(ids);
            else if (result.error is null or ServerError.NO_CONNECTION_ERROR)
            {
                // Only the server knows which letters are left.
                InboxNetworkHelper.ListNotificationIds(new(), left =>
                {
                    // With ids 5, 6 and 7 and a server that still lists 6, the letters 5 and 7 are
                    // forgotten and the callback gets true because 6 remains. If this request
                    // fails too, nothing is forgotten.
                    if (left.Succeeded(out NotificationsListResponse? answer))
                        Forget([.. ids.Except(answer.notifications ?? [])]);
                    callback?.Invoke(ids.Exists(messages.ContainsKey));
                });
                return;
            }
            callback?.Invoke(result.error != null);
        });
    }

    void Forget(List<long> ids)
    {
        foreach (var id in ids)
            messages.Remove(id);
        total -= ids.Count;
        CheckExpiredMessage();
        SaveLocal();
    }

    public void MarkMessageRead(Message message) => MarkRead([message]);

    /// Gifts count as read when they are collected.
    public void MarkAllAsRead() => MarkRead(messages.Values.Where(m => m.type != Message.Type.GIFT));

    void MarkRead(IEnumerable<Message> letters)
    {
        var unread = letters.Where(m => !m.isRead).ToList();
        // Without a change there is nothing to save and no reason to notify the listeners.
        if (unread.Count == 0)
            return;
        foreach (var message in unread)
            message.isRead = true;
        CheckExpiredMessage();
        SaveLocal();
    }
}
