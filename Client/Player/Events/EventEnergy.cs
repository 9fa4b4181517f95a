using Tarnwick.Records;

namespace Tarnwick.Client;

/// The energy for an event's battles. The server only adds refilled energy with the next call, so until then it is computed here.
public static class EventEnergy
{
    /// The current amount, and the milliseconds until the next unit; 0 if it is full.
    public static (long Value, long Next) Get(IEnergyEvent record)
    {
        if (record.Energy.Item is not { } item)
            return (0, 0);
        var (owned, limit) = (item.GetQuantity(), record.Energy.Limit);
        if (
            owned >= limit
            || UserInfo.Get().EventHistoryManager.enteredEvents.GetValueOrDefault(record.GetInternalId())?.energyItemMap is not { } energies
            || !energies.TryGetValue(item.internalId, out var energy)
        )
            return (owned, 0);
        var now = PlayerFacts.Current.ServerTime;
        var value = owned + record.Energy.BackSince(energy.startTime, now, owned);
        return (value, value >= limit ? 0 : record.Energy.RefillTime - (now - energy.startTime) % record.Energy.RefillTime);
    }
}
