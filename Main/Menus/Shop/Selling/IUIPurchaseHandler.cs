using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

/// A display of offers: knows the section of each, and asks before one is bought.
public interface IUIPurchaseHandler
{
    int GetSectionId(ShopData shopData);
    void SelectPurchase(UIShopUpdaterBasic item);
}
