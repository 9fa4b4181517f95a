/*
 * Answers one claim by going through the calendars and giving at most one reward per day from each
 * that is unlocked and has an open window. Progress is kept per calendar in a status that belongs
 * to a single window.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// Daily rewards: once a day each open calendar gives its next one. One without an end begins again after its last day.
static class Days
{
    [Rules]
    static void AddTo(Routes routes) => routes.On(Calls.ClaimDailyRewards, Access.Account, (call, _) =>
        {
            var (player, today) = (call.Player, call.Today);
            foreach (var calendar in call.Catalogue.GetDailyLoginList().Values)
            {
                if (!calendar.IsUnlocked() || call.Open(ScheduleKind.DailyLogin, calendar.internalId) is not { } window)
                    continue;
                // A status from an earlier window is replaced, so a calendar that opens again
                // starts at its first reward.
                if (
                    !player.accountDailyLoginManager.dailyCalendarMap.TryGetValue(calendar.internalId, out var status)
                    || status.eventId != window.Id
                )
                    player.accountDailyLoginManager.dailyCalendarMap[calendar.internalId] = status = new()
                    {
                        eventId = window.Id,
                        startTime = window.Start,
                        endTime = window.End,
                    };
                if (status.lastDayCollected >= today)
                    continue;
                // Must come before the next check: with 7 days and 7 collected, an endless
                // calendar returns to 0 and gives its first reward, while another is skipped.
                if (calendar.infinitScheduler && status.totalCollected >= calendar.days.Count)
                    status.totalCollected = 0;
                if (status.totalCollected >= calendar.days.Count)
                    continue;
                // The count collected is also the index of the next reward, so a missed day delays
                // rewards but loses none of the sequence.
                call.Changes.Give(calendar.days[status.totalCollected].loots, ReceivableSourceEnum.DAILY_LOGIN);
                status.totalCollected++;
                status.lastDayCollected = today;
            }
            return call.Changes.In(new UpdateAccountResponse { dailyLoginManager = player.accountDailyLoginManager });
        });
}
