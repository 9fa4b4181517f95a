/*
 * Manages the temple slots of a player. A slot exists in the dictionary only once it is bought; a
 * positive `unitId` means that a hero is in it, and a `refreshEndTime` in the future means that it
 * rests. Use fills an empty slot, FreeSlot empties it and starts the rest, RefreshSlot ends the
 * rest for a price, and Unlock adds the next slot.
 */
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// The celestial temple: slots in which heroes borrow a level. A slot that a hero has left must rest.
static class Temple
{
    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.UseSlot, Access.Account, Use);
        routes.On(Calls.FreeSlot, Access.Account, (call, request) =>
        {
            var slot = Find(call, request.slotId);
            // An empty slot is refused, so a repeated request cannot start the rest again.
            if (slot.unitId <= 0)
                throw new Refusal("SLOT_NOT_READY");
            // The end is stored as a point in server time, so nothing has to count down: two hours
            // add 7,200,000 milliseconds.
            var hours = call.Catalogue.linkedLvlData.restHours;
            (slot.unitId, slot.refreshEndTime) = (-1, call.ServerTime + (long)(hours * TimeUnit.HOUR_IN_MS));
            return new() { temple = Of(call) };
        });
        routes.On(Calls.RefreshSlot, Access.Account, (call, request) =>
        {
            var slot = Find(call, request.slotId);
            // Only an empty slot that still rests can be refreshed, so nobody pays for a slot that
            // Use would accept anyway.
            if (slot.unitId > 0 || slot.refreshEndTime <= call.ServerTime)
                throw new Refusal("SLOT_NOT_READY");
            call.Changes.Pay(call.Catalogue.linkedLvlData.refreshCost);
            slot.refreshEndTime = -1;
            return call.Changes.In(new LinkedLvlCostResponse { temple = Of(call) });
        });
        routes.On(Calls.UnlockSlot, Access.Account, Unlock);
    }

    static AccountLinkedLvlManager Of(Call call) => call.Player.accountCelestialTempleManager;

    static AccountLinkedLvlSlot Find(Call call, int id) => Of(call).slots.GetValueOrDefault(id) ?? throw new Refusal("SLOT_LOCKED");

    static LinkedLvlResponse Use(Call call, UseSlotRequest request)
    {
        var (slot, temple) = (Find(call, request.slotId), Of(call));
        // A rest that ends at this very millisecond is over here, and RefreshSlot refuses it then,
        // so an empty slot is either usable or refreshable.
        if (slot.unitId > 0 || slot.refreshEndTime > call.ServerTime)
            throw new Refusal("SLOT_NOT_READY");
        // More than `linkedLvlCount` heroes must be outside before one goes in. If it were 5, a
        // player with 8 heroes could link three, and the fourth would be refused.
        var heroes = call.Player.unitInventory.content;
        if (!heroes.Exists(u => u.id == request.unitId))
            throw new Refusal("UNIT_NOT_OWNED");
        // Enough heroes must stay outside to lend their level.
        if (temple.LinkedIds.Contains(request.unitId) || heroes.Count - temple.LinkedIds.Count() <= GameConstants.linkedLvlCount)
            throw new Refusal("UNIT_NOT_ALLOWED");
        (slot.unitId, slot.refreshEndTime) = (request.unitId, -1);
        return new() { temple = temple };
    }

    /// Slots are bought in the order of the content.
    static LinkedLvlCostResponse Unlock(Call call, UnlockSlotRequest request)
    {
        var slots = Of(call).slots;
        // The first slot of the content that the player lacks, or null when all are bought. A
        // repeated request names a slot already bought and is refused before paying.
        var next = call.Catalogue.linkedLvlData.slots.Find(s => !slots.ContainsKey(s.id));
        if (next == null || next.id != request.slotId)
            throw new Refusal("SLOT_LOCKED");
        // Without gem costs the slot is not for sale for gems; paying the empty list would make it
        // free.
        if (request.useGems && next.hardCosts.Count == 0)
            throw new Refusal("BAD_REQUEST");
        call.Changes.Pay(request.useGems ? next.hardCosts : next.costs);
        slots[next.id] = new();
        return call.Changes.In(new LinkedLvlCostResponse { temple = Of(call) });
    }
}
