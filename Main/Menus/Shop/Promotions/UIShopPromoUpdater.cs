using Tarnwick.Client;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Shop;

/// An offer with a limited time. It may be new, and it may end while it is shown.
public sealed class UIShopPromoUpdater : UIShopUpdaterBasic
{
    ShopPromoType promoType = ShopPromoType.SIMPLE;
    ShopScheduler? scheduler;
    long expiringTime = -1;
    long remaining = -1;
    bool firstSaw;

    /// The id of the schedule or unlock, and of its current entry.
    public int ID { get; private set; } = -1;
    public int SubID { get; private set; } = -1;
    public long Remaining => remaining;

    public override void Init(UiShopItemBase item, IUIPurchaseHandler handler, ShopData offer)
    {
        base.Init(item, handler, offer);
        if (offer.maxPull == 1)
            item.AddNote(TextProvider.GetText("SHOP_ONLY_ONCE"));
    }

    /// For offers that were unlocked for a limited time.
    public void SecondInit(bool firstLook, UnlockExpireItems entry)
    {
        promoType = ShopPromoType.UNLOCK;
        ID = entry.unlockId;
        SubID = entry.id;
        Begin(firstLook, entry.endTimestamp);
    }

    /// For offers that the calendar opens.
    public void SecondInit(ShopScheduler window, bool firstLook)
    {
        promoType = ShopPromoType.SCHEDULED;
        scheduler = window;
        ID = ShopData.SchedulerId;
        SubID = window.schedulerEventId;
        Begin(firstLook, TimeSyncManager.GetCurrentServerTime() + window.MillisecondsBeforeEnd);
    }

    void Begin(bool firstLook, long end)
    {
        (firstSaw, expiringTime) = (firstLook, end);
        uiItem.Mark(firstLook ? "BADGE_NEW" : null);
        if (uiItem.uiTimer.container is { rect: { } place } clock)
        {
            // The time stands below the mark, which is wide in some languages.
            place.anchoredPosition = new(0, firstLook ? -82 : -26);
            uiItem.picture.rect!.anchoredPosition = new(0, firstLook ? -26 : 0);
            clock.Active = true;
        }
        uiItem.InvokeUpdateTimer();
    }

    public bool IsScheduledID(int id) => promoType == ShopPromoType.SCHEDULED && ID == id;

    public bool IsUnlockID(int id) => promoType == ShopPromoType.UNLOCK && ID == id;

    /// Called when the calendar has changed.
    public void RefreshScheduler()
    {
        if (ShopManager.instance.GetShopScheduled(ShopData.SchedulerId) is { } window && window.IsActiveAndRunning())
        {
            SecondInit(window, firstSaw);
            return;
        }
        (scheduler, expiringTime) = (null, 0);
        UpdateTimer();
    }

    public override void UpdateTimer()
    {
        remaining = scheduler?.MillisecondsBeforeEnd ?? expiringTime - TimeSyncManager.GetCurrentServerTime();
        uiItem.priceFace.Name = remaining > 0 ? "button-green" : "button-off";
        uiItem.uiTimer.UpdateTimer(
            remaining > 0 ? TimeSyncManager.GetTimeString(remaining, true) : TextProvider.GetText("SHOP_ITEM_EXPIRED")
        );
        if (remaining > 0)
            return;
        uiItem.Mark(null);
        uiItem.CancelUpdateTimer();
    }

    public override bool IsExpired() => expiringTime != -1 && remaining <= 0;

    public override void OnSelect()
    {
        if (IsExpired())
            PopupManager.NotifyUserLoca("SHOP_NOTIFICATION_EXPIRED");
        else
            base.OnSelect();
    }

    /// Promotions have an end, but no waiting time after a purchase.
    protected override void CheckRefreshTime() => uiItem.uiTimer.container?.Active = expiringTime != -1;

    protected override bool NeedRefresh(Notification notification) => base.NeedRefresh(notification) && remaining > 0;
}

public static class PromotionNews
{
    /// Whether a card shows the promotion that was bought.
    public static bool Correspond(this PromoPurchasedNotification bought, UIShopPromoUpdater item) =>
        item.ShopData.internalId == bought.shopId
        && item.SubID == bought.subId
        && (
            bought.type == ShopPromoType.SCHEDULED
                ? item.IsScheduledID(bought.id)
                : bought.type == ShopPromoType.UNLOCK && item.IsUnlockID(bought.id)
        );
}
