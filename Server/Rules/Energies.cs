using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// The energies of events. They come back by themselves, one after the other, and can be filled up for a price that rises each time.
/// An account holds what there was when the refill began; who touches it counts first what has come back since.
static class Energies
{
    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.RefillEnergy, Access.Account, Refill);
        routes.On(Calls.TakeAdvertBoost, Access.Account, TakeBoost);
    }

    static IEnumerable<SpecialEventData> Fairs(Call call) =>
        call.Services.World.Catalogue.registryEventData.Records.OfType<SpecialEventData>();

    static AccountEvent? RunOf(Call call, EventData record) =>
        call.Account.player.accountEventManager.enteredEvents.GetValueOrDefault(record.internalId);

    /// Counts what has come back of an item, if it is an energy. To be called before anybody looks at it or changes it.
    public static void Settle(Call call, ItemData item)
    {
        if (
            item is not EventItemData
            || Fairs(call).FirstOrDefault(f => ReferenceEquals(f.Energy.Item, item)) is not { Energy: var energy } fair
            || RunOf(call, fair)?.energyItemMap.GetValueOrDefault(item.internalId) is not { } refill
        )
            return;
        Tell(call, fair);
        var (now, held) = (call.Services.Clock.Milliseconds, call.Facts.GetQuantity(item));
        var back = energy.BackSince(refill.startTime, now, held);
        // A full bar waits: its refill begins when something is taken out.
        refill.startTime = held + back >= energy.Limit ? now : refill.startTime + back * energy.RefillTime;
        if (back > 0)
            call.Changes.Item(item, back);
    }

    /// The answer says since when the event's energies come back.
    public static void Tell(Call call, EventData record)
    {
        if (RunOf(call, record) is { energyItemMap: { Count: > 0 } refills })
            call.Changes.Refills[record.internalId] = refills;
    }

    static void Fill(Call call, EnergyConfig energy, ReceivableSourceEnum source) =>
        call.Changes.Give(energy.Item!, energy.Limit - call.Facts.GetQuantity(energy.Item!), (int)source);

    /// Nobody pays for a full bar.
    static void CheckRoom(Call call, EnergyConfig energy)
    {
        Settle(call, energy.Item!);
        if (call.Facts.GetQuantity(energy.Item!) >= energy.Limit)
            throw new Refusal("ENERGY_FULL");
    }

    static RefillResponse Refill(Call call, RefillRequest request)
    {
        var fair = Fairs(call).FirstOrDefault(f => f.Energy.RefreshID == request.configId) ?? throw new Refusal("BAD_ITEM");
        Events.CheckPlayed(call, fair);
        CheckRoom(call, fair.Energy);
        var (now, bought, id) = (
            call.Services.Clock.Milliseconds,
            call.Account.player.refreshItemManager ??= new(),
            fair.Energy.Item!.internalId
        );
        var state = bought.GetRunning(id, fair.Energy.RefreshTime, now) ?? (bought.stateMap[id] = new() { startTime = now });
        call.Changes.Pay(fair.Energy.GetRefreshCosts(state.count));
        state.count++;
        Fill(call, fair.Energy, ReceivableSourceEnum.REFRESH_ITEM);
        return call.Changes.In(new RefillResponse { state = state });
    }

    /// What an event gives for a watched advert: a full bar, or more points for a while.
    static AdsBoostResponse TakeBoost(Call call, AdsBoostRequest request)
    {
        var record = call.Services.World.Catalogue.registryEventData.Records.FirstOrDefault(e =>
            e.GetAdsIds()?.Contains(request.adsId) == true
        ) ?? throw new Refusal("BAD_ITEM");
        Events.CheckPlayed(call, record);
        var boosts = (call.Account.player.accountBoostManager ??= new()).boosts;
        var (now, boost) = (call.Services.Clock.Milliseconds, boosts.GetValueOrDefault(request.adsId) ?? new());
        if (record is SpecialEventData { refillAd: { } refill } fair && refill.internalId == request.adsId)
        {
            if (now < boost.cooldownStart + refill.CD)
                throw new Refusal("ADS_ERROR_NOT_ALLOWED");
            CheckRoom(call, fair.Energy);
            boost.cooldownStart = now;
            Fill(call, fair.Energy, ReceivableSourceEnum.ADS);
        }
        // In a castle it lasts as long as one stays on the floor.
        else if (record is HeroEventData hero)
        {
            boost.endTime = -1;
            boost.boostedFloors = [.. boost.boostedFloors.Union([call.Facts.GetCastleFloor(hero.castleData.internalId) + 1])];
        }
        else
            boost.endTime = now + AdsEventBoost.Lasts;
        boosts[request.adsId] = boost;
        return call.Changes.In(new AdsBoostResponse { boost = boost });
    }
}
