/*
 * Pays out finished missions and the chests of mission lists. Both handlers start with Find, which
 * pairs the list from the catalogue with the player's page for it, where the status of each
 * mission and chest is kept. They mark an item as collected on that page before giving its loots,
 * and gather the result in call.Changes for the answer.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Accounts;

namespace Tarnwick.Server.Rules;

/// Gives the rewards of missions and their chests, each once.
static class Missions
{
    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.CollectMissions, Access.Account, CollectMissions);
        routes.On(Calls.CollectChests, Access.Account, CollectChests);
    }

    static (MissionListData, AccountMissionList) Find(Call call, int listId)
    {
        // A list without a page for this player counts as closed, just like an unknown one.
        if (
            call.Catalogue.GetMissionListDataList().GetValueOrDefault(listId) is not { } list
            || MissionPages.Of(call, list) is not { } page
        )
            throw new Refusal("MISSION_LIST_CLOSED");
        return list.IsUnlocked() ? (list, page) : throw new Refusal("MISSION_LIST_LOCKED");
    }

    static BaseLootResponse CollectMissions(Call call, MissionCollectRequest request)
    {
        var (list, page) = Find(call, request.missionListId);
        var source = list.type == MissionListData.Type.ACHIEVEMENT ? ReceivableSourceEnum.ACHIEVEMENT : ReceivableSourceEnum.MISSION;
        // Claiming one may open another, so their order in the request does not matter.
        for (var wanted = request.missionIds.ToHashSet(); wanted.Count > 0; )
        {
            // Each round takes the first mission that can be claimed now. If B opens only after A,
            // a request for B and A claims A first and then B. When none of the rest can be
            // claimed, unknown ids among them, the request is refused; otherwise each round
            // removes one, so the loop ends.
            var mission = list.missions.Find(m => wanted.Contains(m.id) && CanBeClaimed(m)) ?? throw new Refusal("MISSION_NOT_COMPLETE");
            wanted.Remove(mission.id);
            page.missionStatus[mission.id] = new() { collected = true };
            call.Changes.Give(mission.loots, source);
            // Reported inside the loop, so that missions which count completed ones can be claimed
            // in the next round.
            call.Changes.Did(MissionObjectiveType.COMPLETE_MISSION_IN_LIST, list.internalId);
        }
        return call.Changes.Answer(source);

        // Some objectives only the game can check, and some missions are left to it.
        bool CanBeClaimed(MissionData mission) =>
            mission.IsOpen(list.internalId)
            && !call.Facts.IsMissionClaimed(list.internalId, mission.id)
            && mission.objectives.TrueForAll(o => mission.clientTrusted || o.IsClientTrusted() || o.IsCompleted(list.internalId));
    }

    static BaseLootResponse CollectChests(Call call, ChestCollectRequest request)
    {
        var (list, page) = Find(call, request.missionListId);
        var chest = list.chestData;
        // Without Distinct, an index sent twice would find its chest collected and refuse the
        // request.
        foreach (var index in request.chestIds.Distinct())
        {
            // Refuses an index outside the steps, a collected chest, and one that needs more of
            // the chest item than the player has. The item is only compared, not spent, so the
            // same amount can open several steps.
            if (
                chest.chestSteps.ElementAtOrDefault(index) is not { } step
                || page.chestStatus.GetValueOrDefault(index)?.collected == true
                || call.Facts.GetQuantity(chest.chestItem!) < step.currencyValueNeeded
            )
                throw new Refusal("MISSION_CHEST_CLOSED");
            page.chestStatus[index] = new() { collected = true };
            call.Changes.Give(step.stepRewards, ReceivableSourceEnum.MISSION_CHEST);
        }
        return call.Changes.Answer(ReceivableSourceEnum.MISSION_CHEST);
    }
}
