/*
 * Counts the offers and sections of one shop menu that deserve attention. ResetTracked collects
 * the sections of the open tabs and counts at once; shop notifications then only repeat the count
 * over that collected list. The static checks hold the conditions for a single offer or section
 * and can be used without a badge.
 */
using Tarnwick.Client;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Counts free and new offers of a shop.
public sealed class ShopBadge : Badge
{
    static readonly Notification.Type[] news = [Notification.Type.SHOP_CHECK, Notification.Type.SHOP_UPDATE, Notification.Type.SHOP_REMOVE];

    public int menuShopId;
    List<ShopSectionData> tracked = [];

    protected override void OnEnable()
    {
        ResetTracked();
        this.ListenWhileEnabled(Count, news);
    }

    void Count(Notification notification) => ComputeValue();

    /// <summary>
    /// Setting the field alone would leave the old menu's sections tracked until the badge is
    /// enabled again.
    /// </summary>
    public void ChangeMenuID(int menuShopId)
    {
        this.menuShopId = menuShopId;
        ResetTracked();
    }

    /// Ignores closed tabs.
    void ResetTracked()
    {
        // Tab states are read only here, whereas section availability is checked at each count. A
        // menu that is not found gives an empty list and thus a hidden badge.
        tracked =
        [
            .. ShopManager
                .instance.GetMenuShop(menuShopId)
                ?.tabs.Where(t => t.GetState() == TabShopData.State.BASIC)
                .SelectMany(t => t.sections)
                ?? [],
        ];
        ComputeValue();
    }

    /// <summary>
    /// A section with two waiting offers and a new mark of its own adds 3.
    /// </summary>
    void ComputeValue() =>
        UpdateText(
            tracked.Where(s => s.IsAvailable() && s.prefab != null).Sum(s => s.shopDatas.Count(Waits) + (IsNewAvailable(s) ? 1 : 0))
        );

    /// <summary>
    /// Free offers and those paid with an advert count when they can be taken now, by server time;
    /// others count only while they are marked as new.
    /// </summary>
    static bool Waits(ShopData offer) =>
        offer.IsNotLocked()
        && !offer.IsHidden
        && (
            offer.IsFree() || offer.GetCurrencyMode() == ShopData.CurrencyMode.ADS
                ? IsFreeAvailable(offer, TimeSyncManager.GetCurrentServerTime())
                : IsNewAvailable(offer)
        );

    static ShopManager Shop => ShopManager.instance;

    /// Whether an offer that is free or costs an advert is available at that time.
    public static bool IsFreeAvailable(ShopData offer, long currentTime) =>
        (!offer.IsScheduled || Shop.IsActive(offer.SchedulerId))
        && !Shop.CanDoShop(offer).atMaxPull
        && currentTime
            >= (
                offer.GetCurrencyMode() == ShopData.CurrencyMode.ADS
                    ? Shop.GetActiveAdsRefreshTime(offer)
                    : Shop.GetActiveRefreshTime(offer)
            );

    public static bool IsNewAvailable(ShopData offer) => ShopManager.instance.HasNewBadge(offer);

    public static bool IsNewAvailable(ShopSectionData section) => ShopManager.instance.HasNewBadge(section);
}
