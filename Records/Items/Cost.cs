using System.Text;

namespace Tarnwick.Records;

/// One line of a price or of rewards.
public interface ILongReward
{
    int ID { get; }
    long LQuantity { get; }
}

public interface ILongItemReward : ILongReward
{
    ItemData? Item { get; }
}

/// A quantity of an item. Written as "100 gold".
[Short(nameof(quantity), nameof(item))]
public sealed class Cost(ItemData? item = null, int quantity = 1) : ILongItemReward
{
    [Short(nameof(costs))]
    public sealed class List
    {
        public System.Collections.Generic.List<Cost> costs = [];
    }

    public ItemData item = item!;
    public int quantity = quantity;

    public Cost()
        : this(null) { }

    public ItemData Item => item;
    public int ID => item.internalId;
    public long LQuantity => quantity;

    /// The number followed by the item's icon; empty for a hidden item.
    public string GetLoca() => item.IsHidden ? "" : $"{quantity}<sprite name=\"{item.txtSprite}\"> ";

    public static string GetLoca(IEnumerable<Cost?> costs)
    {
        var text = new StringBuilder();
        foreach (var cost in costs)
            text.Append(cost?.GetLoca());
        return text.ToString();
    }

    /// The first item that the player lacks, and how many are missing.
    public static (ItemData? item, long lacking) GetLacking(IReadOnlyList<ILongItemReward>? costs, int multiplier)
    {
        foreach (var cost in costs ?? [])
            if (cost.LQuantity * multiplier - PlayerFacts.Current.GetQuantity(cost.Item!) is >= 1 and var lacking)
                return (cost.Item, lacking);
        return (null, 0);
    }

    public static bool CanPay(IReadOnlyList<ILongItemReward>? costs, int multiplier) => GetLacking(costs, multiplier).item == null;
}

/// A reward with a large quantity.
[Short(nameof(quantity), nameof(item))]
public sealed class LongReward(ItemData? item = null, long quantity = 1) : ILongItemReward
{
    public ItemData item = item!;
    public long quantity = quantity;

    public LongReward()
        : this(null) { }

    public int ID => item.internalId;
    public long LQuantity => quantity;
    public ItemData Item => item;

    public void Add(long more) => quantity += more;
}

/// The price of converting items: for crushing gear, and for potions.
public sealed class ConversionCosts : DataSingleton<ConversionCosts>
{
    public Cost.List[] costsPerType = [new(), new()];

    public IReadOnlyList<Cost> GetCosts(ItemData.Conversion.Type type) => costsPerType[(int)type].costs;
}
