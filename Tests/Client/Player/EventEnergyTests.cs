/*
 * Compares the energy of an event with a simple count made minute by minute. The stock and the
 * start of the refill are set once, then only the clock moves. EventEnergy must therefore derive
 * the amount and the remaining wait from the time that has passed, as nothing adds lamps on the
 * way.
 */
using Tarnwick.Client;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Xunit;

namespace Tarnwick.Tests.Client.Player;

/// A fair whose lamps come back one by one, every five minutes, until there are ten.
public sealed class EventEnergyTests()
    : PlayerFixture(
        """
        {
            "event item lamp": { "id": 70 }, "event item punch": {}, "refresh energy": { "item": "lamp", "limit": 10, "refresh": 60, "costs": [["50 gold"]] },
            "region meadow": { "mode": "SPECIAL" },
            "regional event fair": { "id": 2, "schedulerId": 20, "energy": { "config": "energy", "refillTime": 5, "potion": "punch" }, "difficulties": [{ "region": "meadow" }] },
        }
        """
    )
{
    /// Compares with a count minute by minute.
    [Theory]
    [InlineData(0)]
    [InlineData(7)]
    [InlineData(9)]
    [InlineData(10)]
    [InlineData(12)]
    public void Energy_comes_back_while_the_player_waits(int owned)
    {
        // Matches the event's refillTime of 5 minutes. The refresh of 60 in the energy record does
        // not apply here.
        const int refill = 5;
        var record = Get<SpecialEventData>("fair");
        var item = record.Energy.Item!;
        Info.InventoryManager.UpdateItem(
            item.itemType,
            item.internalId,
            owned,
            false,
            ReceivableSourceEnum.GIFT,
            ReceivableSourceEnum.GIFT
        );
        Info.EventHistoryManager.enteredEvents[2] = new();
        // The outer key is the event's id and the inner one the item's. The refill starts now, so
        // minute 0 of the loop is its beginning.
        Info.UpdateEnergies(new() { [2] = new() { [item.internalId] = new() { startTime = TimeSyncManager.GetCurrentServerTime() } } });
        var energy = owned;
        for (var minute = 0; minute < 70; minute++)
        {
            // Starting from 7, lamps come back at minutes 5, 10 and 15, and then it stops at 10. A
            // stock of 12 is above the limit and is neither filled nor cut.
            if (minute > 0 && minute % refill == 0 && energy < 10)
                energy++;
            SetTime(noon.AddMinutes(minute));
            // At minute 7 the next lamp is 5 - 7 % 5 = 3 minutes away. At the limit or above it
            // the wait is 0.
            Assert.Equal(
                (minute, energy, energy < 10 ? refill - minute % refill : 0),
                (minute, (int)EventEnergy.Get(record).Value, (int)(EventEnergy.Get(record).Next / TimeUnit.MIN_IN_MS))
            );
        }
    }
}
