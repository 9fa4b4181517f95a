using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

/// Buys one offer, however it is paid. Whoever shows the offer asks first, and calls <see cref="OnPurchaseConfirmed"/> when the player agrees.
public sealed class ShopPurchase
{
    ShopData shopData = null!;
    int shopSectionId = -1;

    /// For offers outside of the shop's sections.
    public void Init(ShopData shopData, int shopSectionId) => (this.shopData, this.shopSectionId) = (shopData, shopSectionId);

    public void Init(ShopData shopData, UIShopUpdaterBasic? uiShopItem, IUIPurchaseHandler purchaseHandler) =>
        throw new NotImplementedException();

    /// Called before a screen opens that shows what was drawn.
    public Action? MenuCallback { private get; set; }

    public int GetSectionId() => shopSectionId;

    public void OnPurchaseConfirmed() => throw new NotImplementedException();
}
