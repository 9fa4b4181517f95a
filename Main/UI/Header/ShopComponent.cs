using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// The menu decides which shop opens.
public sealed class ShopComponent : WayOutComponent
{
    public ShopComponent() => type = HeaderEnum.SHOP_BUTTON;

    /// Above a popup that can be closed it works: the menu closes the popup first.
    protected override bool IsResting => IsLed || Navigation.ActivePopup is { isUnderHeader: true } popup && !popup.CanClickToClose();

    public static void OnShop() => Navigation.CurrentMenu?.OnHeaderShopButton();
}
