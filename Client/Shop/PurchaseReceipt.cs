using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Why a purchase in the store has failed.
public enum PurchaseFailureReason
{
    PurchasingUnavailable,
    ExistingPurchasePending,
    ProductUnavailable,
    SignatureInvalid,
    UserCancelled,
    PaymentDeclined,
    DuplicateTransaction,
    Unknown,
}

/// A product of the store with its price.
public sealed record IAPData(string id, string price, string priceCode, double priceValue);

/// A signed receipt of the store. Only the server can validate it.
public sealed class PurchaseReceipt
{
    public string Store = "";
    public string TransactionID = "";
    public string Payload = "";
    public string IAPId = "";

    /// What was agreed with the server before it was paid.
    public Reservation? Reservation;

    public IapTransactionRequestData ToRequest() =>
        new()
        {
            productId = IAPId,
            receipt = new()
            {
                payload = Payload,
                store = Store,
                transactionId = TransactionID,
            },
        };
}

/// How a purchase in the test store ends. Without a failure it is paid, now or later. The answer may be slow or get lost.
public sealed record StoreOutcome(PurchaseFailureReason? Failure = null, bool IsLater = false, bool IsSlow = false, bool IsLost = false);
