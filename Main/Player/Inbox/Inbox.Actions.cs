/*
 * Lets the player take presents, delete letters and mark them as read. Taking and deleting follow
 * one path: collect the ids, set requestRunning, ask the server, and change messages only if the
 * answer brings no error and this inbox is still the current one. Changes are then counted for the
 * badges and saved to the local file. Marking as read needs no server.
 */
using Tarnwick.Main.Network;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Player;

/// What the player does with letters.
public sealed partial class Inbox
{
    /// <summary>
    /// An expiredAt of 0 means that the letter never runs out, so only its state counts then.
    /// </summary>
    static bool IsFinished(Message message) =>
        message.state != Message.State.ACTIVE || message.expiredAt != 0 && message.GetRemainingTime() <= 0;

    public void CollectRewards(GiftMessage message, OnMessagesUpdated? callback) => CollectRewards([message.id], callback);

    IEnumerable<Message> Parcels => messages.Values.Where(m => m.type == Message.Type.GIFT && !IsFinished(m));

    /// All letters but the parcels that still wait.
    IEnumerable<Message> Disposable => messages.Values.Where(m => (m.type == Message.Type.GIFT) == IsFinished(m));

    public bool HasParcel => Parcels.Any();

    /// <summary>
    /// A present that ran out unopened does not count here, though it would be deleted.
    /// </summary>
    public bool WouldDeleteUnread => Disposable.Any(m => m.type != Message.Type.GIFT && !m.isRead);

    /// Without a present to take nothing is asked, and nobody is called.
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
            // Once another account plays, the answer is dropped whole: nothing is saved and the
            // callback is not called.
            if (!IsCurrent)
                return;
            if (result.error == null)
                Collected(ids, result);
            SaveLocal();
            callback?.Invoke(result.error != null);
            requestRunning = false;
        });
    }

    void Collected(List<long> ids, NetworkResult result)
    {
        if (result.Succeeded(out BaseLootResponse? answer))
        {
            TakePresents(answer);
            // The letters are looked up by id again, because the dictionary may have changed
            // during the wait. Ids without a letter give null, which OfType leaves out.
            foreach (var message in ids.Select(id => messages.GetValueOrDefault(id)).OfType<Message>())
                (message.isRead, message.state) = (true, Message.State.COLLECTED);
        }
        CheckExpiredMessage();
        UserInfo.Get().ForceReceiveSource(ReceivableSourceEnum.GIFT);
    }

    static void TakePresents(BaseLootResponse answer)
    {
        // No list at all means nothing to do, while an empty list leads to CatchUp further down.
        if (answer.loots is not { } loots)
            return;
        // The source is set on the answer, its changes and its loots before TakeLoots receives
        // them.
        answer.baseSource = ReceivableSourceEnum.GIFT;
        foreach (var change in answer.changes ?? [])
            change.source = (int)ReceivableSourceEnum.GIFT;
        foreach (var loot in loots)
            loot.source = (int)ReceivableSourceEnum.GIFT;
        UserInfo.Get().TakeLoots(answer, new BaseTransactionData("Gift_Transaction", answer));
        if (loots.Count > 0)
            PopupManager.OpenPopup(new ResultRewardsData(SceneType.MENU, ScreenType.SHOP_RESULT_POPUP, loots, ReceivableSourceEnum.GIFT));
        else
            // They had been given before, and the answer got lost.
            User.instance!.CatchUp();
    }

    /// Throws away what has been taken or can be read no more, and all other letters. A present that can still be taken stays.
    public void DeleteAllNotifications(OnMessagesUpdated? callback)
    {
        // Fixed before the request, so letters that arrive during the wait are not removed with
        // the answer.
        List<long> ids = [.. Disposable.Select(m => m.id)];
        // With nothing to delete the callback is not called either.
        if (ids.Count == 0)
            return;
        requestRunning = true;
        InboxNetworkHelper.DeleteNotificationMessages(new() { ids = ids }, result =>
        {
            requestRunning = false;
            if (!IsCurrent)
                return;
            if (result.error == null)
            {
                foreach (var id in ids)
                    messages.Remove(id);
                // With a total of 12 and 5 ids, 7 remain until the server is asked again.
                total -= ids.Count;
                Count();
                SaveLocal();
            }
            callback?.Invoke(result.error != null);
        });
    }

    public void MarkMessageRead(Message message) => MarkRead([message]);

    /// Presents are read by taking them.
    public void MarkAllAsRead() => MarkRead(messages.Values.Where(m => m.type != Message.Type.GIFT));

    void MarkRead(IEnumerable<Message> letters)
    {
        // If everything was read already, neither the count nor the file is touched. The mark
        // lasts because UpdateNotifications carries isRead over when the letter is loaded again.
        var unread = letters.Where(m => !m.isRead).ToList();
        if (unread.Count == 0)
            return;
        foreach (var message in unread)
            message.isRead = true;
        Count();
        SaveLocal();
    }
}
