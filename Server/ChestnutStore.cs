/*
 * Offers three calls around the table `purchases`, which holds all the state. Buying checks an
 * order and inserts a row, the product list returns the rows that are paid and open, and
 * confirming closes a row. Receipts are not stored: Write builds and signs them anew from a row,
 * and Read turns a signed payload back into a receipt for whoever hands out the goods.
 */
using System.Text.Json.Nodes;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server;

/// Stands in for an app store. It takes only pocket money, which every player gets each week.
/// It keeps a purchase until the game confirms it, and signs a receipt that names the buyer.
static class ChestnutStore
{
    const string name = "ChestnutStore";
    const string purpose = "receipt";

    /// How long a deferred payment takes.
    static readonly TimeSpan later = TimeSpan.FromMinutes(1);

    public sealed record Receipt(string Purchase, long Account, string Product);

    /// <summary>
    /// The body of both buying and confirming; the latter uses just the transaction's id.
    /// </summary>
    sealed class Order
    {
        public string productId { get; set; } = "";
        public string transactionId { get; set; } = "";
        public bool later { get; set; }
    }

    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(NetworkMethod.POST, "/store/products", Access.Session, call =>
        {
            var labels = Labels(call);
            // Without a StoreData in the catalogue there are no products and the purse is 0, but
            // open purchases are still listed.
            return new()
            {
                ["priceLoca"] = labels?.priceLoca ?? "",
                ["purse"] = (decimal)PurseOf(call),
                ["products"] = new JsonArray([
                    .. (labels?.prices ?? []).Select(p => new JsonObject { ["id"] = p.Key, ["price"] = (decimal)p.Value }),
                ]),
                ["purchases"] = new JsonArray([.. Waiting(call).Select(r => Write(call, r))]),
            };
        });
        routes.On(NetworkMethod.POST, "/store/buy", Access.Session, call =>
        {
            var order = call.Read<Order>();
            if (PriceOf(call, order.productId) is not { } price)
                throw new Refusal("PRODUCT_UNAVAILABLE");
            if (!Guid.TryParse(order.transactionId, out var id))
                throw new Refusal("BAD_REQUEST");
            // Writing the parsed id back gives one spelling, so the same GUID in capitals or
            // braces is the same purchase.
            var receipt = new Receipt(id.ToString(), call.AccountId, order.productId);
            // A repeated order is the same purchase.
            if (Find(call, receipt.Purchase) is { } known)
                return known == receipt ? Write(call, known) : throw new Refusal("DUPLICATE_TRANSACTION");
            // Comes after the search by id, since a repeated order would otherwise be refused
            // because of its own open row.
            if (HasOpen(call, order.productId))
                throw new Refusal("EXISTING_PURCHASE_PENDING");
            if (price > PurseOf(call))
                throw new Refusal("PAYMENT_DECLINED");
            // `paid` is a moment in milliseconds. A deferred order lies 60,000 ahead: Waiting
            // leaves it out until then, while HasOpen and PurseOf count it at once.
            call.Store.Execute(
                "INSERT INTO purchases (id, account, product, paid) VALUES ($1, $2, $3, $4)",
                receipt.Purchase,
                receipt.Account,
                receipt.Product,
                call.ServerTime + (order.later ? (long)later.TotalMilliseconds : 0)
            );
            return Write(call, receipt);
        });
        routes.On(NetworkMethod.POST, "/store/confirm", Access.Session, call =>
        {
            // Compares the id as text, so it must be spelled as in the receipt's TransactionID. If
            // no row of this account matches, nothing changes and the answer is the same. The row
            // stays, because PurseOf and Find still need it.
            call.Store.Execute(
                "UPDATE purchases SET confirmed = 1 WHERE id = $1 AND account = $2",
                call.Read<Order>().transactionId,
                call.AccountId
            );
            return [];
        });
    }

    static StoreData? Labels(Call call) => call.Catalogue.names.All<StoreData>().FirstOrDefault();

    /// Null for products that the store does not sell.
    public static float? PriceOf(Call call, string? product) =>
        product != null && Labels(call)?.prices.TryGetValue(product, out var price) == true ? price : null;

    /// What is left of this week's pocket money. Nothing is saved for the next.
    static float PurseOf(Call call)
    {
        var today = call.Now.Date;
        // Steps back to Monday, with Sunday as day 0: Wednesday gives -9 % 7 = -2, Sunday -6 and
        // Monday -7 % 7 = 0. The week starts at midnight UTC.
        var monday = new DateTimeOffset(today.AddDays(-((int)today.DayOfWeek + 6) % 7), TimeSpan.Zero).ToUnixTimeMilliseconds();
        // Rows hold no price, so past purchases count at the present one, and products no longer
        // sold count as 0.
        var spent = call
            .Store.Rows("SELECT product FROM purchases WHERE account = $1 AND paid >= $2", call.AccountId, monday)
            .Sum(row => PriceOf(call, (string)row[0]!) ?? 0);
        // Spending can exceed the allowance when prices or `weekly` change, hence the floor of 0.
        return Math.Max(0, (Labels(call)?.weekly ?? 0) - spent);
    }

    /// <summary>
    /// Searches all accounts, so an id that another player has used is found too; the receipts then
    /// differ and the order is refused.
    /// </summary>
    static Receipt? Find(Call call, string purchase) =>
        call.Store.Rows("SELECT account, product FROM purchases WHERE id = $1", purchase) is [[long account, string product]]
            ? new(purchase, account, product)
            : null;

    static bool HasOpen(Call call, string product) =>
        call.Store.Scalar("SELECT 1 FROM purchases WHERE account = $1 AND confirmed = 0 AND product = $2", call.AccountId, product) != null;

    /// Purchases that are paid and not confirmed.
    static IEnumerable<Receipt> Waiting(Call call) =>
        call
            .Store.Rows(
                "SELECT id, product FROM purchases WHERE account = $1 AND confirmed = 0 AND paid <= $2 ORDER BY paid",
                call.AccountId,
                call.ServerTime
            )
            .Select(row => new Receipt((string)row[0]!, call.AccountId, (string)row[1]!));

    /// <summary>
    /// The payload joins three values with spaces and Read wants exactly three parts back, so a
    /// product's id must not contain a space.
    /// </summary>
    static JsonObject Write(Call call, Receipt receipt) =>
        new()
        {
            ["IAPId"] = receipt.Product,
            ["Store"] = name,
            ["TransactionID"] = receipt.Purchase,
            ["Payload"] = call.Services.Keys.Sign(
                purpose,
                $"{receipt.Purchase} {receipt.Account} {receipt.Product}",
                call.Now.AddYears(20)
            ),
        };

    /// The receipt, if the store has signed it.
    public static Receipt? Read(Call call, string payload) =>
        call.Services.Keys.Read(purpose, payload, call.Now)?.Split(' ') is [var purchase, var account, var product]
            ? new(purchase, long.Parse(account), product)
            : null;
}
