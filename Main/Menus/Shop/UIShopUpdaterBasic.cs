/*
 * Fills the card of an offer that can be bought and keeps it current. Init writes the price, the
 * mark and the counts, then starts a UIShopItemTimerManager that counts down to the next purchase.
 * The notifications in changes lead back to CheckRefreshTime, which reads the waiting time again
 * and switches the price field between button-off and button-green. Subclasses can override the
 * expiry, the refresh and the filter for notifications.
 */
using Tarnwick.Client;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Shop;

public class UIShopUpdaterBasic : UiShopItemBase.Updater
{
    static readonly Notification.Type[] changes =
    [
        Notification.Type.SHOP_DONE,
        Notification.Type.TIME_CHANGED,
        Notification.Type.APPLICATION_RESUME,
    ];

    UIShopItemTimerManager? timer;

    public ShopPurchase Purchase { get; } = new();

    /// True for promotions that have ended.
    public virtual bool IsExpired() => false;

    public override void Init(UiShopItemBase item, IUIPurchaseHandler handler, ShopData offer)
    {
        base.Init(item, handler, offer);
        Purchase.Init(offer, this, handler);
        ShowPrice();
        ShowCounts();
        // Must follow ShowPrice, which sets through Mark whether the mark is active: the timer
        // gets it as its badge only in that case. ShowPrice runs again when the countdown ends.
        timer = new(item, offer, item.uiTimer, item.mark.Active ? item.mark : null, ShowPrice);
        CheckRefreshTime();
        item.Listen(OnNotification, changes);
    }

    void ShowPrice()
    {
        // Takes the first cost if there are several. A free config, an empty list or another kind
        // of config gives null, and the price text then falls through to IAP, advert or free.
        var cost = ShopData.costConfig is VirtualCurrencyConfig { isFree: false, costs: [var first, ..] } ? first : null;
        uiItem.currencyIcon.owner.Active = cost != null || ShopData.IsAdvert;
        if (cost != null)
            uiItem.currencyIcon.LoadIcon(cost.item.iconRef);
        else if (ShopData.IsAdvert)
            uiItem.currencyIcon.LoadIcon(new("menus/WatchAd"));
        uiItem.priceText.text =
            cost != null ? TextProvider.BigNumbers(cost.quantity)
            : ShopData.IsIAP ? ShopManager.instance.GetIAPData(ShopData)?.price ?? ""
            : TextProvider.GetText(ShopData.IsAdvert ? "WATCH_ADS" : "SHOP_FREE");
        uiItem.Mark(ShopData.IsFree() || ShopData.IsAdvert ? "BADGE_FREE" : null);
        // The timer is still null in the first call from Init, which gives button-green until
        // CheckRefreshTime decides.
        uiItem.priceFace.Name = timer?.IsRunning == true ? "button-off" : "button-green";
    }

    void ShowCounts()
    {
        // Offers with several rewards are counted as one bundle.
        uiItem.countText.text = ShopData.displayedCount switch
        {
            [] => "",
            [var count] => "x" + TextProvider.BigNumbers(count),
            _ => "x1",
        };
        uiItem.noteText.text = ShopData.displayedLoca is [{ key.Length: > 0 } note, ..] ? TextProvider.GetText(note) : "";
        uiItem.MakeRoom();
    }

    protected virtual void CheckRefreshTime()
    {
        timer?.CheckRefreshTime();
        uiItem.priceFace.Name = timer?.IsRunning == true ? "button-off" : "button-green";
    }

    /// <summary>
    /// A finished purchase matters only if it was for the very same ShopData object; the other
    /// notifications pass.
    /// </summary>
    protected virtual bool NeedRefresh(Notification notification) =>
        notification is not ShopDoneNotification done || ReferenceEquals(done.shopData, ShopData);

    void OnNotification(Notification notification)
    {
        if (NeedRefresh(notification))
            CheckRefreshTime();
    }

    /// Ignores presses while a popup is open, except in the promotion popup.
    public override void OnSelect()
    {
        if (!Navigation.IsPopupActive || Navigation.ActivePopup?.Data?.screenType == ScreenType.PROMO_POPUP)
            purchaseHandler.SelectPurchase(this);
    }
}
