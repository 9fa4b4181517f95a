/*
 * Sells shop offers and keeps the records that limit how often they can be bought. A purchase runs
 * through Find, which checks that the offer is open to the player, then the payment, then Deliver,
 * which counts it and gives the content. Find and Deliver are public, so that code with another
 * way of payment can use them around its own. Unlock adds entries with an end time to the player's
 * list; Find demands such an entry for unlock offers, and Deliver uses it up.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// Sells offers, however they are paid.
static class Market
{
    /// Unlock entries share a list with offers, so their ids must differ.
    const int firstEntry = 1_000_000;

    [Rules]
    static void AddTo(Routes routes) => routes.On(Calls.BuyOffer, Access.Account, (call, request) =>
        {
            var offer = Find(call, request.shopId, request.listId, ShopData.CurrencyMode.VIRTUAL);
            // Free offers skip the payment and go straight to Deliver.
            if (offer.costConfig is VirtualCurrencyConfig { isFree: false } price)
                call.Changes.Pay(price.costs);
            return Deliver(call, offer);
        });

    /// The offer; refuses those that this player cannot buy now.
    public static ShopData Find(Call call, int shopId, int sectionId, ShopData.CurrencyMode mode)
    {
        var catalogue = call.Catalogue;
        if (
            catalogue.GetShopDataList().GetValueOrDefault(shopId) is not { IsHidden: false } offer
            || offer.GetCurrencyMode() != mode
            || !IsOnSale(catalogue, offer, sectionId)
        )
            throw new Refusal("ERROR_SHOP_CLOSED");
        // Scheduled offers need an open window, and unlock offers an entry that is neither used
        // nor expired.
        if (offer.IsScheduled && WindowOf(call, offer) == null || offer.IsUnlock && EntryOf(call, offer) == null)
            throw new Refusal("SHOP_NOTIFICATION_EXPIRED");
        // Without a record the player never bought the offer, so neither the limit nor the waiting
        // time applies.
        if (call.Player.shopManager.GetShopRecord(shopId) is not { } record)
            return offer;
        if (record.IsBoughtOut(offer, call.Now.Ticks))
            throw new Refusal("ERROR_SHOP_MAX_PULL");
        // The wait is over as soon as its end equals the server's time.
        if (offer.activeRefreshTime > 0 && record.RefreshEnd(offer) > call.ServerTime)
            throw new Refusal("ERROR_SHOP_NOT_REFRESHED");
        return offer;
    }

    /// Offers outside all sections can always be bought, others only while their section is open.
    static bool IsOnSale(GameDataManager catalogue, ShopData offer, int sectionId)
    {
        if (!offer.IsNotLocked())
            return false;
        // The tabs with at least one section that lists the offer, whether that section is open or
        // not.
        var tabs = catalogue.shopMenuList.SelectMany(m => m.tabs).Where(t => t.sections.Exists(s => s.Contains(offer))).ToList();
        // An id of 0 or more asks for that very section, so an offer outside all sections is
        // refused there. A negative id accepts any open section, or none if no tab has the offer.
        return sectionId >= 0
            ? tabs.Exists(t => t.IsShopDataAvailable(offer, sectionId) != null)
            : tabs.Count == 0 || tabs.Exists(t => t.IsShopDataAvailable(offer) != null);
    }

    static TimetableEntry? WindowOf(Call call, ShopData offer) => call.Open(ScheduleKind.ShopRefresh, offer.SchedulerId);

    /// <summary>
    /// An entry whose end equals the server's time no longer counts.
    /// </summary>
    static UnlockExpireItems? EntryOf(Call call, ShopData offer) =>
        call.Player.shopManager.shopUnlockRecordList.Find(e => e.unlockId == offer.UnlockId && !e.used && e.endTimestamp > call.ServerTime);

    /// Gives the content of an offer and counts the purchase.
    public static ShopResponse Deliver(Call call, ShopData offer)
    {
        // Must come first: the choice of first loots below relies on a count that includes this
        // purchase.
        var record = Count(call, offer);
        // A used entry cannot serve again, so the next purchase needs a new one. If the entry ran
        // out after Find, the content is given all the same.
        if (offer.IsUnlock && EntryOf(call, offer) is { } entry)
        {
            entry.used = true;
            call.Changes.Unlocked.Add(entry);
        }
        Tell(call, offer);
        // The first purchase raises the count from 0 to 1 and brings the first loots too; from the
        // second on they are left out. Each drop is rolled on its own.
        foreach (var loot in offer.loots.Where(l => !l.isFirstLoot || record.count == 1))
            for (var i = 0; i < loot.numDrops; i++)
                foreach (var (item, amount) in LootDice.Roll(loot))
                    call.Changes.Give(item, amount, (int)ReceivableSourceEnum.SHOP, isApart: true);
        return call.Changes.In(new ShopResponse { shopRecord = record });
    }

    /// Reports a purchase to the missions.
    static void Tell(Call call, ShopData offer)
    {
        // A section can be in several tabs, and Distinct keeps it from being reported twice. An
        // offer in two different sections counts for both.
        var sections = call.Catalogue.shopMenuList.SelectMany(m => m.tabs).SelectMany(t => t.sections).Distinct();
        foreach (var section in sections.Where(s => s.Contains(offer)))
            call.Changes.Did(MissionObjectiveType.BUY_ITEM_FROM_SECTION, section.internalId);
        if (offer.scope != ShopData.Scope.GACHA)
            return;
        call.Changes.Did(MissionObjectiveType.COLLECT_GACHA, offer.internalId);
        // Counts drops, not purchases: an offer with loots of 9 and 1 drops reports 10 summons.
        call.Changes.Did(MissionObjectiveType.SUMMON_UNIT, times: offer.loots.Sum(l => l.numDrops));
    }

    static AccountShopRecord Count(Call call, ShopData offer)
    {
        var shop = call.Player.shopManager;
        var record = shop.GetShopRecord(offer.internalId);
        // The record must be of the kind that fits the offer. If an offer bought 4 times becomes
        // scheduled, a scheduled record replaces the old one and goes on from 4.
        if (record == null || offer.IsScheduled != record is AccountShopScheduledRecord)
            shop.Update(offer.internalId, record = Begin(offer, record));
        record.count++;
        record.lastBuyTimestamp = call.ServerTime;
        if (record is AccountShopScheduledRecord scheduled)
        {
            // Asked before endTimeTick is overwritten, so it judges the window of the last
            // purchase. When that one is over, the count for the window starts again, while the
            // total goes on.
            if (!scheduled.IsRunningAt(call.Now.Ticks))
                scheduled.countDuringScheduler = 0;
            scheduled.countDuringScheduler++;
            // A purchase that was paid in time may arrive after the window's end.
            scheduled.endTimeTick = WindowOf(call, offer)?.End.Ticks ?? call.Now.Ticks;
        }
        return record;
    }

    /// <summary>
    /// Takes over only the total. For scheduled offers, Count replaces the end time right after.
    /// </summary>
    static AccountShopRecord Begin(ShopData offer, AccountShopRecord? before) =>
        offer.IsScheduled
            ? new AccountShopScheduledRecord
            {
                type = 3,
                count = before?.count ?? 0,
                endTimeTick = 1,
            }
            : new AccountShopRecord { count = before?.count ?? 0 };

    /// Opens the offers that a first victory unlocks for a while.
    public static void Unlock(Call call, BattleData battle)
    {
        // Several offers can wait for the same battle, and each gets an entry of its own.
        foreach (var offer in call.Catalogue.GetShopDataList().Values)
            if (offer.shopDataSpecialParameters is ShopDataUnlockParameters unlock && unlock.battle == battle)
                Unlock(call, unlock.unlockId, TimeSpan.FromHours(unlock.hours));
    }

    public static void Unlock(Call call, int unlockId, TimeSpan duration)
    {
        var entries = call.Player.shopManager.shopUnlockRecordList;
        // The id is one above the highest in the list, but at least firstEntry. An empty list
        // gives 1000000; one with 1000000 and 1000004 gives 1000005.
        var entry = new UnlockExpireItems
        {
            id = entries.Select(e => e.id + 1).Append(firstEntry).Max(),
            unlockId = unlockId,
            endTimestamp = call.ServerTime + (long)duration.TotalMilliseconds,
        };
        entries.Add(entry);
        // The same entry goes into the answer, so the game learns of it at once.
        call.Changes.Unlocked.Add(entry);
    }
}
