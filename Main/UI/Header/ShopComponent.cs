using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// The menu decides which shop opens.
public sealed class ShopComponent : WayOutComponent
{
    public ShopComponent() => type = HeaderEnum.SHOP_BUTTON;

    public static void OnShop() => Navigation.CurrentMenu?.OnHeaderShopButton();
}
