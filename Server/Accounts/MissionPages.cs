using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Accounts;

/// What the player has done for each mission list. A page counts for one window of its list; rules tell of deeds through <see cref="Changes.Did"/>.
static class MissionPages
{
    /// Opens an empty page for each list that runs in a new window. The program does the same alone, at the same moment.
    public static void Open(Call call)
    {
        foreach (var list in call.Services.World.Catalogue.GetMissionListDataList().Values)
            Of(call, list);
    }

    /// What counts in the window that is open now; none for a list that does not run.
    public static AccountMissionList? Of(Call call, MissionListData list)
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
