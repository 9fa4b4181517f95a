/*
 * Implements the four forms of a loot: a fixed quantity, an averaged one, a weighted list and a
 * tree. Each subclass hands its own LootDropEnum value to the base constructor, and Loot.AfterRead
 * copies that value to learn which form it holds. The base methods return null, so a form
 * overrides only the questions it can answer. Equality first requires the same class through
 * BaseEquals, then compares the contents.
 */
namespace Tarnwick.Records;

/// What a <see cref="Loot"/> holds, in one of four forms.
public abstract class LootData(LootDropEnum dropCalculationType)
{
    [NotContent]
    public LootDropEnum dropCalculationType = dropCalculationType;

    /// <summary>
    /// Only the simple and average forms name a single item; for a list or a tree the result stays
    /// null.
    /// </summary>
    public virtual ItemData? GetFeatureItem() => null;

    /// <summary>
    /// Null means that the form has no list of chances, as with AverageLootData.
    /// </summary>
    public virtual List<GachaDetailledRate>? GetDetailledGachaRates() => null;

    public bool BaseEquals(object? other) => other?.GetType() == GetType();
}

/// A fixed quantity of an item: "5 gold".
[Short(nameof(quantity), nameof(itemData))]
public sealed class SimpleLootData(ItemData? itemData, int quantity) : LootData(LootDropEnum.SIMPLE)
{
    [Key("item")]
    public ItemData itemData = itemData!;
    public int quantity = quantity;

    public SimpleLootData()
        : this(null, 1) { }

    /// <summary>
    /// The number depends on the order of ItemType; throws if the item is null.
    /// </summary>
    public int Type => (int)itemData.itemType;
    public int ID => itemData.internalId;

    public override ItemData? GetFeatureItem() => itemData;

    public override List<GachaDetailledRate> GetDetailledGachaRates() =>
        [
            new()
            {
                itemId = itemData.internalId,
                quantity = quantity,
                rate = 1,
            },
        ];

    /// <summary>
    /// Items are compared by reference, so two separate objects with the same id differ.
    /// </summary>
    public override bool Equals(object? other) =>
        BaseEquals(other) && other is SimpleLootData loot && ReferenceEquals(loot.itemData, itemData) && loot.quantity == quantity;

    public override int GetHashCode() => unchecked(quantity + itemData.internalId * 185);
}

/// A quantity that the server draws as the average of several samples within a range.
public sealed class AverageLootData(ItemData? itemData, int numSamples, int min, int max) : LootData(LootDropEnum.AVERAGE)
{
    public const int RANGE_MIN = 1;
    public const int RANGE_MAX = 10_000_000;
    public const int MIN_SAMPLES = 1;
    public const int MAX_SAMPLES = 100;

    [Key("item")]
    public ItemData itemData = itemData!;
    public int numSamples = numSamples;
    public int min = min;
    public int max = max;

    public AverageLootData()
        : this(null, 5, RANGE_MIN, RANGE_MAX) { }

    public override ItemData? GetFeatureItem() => itemData;

    public override bool Equals(object? other) =>
        BaseEquals(other)
        && other is AverageLootData loot
        && ReferenceEquals(loot.itemData, itemData)
        && (loot.numSamples, loot.min, loot.max) == (numSamples, min, max);

    /// <summary>
    /// With the default maximum, 1000 * 10,000,000 exceeds the range of int, so the sum must be
    /// allowed to wrap.
    /// </summary>
    public override int GetHashCode() => unchecked(itemData.internalId + 10 * numSamples + 100 * min + 1000 * max);
}

/// One of several items, by weight.
[Short(nameof(lootGroupDatas))]
public sealed class SpecifiedLootData(List<NormalLootGroupData>? lootGroupDatas) : LootData(LootDropEnum.SPECIFIED)
{
    /// <summary>
    /// A list passed in is kept, not copied, so later changes by the caller show up here.
    /// </summary>
    public List<NormalLootGroupData> lootGroupDatas = lootGroupDatas ?? [];

    public SpecifiedLootData()
        : this(null) { }

    public static int WeightOfAllLootGroup(IEnumerable<NormalLootGroupData> groups)
    {
        var sum = 0f;
        foreach (var group in groups)
            sum += group.weight;
        // Drops the fraction, so weights should be whole: 30 and 70 give 100, and rates of 0.3 and
        // 0.7.
        return (int)sum;
    }

    public override List<GachaDetailledRate> GetDetailledGachaRates()
    {
        var total = WeightOfAllLootGroup(lootGroupDatas);
        return lootGroupDatas.ConvertAll(g => g.GetDetailledGachaRatesUsingWeight(total));
    }

    public override bool Equals(object? other) =>
        BaseEquals(other) && other is SpecifiedLootData loot && loot.lootGroupDatas.SequenceEqual(lootGroupDatas);

    public override int GetHashCode()
    {
        var hash = 0;
        // Depends on the order, as Equals does: group hashes 2 and 3 give 495, but 3 and 2 give
        // 705. An empty list gives 0.
        foreach (var group in lootGroupDatas)
            hash = unchecked((hash + group.GetHashCode()) * 15);
        return hash;
    }
}

/// An item drawn from a tree of groups.
[Short(nameof(lootGroupData))]
public sealed class NestedLootData(MetaLootGroupData? lootGroupData) : LootData(LootDropEnum.NESTED)
{
    [Key("group")]
    public MetaLootGroupData? lootGroupData = lootGroupData;

    public NestedLootData()
        : this(null) { }

    /// <summary>
    /// Starts at the root with the whole chance, 1, and as the first layer, where branches without
    /// a title are left out.
    /// </summary>
    public override List<GachaDetailledRate>? GetDetailledGachaRates() => lootGroupData?.GetDetailledGachaRates(1, true);

    public override bool Equals(object? other) =>
        BaseEquals(other) && other is NestedLootData loot && Equals(loot.lootGroupData, lootGroupData);

    public override int GetHashCode() => lootGroupData?.GetHashCode() ?? 0;
}
