using Tarnwick.Records;

namespace Tarnwick.Main.Player;

/// The energy that an event's battles cost. What comes back by itself is booked when the server next looks; until then it is counted here.
public static class EventEnergy
{
    /// How much there is, and in how many milliseconds there is one more: 0 when it is full.
    public static (long Value, long Next) Get(IEnergyEvent record)
    {
        if (record.Energy.Item is not { } item)
            return (0, 0);
        var (owned, limit, refill) = (item.GetQuantity(), record.Energy.Limit, record.Energy.RefillTime);
        if (
            owned >= limit
            || UserInfo.Get().EventHistoryManager.enteredEvents.GetValueOrDefault(record.GetInternalId())?.energyItemMap is not { } energies
            || !energies.TryGetValue(item.internalId, out var energy)
        )
            return (owned, 0);
        var passed = PlayerFacts.Current.ServerTime - energy.startTime;
        var value = owned + (refill > 0 ? passed / refill : 0);
        return value >= limit || refill <= 0 ? (Math.Min(value, limit), 0) : (value, refill - passed % refill);
    }
}
