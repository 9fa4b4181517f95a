using Tarnwick.Records.Core;

namespace Tarnwick.Main.Player;

/// A window of time that the schedule opens, in UTC date ticks. Without an event it is closed; a time of 0 is open.
public class ShopSchedulerBase
{
    public int eventId;
    public long startTime;
    public long endTime;

    static long Now => TimeSyncManager.GetCurrentServerTimeAsUTCDateTimeTicks();

    public bool IsActiveAndRunning() => eventId != 0 && (startTime == 0 || Now >= startTime) && (endTime == 0 || Now < endTime);

    /// 0 without an event.
    public long getMillisecondsBeforeEnd() =>
        eventId == 0 ? 0
        : endTime == 0 ? long.MaxValue
        : (endTime - Now) / TimeSpan.TicksPerMillisecond;

    /// Takes the times of an event, or closes the window.
    public void UpdateFromScheduler(ScheduleEvent? scheduled) =>
        (eventId, startTime, endTime) = scheduled == null ? (0, 0, 0) : (scheduled.id, scheduled.startTimeTicks, scheduled.endTimeTicks);
}

/// The window of a scheduled section, or of a scheduled offer.
public sealed class ShopScheduler(int sectionId) : ShopSchedulerBase
{
    /// Under which it is scheduled.
    public readonly int sectionId = sectionId;
}
