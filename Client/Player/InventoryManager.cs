/*
 * Keeps for each item the owned quantity and a visualQuantity, which may lag behind it. UpdateItem
 * changes the owned quantity at once. If its two sources differ, the difference waits in
 * waitingItems until OnForceReceivable is called with the target source, and Show then adds it to
 * the visible amount. Owned and visible changes are announced with separate notifications.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The player's items by type. Like currencies, gains can be owned before they are displayed.
public sealed class InventoryManager : ItemInventories
{
    /// <summary>
    /// The amount is a difference, not a new total, and the source is the one that will release it.
    /// </summary>
    readonly record struct ItemWaiter(ItemType itemType, int itemId, long amount, ReceivableSourceEnum source);

    readonly List<ItemWaiter> waitingItems = [];

    /// Links items to their records. Items that the content no longer contains are removed.
    public void Load()
    {
        foreach (var inventory in itemInventories.Values)
            inventory.content.RemoveAll(s => !s.Load());
    }

    public long GetQuantityOfItem(ItemType type, int itemId) => Find(type, itemId)?.quantity ?? 0;

    /// All that the player has ever got.
    public long GetTotalOfItem(ItemType type, int itemId) => Find(type, itemId)?.total ?? 0;

    public ItemData? GetItemData(ItemType type, int itemId) => Find(type, itemId)?.itemData;

    /// <summary>
    /// Gives 0 for items that are not shards and for shards without a hero; FindShard skips both.
    /// </summary>
    static int HeroOf(ItemStack stack) => stack.itemData is ShardItemData shard ? shard.GetPlayableUnitData()?.internalId ?? 0 : 0;

    ItemStack? FindShard(Predicate<ItemStack> test) =>
        itemInventories.GetValueOrDefault((int)ItemType.SHARD)?.content.Find(s => HeroOf(s) > 0 && test(s));

    public long GetShardQuantityForUnit(int unitId) => FindShard(s => HeroOf(s) == unitId)?.quantity ?? 0;

    public void SetShardQuantityForUnit(int unitId, long quantity, ReceivableSourceEnum source)
    {
        var stack = FindShard(s => HeroOf(s) == unitId);
        var old = stack?.quantity ?? 0;
        if (stack == null)
        {
            stack = CreateShardStack(unitId, quantity);
            // The catalogue has no shard for this hero, so nothing is stored or announced.
            if (stack == null)
                return;
            Stacks(ItemType.SHARD).Add(stack);
        }
        stack.quantity = quantity;
        NotificationManager.Post(new ItemUpdateNotification(ItemType.SHARD, stack.itemId, old, quantity, source), true);
    }

    /// <summary>
    /// Only builds the stack; the caller must add it to the inventory. Null without a catalogue or
    /// a matching shard.
    /// </summary>
    public static ItemStack? CreateShardStack(int unitId, long quantity) =>
        GameDataManager
            .Current?.GetItemDataList()
            .Values.FirstOrDefault(i =>
                i is ShardItemData { itemType: ItemType.SHARD } shard && shard.GetPlayableUnitData()?.internalId == unitId
            )
            is { } item
            ? new()
            {
                itemId = item.internalId,
                quantity = quantity,
                total = quantity,
                visualQuantity = quantity,
                itemData = item,
            }
            : null;

    public void UpdateItem(
        ItemType type,
        int itemId,
        long newValue,
        bool boundingText,
        ReceivableSourceEnum source,
        ReceivableSourceEnum sourceOfTarget
    )
    {
        // Equal sources mean that the change is visible at once.
        var isShown = source == sourceOfTarget;
        var stack = Find(type, itemId);
        long old = stack?.quantity ?? 0,
            oldVisual = stack?.visualQuantity ?? 0;
        if (stack != null)
        {
            stack.quantity = newValue;
            // Only gains count: going from 10 to 7 leaves the total alone, and from 7 to 12 adds
            // 5.
            if (newValue > old)
                stack.total += newValue - old;
            if (isShown)
            {
                // The visible amount moves by the same difference, so gains that still wait stay
                // hidden. With 10 owned and 6 visible, a new value of 8 makes 4 visible.
                stack.visualQuantity = oldVisual + newValue - old;
                if (stack.visualQuantity <= 0)
                    OnForceItem(stack);
            }
        }
        else
        {
            stack = new()
            {
                itemId = itemId,
                quantity = newValue,
                total = newValue,
            };
            // An item without a record is not kept, but its change is still announced below.
            if (stack.Load())
                Stacks(type).Add(stack);
            // The whole amount has to wait: a first gain of 5 shows 0 and leaves 5 in
            // waitingItems.
            if (!isShown)
                stack.visualQuantity = 0;
        }
        if (isShown)
            NotificationManager.Post(new ItemVisualUpdateNotification(type, itemId, oldVisual, stack.visualQuantity, source), true);
        else
            waitingItems.Add(new(type, itemId, newValue - old, sourceOfTarget));
        NotificationManager.Post(new ItemUpdateNotification(type, itemId, old, newValue, source), true);
    }

    void OnForceItem(ItemStack stack)
    {
        var i = waitingItems.FindLastIndex(w => w.itemId == stack.itemId);
        if (i > 0)
            Show(i, stack);
    }

    public void OnForceReceivable(ReceivableSourceEnum source)
    {
        // Runs backwards because Show removes the entry, which would shift the entries after it.
        for (var i = waitingItems.Count - 1; i >= 0; i--)
            if (waitingItems[i].source == source)
                Show(i, Find(waitingItems[i].itemType, waitingItems[i].itemId));
    }

    void Show(int index, ItemStack? stack)
    {
        var waiting = waitingItems[index];
        waitingItems.RemoveAt(index);
        // The waiting entry is dropped even if its stack no longer exists, so it is not met again.
        if (stack == null)
            return;
        var old = stack.visualQuantity;
        stack.visualQuantity += waiting.amount;
        NotificationManager.Post(
            new ItemVisualUpdateNotification(
                stack.itemData?.itemType ?? waiting.itemType,
                stack.itemId,
                old,
                stack.visualQuantity,
                waiting.source
            ),
            true
        );
    }
}
