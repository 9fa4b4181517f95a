using Tarnwick.Records;

namespace Tarnwick.Main.Player;

/// The energy for an event's battles. The server only adds refilled energy with the next call, so until then it is computed here.
public static class EventEnergy
{
    /// The current amount, and the milliseconds until the next unit; 0 if it is full.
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
