/*
 * Builds the statistics event of a purchase. The kind of price decides which ids are written to
 * gameEvent and what counts as spent; the rewards come from the response, and SetupProducts runs
 * once both lists are set. For purchases with money, the derived class passes the reservation's id
 * as transaction id and then reports the payment to TrackingManager.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// A purchase: the price and the rewards.
public class ShopTransactionData : TrackingTransactionData
{
    public ShopTransactionData(ShopData? shopData, BaseLootResponse? shopResponse, string transactionId, ShopData.CurrencyMode currencyMode)
        : base("Shop_Transaction", currencyMode.ToString())
    {
        // Without an offer no case matches, and the event gets only the rewards.
        switch (shopData?.costConfig)
        {
            case VirtualCurrencyConfig price:
                (gameEvent["transactionType"], gameEvent["transactionID"]) = (VIRTUAL, transactionId);
                // A free offer still gets its type and id, but no spent products.
                if (!price.isFree)
                    productsSpent = TrackedProduct.Items(price.costs);
                break;
            case RealCurrencyConfig price:
                (gameEvent["transactionID"], gameEvent["transactionType"]) = (transactionId, "PURCHASE");
                (gameEvent["productID"], gameEvent["transactionServer"]) = (price.IAPId, "GOOGLE");
                // The amount comes from the store's product, not from the offer's configuration,
                // so nothing is listed as spent while that product is unknown.
                if (ShopManager.instance.GetIAPData(shopData) is { } product)
                    productsSpent = [TrackedProduct.Money(product.priceCode, product.priceValue)];
                break;
            case ShopAdsConfig price:
                (gameEvent["productID"], gameEvent["transactionType"]) = (price.PlacementId, "ADS");
                break;
        }
        if (shopResponse != null)
            productsReceived = TrackedProduct.Received(shopResponse.loots, ReceivableSourceEnum.SHOP);
        SetupProducts();
    }
}

/// A purchase for money.
public sealed class ShopIAPTransactionData : ShopTransactionData
{
    /// <param name="pointBalance">The number of paid gems received.</param>
    public ShopIAPTransactionData(Reservation reservation, BaseLootResponse loot, ShopData currentShopData, int pointBalance)
        : base(currentShopData, loot, reservation.reservationId, ShopData.CurrencyMode.REAL)
    {
        // The base constructor has already filled the event; without the store's product only the
        // calls below are left out, as they need its price and currency.
        if (ShopManager.instance.GetIAPData(currentShopData) is not { } product)
            return;
        TrackingManager.TrackRealPurchase(product.priceCode, pointBalance, product.id, product.priceValue);
        if (User.instance.IsAccountLoaded())
            TrackingManager.TrackFirstRealPurchase();
    }
}
