using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// What towers yield while the player is away.
public sealed class IdleModeLootData() : JsonGameData(JsonGameDataType.IDLE_MODE, 1)
{
    public IdleModeLoot[] list = [];

    public IdleModeLoot? GetIdleModeLoot(int towerId) => Array.Find(list, l => l.id == towerId);
}

/// So many of an item in each minute, hour or day.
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

/// The yield of some number of towers.
public sealed class IdleModeLoot
{
    const long shortest = TimeUnit.MIN_IN_MS;

    public int id;

    /// What is made, and what the idle screen tells of it.
    public IdleModeBaseLoot[] loots = [],
        visibleLoots = [];

    /// Milliseconds; 0 to work it out from the rates.
    public long minimumTimeToCollect;

    readonly Dictionary<int, long> computedTimes = [];

    public IdleModeBaseLoot? GetLoot(int itemType, int itemId) => Array.Find(loots, l => l.itemType == itemType && l.itemId == itemId);

    /// Adds what has come together of an item, in fractions.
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

    /// How much of an item has come together, in fractions.
    float Yield(long elapsedTime, int itemId) =>
        loots.Where(l => l.itemId == itemId).Sum(l => TimeUnit.GetNumCycles(elapsedTime, l.timeUnit) * l.quantity);

    /// How long it takes to make so many of an item, in whole minutes.
    public long TimeFor(int itemId, long amount)
    {
        if (amount <= 0 || Yield(TimeUnit.DAY_IN_MS, itemId) is not (> 0 and var daily))
            return 0;
        var time = (long)(amount / daily * TimeUnit.DAY_IN_MS) / TimeUnit.MIN_IN_MS * TimeUnit.MIN_IN_MS;
        while (Yield(time, itemId) < amount)
            time += TimeUnit.MIN_IN_MS;
        return time;
    }

    /// How long the first piece of an item takes, and a minute at least. Each item has its own time.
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
