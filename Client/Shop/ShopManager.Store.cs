using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The result of a purchase that was checked in the background: rewards or an error.
public sealed record ValidateIAPPopupData(List<Receivable>? rewardsData, string error = "")
{
    public string GetPopupErrorMessage() =>
        error == ServerError.NO_CONNECTION_ERROR ? "POPUP_PURCHASE_NO_ANSWER_MESSAGE" : "POPUP_PURCHASE_VALIDATION_DECLINED_MESSAGE";
}

/// Offers for money. The server reserves the purchase, the store takes the payment, and the server gives the goods for the store's receipt.
public sealed partial class ShopManager
{
    const string title = "IAP_ERROR_TITLE";

    readonly Dictionary<string, IAPData> iapDatas = [];
    readonly List<ValidateIAPPopupData> validatePopupDatas = [];

    /// The offer of the last purchase that was begun.
    ShopData? currentShopData;
    Reservation? iapCurrentReservation;
    bool loadingIAP;

    /// The store has answered, perhaps without any products.
    public bool IsIAPDataLoaded { get; private set; }
    public IAPListener? IapListener { get; private set; }

    /// The server checks a receipt, or the player reads the result.
    public bool ValidationPending { get; private set; }

    /// The server has accepted one of the receipts that were checked in the background.
    public bool PositiveIapValidate { get; private set; }

    /// Called with the number of paid gems when the goods of a purchase in the store have come.
    public Action<int>? PurchaseArrived;

    /// The player has read that the server does not accept the payment.
    public Action? PurchaseRefused;

    /// A receipt has come without a purchase in progress.
    public Action? ReceiptWaits;

    void ResetStore()
    {
        IapListener?.Leave();
        IapListener = null;
        iapDatas.Clear();
        ClearValidatePopups();
        IsIAPDataLoaded = false;
        loadingIAP = false;
        ValidationPending = false;
        (currentShopData, iapCurrentReservation) = (null, null);
    }

    /// Asks the store for its products. Nothing happens while it is being asked.
    public void LoadIAPData()
    {
        if (loadingIAP)
            return;
        (IsIAPDataLoaded, loadingIAP) = (false, true);
        IapListener?.Leave();
        IapListener = new(this);
        IapListener.Init();
    }

    /// Without products the shop need not wait, but asks again when it is opened the next time.
    public void OnIAPDataLoaded(IReadOnlyCollection<IAPData>? products)
    {
        iapDatas.Clear();
        foreach (var product in products ?? [])
            iapDatas[product.id] = product;
        CheckIf(promoManager.OnIAPLoaded());
        (IsIAPDataLoaded, loadingIAP) = (true, false);
    }

    public bool HasProducts => iapDatas.Count > 0;

    public IAPData? GetIAPData(ShopData shopData) => iapDatas.GetValueOrDefault(shopData.GetIapPackage());

    public bool IsIAPActive(ShopData shopData) => GetIAPData(shopData) != null;

    /// Whether an offer for money is there and not bought out.
    public bool CanBuyIAP(ShopData shopData, AccountShopManager account) =>
        IsIAPActive(shopData)
        && account.GetShopRecord(shopData.internalId)?.IsBoughtOut(shopData, TimeSyncManager.GetCurrentServerTimeAsUTCDateTimeTicks())
            != true;

    // Buying.

    public void DoStorePurchase(ShopData shopData, int shopSectionId)
    {
        currentShopData = shopData;
        Calls.ReservePurchase.Send(
            new() { shopId = shopData.internalId, shopSectionId = shopSectionId },
            result =>
            {
                if (!result.Succeeded(out IapReservationResponse? answer))
                {
                    ShowError(new("IAP_GENERIC_ERROR_TEXT", "IAP_82"));
                    return;
                }
                iapCurrentReservation = new(answer);
                Account.AddReservation(answer);
                NetworkHelper.instance.DisplayLoadingOverlay(true);
                IapListener!.InitiatePurchase(answer.iapId);
            },
            canRetry: false
        );
    }

    static void ShowError(TextProvider.LocaInfo text) => Screens.Tell(title, text);

    /// The purchase has failed in the store.
    public void ProcessPurchaseError(PurchaseFailureReason reason)
    {
        NetworkHelper.instance.DisplayLoadingOverlay(false);
        // A purchase that has not ended still needs its reservation.
        if (reason is PurchaseFailureReason.ExistingPurchasePending or PurchaseFailureReason.DuplicateTransaction)
        {
            ShowError("POPUP_PURCHASE_VALIDATION_LATER_MESSAGE");
            return;
        }
        CancelIapReservation(iapCurrentReservation);
        iapCurrentReservation = null;
        if (reason != PurchaseFailureReason.UserCancelled)
            ShowError(
                new(
                    reason == PurchaseFailureReason.PurchasingUnavailable
                        ? "IAP_CANNOT_OPEN_PAYMENT_ANDROID_TEXT"
                        : "IAP_GENERIC_ERROR_TEXT",
                    "IAP_" + (int)reason
                )
            );
    }

    public void CancelIapReservation(Reservation? reservation)
    {
        if (reservation != null)
            Calls.CancelPurchase.Send(
                new() { reservationId = reservation.reservationId },
                result =>
                {
                    if (result.error == null)
                        Account.RemoveReservation(reservation);
                },
                canRetry: false
            );
    }

    // Receipts.

    /// Sends a receipt to the server. With <paramref name="displayPopup"/> the player sees the result at once, otherwise it is kept for
    /// <see cref="GetValidatePopups"/>.
    public void ProcessPurchase(PurchaseReceipt receipt, bool displayPopup) => ProcessPurchase(receipt, displayPopup, false);

    void ProcessPurchase(PurchaseReceipt receipt, bool displayPopup, bool isRepeated)
    {
        NetworkHelper.instance.DisplayLoadingOverlay(false);
        // The current reservation may belong to another purchase.
        var reservation = receipt.Reservation ??=
            iapCurrentReservation?.iapId == receipt.IAPId
                ? iapCurrentReservation
                : Account.iapReservations.Values.FirstOrDefault(r => r.iapId == receipt.IAPId);
        ValidationPending = true;
        Calls.ValidatePurchase.Send(
            new() { reservationId = reservation?.reservationId, data = receipt.ToRequest() },
            result =>
            {
                NetworkHelper.instance.DisplayLoadingOverlay(false);
                // The player has the goods, but only the lost answer tells which they are. The same call gets it again.
                if (result.isAccountRead && !isRepeated)
                {
                    ProcessPurchase(receipt, displayPopup, true);
                    return;
                }
                iapCurrentReservation = null;
                if (result.Succeeded(out IapChangesResponse? answer) && answer.iapChanges is { baseLoot: { } loot } changes)
                {
                    loot.readBefore = answer.readBefore;
                    OnValidateIAPSuccess(changes, loot, reservation, receipt, displayPopup);
                    return;
                }
                // An answer that cannot be read counts as lost.
                OnValidateError(receipt, result.error ?? ServerError.NO_CONNECTION_ERROR, displayPopup);
            },
            canRetry: false
        );
    }

    void OnValidateError(PurchaseReceipt receipt, string error, bool displayPopup)
    {
        var outcome = new ValidateIAPPopupData(null, error);
        if (IapListener?.ManageValidateError(receipt, error) != true)
        {
            // The server already knows the receipt. Its answer may have been lost.
            ValidationPending = false;
            User.instance.CatchUp();
        }
        else if (!displayPopup)
        {
            ValidationPending = false;
            validatePopupDatas.Add(outcome);
        }
        else
            Screens.Tell(title, outcome.GetPopupErrorMessage(), () =>
            {
                ValidationPending = false;
                PurchaseRefused?.Invoke();
            });
    }

    void OnValidateIAPSuccess(IapChanges changes, ShopResponse loot, Reservation? reservation, PurchaseReceipt receipt, bool displayPopup)
    {
        IapListener?.OnPurchaseComplete(receipt);
        Account.RemoveReservation(reservation);
        currentShopData = GameDataManager.Current?.GetShopDataList().GetValueOrDefault(changes.shopId) ?? currentShopData;
        Account.Update(changes.shopId, changes);
        var changed = promoManager.OnPurchased(currentShopData, changes);
        var gems = PaidGems(loot);
        PurchaseArrived?.Invoke(gems);
        if (displayPopup)
            Screens.Current.ShowRewards(loot.loots, ReceivableSourceEnum.SHOP);
        else
            validatePopupDatas.Add(new(loot.loots));
        UserInfo
            .Get()
            .TakeLoots(
                loot,
                currentShopData != null && reservation != null && IsIAPActive(currentShopData)
                    ? new ShopIAPTransactionData(reservation, loot, currentShopData, gems)
                    : null
            );
        NotificationManager.Post(new IAPPurchasedNotification(currentShopData));
        CheckIf(changed);
        // Some purchases bring a letter with a gift.
        User.instance.Inbox.CheckUpdateStats();
        (ValidationPending, PositiveIapValidate) = (false, true);
    }

    static int PaidGems(ShopResponse loot)
    {
        var items = GameDataManager.Current?.GetItemDataList();
        return (int)
            (loot.loots ?? [])
                .Where(l => items?.GetValueOrDefault(l.instanceId) is CurrencyItemData { currencyType: CurrencyEnum.HARD_PAID })
                .Sum(l => l.quantity);
    }

    public IReadOnlyList<ValidateIAPPopupData> GetValidatePopups() => validatePopupDatas;

    public void ClearValidatePopups()
    {
        validatePopupDatas.Clear();
        PositiveIapValidate = false;
    }
}
