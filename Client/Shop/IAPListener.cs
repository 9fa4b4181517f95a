using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Connects the store and the shop. A receipt is kept until the server has accepted it; only then the purchase is confirmed to the store.
public sealed class IAPListener(ShopManager shopManager)
{
    StoreService? store;

    /// The player has started a purchase and waits for the result.
    bool shopFlow;

    public List<PurchaseReceipt> WaitingReceipts { get; } = [];

    /// Loads the products that are sold for money.
    public void Init()
    {
        if (AddShopDatas() is { Count: > 0 } products)
            (store = new(this, shopManager)).Open(products);
        else
            shopManager.OnIAPDataLoaded(null);
    }

    static HashSet<string> AddShopDatas()
    {
        HashSet<string> products = [],
            storeIds = [];
        foreach (var offer in GameDataManager.Current?.GetShopDataList().Values ?? [])
            if (offer.costConfig is not RealCurrencyConfig { IAPId: not "", androidItemId: not "" } price || products.Contains(price.IAPId))
                continue;
            else if (storeIds.Add(price.androidItemId))
                products.Add(price.IAPId);
            else
                Log.Error("Iap ios id already used by another product. This is not supported: " + price.androidItemId);
        return products;
    }

    public void InitiatePurchase(string productId)
    {
        shopFlow = true;
        if (store != null)
            store.Buy(productId);
        else
            OnPurchaseFailed(PurchaseFailureReason.PurchasingUnavailable);
    }

    /// What the player has left for such offers, as a price is written. Empty until the store has answered.
    public string Purse => store?.Purse ?? "";

    public void CountPurse(Action counted) => store?.CountPurse(counted);

    /// Closes the connection to the store.
    public void Leave() => store?.Close();

    public bool HasWaitingReceipts() => WaitingReceipts.Count > 0;

    /// The server has accepted the receipt.
    public void OnPurchaseComplete(PurchaseReceipt receipt)
    {
        WaitingReceipts.Remove(receipt);
        store?.Confirm(receipt);
        shopFlow = false;
    }

    /// Handles a receipt that the server has rejected. Returns false if there is nothing to tell the player.
    public bool ManageValidateError(PurchaseReceipt receipt, string error)
    {
        shopFlow = false;
        switch (error)
        {
            case ServerError.NO_CONNECTION_ERROR:
                return true;
            case ServerError.IAP_CONSUMED_ERROR:
                OnPurchaseComplete(receipt);
                return false;
            default:
                // The store sends it again at the next start.
                WaitingReceipts.Remove(receipt);
                return true;
        }
    }

    // Callbacks of the store.

    public void OnInitialized(IReadOnlyCollection<IAPData> products) => shopManager.OnIAPDataLoaded(products);

    public void OnInitializeFailed() => shopManager.OnIAPDataLoaded(null);

    public void OnPurchaseFailed(PurchaseFailureReason reason)
    {
        shopFlow = false;
        shopManager.ProcessPurchaseError(reason);
    }

    public void ProcessPurchase(PurchaseReceipt receipt)
    {
        WaitingReceipts.Add(receipt);
        if (shopFlow)
            shopManager.ProcessPurchase(receipt, true);
        else
            shopManager.ReceiptWaits?.Invoke();
    }

    /// The purchase will be paid later.
    public void OnDeferredPurchase()
    {
        shopFlow = false;
        NetworkHelper.instance.DisplayLoadingOverlay(false);
        Screens.Tell("ERROR_SHOP_STORE_TITLE", "POPUP_PURCHASE_VALIDATION_DELAY_MESSAGE");
    }
}
