namespace Tarnwick.Records.Core;

/// Progress that counts for one entry of the calendar at a time. It is lost when the next entry begins, not when that is announced.
public abstract class ScheduledProgress : ScheduledWindow
{
    /// The entry to which the progress belongs.
    int progressEventId;

    protected override bool TakesUpcoming => true;

    public abstract void ResetProgression();

    /// Sets the entry and its times as the account knows them.
    public void Restore(int eventId, DateTime start, DateTime end)
    {
        schedulerEventId = eventId;
        startTimeTicks = start.Ticks;
        endTimeTicks = end.Ticks;
        progressEventId = eventId;
    }

    /// Takes the best of the entries. True if the progress was lost.
    public override bool Follow(IReadOnlyCollection<ScheduleEvent> entries)
    {
        base.Follow(entries);
        if (!IsActiveAndRunning() || progressEventId == schedulerEventId)
            return false;
        progressEventId = schedulerEventId;
        ResetProgression();
        return true;
    }
}
