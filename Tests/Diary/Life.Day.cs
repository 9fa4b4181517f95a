/*
 * Handles what a day brings without a fight: calendar presents, popups, idle income, letters and
 * missions. Wake claims the presents and goes on to ComeHome if no calendar opened, so presents
 * and market popups do not come together. The times kept in seen are read by the market's Stall,
 * which answers the questions of the shop's records. Letters and missions work with what the
 * server reports, and remarkable things go into the notes.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Diary;

/// The daily routine: presents, popups, towers, letters, missions.
sealed partial class Life
{
    /// When the market's popups were last seen.
    readonly Dictionary<string, long> seen = [];
    /// <summary>
    /// Ids of letters that were already noted, so a letter that stays in the inbox is noted once.
    /// </summary>
    readonly HashSet<int> letters = [];

    /// Presents of a new day come first, then the market's popups. Both cover the map.
    void Wake(bool isFirstToday)
    {
        place = "calendars";
        // The values are taken out before the call, so that the comparison below has the old state
        // even if the account is updated meanwhile.
        var before = Me.accountDailyLoginManager.dailyCalendarMap.ToDictionary(c => c.Key, c => (c.Value.eventId, c.Value.totalCollected));
        if (Ask(Calls.ClaimDailyRewards, new()) is not { dailyLoginManager: { } calendars })
            return;
        var opened = new List<DailyLoginData>();
        // A calendar whose event or count has changed has given a present. One that was unknown
        // before is compared with (0, 0).
        foreach (var (id, status) in calendars.dailyCalendarMap)
            if ((status.eventId, status.totalCollected) != before.GetValueOrDefault(id) && World.GetDailyLoginList()[id] is var calendar)
            {
                // The count starts at one and the days at zero: after the third present, days[2]
                // is the day just claimed.
                opened.Add(calendar);
                if (calendar.days[status.totalCollected - 1].loots.Find(l => l.featured)?.simpleLootDataV2 is { } present)
                    Notes.New("present", $"{present.quantity} {present.itemData.name}");
            }
        // One calendar opens by itself, and then the market waits.
        if (opened.MaxBy(c => c.popupPriority) is { } first)
            Notes.Popup(first.name);
        else
            ComeHome(isFirstToday);
    }

    /// The market's popups appear on the home screen, except after presents and victories.
    void ComeHome(bool isFirstSight)
    {
        // Popups with a DisplayedInc of 0 do not use up the limit and appear even when it is
        // spent. With a limit of 2 and popups that count 1 each, the two with the highest Prio
        // appear.
        var offers = World.shopPopups.limit;
        foreach (var popup in World.shopPopups.popups.Where(p => p.screen == ScreenType.HOME).OrderByDescending(p => p.Prio))
            if ((popup.DisplayedInc == 0 || offers > 0) && popup.IsAvailable())
            {
                offers -= popup.DisplayedInc;
                seen[popup.id] = Facts.ServerTime;
                popup.OnSeen();
                if (isFirstSight)
                    Notes.Popup(popup.id);
            }
    }

    void GatherFromTowers() => Ask(Calls.CollectIdle, new());

    void ReadLetters()
    {
        var inbox = Ask(Calls.ReadInbox, new())?.notifications ?? [];
        foreach (var letter in inbox)
            if (letters.Add(letter.id))
                Notes.New("letter", letter.title);
        // Asks only if an unclaimed gift is there, and then for all of them in one call.
        if (inbox.FindAll(l => l is { IsGift: true, consumed: false }) is { Count: > 0 } gifts)
            Ask(Calls.CollectGifts, new() { notificationId = [.. gifts.Select(g => (long)g.id)] });
    }

    void ClaimMissions()
    {
        foreach (var list in World.GetMissionListDataList().Values.ToList())
        {
            if (!list.IsUnlocked() || look.Open(ScheduleKind.Mission, list.internalId) == null)
                continue;
            // The search starts again after each claim, so a mission that the claim itself
            // completes is found, too. A refusal must end the loop, or else the same mission would
            // be found for ever.
            while (list.missions.Find(m => CanClaim(list, m)) is { } mission)
            {
                place = list.name;
                if (Ask(Calls.CollectMissions, new() { missionListId = list.internalId, missionIds = [mission.id] }) == null)
                    break;
                if (list.type == MissionListData.Type.ACHIEVEMENT || list.HasTicket)
                    Notes.New(list.name, $"{mission.id}");
            }
            // The order of the conditions matters: the call comes after the checks of points and
            // status, and the name comes after the call. So daily chests are collected, but not
            // noted.
            for (var i = 0; i < list.chestData.chestSteps.Count; i++)
                if (
                    list.chestData.chestItem is { } points
                    && Facts.GetQuantity(points) >= list.chestData.chestSteps[i].currencyValueNeeded
                    && Me.accountMissionsManager.missions.GetValueOrDefault(list.internalId)?.chestStatus.GetValueOrDefault(i)?.collected
                        != true
                    && Ask(Calls.CollectChests, new() { missionListId = list.internalId, chestIds = [i] }) != null
                    && list.name != "daily"
                )
                    Notes.New($"{list.name} chest", $"{i + 1}");
        }
    }

    /// <summary>
    /// A mission with an objective that the client is trusted to report is left alone. One without
    /// objectives passes the last test.
    /// </summary>
    bool CanClaim(MissionListData list, MissionData mission) =>
        mission.IsOpen(list.internalId)
        && !Facts.IsMissionClaimed(list.internalId, mission.id)
        && mission.objectives.TrueForAll(o => !o.IsClientTrusted() && o.IsCompleted(list.internalId));
}
