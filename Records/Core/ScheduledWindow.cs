using Tarnwick.Engine;

namespace Tarnwick.Records.Core;

/// A window that takes its times from an entry of the server's calendar, and keeps that entry while it runs.
public abstract class ScheduledWindow : TimeWindow
{
    /// The entry; 0 for none. Events of the tutorial are in no calendar and have negative numbers.
    [NotOnWire]
    public int schedulerEventId;

    /// Whether it takes the next entry before that starts. Otherwise it waits until one runs.
    protected virtual bool TakesUpcoming => false;

    public override bool IsActiveAndRunning() => schedulerEventId != 0 && base.IsActiveAndRunning();

    public override long MillisecondsBeforeEnd => schedulerEventId != 0 ? base.MillisecondsBeforeEnd : 0;

    public void UpdateFromScheduler(ScheduleEvent? entry)
    {
        schedulerEventId = entry?.id ?? 0;
        startTimeTicks = entry?.startTimeTicks ?? 0;
        endTimeTicks = entry?.endTimeTicks ?? 0;
    }

    /// Takes the best of the entries that the calendar has for this window. Returns true if that is a new one.
    public virtual bool Follow(IReadOnlyCollection<ScheduleEvent> entries)
    {
        var before = schedulerEventId;
        UpdateFromScheduler(entries.FirstOrDefault(e => e.id == before));
        foreach (var entry in entries)
            if (IsMoreImportant(entry))
                UpdateFromScheduler(entry);
        return schedulerEventId != 0 && schedulerEventId != before;
    }

    bool IsMoreImportant(ScheduleEvent entry)
    {
        if (IsActiveAndRunning())
            return false;
        if (entry.IsActiveAndRunning())
            return true;
        if (!TakesUpcoming)
            return false;
        return schedulerEventId == 0 || !entry.IsFinished() && (IsFinished() || entry.startTimeTicks < startTimeTicks);
    }
}
