using System.Collections;
using Tarnwick.Engine;
using Tarnwick.Main.Player;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

/// The game's way to the test store, where one pays with pocket money. It behaves like one where one does: it may decline, be slow or lose its answer,
/// and brings a purchase again and again until it hears that it has arrived.
public sealed class StoreService(IAPListener listener, Component runner)
{
    /// Those who pay later have done so after a minute.
    const float untilPaid = 62;

    /// What statistics call a price that is no money.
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
    StoreWindow? window;
    bool isClosed;

    /// Asks for the products of these names, and for what was paid and has not arrived.
    public void Open(HashSet<string> wanted) => runner.StartRoutine(Load(wanted));

    IEnumerator Load(HashSet<string>? wanted)
    {
        using var request = Ask("products", new { });
        yield return request.Send();
        if (isClosed)
            yield break;
        var shelf = Read<Shelf>(request);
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

    /// It first looks into the purse: other purchases may have emptied it, and a new week may have filled it.
    IEnumerator OpenTill(IAPData product)
    {
        using var request = Ask("products", new { });
        yield return request.Send();
        if (isClosed)
            yield break;
        if (Read<Shelf>(request) is { } shelf)
            window = StoreWindow.Open(product, shelf.Write(shelf.purse), shelf.purse >= product.priceValue, outcome =>
                runner.StartRoutine(Buy(product, outcome))
            );
        else
            listener.OnPurchaseFailed(PurchaseFailureReason.PurchasingUnavailable);
    }

    IEnumerator Buy(IAPData product, StoreOutcome outcome)
    {
        window = null;
        if (outcome.Failure is { } failure)
        {
            listener.OnPurchaseFailed(failure);
            yield break;
        }
        if (outcome.IsSlow)
            yield return Wait.RealSeconds(5);
        // An order that is sent again under its number stays one purchase.
        var order = new
        {
            productId = product.id,
            transactionId = Guid.NewGuid().ToString(),
            later = outcome.IsLater,
        };
        for (var attempt = 0; !isClosed; attempt++)
        {
            using var request = Ask("buy", order);
            yield return request.Send();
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

    /// Looks every minute for what was to be paid later. It may also come at the next start.
    IEnumerator LookAgain()
    {
        for (var known = delivered.Count; !isClosed && delivered.Count == known; )
        {
            yield return Wait.RealSeconds(untilPaid);
            if (!isClosed)
                yield return Load(null);
        }
    }

    /// The purchase has arrived. Should the store not hear it, it brings the receipt again, and hears it then.
    public void Confirm(PurchaseReceipt receipt)
    {
        runner.StartRoutine(Send());

        IEnumerator Send()
        {
            using var request = Ask("confirm", new { transactionId = receipt.TransactionID });
            yield return request.Send();
        }
    }

    /// The next account has a store of its own.
    public void Close()
    {
        isClosed = true;
        if (window.IsAlive())
            window.owner.Destroy();
    }

    static WebRequest Ask(string operation, object body)
    {
        var request = new WebRequest("POST", $"{NetworkHelper.instance!.baseRegistryUrl}/store/{operation}")
        {
            Body = Json.WriteBytes(body),
        };
        request.SetHeader("content-type", "application/json; charset=utf-8");
        request.SetHeader("Authorization", "Bearer " + UserHelper.GetZQToken());
        return request;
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
