using System.Text.Json.Nodes;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Server.Accounts;

namespace Tarnwick.Server.Rules;

/// A new day: each open calendar moves on by one and gives its present.
static class Days
{
    public static void AddTo(Routes routes) => routes.Post("/accounts/updateAccount", Access.Account, call =>
        {
            var player = call.Account.player;
            var today = new DateTimeOffset(call.Services.Clock.Today, TimeSpan.Zero).ToUnixTimeMilliseconds();
            foreach (var calendar in call.Services.World.Catalogue.GetDailyLoginList().Values)
            {
                if (!calendar.IsUnlocked() || call.Open(ScheduleKind.DailyLogin, calendar.internalId) is not { } window)
                    continue;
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
                if (status.lastDayCollected >= today || status.totalCollected >= calendar.days.Count)
                    continue;
                foreach (var loot in calendar.days[status.totalCollected].loots)
                foreach (var (item, amount) in LootDice.Roll(loot))
                    call.Changes.Give(item, amount, (int)ReceivableSourceEnum.DAILY_LOGIN);
                status.totalCollected++;
                status.lastDayCollected = today;
            }
            var answer = call.Changes.Answer(ReceivableSourceEnum.DAILY_LOGIN);
            answer["dailyLoginManager"] = Wire.ToNode(player.accountDailyLoginManager);
            return answer;
        });
}
