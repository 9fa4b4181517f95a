using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// A run ends with the calendar entry in which it began.
public sealed partial class EventHistoryManager
{
    readonly ScheduleFollower calendar;

    public EventHistoryManager() => calendar = new(ScheduleKind.PlayerEvent, OnScheduleEvent);

    /// The calendar identifies events by `schedulerId`.
    void OnScheduleEvent(int schedulerId)
    {
        if (Records?.GetDataWithSchedulerId(schedulerId) is { } record && enteredEvents.TryGetValue(record.internalId, out var run))
            run.UpdateFromScheduler(calendar.GetEntries(schedulerId).Find(e => e.id == run.schedulerEventId));
        Announce(schedulerId);
    }

    /// Removes an expired run if the event is open again, so that it can be entered again.
    public void RefreshScheduledEvent(int eventId, int schedulerId, AccountEvent run)
    {
        if (!run.IsActiveAndRunning() && run.Follow(calendar.GetEntries(schedulerId)) && enteredEvents.Remove(eventId))
            Announce(schedulerId);
    }
}
