using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Connects the game with the test store, which takes pocket money. Like a real store it may decline, be slow or lose its answer, and it
/// sends each receipt again until the game has confirmed it.
public sealed class StoreService(IAPListener listener, Component runner)
{
    /// In seconds. Purchases that are paid later are paid after a minute.
    const float untilPaid = 62;

    /// The currency in statistics, because pocket money is not real money.
    const string noCurrency = "XXX";

    sealed class Product
    {
        public string id { get; set; } = "";
        public double price { get; set; }
    }

    sealed class Shelf : BaseResponse
    {
        public string priceLoca = "";
        public List<Product> products = [];
        public List<PurchaseReceipt> purchases = [];

        /// What the player has left.
        public double purse { get; set; }

        public string Write(double price) => TextProvider.GetText(priceLoca, price.ToString(TextProvider.nfi));
    }

    readonly Dictionary<string, IAPData> products = [];
    readonly HashSet<string> delivered = [];

    /// What the player has left, as a price is written. Empty until the store has answered.
    public string Purse { get; private set; } = "";

    /// Closes the window that asks for the payment.
    Action? takeBack;
    bool isClosed;

    /// Loads the products with these names, and the receipts that were not confirmed.
    public void Open(HashSet<string> wanted) => runner.StartRoutine(Load(wanted));

    IEnumerator Load(HashSet<string>? wanted)
    {
        using var request = Ask("products", new { });
        yield return Send(request);
        if (isClosed)
            yield break;
        var shelf = ReadShelf(request);
        if (wanted != null && shelf == null)
            listener.OnInitializeFailed();
        else if (wanted != null)
        {
            foreach (var product in shelf!.products)
                if (wanted.Contains(product.id))
                    products[product.id] = new(product.id, shelf.Write(product.price), noCurrency, product.price);
            listener.OnInitialized(products.Values);
        }
        foreach (var receipt in shelf?.purchases ?? [])
            Deliver(receipt);
    }

    Shelf? ReadShelf(WebRequest request)
    {
        var shelf = Read<Shelf>(request);
        if (shelf != null)
            Purse = shelf.Write(shelf.purse);
        return shelf;
    }

    /// Asks again what the player has left, after a purchase or in a new week.
    public void CountPurse(Action counted)
    {
        runner.StartRoutine(Count());

        IEnumerator Count()
        {
            using var request = Ask("products", new { });
            yield return Send(request);
            if (!isClosed && ReadShelf(request) != null)
                counted();
        }
    }

    void Deliver(PurchaseReceipt receipt)
    {
        if (delivered.Add(receipt.TransactionID))
            listener.ProcessPurchase(receipt);
    }

    public void Buy(string productId)
    {
        if (products.TryGetValue(productId, out var product))
            runner.StartRoutine(OpenTill(product));
        else
            listener.OnPurchaseFailed(PurchaseFailureReason.ProductUnavailable);
    }

    /// Loads the pocket money first: it may have changed by other purchases or a new week.
    IEnumerator OpenTill(IAPData product)
    {
        using var request = Ask("products", new { });
        yield return Send(request);
        if (isClosed)
            yield break;
        if (ReadShelf(request) is { } shelf)
            takeBack = Screens.Current.AskForPayment(product, Purse, shelf.purse >= product.priceValue, outcome =>
                runner.StartRoutine(Buy(product, outcome))
            );
        else
            listener.OnPurchaseFailed(PurchaseFailureReason.PurchasingUnavailable);
    }

    IEnumerator Buy(IAPData product, StoreOutcome outcome)
    {
        takeBack = null;
        if (outcome.Failure is { } failure)
        {
            listener.OnPurchaseFailed(failure);
            yield break;
        }
        if (outcome.IsSlow)
            yield return Wait.RealSeconds(5);
        // The number makes sure that an order that is sent again is only one purchase.
        var order = new
        {
            productId = product.id,
            transactionId = Guid.NewGuid().ToString(),
            later = outcome.IsLater,
        };
        for (var attempt = 0; !isClosed; attempt++)
        {
            using var request = Ask("buy", order);
            yield return Send(request);
            if (request.IsConnectionError && attempt < 2)
                continue;
            if (!isClosed)
                Answer(request, outcome);
            yield break;
        }
    }

    void Answer(WebRequest request, StoreOutcome outcome)
    {
        if (outcome.IsLost || request.IsConnectionError)
            listener.OnPurchaseFailed(PurchaseFailureReason.Unknown);
        else if (Read<PurchaseReceipt>(request) is not { } receipt)
            listener.OnPurchaseFailed(
                ErrorOf(request) switch
                {
                    "EXISTING_PURCHASE_PENDING" => PurchaseFailureReason.ExistingPurchasePending,
                    "DUPLICATE_TRANSACTION" => PurchaseFailureReason.DuplicateTransaction,
                    "PRODUCT_UNAVAILABLE" => PurchaseFailureReason.ProductUnavailable,
                    "PAYMENT_DECLINED" => PurchaseFailureReason.PaymentDeclined,
                    _ => PurchaseFailureReason.PurchasingUnavailable,
                }
            );
        else if (outcome.IsLater)
        {
            listener.OnDeferredPurchase();
            runner.StartRoutine(LookAgain());
        }
        else
            Deliver(receipt);
    }

    /// Asks every minute whether a later payment has arrived. Its receipt may also come at the next start.
    IEnumerator LookAgain()
    {
        for (var known = delivered.Count; !isClosed && delivered.Count == known; )
        {
            yield return Wait.RealSeconds(untilPaid);
            if (!isClosed)
                yield return Load(null);
        }
    }

    /// The server has accepted the receipt. If this call is lost, the store sends the receipt again.
    public void Confirm(PurchaseReceipt receipt)
    {
        runner.StartRoutine(Tell());

        IEnumerator Tell()
        {
            using var request = Ask("confirm", new { transactionId = receipt.TransactionID });
            yield return Send(request);
        }
    }

    /// The next account has a store of its own.
    public void Close()
    {
        isClosed = true;
        takeBack?.Invoke();
    }

    static WebRequest Ask(string operation, object body)
    {
        var request = new WebRequest("POST", $"{NetworkHelper.instance.baseRegistryUrl}/store/{operation}")
        {
            Body = Json.WriteBytes(body),
        };
        request.SetHeader("content-type", "application/json; charset=utf-8");
        return request;
    }

    /// The store is a foreign one, but it knows the player by the same session.
    static IEnumerator Send(WebRequest request)
    {
        yield return NetworkHelper.instance.WaitForSession();
        request.SetHeader("Authorization", "Bearer " + UserHelper.GetZQToken());
        yield return request.Send();
    }

    static string? ErrorOf(WebRequest request) => Parse<ServerError>(request)?.error;

    static T? Read<T>(WebRequest request)
        where T : class => request.Status is 200 ? Parse<T>(request) : null;

    static T? Parse<T>(WebRequest request)
        where T : class
    {
        try
        {
            return Json.Read<T>(request.Text);
        }
        catch (JsonRecordException error)
        {
            Log.Error($"The store answered with something unreadable: {error.Message}");
            return null;
        }
    }
}
