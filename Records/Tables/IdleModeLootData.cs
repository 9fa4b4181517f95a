using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// The yield of the towers over time.
public sealed class IdleModeLootData() : JsonGameData(JsonGameDataType.IDLE_MODE, 1)
{
    public IdleModeLoot[] list = [];

    public IdleModeLoot? GetIdleModeLoot(int towerId) => Array.Find(list, l => l.id == towerId);
}

/// A quantity of an item per minute, hour or day.
public sealed class IdleModeBaseLoot : IAfterRead
{
    public int itemType;
    public int itemId;
    public TimeUnit.Type timeUnit;
    public int quantity;

    [Key("item")]
    ItemData? item;

    public void AfterRead()
    {
        if (item != null)
        {
            itemType = (int)item.itemType;
            itemId = item.internalId;
            item = null;
        }
    }
}

/// The yield for a certain number of towers.
public sealed class IdleModeLoot
{
    const long shortest = TimeUnit.MIN_IN_MS;

    public int id;

    /// The items that are produced.
    public IdleModeBaseLoot[] loots = [];

    /// The items that the idle screen shows.
    public IdleModeBaseLoot[] visibleLoots = [];

    /// In milliseconds; 0 to compute it from the rates.
    public long minimumTimeToCollect;

    readonly Dictionary<int, long> computedTimes = [];

    public IdleModeBaseLoot? GetLoot(int itemType, int itemId) => Array.Find(loots, l => l.itemType == itemType && l.itemId == itemId);

    /// Adds the quantity of an item produced in a time, as a fraction.
    public void Drop(List<FloatReceivable> rewards, long elapsedTime, int itemId)
    {
        foreach (var loot in loots)
            if (loot.itemId == itemId && TimeUnit.GetNumCycles(elapsedTime, loot.timeUnit) * loot.quantity is > 0 and var amount)
                rewards.Add(
                    new()
                    {
                        type = loot.itemType,
                        instanceId = itemId,
                        quantity = amount,
                    }
                );
    }

    /// The quantity of an item produced in a time, as a fraction.
    float Yield(long elapsedTime, int itemId) =>
        loots.Where(l => l.itemId == itemId).Sum(l => TimeUnit.GetNumCycles(elapsedTime, l.timeUnit) * l.quantity);

    /// The time to produce a quantity of an item, in whole minutes.
    public long TimeFor(int itemId, long amount)
    {
        if (amount <= 0 || Yield(TimeUnit.DAY_IN_MS, itemId) is not (> 0 and var daily))
            return 0;
        var time = (long)(amount / daily * TimeUnit.DAY_IN_MS) / TimeUnit.MIN_IN_MS * TimeUnit.MIN_IN_MS;
        while (Yield(time, itemId) < amount)
            time += TimeUnit.MIN_IN_MS;
        return time;
    }

    /// The time to produce one piece of an item, at least a minute.
    public long MinimumTimeToDrop(int itemId)
    {
        if (minimumTimeToCollect > 0)
            return minimumTimeToCollect;
        if (computedTimes.TryGetValue(itemId, out var known))
            return known;
        var time = 0L;
        foreach (var loot in loots)
        {
            if (loot.itemId != itemId)
                continue;
            var piece = loot.quantity == 0 ? 0 : TimeUnit.GetDurationInMilliseconds(loot.timeUnit, 1) / loot.quantity;
            if (time == 0 || piece < time)
                time = piece;
        }
        return computedTimes[itemId] = Math.Max(shortest, time);
    }
}
