using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Where this leads is the menu's choice.
public sealed class ShopComponent : HeaderComponent
{
    public ShopComponent() => type = HeaderEnum.SHOP_BUTTON;

    public static void OnShop() => MenuManager.instance?.CurrentMenu?.OnHeaderShopButton();
}
