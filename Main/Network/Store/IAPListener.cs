using Tarnwick.Engine;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

/// Stands between the store and the shop. It keeps every receipt until the server has paid it out: only then the store may forget the purchase.
public sealed class IAPListener(ShopManager shopManager)
{
    StoreService? store;

    /// Somebody stands at the till, and waits for what comes of it.
    bool shopFlow;

    public List<PurchaseReceipt> WaitingReceipts { get; } = [];

    /// Asks the store for whatever is sold for money.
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

    /// Nobody waits for the store any more.
    public void Leave() => store?.Close();

    public bool HasWaitingReceipts() => WaitingReceipts.Count > 0;

    /// The purchase has arrived.
    public void OnPurchaseComplete(PurchaseReceipt receipt)
    {
        WaitingReceipts.Remove(receipt);
        store?.Confirm(receipt);
        shopFlow = false;
    }

    /// What becomes of a receipt that was not paid out. False when there is nothing to tell the player.
    public bool ManageValidateError(PurchaseReceipt receipt, string error)
    {
        switch (error)
        {
            case ServerError.NO_CONNECTION_ERROR:
                return true;
            case ServerError.IAP_CONSUMED_ERROR:
                OnPurchaseComplete(receipt);
                return false;
            default:
                // The store brings it again at the next start.
                WaitingReceipts.Remove(receipt);
                return true;
        }
    }

    // The store's answers.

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
            PendingIAPInterruptionManager.Announce();
    }

    /// The player pays later.
    public void OnDeferredPurchase()
    {
        shopFlow = false;
        NetworkHelper.instance!.DisplayLoadingOverlay(false);
        GenericErrorPopup.ShowError("ERROR_SHOP_STORE_TITLE", "POPUP_PURCHASE_VALIDATION_DELAY_MESSAGE", true, null);
    }
}
