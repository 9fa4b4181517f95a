using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Player;

/// The player's way through one calendar. Its window is that of the calendar event to which it is bound.
public sealed class DailyLoginStatus : AccountDailyLoginStatus
{
    public long startTimeTick;
    public long endTimeTick;
    public long additionalTimer;

    static long Now => TimeSyncManager.GetCurrentServerTimeAsUTCDateTimeTicks();

    public void UpdateFromScheduler(ScheduleEvent? scheduled, DailyLoginScheduleEventData? data)
    {
        eventId = scheduled?.id ?? 0;
        startTimeTick = scheduled?.startTimeTicks ?? 0;
        endTimeTick = scheduled?.endTimeTicks ?? 0;
        if (scheduled == null)
            additionalTimer = 0;
        else if (data?.additionalTimer is { Length: > 0 } date)
            additionalTimer = TimeSyncManager.ParseServerTimeString(date).Ticks;
    }

    public void ResetProgression() => (lastDayCollected, totalCollected) = (0, 0);

    public bool IsActiveAndRunning() =>
        eventId != 0 && (startTimeTick == 0 || Now >= startTimeTick) && (endTimeTick == 0 || Now < endTimeTick);

    public long GetMillissecondsBeforeEnd() => endTimeTick == 0 ? long.MaxValue : (endTimeTick - Now) / TimeSpan.TicksPerMillisecond;

    public string? GetRemainingTime() =>
        endTimeTick != 0 && IsActiveAndRunning() ? TimeSyncManager.GetTimeString(GetMillissecondsBeforeEnd(), true) : null;
}
