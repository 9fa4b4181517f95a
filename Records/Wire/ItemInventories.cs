/*
 * Keeps the player's item stacks in one list per item type. Stacks and Get create what is missing,
 * while Find leaves the inventories as they are and gives null. Load ties a stack to its game
 * data.
 */
using Tarnwick.Engine;

namespace Tarnwick.Records.Wire;

public sealed class Inventory<T>
{
    public List<T> content = [];
}

/// The player's items by type.
public class ItemInventories
{
    /// By `ItemType`.
    public Dictionary<int, Inventory<ItemStack>> itemInventories = [];

    /// <summary>
    /// Returns the stored list itself, so adding to it changes the inventory.
    /// </summary>
    public List<ItemStack> Stacks(ItemType type)
    {
        if (!itemInventories.TryGetValue((int)type, out var inventory))
            itemInventories[(int)type] = inventory = new();
        return inventory.content;
    }

    public ItemStack? Find(ItemType type, int itemId) =>
        itemInventories.GetValueOrDefault((int)type)?.content.Find(s => s.itemId == itemId);

    /// The item's stack; a new one if there is none.
    public ItemStack Get(ItemData item)
    {
        if (Find(item.itemType, item.internalId) is { } known)
            return known;
        var stack = new ItemStack { itemId = item.internalId };
        Stacks(item.itemType).Add(stack);
        return stack;
    }
}

public sealed class ItemStack
{
    public int itemId;
    public long quantity;
    public long total;

    [NotOnWire]
    public long visualQuantity;

    [NotOnWire]
    public ItemData? itemData;

    /// <summary>
    /// False when the game data is absent or lacks the item; visualQuantity is set back to quantity
    /// even then.
    /// </summary>
    public bool Load()
    {
        visualQuantity = quantity;
        itemData = GameDataManager.Current?.GetItemDataList().GetValueOrDefault(itemId);
        if (itemData == null)
            Log.Warning($"Stack load failed {itemId}");
        return itemData != null;
    }
}
