using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// When offers are available again, how many are waiting, and whether an offer can be bought now.
public sealed partial class ShopManager
{
    /// By offer, in server milliseconds.
    readonly Dictionary<int, long> computedActiveTimes = [];

    /// By offer, in server milliseconds.
    readonly Dictionary<int, long> computedAdsActiveTimes = [];

    readonly ServerAlarm nextCheck;

    public bool IsShopActiveTimeComputed { get; private set; }

    /// When the offer is available again, in server milliseconds; 0 for now.
    public long GetActiveRefreshTime(ShopData shopData) => computedActiveTimes.GetValueOrDefault(shopData.internalId);

    /// When the next advert for the offer is available; 0 if one is available now.
    public long GetActiveAdsRefreshTime(ShopData shopData) => computedAdsActiveTimes.GetValueOrDefault(shopData.internalId);

    void ComputeShopActiveTimes()
    {
        foreach (var section in GetShopSections())
        {
            promoManager.Add(section);
            foreach (var offer in section.shopDatas)
                ComputeShopActiveTime(offer, Account);
        }
        IsShopActiveTimeComputed = true;
    }

    void ComputeShopActiveTime(ShopData offer, AccountShopManager account)
    {
        var record = account.GetShopRecord(offer.internalId);
        if (offer.activeRefreshTime > 0)
            computedActiveTimes[offer.internalId] = record?.RefreshEnd(offer) ?? 0;
        if (offer.costConfig is not ShopAdsConfig { PlacementId: not "" } ads)
            return;
        var end = record?.AdvertsEnd(ads) ?? 0;
        computedAdsActiveTimes[offer.internalId] = end > TimeSyncManager.GetCurrentServerTime() ? end : 0;
    }

    /// Counts and announces the available offers, and repeats this when the next one becomes available.
    public void CheckShops()
    {
        nextCheck.Cancel();
        if (!User.instance.IsAccountLoaded())
            return;
        var now = TimeSyncManager.GetCurrentServerTime();
        var check = new ShopCheckNotification();
        foreach (var time in computedActiveTimes.Values)
            if (now >= time)
                check.count++;
            else
                check.ComesAt(time);
        promoManager.UpdateTimers(check, now);
        NotificationManager.Post(check);
        if (check.nextAvailableFreeShopTime > 0)
            nextCheck.SetIn(check.nextAvailableFreeShopTime - now, CheckShops);
    }

    public ShopCheckResult CanDoShop(ShopData shopData)
    {
        var result = new ShopCheckResult();
        if (Account.GetShopRecord(shopData.internalId) is { } record)
        {
            result.atMaxPull = record.IsBoughtOut(shopData, TimeSyncManager.GetCurrentServerTimeAsUTCDateTimeTicks());
            if (shopData.activeRefreshTime > 0)
                result.activeRefreshTime = record.RefreshEnd(shopData) - TimeSyncManager.GetCurrentServerTime();
        }
        if (shopData.costConfig is VirtualCurrencyConfig { isFree: false } price)
            result.lackingResource = Cost.GetLacking(price.costs, 1).item;
        return result;
    }
}
