using Tarnwick.Engine;

namespace Tarnwick.Records;

public enum LootDataGroupType
{
    NORMAL,
    META,
}

/// A branch or a leaf of the tree that a draw walks down.
public abstract class LootGroupData : RegistryDataObject
{
    public abstract LootDataGroupType GetLootGroupType();

    public virtual string GetDisplayName() => $"LootGroup:{internalId}";
}

/// A quantity of an item, with a weight of its own for lists that have no tree.
public sealed class NormalLootGroupData : LootGroupData
{
    [Key("item")]
    public ItemData itemData = null!;
    public int quantity;
    public float weight;

    public override LootDataGroupType GetLootGroupType() => LootDataGroupType.NORMAL;

    public override string GetDisplayName() => $"NormalLootGroup:Id:{internalId}";

    public GachaDetailledRate GetDetailledGachaRatesUsingWeight(int totalWeight) =>
        new()
        {
            itemId = itemData.internalId,
            quantity = quantity,
            rate = weight / totalWeight,
        };
}

/// In the content's text "70 rare-heroes", or an object when the branch has a title for the list of odds.
[Short(nameof(weight), nameof(lootGroupData))]
public sealed class LootGroupDataPair
{
    [Key("group")]
    public LootGroupData? lootGroupData;
    public float weight = 1;
    public string title = "";
}
