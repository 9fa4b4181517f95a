/*
 * Fills an event's energy up to its limit, either for a price through Refill or for an advert
 * through TakeBoost. Both check that the event is being played and that the bar has room before
 * they charge or start a cooldown. Adverts that do not refill record a boost instead, bound to a
 * castle floor or to a time.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// Fills up the energies of events, for an advert or for a price that rises each time.
static class Energies
{
    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.RefillEnergy, Access.Account, Refill);
        routes.On(Calls.TakeAdvertBoost, Access.Account, TakeBoost);
    }

    static IEnumerable<SpecialEventData> Fairs(Call call) => call.Catalogue.registryEventData.Records.OfType<SpecialEventData>();

    /// <summary>
    /// Gives just what is missing: with a limit of 10 and 4 left, 6. Callers run CheckRoom first,
    /// so the difference is above zero.
    /// </summary>
    static void Fill(Call call, EnergyConfig energy, ReceivableSourceEnum source) =>
        call.Changes.Give(energy.Item!, energy.Limit - call.Facts.GetQuantity(energy.Item!), (int)source);

    /// Refuses to fill up a full bar.
    static void CheckRoom(Call call, EnergyConfig energy)
    {
        // Settled before the quantity is read, so that the check sees the resulting amount.
        call.Changes.Settle(energy.Item!);
        if (call.Facts.GetQuantity(energy.Item!) >= energy.Limit)
            throw new Refusal("ENERGY_FULL");
    }

    static RefillResponse Refill(Call call, RefillRequest request)
    {
        var fair = Fairs(call).FirstOrDefault(f => f.Energy.RefreshID == request.configId) ?? throw new Refusal("BAD_ITEM");
        Events.CheckPlayed(call, fair);
        CheckRoom(call, fair.Energy);
        var id = fair.Energy.Item!.internalId;
        var bought = call.Player.refreshItemManager ??= new();
        // Without a running state a new one starts now with a count of 0, which brings the price
        // back to its first step.
        var state = bought.GetRunning(id, fair.Energy.RefreshTime, call.ServerTime)
            ?? (bought.stateMap[id] = new() { startTime = call.ServerTime });
        // The price is taken before the count rises, so the first refill costs step 0 and the
        // second step 1.
        call.Changes.Pay(fair.Energy.GetRefreshCosts(state.count));
        state.count++;
        Fill(call, fair.Energy, ReceivableSourceEnum.REFRESH_ITEM);
        return call.Changes.In(new RefillResponse { state = state });
    }

    /// An event's advert fills up the energy, or raises the points for a while.
    static AdsBoostResponse TakeBoost(Call call, AdsBoostRequest request)
    {
        var record = call.Catalogue.registryEventData.Records.FirstOrDefault(e => e.GetAdsIds()?.Contains(request.adsId) == true)
            ?? throw new Refusal("BAD_ITEM");
        Events.CheckPlayed(call, record);
        var boosts = (call.Player.accountBoostManager ??= new()).boosts;
        // A new boost enters the map only at the end, so a refusal leaves no trace of it.
        var (now, boost) = (call.ServerTime, boosts.GetValueOrDefault(request.adsId) ?? new());
        if (record is SpecialEventData { refillAd: { } refill } fair && refill.internalId == request.adsId)
        {
            if (now < boost.cooldownStart + refill.CD)
                throw new Refusal("ADS_ERROR_NOT_ALLOWED");
            CheckRoom(call, fair.Energy);
            boost.cooldownStart = now;
            Fill(call, fair.Energy, ReceivableSourceEnum.ADS);
        }
        // In a castle it lasts for the present floor.
        else if (record is HeroEventData hero)
        {
            // The end time is -1 because floors bound this boost. If GetCastleFloor returns 0,
            // floor 1 is added; the union keeps a repeated advert from listing it twice.
            boost.endTime = -1;
            boost.boostedFloors = [.. boost.boostedFloors.Union([call.Facts.GetCastleFloor(hero.castleData.internalId) + 1])];
        }
        else
            boost.endTime = now + AdsEventBoost.Lasts;
        boosts[request.adsId] = boost;
        return call.Changes.In(new AdsBoostResponse { boost = boost });
    }
}
