using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Promotions, which are only available for a limited time, and which of them the player has not seen. The methods return whether the
/// badges have changed.
public sealed partial class ShopPromoManager(ShopManager shopManager)
{
    /// The badge of a new promotion, and when it disappears.
    public sealed class ExpiringTimer
    {
        /// Either this or the section is set.
        public ShopData? data;
        public ShopSectionData? sectionData;

        /// As in <see cref="ShopItemSave"/>.
        public int id;
        public int subId;

        /// In server milliseconds; 0 once it was seen.
        public long endTime;
    }

    /// By the offer's `UnlockId`.
    readonly Dictionary<int, ShopData> unlockShopData = [];

    /// By the offer's `SchedulerId`.
    readonly Dictionary<int, ShopData> scheduledShopData = [];
    readonly Dictionary<int, ShopSectionData> scheduledSectionData = [];

    /// The account's unlock entries, by the number that they unlock.
    readonly Dictionary<int, List<UnlockExpireItems>> unlockItems = [];
    readonly List<ExpiringTimer> expiringTimers = [];

    static AccountShopManager Account => UserInfo.Get().AccountShopManager;
    static long Now => TimeSyncManager.GetCurrentServerTime();

    public void Reset()
    {
        unlockShopData.Clear();
        scheduledShopData.Clear();
        scheduledSectionData.Clear();
        unlockItems.Clear();
        expiringTimers.Clear();
        unlockSaves = [];
        scheduledSaves = [];
    }

    /// Adds the promotions of a section of the shop.
    public void Add(ShopSectionData section)
    {
        foreach (var offer in section.shopDatas)
            if (offer.IsScheduled && scheduledShopData.TryAdd(offer.SchedulerId, offer))
                Mark(offer);
            else if (offer.IsUnlock)
                unlockShopData.TryAdd(offer.UnlockId, offer);
        if (section.isScheduled && scheduledSectionData.TryAdd(section.internalId, section))
            Mark(section);
    }

    // Which promotions get a badge, and until when.

    bool Mark(ShopData offer) =>
        shopManager.GetShopScheduled(offer.SchedulerId) is { } window
        && Set(offer, null, offer.SchedulerId, window.schedulerEventId, CanBuy(offer) ? EndOf(window, offer.internalId) : 0);

    bool Mark(ShopSectionData section) =>
        shopManager.GetShopScheduled(section.internalId) is { } window
        && Set(null, section, section.internalId, window.schedulerEventId, EndOf(window, -section.internalId));

    bool Mark(UnlockExpireItems item) =>
        unlockShopData.TryGetValue(item.unlockId, out var offer)
        && Set(
            offer,
            null,
            item.unlockId,
            item.id,
            !item.used && CanBuy(offer) && !HasBeenSeen(false, offer.internalId, item.unlockId, item.id) ? item.endTimestamp : 0
        );

    bool CanBuy(ShopData offer) => !offer.IsIAP || shopManager.CanBuyIAP(offer, Account);

    long EndOf(ShopScheduler window, int shopDataId) =>
        !window.IsActiveAndRunning() || HasBeenSeen(true, shopDataId, window.sectionId, window.schedulerEventId) ? 0
        : window.endTimeTicks == 0 ? long.MaxValue
        : Now + window.MillisecondsBeforeEnd;

    ExpiringTimer? GetExpiringTimer(ShopPromoType type, int id, int subId) =>
        expiringTimers.Find(t => t.id == id && t.subId == subId && (t.data?.promoType ?? ShopPromoType.SCHEDULED) == type);

    /// Sets the end of a badge. Creates the badge if the end is in the future, and removes it otherwise.
    bool Set(ShopData? offer, ShopSectionData? section, int id, int subId, long endTime)
    {
        if (endTime <= Now)
            return End(offer?.promoType ?? ShopPromoType.SCHEDULED, id, subId);
        var timer = GetExpiringTimer(offer?.promoType ?? ShopPromoType.SCHEDULED, id, subId);
        if (timer == null)
            expiringTimers.Add(
                timer = new()
                {
                    data = offer,
                    sectionData = section,
                    id = id,
                    subId = subId,
                }
            );
        timer.endTime = endTime;
        return true;
    }

    bool End(ShopPromoType type, int id, int subId)
    {
        if (GetExpiringTimer(type, id, subId) is not { } timer)
            return false;
        timer.endTime = 0;
        return true;
    }

    /// Removes expired badges and counts the others.
    public void UpdateTimers(ShopCheckNotification notification, long currentTime)
    {
        expiringTimers.RemoveAll(t => t.endTime <= currentTime);
        notification.count += expiringTimers.Count;
        foreach (var timer in expiringTimers)
            notification.ComesAt(timer.endTime);
    }

    public bool HasNewBadge(ShopData offer) =>
        !offer.IsHidden
        && (offer.IsScheduled || offer.IsUnlock)
        && expiringTimers.Exists(t =>
            t.data?.promoType == offer.promoType
            && t.data.IsNotLocked()
            && t.endTime > Now
            && t.id == (offer.IsScheduled ? offer.SchedulerId : offer.UnlockId)
        );

    public bool HasNewBadge(ShopSectionData section) =>
        section.isScheduled
        && expiringTimers.Exists(t => t.sectionData?.IsNotLocked() == true && t.endTime > Now && t.id == section.internalId);
}
