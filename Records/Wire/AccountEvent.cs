using Tarnwick.Records.Core;

namespace Tarnwick.Records.Wire;

/// The player's part in an event, as the account holds it. Times are date ticks: 0 is no bound, −1 once the event has left the calendar.
public sealed class AccountEvent
{
    public long startTimeTick;
    public long endTimeTick;
    public long guildId;
    public int castleId;
    public int schedulerEventId = -1;
    public int gamePlayEventId;
    public string? leaderboardKey;
    public string? guildLb;
    public Dictionary<int, AccountEventEnergy> energyItemMap = [];
    public bool madeAPurchase;

    public AccountEvent() { }

    public AccountEvent(ScheduleEvent? scheduled) => UpdateFromScheduler(scheduled);

    static long Now => TimeSyncManager.GetCurrentServerTimeAsUTCDateTimeTicks();

    public bool IsActiveAndRunning() =>
        schedulerEventId != -1 && (startTimeTick == 0 || startTimeTick <= Now) && (endTimeTick == 0 || Now < endTimeTick);

    public long getMillissecondsBeforeEnd() => endTimeTick == 0 ? long.MaxValue : (endTimeTick - Now) / TimeSpan.TicksPerMillisecond;

    public void UpdateFromScheduler(ScheduleEvent? scheduled) =>
        (schedulerEventId, startTimeTick, endTimeTick) =
            scheduled == null ? (-1, 0, 0) : (scheduled.id, scheduled.startTimeTicks, scheduled.endTimeTicks);
}

public sealed class AccountEventEnergy
{
    /// When the refill began, in server milliseconds.
    public long startTime;
}
