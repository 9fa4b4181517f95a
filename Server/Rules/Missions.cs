using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// Missions: what the player does counts in every list that runs and asks for it, and each reward is given once.
/// Rules tell of deeds through <see cref="Changes.Did"/>.
static class Missions
{
    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.CollectMissions, Access.Account, CollectMissions);
        routes.On(Calls.CollectChests, Access.Account, CollectChests);
    }

    /// Opens an empty page for each list that runs in a new window. The program does the same alone, at the same moment.
    public static void TurnPages(Call call)
    {
        foreach (var list in call.Services.World.Catalogue.GetMissionListDataList().Values)
            PageOf(call, list);
    }

    /// What counts in the window that is open now; none for a list that does not run.
    static AccountMissionList? PageOf(Call call, MissionListData list)
    {
        if (call.Open(ScheduleKind.Mission, list.internalId) is not { } window)
            return null;
        var pages = call.Account.player.accountMissionsManager.missions;
        if (!pages.TryGetValue(list.internalId, out var page) || page.eventId != window.Id)
        {
            pages[list.internalId] = page = new()
            {
                eventId = window.Id,
                startTime = window.Start,
                endTime = window.End,
            };
            list.ResetCurrencies();
        }
        // Passes look for the counter of their ticket, although the purse tells who holds it.
        foreach (var objective in list.missions.SelectMany(m => m.objectives))
            if ((!objective.IsSaveDependent() || list.shopUnlockShortcut != null) && page.Find(objective) == null)
                page.criteriaStatuses.Add(new() { type = (int)objective.type, parameters = [.. objective.parameters] });
        return page;
    }

    /// Moves every counter that a deed concerns, and tells which did and from where. A counter without parameters takes deeds of all kinds.
    public static IEnumerable<(MissionListData List, CriteriaValue Counter, int Old)> Count(
        Call call,
        MissionObjectiveType deed,
        int about,
        long times
    )
    {
        foreach (var list in call.Services.World.Catalogue.GetMissionListDataList().Values)
        foreach (var counter in PageOf(call, list)?.criteriaStatuses ?? [])
        {
            if (counter.type != (int)deed || counter.parameters is [var asked, ..] && asked != about)
                continue;
            var old = counter.value;
            counter.value = (int)Math.Min(int.MaxValue, old + times);
            yield return (list, counter, old);
        }
    }

    static (MissionListData, AccountMissionList) Find(Call call, int listId)
    {
        if (
            call.Services.World.Catalogue.GetMissionListDataList().GetValueOrDefault(listId) is not { } list
            || PageOf(call, list) is not { } page
        )
            throw new Refusal("MISSION_LIST_CLOSED");
        return list.IsUnlocked() ? (list, page) : throw new Refusal("MISSION_LIST_LOCKED");
    }

    static BaseLootResponse CollectMissions(Call call, MissionCollectRequest request)
    {
        var (list, page) = Find(call, request.missionListId);
        var source = list.type == MissionListData.Type.ACHIEVEMENT ? ReceivableSourceEnum.ACHIEVEMENT : ReceivableSourceEnum.MISSION;
        // One may open the next, whatever their order.
        for (var wanted = request.missionIds.ToHashSet(); wanted.Count > 0; )
        {
            var mission = list.missions.Find(m => wanted.Contains(m.id) && CanBeClaimed(m)) ?? throw new Refusal("MISSION_NOT_COMPLETE");
            wanted.Remove(mission.id);
            page.missionStatus[mission.id] = new() { collected = true };
            call.Changes.Give(mission.loots, source);
            call.Changes.Did(MissionObjectiveType.COMPLETE_MISSION_IN_LIST, list.internalId);
        }
        return call.Changes.Answer(source);

        // Some things only the player's own program can know.
        bool CanBeClaimed(MissionData mission) =>
            mission.IsOpen(list.internalId)
            && !call.Facts.IsMissionClaimed(list.internalId, mission.id)
            && mission.objectives.TrueForAll(o => o.IsClientTrusted() || o.IsCompleted(list.internalId));
    }

    static BaseLootResponse CollectChests(Call call, ChestCollectRequest request)
    {
        var (list, page) = Find(call, request.missionListId);
        var chest = list.chestData;
        foreach (var index in request.chestIds.Distinct())
        {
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
