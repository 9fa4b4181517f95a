using System.Text.Json.Nodes;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Accounts;

namespace Tarnwick.Server.Rules;

/// What the towers make while nobody plays: half a day at most, minutes under a boost twice.
static class Idle
{
    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.CollectIdle, Access.Account, (call, _) =>
        {
            var items = call.Services.World.Catalogue.GetItemDataList();
            var rewards = call.Account.player.idleManager.GetRewards(call.Services.Clock.Milliseconds);
            // Who comes too early loses nothing of what has begun.
            if (rewards.Count == 0)
                return Answer(call);
            foreach (var reward in rewards)
                if (items.GetValueOrDefault(reward.instanceId) is { } item)
                    call.Changes.Give(item, reward.quantity, (int)ReceivableSourceEnum.IDLE_MODE_REWARD);
            call.Changes.Did(MissionObjectiveType.COLLECT_NOT_EMPTY_IDLE_LOOT);
            Restart(call);
            return Answer(call);
        });
        routes.On(Calls.BoostIdle, Access.Account, (call, _) =>
        {
            var boosts = call.Account.player.idleManager.idleBoosts;
            var now = call.Services.Clock.Milliseconds;
            var running = boosts.LastOrDefault(b => b.endTime > now);
            if (running != null && running.endTime - now > GameConstants.idleBoostDurationToUpdate * TimeUnit.HOUR_IN_MS)
                throw new Refusal("BOOST_STILL_RUNNING");
            var end = Math.Min(
                (running?.endTime ?? now) + GameConstants.idleAdsBoostDurationInHours * TimeUnit.HOUR_IN_MS,
                now + GameConstants.maxIdleBoostDuration * TimeUnit.HOUR_IN_MS
            );
            if (running != null)
                running.endTime = end;
            else
                boosts.Add(new() { startTime = now, endTime = end });
            return Answer(call);
        });
    }

    static CollectIdleRewardsResponse Answer(Call call) =>
        call.Changes.In(new CollectIdleRewardsResponse { idleManager = call.Account.player.idleManager });

    static IdleModeLoot? Tier(Call call) =>
        call.Services.World.Catalogue.GetJsonGameData<IdleModeLootData>(JsonGameDataType.IDLE_MODE)?.GetIdleModeLoot(Towers(call));

    static int Towers(Call call) => call.Account.player.accountBattleHistoryManager.takenTowers?.Count ?? 0;

    /// Everything begins anew at the present rate.
    public static void Restart(Call call)
    {
        var idle = call.Account.player.idleManager;
        var now = call.Services.Clock.Milliseconds;
        idle.statusMap = (Tier(call)?.loots ?? [])
            .DistinctBy(l => l.itemId)
            .ToDictionary(
                l => l.itemId,
                _ => new IdleStatus
                {
                    startTime = now,
                    towerCount = Towers(call),
                    stateList = { [0] = [new() { towerCount = Towers(call), startTime = now }] },
                }
            );
        idle.idleBoosts.RemoveAll(b => b.endTime <= now);
    }

    /// One more tower: the old rate ends, the new one begins.
    public static void RaiseTier(Call call)
    {
        var idle = call.Account.player.idleManager;
        var now = call.Services.Clock.Milliseconds;
        foreach (var loot in (Tier(call)?.loots ?? []).DistinctBy(l => l.itemId))
        {
            if (!idle.statusMap.TryGetValue(loot.itemId, out var status))
                idle.statusMap[loot.itemId] = status = new() { startTime = now, stateList = { [0] = [] } };
            var states = status.stateList[0];
            if (states is [.., { endTime: 0 } running])
                running.endTime = Math.Min(now, status.GetEndTime());
            status.towerCount = Towers(call);
            states.Add(new() { towerCount = Towers(call), startTime = now });
        }
    }
}
