using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Shop;

/// A product of the store with its price there.
public sealed record IAPData(string id, string price, string priceCode, double priceValue);

/// What is sold for money.
public sealed partial class ShopManager
{
    /// Asks the store for its products. Nothing happens while it is being asked.
    public void LoadIAPData() => throw new NotImplementedException();

    /// The store has answered, if only that it sells nothing.
    public bool IsIAPDataLoaded => throw new NotImplementedException();

    public IAPData? GetIAPData(ShopData shopData) => throw new NotImplementedException();

    public bool IsIAPActive(ShopData shopData) => throw new NotImplementedException();

    /// Whether an offer for money is there and not bought out.
    public bool CanBuyIAP(ShopData shopData, AccountShopManager account) => throw new NotImplementedException();
}
