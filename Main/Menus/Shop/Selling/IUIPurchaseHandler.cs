using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

/// Whoever shows offers: knows where they stand, and asks before one is bought.
public interface IUIPurchaseHandler
{
    int GetSectionId(ShopData shopData);
    void SelectPurchase(UIShopUpdaterBasic item);
}
