using Tarnwick.Main.Core;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Shop;

/// A promotion: it may be new, and it may end while one looks at it.
public sealed class UIShopPromoUpdater : UIShopUpdaterBasic
{
    ShopPromoType promoType = ShopPromoType.SIMPLE;
    ShopScheduler? scheduler;
    long expiringTime = -1;
    long remaining = -1;
    bool firstSaw;

    /// Under which the promotion is scheduled or unlocked, and which window or entry this is.
    public int ID { get; private set; } = -1;
    public int SubID { get; private set; } = -1;
    public long Remaining => remaining;

    public override void Init(UiShopItemBase item, IUIPurchaseHandler handler, ShopData offer)
    {
        base.Init(item, handler, offer);
        if (offer.maxPull == 1 && item.noteText.text.Length == 0)
            item.noteText.text = TextProvider.GetText("SHOP_ONLY_ONCE");
    }

    /// Something that was opened for a while.
    public void SecondInit(bool firstLook, UnlockExpireItems entry)
    {
        promoType = ShopPromoType.UNLOCK;
        ID = entry.unlockId;
        SubID = entry.id;
        Begin(firstLook, entry.endTimestamp);
    }

    /// Something that the calendar opens.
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
        if (uiItem.uiTimer.Container is { rect: { } place } clock)
        {
            // Below the mark, where both have no room side by side.
            var isBelow = firstLook && uiItem.owner.rect!.Size.X < 300;
            place.anchoredPosition = new(-16, isBelow ? -82 : -26);
            uiItem.picture.rect!.anchoredPosition = new(0, isBelow ? -26 : 0);
            clock.SetActive(true);
        }
        uiItem.InvokeUpdateTimer();
    }

    public bool IsScheduledID(int id) => promoType == ShopPromoType.SCHEDULED && ID == id;

    public bool IsUnlockID(int id) => promoType == ShopPromoType.UNLOCK && ID == id;

    /// The calendar has moved the window.
    public void RefreshScheduler()
    {
        uiItem.CancelUpdateTimer();
        if (ShopManager.instance?.GetShopScheduled(ShopData.SchedulerId) is { } window && window.IsActiveAndRunning())
        {
            scheduler = window;
            Begin(firstSaw, TimeSyncManager.GetCurrentServerTime() + window.MillisecondsBeforeEnd);
            return;
        }
        (scheduler, remaining) = (null, -1);
        uiItem.uiTimer.UpdateTimer(TextProvider.GetText("SHOP_ITEM_EXPIRED"));
    }

    public override void UpdateTimer()
    {
        remaining = scheduler?.MillisecondsBeforeEnd ?? expiringTime - TimeSyncManager.GetCurrentServerTime();
        uiItem.uiTimer.UpdateTimer(
            remaining > 0 ? TimeSyncManager.GetTimeString(remaining, true) : TextProvider.GetText("SHOP_ITEM_EXPIRED")
        );
        if (remaining <= 0)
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

    /// Promotions end, they do not rest.
    protected override void CheckRefreshTime() => uiItem.uiTimer.Container?.SetActive(expiringTime != -1);

    protected override bool NeedRefresh(Notification notification) => base.NeedRefresh(notification) && remaining > 0;
}
