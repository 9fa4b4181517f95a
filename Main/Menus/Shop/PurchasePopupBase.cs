/*
 * Connects the price button of a sales popup with the purchase behind it. Init fills the button
 * from the offer and hands cost.Refresh to the timer manager, so that availability can be checked
 * again. A press runs OnClick, which calls the callback from SetValidationCallback; closing the
 * popup is left to that callback.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

/// Opens the confirmation of a purchase.
public sealed class ShopPurchaseData(ShopData shopData) : ShopLayerData(shopData, SceneType.MENU, ScreenType.SHOP_CONFIRMATION_POPUP);

/// Base of popups that sell one offer: the button with the price, and the time until it can be bought again.
public abstract class PurchasePopupBase : BasePopup
{
    public readonly UIShopCost cost;
    protected readonly UiTimer uiTimer;
    /// <summary>
    /// While true, a press only tells that the offer has expired, and the callback is not reached.
    /// </summary>
    protected bool expired;
    Action? onConfirm;

    protected PurchasePopupBase(RectTransform button, UiTimer uiTimer)
    {
        UIShopCost.Create(button, OnClick, out cost, 54).Called(ScreenPart.ConfirmButton);
        this.uiTimer = uiTimer;
    }

    protected abstract ShopData shopData { get; }

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        cost.Init(shopData);
        new UIShopItemTimerManager(this, shopData, uiTimer, null, cost.Refresh).CheckRefreshTime();
        if (shopData.IsIAP)
            TrackingManager.TrackProductViewed(shopData);
    }

    public bool IsAbout(ShopData offer) => shopData.internalId == offer.internalId;

    public void SetValidationCallback(Action action) => onConfirm = action;

    public void OnClick()
    {
        if (expired)
        {
            Notify("SHOP_ITEM_EXPIRED");
            return;
        }
        Track(UiActionType.OK);
        onConfirm?.Invoke();
    }

    public override void Close()
    {
        // Asked before base.Close, so a call made while the popup is already closing is not
        // tracked.
        if (!isClosing)
            Track(UiActionType.CLOSE);
        base.Close();
    }

    void Track(UiActionType action) => TrackingManager.TrackPopup(data!.screenType, action, Navigation.GetStringNavigation(true));
}
