using Tarnwick.Engine;
using Tarnwick.Main.Network;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

/// Asks before an offer is bought. The way to the odds closes the question; <paramref name="reopenConfirmation"/> brings it back.
public sealed class ShopPurchaseData(ShopData shopData, Action? reopenConfirmation, Action? menuCallback)
    : ShopLayerData(shopData, SceneType.MENU, ScreenType.SHOP_CONFIRMATION_POPUP)
{
    public readonly Action? onDetailMenu = reopenConfirmation;
    public readonly Action? menuCallback = menuCallback;
}

/// Whatever asks for a price: the button with it, and how long one has to wait.
public abstract class PurchasePopupBase : BasePopup
{
    public readonly UIShopCost cost;
    protected readonly UiTimer uiTimer;
    protected bool expired;
    Action? onConfirm;
    bool interactable = true;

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

    public override bool CanClickToClose() => interactable && base.CanClickToClose();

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
        if (!isClosing)
            Track(UiActionType.CLOSE);
        base.Close();
    }

    void Track(UiActionType action) =>
        TrackingManager.TrackPopup(data!.screenType, action, SceneFieldManager.instance!.GetStringNavigation(true));
}
