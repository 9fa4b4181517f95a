namespace Tarnwick.Records.Core;

/// Progress that counts for one entry of the calendar at a time. It is lost when the next entry begins, not when that is announced.
public abstract class ScheduledProgress : ScheduledWindow
{
    /// The entry to which the progress belongs.
    int progressEventId;

    /// The server already counts for the next entry, which the calendar has not brought yet.
    bool isAhead;

    protected override bool TakesUpcoming => true;

    public abstract void ResetProgression();

    /// Sets the entry and its times as the account knows them.
    public void Restore(int eventId, DateTime start, DateTime end)
    {
        schedulerEventId = eventId;
        startTimeTicks = start.Ticks;
        endTimeTicks = end.Ticks;
        progressEventId = eventId;
        isAhead = false;
    }

    /// To be called before news of the server about this progress. After the end of its entry they are about the next one.
    /// True if the progress was lost.
    public bool ExpectNews()
    {
        if (isAhead || !IsFinished())
            return false;
        ResetProgression();
        return isAhead = true;
    }

    /// Takes the best of the entries. True if the progress was lost.
    public override bool Follow(IReadOnlyCollection<ScheduleEvent> entries)
    {
        base.Follow(entries);
        if (!IsActiveAndRunning() || progressEventId == schedulerEventId)
            return false;
        progressEventId = schedulerEventId;
        if (isAhead)
            return isAhead = false;
        ResetProgression();
        return true;
    }
}
