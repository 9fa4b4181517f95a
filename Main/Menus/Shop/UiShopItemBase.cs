using Tarnwick.Engine;

namespace Tarnwick.Main.Menus.Shop;

/// One offer on the screen. How it behaves says its updater.
public class UiShopItemBase : Component
{
    public class Updater;
}
