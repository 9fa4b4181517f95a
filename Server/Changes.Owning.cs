using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server;

/// Currencies and items: how much the player has, and whether it pays a price.
public sealed partial class Changes
{
    /// How much more of an item fits below its cap. Only what the towers produce stops there.
    public long RoomFor(ItemData item) =>
        item is CurrencyItemData { itemType: ItemType.CURRENCY, currencyType: not CurrencyEnum.PLAYER_XP and var currency }
        && Player.currencies[(int)currency] is { currentMaxValue: >= 0 } purse
            ? Math.Max(0, purse.GetMaxValue() - purse.currentValue)
            : long.MaxValue;

    /// A negative amount takes.
    public void Currency(CurrencyEnum currency, long amount, int source = -1)
    {
        var purse = Player.currencies[(int)currency];
        var old = purse.currentValue;
        purse.currentValue += amount;
        if (amount > 0)
            purse.totalCurrency += amount;
        Tell($"currency {currency}", old, purse.currentValue, () => new CurrencyChangeTracer { currencyType = (int)currency }, source);
    }

    /// A negative amount takes.
    public void Item(ItemData item, long amount, int source = -1)
    {
        Settle(item);
        Add(item, amount, source);
    }

    void Add(ItemData item, long amount, int source = -1)
    {
        var stack = Player.inventoryManager.Get(item);
        var old = stack.quantity;
        stack.quantity += amount;
        if (amount > 0)
            stack.total += amount;
        if (item is EventItemData { isScore: true } && call.Services.Boards.Note(call.Account, item) is { } board)
            boards.Add(board);
        Tell(
            $"item {item.itemType} {item.internalId}",
            old,
            stack.quantity,
            () => new ItemChangeTracer { itemType = (int)item.itemType, itemId = item.internalId },
            source
        );
    }

    /// Adds what has come back of an event's energy. To be called before its amount counts for anything.
    public void Settle(ItemData item)
    {
        if (
            item is not EventItemData
            || call.Catalogue.registryEventData.Records.OfType<SpecialEventData>().FirstOrDefault(e => ReferenceEquals(e.Energy.Item, item))
                is not { } record
            || Player
                .accountEventManager.enteredEvents.GetValueOrDefault(record.internalId)
                ?.energyItemMap.GetValueOrDefault(item.internalId)
                is not { } refill
        )
            return;
        TellRefills(record);
        if (refill.Take(record.Energy, call.Facts.GetQuantity(item), call.ServerTime) is > 0 and var back)
            Add(item, back);
    }

    /// Refuses a price that the player cannot pay. Answers with the price, each item once.
    List<(ItemData Item, long Amount)> Check(IEnumerable<(ItemData Item, long Amount)> price)
    {
        var sums = price.GroupBy(p => p.Item).Select(g => (Item: g.Key, Amount: g.Sum(p => p.Amount))).ToList();
        foreach (var (item, amount) in sums)
        {
            Settle(item);
            if (call.Facts.GetQuantity(item) < amount)
                throw new Refusal(
                    item is CurrencyItemData currency ? "NOT_ENOUGH_RESOURCE_" + currency.currencyType : "ERROR_NOT_ENOUGH_" + item.nameLoca
                );
        }
        return sums;
    }

    /// Refuses a price that the player cannot pay so many times.
    public void Check(IEnumerable<Cost> price, int times) => Check(price.Select(c => (c.item, (long)c.quantity * times)));

    /// Takes a price whole or not at all.
    public void Pay(IEnumerable<(ItemData Item, long Amount)> price, int source = -1)
    {
        foreach (var (item, amount) in Check(price))
            if (item is not CurrencyItemData { itemType: ItemType.CURRENCY } purse)
                Item(item, -amount, source);
            else if (purse.currencyType == CurrencyEnum.HARD)
            {
                // Gems that were given are spent before those that were bought.
                var given = Math.Min(amount, Player.currencies[(int)CurrencyEnum.HARD].currentValue);
                Currency(CurrencyEnum.HARD, -given, source);
                if (amount > given)
                    Currency(CurrencyEnum.HARD_PAID, given - amount, source);
            }
            else
                Currency(purse.currencyType, -amount, source);
    }

    public void Pay(IEnumerable<Cost> price) => Pay(price.Select(c => (c.item, (long)c.quantity)));
}
