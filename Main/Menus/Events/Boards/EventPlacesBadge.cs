using Tarnwick.Client;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

/// Counts the leaderboards of an event on which the place of the player or the guild has changed since the last visit.
public sealed class EventPlacesBadge : Badge
{
    public RulesEventData? eventData;

    protected override void OnEnable()
    {
        this.ListenWhileEnabled(_ => ComputeValue(), Notification.Type.RANK_UPDATE);
        ComputeValue();
    }

    public void ComputeValue()
    {
        var (player, guild, seen) = Places(eventData);
        UpdateText((player > 0 && player != seen.Player ? 1 : 0) + (guild > 0 && guild != seen.Guild ? 1 : 0));
    }

    static (int Player, int Guild, (int Player, int Guild) Seen) Places(RulesEventData? record)
    {
        var (player, guild) = EventRankWidget.GetRanks(record);
        return (player, guild, record == null ? default : UserHelper.GetPlacesSeen(record.internalId, RunOf(record)));
    }

    static int RunOf(EventData record) =>
        UserInfo.Get().EventHistoryManager.enteredEvents.GetValueOrDefault(record.internalId)?.schedulerEventId ?? -1;

    /// Marks the present place on a leaderboard as seen.
    public static void See(RulesEventData record, LeaderboardTypeEnum board)
    {
        var (player, guild, seen) = Places(record);
        var now = board == LeaderboardTypeEnum.GUILD ? (seen.Player, guild) : (player, seen.Guild);
        if (now == seen)
            return;
        UserHelper.SetPlacesSeen(record.internalId, RunOf(record), now.Item1, now.Item2);
        NotificationManager.Post(new Notification(Notification.Type.RANK_UPDATE), true);
    }
}
