using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Server.Rules;

namespace Tarnwick.Server.Accounts;

/// The progress in each mission list, which begins anew with each window of the list. Rules report deeds to <see cref="Changes.Did"/>.
static class MissionPages
{
    /// Begins anew where a list runs in a new window. The game does the same by itself at that moment.
    public static void Open(Call call)
    {
        foreach (var list in call.Catalogue.GetMissionListDataList().Values)
            if (Of(call, list) == null)
                SendRest(call, list);
    }

    /// The progress in the present window; null for a list that does not run.
    public static AccountMissionList? Of(Call call, MissionListData list)
    {
        if (call.Open(ScheduleKind.Mission, list.internalId) is not { } window)
            return null;
        var pages = call.Player.accountMissionsManager.missions;
        if (!pages.TryGetValue(list.internalId, out var page) || page.eventId != window.Id)
        {
            SendRest(call, list);
            pages[list.internalId] = page = new()
            {
                eventId = window.Id,
                startTime = window.Start,
                endTime = window.End,
            };
            list.ResetCurrencies();
        }
        // Season passes need the counter of their ticket, although it depends on the inventory.
        foreach (var objective in list.missions.SelectMany(m => m.objectives))
            if ((!objective.IsSaveDependent() || list.shopUnlockShortcut != null) && page.Find(objective) == null)
                page.criteriaStatuses.Add(new() { type = (int)objective.type, parameters = [.. objective.parameters] });
        return page;
    }

    /// What was done and not collected in time comes by letter, but for the errands of a day or a week.
    static void SendRest(Call call, MissionListData list)
    {
        if (
            list.chestData.chestItem != null
            || !list.IsUnlocked()
            || call.Player.accountMissionsManager.missions.GetValueOrDefault(list.internalId) is not { } page
        )
            return;
        var loots = new List<Loot>();
        while (list.missions.Find(m => m.IsOpen(list.internalId) && !IsCollected(m) && m.IsCompleted(list.internalId)) is { } step)
        {
            page.missionStatus[step.id] = new() { collected = true };
            loots.AddRange(step.loots);
        }
        if (loots.Count > 0)
            Letters.SendGift(call, new() { title = "LETTER_REST_TITLE", content = "LETTER_REST_TEXT" }, loots);

        bool IsCollected(MissionData mission) => page.missionStatus.GetValueOrDefault(mission.id)?.collected == true;
    }

    /// Raises every counter that a deed concerns, and returns them with their old values. A counter without parameters counts all deeds of
    /// its type.
    public static IEnumerable<(MissionListData List, CriteriaValue Counter, int Old)> Count(
        Call call,
        MissionObjectiveType deed,
        int about,
        long times
    )
    {
        foreach (var list in call.Catalogue.GetMissionListDataList().Values)
        foreach (var counter in Of(call, list)?.criteriaStatuses ?? [])
        {
            if (counter.type != (int)deed || counter.parameters is [var asked, ..] && asked != about)
                continue;
            var old = counter.value;
            counter.value = (int)Math.Min(int.MaxValue, old + times);
            yield return (list, counter, old);
        }
    }
}
