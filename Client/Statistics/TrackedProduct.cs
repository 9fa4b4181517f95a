using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// A quantity of an item, as the statistics list gains and costs.
public sealed record TrackedProduct(string itemName, string itemType, long itemAmount)
{
    static ItemData? Find(int id) => GameDataManager.Current?.GetItemDataList().GetValueOrDefault(id);

    /// What a response gave for one reason.
    public static List<TrackedProduct> Received(IEnumerable<Receivable>? receivables, ReceivableSourceEnum source) =>
        [
            .. from loot in receivables ?? []
            where loot.source == (int)source
            select Find(loot.instanceId) is { } item
                ? new TrackedProduct(item.nameLoca, item.itemType.ToString(), loot.quantity)
                : new TrackedProduct($"Unknown item with id {loot.instanceId}", $"Unknown {loot.type}", loot.quantity),
        ];

    /// What a response took for one reason.
    public static List<TrackedProduct> Changed(List<ChangeTracer>? changes, ReceivableSourceEnum source)
    {
        List<TrackedProduct> products = [];
        foreach (var change in (changes ?? []).OfType<QuantityChangeTracer>())
        {
            // Experience starts again with each level, which is not a cost.
            if (change is CurrencyChangeTracer { currencyType: (int)CurrencyEnum.PLAYER_XP })
                continue;
            var amount = change.oldValue - change.newValue;
            if (amount <= 0 || (change.source != -1 && change.source != (int)source))
                continue;
            if (change is CurrencyChangeTracer { changeType: (int)ChangeEnum.CURRENCY } currency)
                products.Add(new("CURRENCY", ((CurrencyEnum)currency.currencyType).ToString(), amount));
            else if (change is ItemChangeTracer item && Find(item.itemId) is { } data)
                products.Add(new(data.nameLoca, data.itemType.ToString(), amount));
            else if (change is ItemChangeTracer unknown)
                Log.Warning($"ChangerTracer item missing {unknown.itemId}");
        }
        return products;
    }

    /// A price, or rewards that are known in advance.
    public static List<TrackedProduct> Items<T>(IEnumerable<T> rewards)
        where T : ILongItemReward =>
        [
            .. from reward in rewards
            where reward.Item is { nameLoca: not "" }
            select new TrackedProduct(
                reward.Item!.nameLoca,
                reward.Item is CurrencyItemData currency ? currency.currencyType.ToString() : reward.Item.itemType.ToString(),
                reward.LQuantity
            ),
        ];

    /// An amount of real money, in hundredths.
    public static TrackedProduct Money(string currency, double amount) => new("REAL_CURRENCY", currency, (long)Math.Round(amount * 100));
}
