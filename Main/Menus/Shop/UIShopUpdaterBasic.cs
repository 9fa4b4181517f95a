namespace Tarnwick.Main.Menus.Shop;

/// An offer that can be bought.
public class UIShopUpdaterBasic : UiShopItemBase.Updater
{
    /// Promotions end.
    public virtual bool IsExpired() => false;
}
