/*
 * Lists, reads and deletes a player's letters and pays out the gifts in them. The handlers get the
 * letters through Open, which first adds what has become due and then drops what has expired. Open
 * returns the account's own list, not a copy, so changes to the list or its letters change the
 * stored inbox. Letters are matched by id, and the flag consumed keeps a gift from being paid
 * twice.
 */
using System.Globalization;
using System.Text.Json.Nodes;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// Reading and deleting letters, and collecting their gifts.
static class Inbox
{
    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.ListInbox, Access.Account, (call, _) => new() { notifications = Open(call).ConvertAll(m => (long)m.id) });
        routes.On(Calls.ReadInbox, Access.Account, (call, _) => new()
            {
                notifications = Open(call),
                status = Open(call)
                    .ConvertAll(m => new NotificationsDeliveredStatus
                    {
                        delivered = true,
                        consumed = m.consumed,
                        deliveryTime = m.scheduledTime,
                    }),
            });
        routes.On(Calls.DeleteLetters, Access.Account, (call, request) =>
        {
            // One uncollected gift among the ids refuses the whole request before any letter is
            // removed. Ids that match no letter are ignored.
            if (Open(call).Exists(m => request.ids.Contains(m.id) && m is { IsGift: true, consumed: false }))
                throw new Refusal("GIFT_NOT_COLLECTED");
            call.Account.server.inbox.RemoveAll(m => request.ids.Contains(m.id));
            return new();
        });
        routes.On(Calls.CollectGifts, Access.Account, (call, request) =>
        {
            foreach (var gift in Open(call).Where(m => request.notificationId.Contains(m.id) && m is { IsGift: true, consumed: false }))
            {
                // Set before the presents are given, so a later request for the same letter finds
                // no match.
                gift.consumed = true;
                // A payload without receivables gives nothing, and items the catalogue does not
                // know are skipped.
                foreach (var present in JsonNode.Parse(gift.payload)?["receivables"]?.AsArray() ?? [])
                    if (call.Catalogue.GetItemDataList().GetValueOrDefault(present!["instanceId"]!.GetValue<int>()) is { } item)
                        call.Changes.Give(item, present["quantity"]!.GetValue<long>(), (int)ReceivableSourceEnum.GIFT);
            }
            return call.Changes.Answer(ReceivableSourceEnum.GIFT);
        });
    }

    static List<InboxMessage> Open(Call call)
    {
        // A guild may have accepted the player's application meanwhile.
        Guilds.HearAnswer(call, Sessions.UserNumberOf(call.AccountId));
        Letters.BringPrizes(call);
        // Runs after the new letters were added. A letter that ends exactly now is already gone,
        // and so is an uncollected gift.
        call.Account.server.inbox.RemoveAll(m => EndOf(call, m) <= call.Now);
        return call.Account.server.inbox;
    }

    /// Gifts may have a date of their own. All other letters expire some time after they were sent.
    static DateTime EndOf(Call call, InboxMessage letter) =>
        letter.IsGift && Date(letter.expirationTime) is { } end ? end
        : Date(letter.scheduledTime) is { } sent ? sent.AddHours(call.Catalogue.hourAutoExpire)
        : DateTime.MaxValue;

    /// <summary>
    /// Text without an offset counts as UTC. Text that cannot be parsed gives null, and EndOf then
    /// falls back to the sending time or to no end at all.
    /// </summary>
    static DateTime? Date(string text) =>
        DateTime.TryParse(
            text,
            CultureInfo.InvariantCulture,
            DateTimeStyles.AdjustToUniversal | DateTimeStyles.AssumeUniversal,
            out var date
        )
            ? date
            : null;
}
