/*
 * Turns news about promotions into badge changes: unlock entries of the account, the store's
 * answer, completed purchases and new calendar times. These paths lead to Mark, which works out
 * when a badge ends, or to End, which sets that time to 0. Only offers and sections that Add has
 * registered get a badge here, so entries that arrive earlier are just kept in unlockItems.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Changes of promotions by the account, the calendar, the store and purchases.
public sealed partial class ShopPromoManager
{
    public IReadOnlyList<UnlockExpireItems>? GetUnlocked(int id) => unlockItems.GetValueOrDefault(id);

    /// <summary>
    /// Entries missing from the list stay as they are, and null changes nothing. No purchase is
    /// announced on this path.
    /// </summary>
    public bool UpdateUnlock(List<UnlockExpireItems>? items)
    {
        var changed = false;
        foreach (var item in items ?? [])
            changed |= UpdateUnlockItem(item, false);
        return changed;
    }

    bool UpdateUnlockItem(UnlockExpireItems item, bool notify)
    {
        if (!unlockItems.TryGetValue(item.unlockId, out var entries))
            unlockItems[item.unlockId] = entries = [];
        var known = entries.Find(e => e.id == item.id);
        if (known == null)
            entries.Add(item);
        else if (known.used == item.used && known.endTimestamp == item.endTimestamp)
            return false;
        // Must come before CopyFrom, which overwrites the old used flag. An entry that is new and
        // already used also counts as bought.
        var isBought = item.used && known?.used != true;
        known?.CopyFrom(item);
        var changed = Mark(item);
        if (isBought && notify && unlockShopData.TryGetValue(item.unlockId, out var offer))
            NotificationManager.Post(new PromoPurchasedNotification(ShopPromoType.UNLOCK, offer.internalId, item.unlockId, item.id), true);
        return changed;
    }

    /// Offers for money are only available once the store has answered.
    public bool OnIAPLoaded()
    {
        var changed = false;
        foreach (var offer in scheduledShopData.Values)
            changed |= Mark(offer);
        // Used entries are skipped because their end time would be 0 anyway.
        foreach (var item in unlockItems.Values.SelectMany(e => e))
            if (!item.used)
                changed |= Mark(item);
        return changed;
    }

    /// To be called when a purchase in the store is completed.
    public bool OnPurchased(ShopData? offer, IapChanges changes)
    {
        var changed = false;
        foreach (var item in changes.unlockItemExpireList ?? [])
            changed |= UpdateUnlockItem(item, true);
        if (offer == null)
            return changed;
        if (offer.IsScheduled)
        {
            changed |= scheduledShopData.ContainsKey(offer.SchedulerId) && Mark(offer);
            if (shopManager.GetShopScheduled(offer.SchedulerId) is { } window)
                NotificationManager.Post(
                    new PromoPurchasedNotification(ShopPromoType.SCHEDULED, offer.internalId, offer.SchedulerId, window.schedulerEventId),
                    true
                );
            return changed;
        }
        // With maxPull 3, a count of 2 returns here and a count of 3 goes on to the notification.
        if (changed || offer.maxPull <= 0 || Account.GetShopRecord(offer.internalId)?.count < offer.maxPull)
            return changed;
        NotificationManager.Post(new ShopDoneNotification(offer, changes.shopRecord), true);
        return true;
    }

    /// To be called when an offer or a section has another time. <paramref name="entryBefore"/> is its last calendar entry.
    public bool UpdateScheduled(ShopScheduler window, int entryBefore)
    {
        // Badges are found by calendar entry, so when entry 7 becomes 8, Mark would only reach the
        // badge of 8 and that of 7 has to be ended here.
        var changed = entryBefore != window.schedulerEventId && End(ShopPromoType.SCHEDULED, window.sectionId, entryBefore);
        // Mark stands before changed so that it runs even if the old badge has just ended.
        if (scheduledShopData.TryGetValue(window.sectionId, out var offer))
            return Mark(offer) || changed;
        return scheduledSectionData.TryGetValue(window.sectionId, out var section) && Mark(section) || changed;
    }
}
