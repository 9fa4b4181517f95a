/*
 * Pays out what the towers have produced over time and lets players boost that production. Each
 * item has a status whose stateList[0] holds stretches of time with the tower count valid in them;
 * the last one is open, with an endTime of 0. Collecting gives what fits and then calls Restart,
 * which builds all statuses anew, while RaiseTier keeps them and only starts a new stretch. Both
 * take the rate from the number of taken towers, so a new tower must be counted before they are
 * called.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// Idle rewards of the towers.
static class Idle
{
    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.CollectIdle, Access.Account, (call, _) =>
        {
            var items = call.Catalogue.GetItemDataList();
            var rewards = call.Player.idleManager.GetRewards(call.ServerTime);
            var left = new Dictionary<int, long>();
            // Experience first: a new level may raise the caps.
            foreach (
                var reward in rewards.OrderByDescending(r =>
                    items.GetValueOrDefault(r.instanceId) is CurrencyItemData { currencyType: CurrencyEnum.PLAYER_XP }
                )
            )
                if (items.GetValueOrDefault(reward.instanceId) is { } item)
                {
                    // With 100 produced and room for 70, 70 are given and 30 stay in left, which
                    // Restart carries over.
                    var taken = Math.Min(reward.quantity, call.Changes.RoomFor(item));
                    call.Changes.Give(item, taken, (int)ReceivableSourceEnum.IDLE_MODE_REWARD);
                    left[reward.instanceId] = reward.quantity - taken;
                }
            // When nothing can be taken, production goes on.
            if (rewards.TrueForAll(r => left.GetValueOrDefault(r.instanceId) == r.quantity))
                return Answer(call);
            // An empty reward list does not get this far, because TrueForAll holds for it too.
            call.Changes.Did(MissionObjectiveType.COLLECT_NOT_EMPTY_IDLE_LOOT);
            Restart(call, left);
            return Answer(call);
        });
        routes.On(Calls.ActivateBoost, Access.Account, (call, _) =>
        {
            var boosts = call.Player.idleManager.idleBoosts;
            var now = call.ServerTime;
            var running = boosts.LastOrDefault(b => b.endTime > now);
            if (running != null && running.endTime - now > GameConstants.idleBoostDurationToUpdate * TimeUnit.HOUR_IN_MS)
                throw new Refusal("BOOST_STILL_RUNNING");
            // A new boost lengthens the running one, up to a limit counted from now. If a boost
            // gave 4 hours and the limit were 5, then 2 hours left would become 5, not 6.
            var end = Math.Min(
                (running?.endTime ?? now) + GameConstants.idleAdsBoostDurationInHours * TimeUnit.HOUR_IN_MS,
                now + GameConstants.maxIdleBoostDuration * TimeUnit.HOUR_IN_MS
            );
            // The running boost is lengthened in place, so that no second one overlaps it.
            if (running != null)
                running.endTime = end;
            else
                boosts.Add(new() { startTime = now, endTime = end });
            return Answer(call);
        });
    }

    static CollectIdleRewardsResponse Answer(Call call) =>
        call.Changes.In(new CollectIdleRewardsResponse { idleManager = call.Player.idleManager });

    static IdleModeLoot? Tier(Call call) =>
        call.Catalogue.GetJsonGameData<IdleModeLootData>(JsonGameDataType.IDLE_MODE)?.GetIdleModeLoot(Towers(call));

    static int Towers(Call call) => call.Player.accountBattleHistoryManager.takenTowers?.Count ?? 0;

    /// Begins production anew at the present rate. What could not be taken counts as produced already.
    public static void Restart(Call call, IReadOnlyDictionary<int, long>? left = null)
    {
        var idle = call.Player.idleManager;
        var now = call.ServerTime;
        idle.idleBoosts.RemoveAll(b => b.endTime <= now);
        // The boosts have been counted for what was produced so far.
        foreach (var boost in idle.idleBoosts)
            boost.startTime = Math.Max(boost.startTime, now);
        var tier = Tier(call);
        // ToDictionary would throw on a repeated item, so the first loot of each item counts.
        // Without a tier the list is empty and the lambda, which relies on tier, does not run.
        idle.statusMap = (tier?.loots ?? [])
            .DistinctBy(l => l.itemId)
            .ToDictionary(
                l => l.itemId,
                l =>
                {
                    // The start is moved back by the time it takes to produce the leftover. If
                    // that is 10 minutes, a closed stretch covers the last 10 minutes and the open
                    // one follows. Boosts start no earlier than now, so they do not touch the
                    // closed stretch.
                    var begun = now - tier!.TimeFor(l.itemId, left?.GetValueOrDefault(l.itemId) ?? 0);
                    var status = new IdleStatus
                    {
                        startTime = begun,
                        towerCount = Towers(call),
                        stateList = { [0] = [] },
                    };
                    if (begun < now)
                        status
                            .stateList[0]
                            .Add(
                                new()
                                {
                                    towerCount = Towers(call),
                                    startTime = begun,
                                    endTime = now,
                                }
                            );
                    // No endTime is set, which marks the stretch as running; RaiseTier looks for
                    // exactly that.
                    status.stateList[0].Add(new() { towerCount = Towers(call), startTime = now });
                    return status;
                }
            );
    }

    /// Changes the rate after a tower was taken.
    public static void RaiseTier(Call call)
    {
        var idle = call.Player.idleManager;
        var now = call.ServerTime;
        foreach (var loot in (Tier(call)?.loots ?? []).DistinctBy(l => l.itemId))
        {
            // An item that the new tier adds starts now with no stretches. Items that the tier
            // does not list keep their status untouched.
            if (!idle.statusMap.TryGetValue(loot.itemId, out var status))
                idle.statusMap[loot.itemId] = status = new() { startTime = now, stateList = { [0] = [] } };
            var states = status.stateList[0];
            // Closes the stretch at the old rate, but not beyond the status's own end. GetEndTime
            // is asked before the tower count changes and the next stretch is added, so it sees
            // the status as it was.
            if (states is [.., { endTime: 0 } running])
                running.endTime = Math.Min(now, status.GetEndTime());
            status.towerCount = Towers(call);
            states.Add(new() { towerCount = Towers(call), startTime = now });
        }
    }
}
