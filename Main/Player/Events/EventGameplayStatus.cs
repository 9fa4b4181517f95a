using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Player;

/// The window in which an event can be played. Of several the one that matters now is kept.
public sealed class EventGameplayStatus
{
    /// UTC date ticks; 0 is open.
    public long startTimeTick,
        endTimeTick;
    public int schedulerEventId;

    static long Now => PlayerFacts.Current.ServerTicks;

    public bool IsActiveAndRunning() =>
        schedulerEventId != 0 && (startTimeTick == 0 || Now >= startTimeTick) && (endTimeTick == 0 || Now < endTimeTick);

    /// Whether another window should take this one's place: one that runs before one that does not, then whatever comes next.
    public bool IsMoreImportant(ScheduleEvent candidate)
    {
        if (IsActiveAndRunning())
            return false;
        if (candidate.IsActiveAndRunning())
            return true;
        if (endTimeTick < Now && candidate.startTimeTicks > endTimeTick)
            return true;
        return candidate.startTimeTicks < startTimeTick && Now < candidate.startTimeTicks;
    }

    public void UpdateFromScheduler(ScheduleEvent? occurrence) =>
        (schedulerEventId, startTimeTick, endTimeTick) =
            occurrence == null ? (0, 0, 0) : (occurrence.id, occurrence.startTimeTicks, occurrence.endTimeTicks);

    public long GetMillissecondsBeforeEnd() => endTimeTick == 0 ? long.MaxValue : (endTimeTick - Now) / TimeSpan.TicksPerMillisecond;

    public string? GetRemainingTime() =>
        endTimeTick != 0 && IsActiveAndRunning() ? TimeSyncManager.GetTimeString(GetMillissecondsBeforeEnd(), true) : null;
}
