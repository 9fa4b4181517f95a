using Tarnwick.Engine;

namespace Tarnwick.Records;

/// A branch or leaf in a tree of loots.
public abstract class LootGroupData : RegistryDataObject;

/// A quantity of an item. The weight is for lists without a tree.
public sealed class NormalLootGroupData : LootGroupData
{
    [Key("item")]
    public ItemData itemData = null!;
    public int quantity = 1;
    public float weight;

    public GachaDetailledRate GetDetailledGachaRatesUsingWeight(int totalWeight) =>
        new()
        {
            itemId = itemData.internalId,
            quantity = quantity,
            rate = weight / totalWeight,
        };
}

/// Written as "70 rare-heroes", or as an object if the branch has a title in the list of chances.
[Short(nameof(weight), nameof(lootGroupData))]
public sealed class LootGroupDataPair
{
    [Key("group")]
    public LootGroupData? lootGroupData;
    public float weight = 1;
    public string title = "";
}
