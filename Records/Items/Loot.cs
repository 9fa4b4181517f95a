/*
 * Holds one reward in one of four forms, with dropCalculationType telling which form counts. After
 * reading, AfterRead either converts the older format through OnAfterDeserialize or derives the
 * type from the form that is filled in. GetLootData then returns the form for that type, so it
 * gives the right answer only once AfterRead has run. OnBeforeSerialize goes the other way and
 * rebuilds the older format from the current form.
 */
namespace Tarnwick.Records;

/// <summary>
/// AVERAGE is 0 and therefore the type of a new Loot until AfterRead or a caller changes it.
/// </summary>
public enum LootDropEnum
{
    AVERAGE,
    SPECIFIED,
    NESTED,
    SIMPLE,
}

/// One reward of a battle, chest or offer. The server draws what drops; the game shows what can drop. Written as "5 gold", or as an object
/// with `simple`, `average`, `specified` or `nested`.
[Short(nameof(simpleLootDataV2))]
public class Loot : IAfterRead
{
    /// An older format. If it holds something, it has priority.
    public sealed class LootDataSerializer
    {
        /// <summary>
        /// Decides how the two lists are read: NESTED uses metaLootGroupData, the other types use
        /// lootGroupDatas.
        /// </summary>
        public LootDropEnum dropCalculationType;
        public List<MetaLootGroupData?> metaLootGroupData = [];
        public List<NormalLootDataSerializer> lootGroupDatas = [];
    }

    public sealed class NormalLootDataSerializer
    {
        public ItemData? itemData;
        /// <summary>
        /// For AVERAGE this carries the number of samples, otherwise the quantity of the item.
        /// </summary>
        public int quantity;
        public float weight;
        public int min;
        public int max;
    }

    public bool featured;

    /// Only given the first time.
    [Key("first")]
    public bool isFirstLoot;
    public LootDropEnum dropCalculationType;

    [Key("average")]
    public AverageLootData? averageLootDataV2;

    [Key("specified")]
    public SpecifiedLootData? specifiedLootDataV2;

    [Key("nested")]
    public NestedLootData? nestedLootDataV2;

    [Key("simple")]
    public SimpleLootData? simpleLootDataV2;
    /// <summary>
    /// Null for a loot written in the current form; any object here makes AfterRead take the
    /// conversion path.
    /// </summary>
    public LootDataSerializer? lootDataSerializer;

    public Loot() { }

    /// A copy with another quantity; only simple loots have one.
    public Loot With(int quantity) =>
        new()
        {
            featured = featured,
            isFirstLoot = isFirstLoot,
            dropCalculationType = dropCalculationType,
            simpleLootDataV2 = new(simpleLootDataV2!.itemData, quantity),
        };

    /// A copy of a simple loot with a higher quantity: 0.5 for 50 % more.
    public Loot(Loot loot, float addSimplePercent)
    {
        featured = loot.featured;
        isFirstLoot = loot.isFirstLoot;
        dropCalculationType = loot.dropCalculationType;
        // Only a simple loot can be copied this way; without simple data the next line throws.
        var simple = loot.simpleLootDataV2!;
        // The cast cuts off the fraction: 5 with 0.5 more is 7.5 and becomes 7. The copy gets its
        // own data object, so the source loot keeps its quantity.
        simpleLootDataV2 = new(simple.itemData, (int)((1 + addSimplePercent) * simple.quantity));
    }

    /// <summary>
    /// Other forms that are filled in are ignored. The result is null if the form for the current
    /// type is missing.
    /// </summary>
    public LootData? GetLootData() =>
        dropCalculationType switch
        {
            LootDropEnum.AVERAGE => averageLootDataV2,
            LootDropEnum.SPECIFIED => specifiedLootDataV2,
            LootDropEnum.NESTED => nestedLootDataV2,
            LootDropEnum.SIMPLE => simpleLootDataV2,
            _ => null,
        };

    /// The type follows from the form that is filled in.
    public void AfterRead()
    {
        // For "5 gold" the type is still AVERAGE but only the simple form is set, so GetLootData
        // gives null and the type becomes SIMPLE. If several forms are filled in and none fits the
        // type, the order is specified, nested, average, simple.
        if (lootDataSerializer != null)
            OnAfterDeserialize();
        else if (
            GetLootData() == null
            && ((LootData?)specifiedLootDataV2 ?? nestedLootDataV2 ?? averageLootDataV2 ?? (LootData?)simpleLootDataV2) is { } written
        )
            dropCalculationType = written.dropCalculationType;
    }

    public void OnBeforeSerialize()
    {
        // Replaces any earlier stored object. If the form for the type is missing, both lists stay
        // empty, which OnAfterDeserialize takes as nothing stored.
        lootDataSerializer = new() { dropCalculationType = dropCalculationType };
        var entries = lootDataSerializer.lootGroupDatas;
        switch (dropCalculationType)
        {
            case LootDropEnum.AVERAGE when averageLootDataV2 is { } average:
                entries.Add(
                    new()
                    {
                        itemData = average.itemData,
                        quantity = average.numSamples,
                        min = average.min,
                        max = average.max,
                    }
                );
                break;
            case LootDropEnum.SPECIFIED when specifiedLootDataV2 is { } specified:
                // A null group still gets an entry, with no item and zeros, so the positions in
                // the list are kept.
                foreach (var group in specified.lootGroupDatas)
                    entries.Add(
                        new()
                        {
                            itemData = group?.itemData,
                            quantity = group?.quantity ?? 0,
                            weight = group?.weight ?? 0,
                        }
                    );
                break;
            case LootDropEnum.NESTED when nestedLootDataV2 is { } nested:
                lootDataSerializer.metaLootGroupData.Add(nested.lootGroupData);
                break;
            case LootDropEnum.SIMPLE when simpleLootDataV2 is { } simple:
                entries.Add(new() { itemData = simple.itemData, quantity = simple.quantity });
                break;
        }
    }

    public void OnAfterDeserialize()
    {
        if (lootDataSerializer is not { } stored)
            return;
        var entries = stored.lootGroupDatas;
        // With nothing stored, return before the type is overwritten, so that the current type and
        // forms survive.
        if (entries.Count == 0 && (stored.dropCalculationType != LootDropEnum.NESTED || stored.metaLootGroupData.Count == 0))
            return;
        dropCalculationType = stored.dropCalculationType;
        switch (dropCalculationType)
        {
            case LootDropEnum.AVERAGE:
                averageLootDataV2 = entries is [var first, ..] ? new(first.itemData, first.quantity, first.min, first.max) : new();
                break;
            case LootDropEnum.SPECIFIED:
                // The one type that uses all entries; the others take just the first.
                specifiedLootDataV2 = new(
                    entries.ConvertAll(e => new NormalLootGroupData
                    {
                        itemData = e.itemData!,
                        quantity = e.quantity,
                        weight = e.weight,
                    })
                );
                break;
            // A nested loot is stored in the other list, so lootGroupDatas plays no part here.
            case LootDropEnum.NESTED when stored.metaLootGroupData is [var group, ..]:
                nestedLootDataV2 = new(group);
                break;
            case LootDropEnum.SIMPLE when entries is [var only, ..]:
                simpleLootDataV2 = new(only.itemData, only.quantity);
                break;
        }
    }
}

/// One line of the list of chances.
public sealed class GachaDetailledRate
{
    /// <summary>
    /// Together with quantity this identifies a line: MetaLootGroupData adds up the rates of lines
    /// that agree in both.
    /// </summary>
    public int itemId;
    public int quantity;

    /// As a fraction.
    public float rate;
}
