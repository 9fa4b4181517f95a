/*
 * Ties the runs in enteredEvents to entries of the calendar and keeps their times in step with it.
 * Starting to listen refreshes the times once; after that OnScheduleEvent updates the runs whose
 * entries have changed and announces their events. RefreshScheduledEvent is the stricter check
 * made on the way into an event: it may take a run out of enteredEvents, which is how the rest of
 * the class learns that it is over. Three numbers must be kept apart: the event's own internalId,
 * its schedulerId in the calendar, and schedulerEventId, the one entry that a run belongs to.
 */
using Tarnwick.Main.Core;
using Tarnwick.Main.Network;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Player;

/// Runs keep to the entry of the calendar under which they began.
public sealed partial class EventHistoryManager
{
    static IEnumerable<ScheduleEvent> Entries => ScheduleManager.instance?.eventList.Values ?? Enumerable.Empty<ScheduleEvent>();

    /// The id under which an event stands in the calendar; −1 for entries of other kinds.
    static int EventOf(ScheduleEvent entry) => entry.GetDataAsIfKindMatch<EventScheduleEventData>(ScheduleKind.PlayerEvent)?.eventId ?? -1;

    (int Id, AccountEvent Run)? RunOf(ScheduleEvent entry) =>
        EventOf(entry) is not -1 and var scheduled
        && Records?.GetDataWithSchedulerId(scheduled) is { internalId: var id }
        && enteredEvents.TryGetValue(id, out var run)
            ? (id, run)
            : null;

    public void StartScheduleListening()
    {
        RefreshScheduledEvents();
        NotificationManager.instance!.AddListener(Notification.Type.SCHEDULEDEVENT_UPDATED, OnScheduleEvent, true);
    }

    public void EndScheduleListening() =>
        NotificationManager.instance?.RemoveListener(Notification.Type.SCHEDULEDEVENT_UPDATED, OnScheduleEvent);

    public void RefreshScheduledEvents()
    {
        // Before the calendar is ready its entries would look missing, and the runs would lose
        // their times to −1.
        if (ScheduleManager.instance is not { Initialized: true } schedule)
            return;
        foreach (var run in enteredEvents.Values.Where(r => r.schedulerEventId > 0))
            (run.startTimeTick, run.endTimeTick) =
                schedule.GetEventInfo(run.schedulerEventId) is { } entry && EventOf(entry) != -1
                    ? (entry.startTimeTicks, entry.endTimeTicks)
                    : (-1, -1);
    }

    /// Keeps a run with its entry, or looks for another one. A run that finds another is over: the event has to be entered anew.
    public void RefreshScheduledEvent(int eventId, int schedulerId, AccountEvent run)
    {
        var old = run.schedulerEventId;
        if (old != -1 && ScheduleManager.instance?.GetEventInfo(old) is { } own)
        {
            run.UpdateFromScheduler(own);
            if (run.IsActiveAndRunning())
                return;
        }
        foreach (var entry in Entries.Where(e => EventOf(e) == schedulerId).ToList())
            if (CheckIfBestSuitedScheduleEvent(entry, run))
                break;
        // A changed number means that the run now holds another entry. If it held 5 and comes out
        // of the loop with 9, it is removed, and the second lookup in DoesEventNeedStartRequest
        // finds nothing and asks the server.
        if (run.schedulerEventId != old && run.schedulerEventId > 0 && enteredEvents.Remove(eventId))
            Announce(schedulerId);
    }

    /// Whether a run can stay with this entry, or need not look further.
    public bool CheckIfBestSuitedScheduleEvent(ScheduleEvent entry, AccountEvent run)
    {
        if (run.schedulerEventId == -1 || run.schedulerEventId == entry.id)
        {
            run.UpdateFromScheduler(entry);
            return run.IsActiveAndRunning();
        }
        var scheduled = EventOf(entry);
        if (scheduled == -1)
            return false;
        if (run.IsActiveAndRunning())
        {
            if (ScheduleManager.instance?.GetEventInfo(run.schedulerEventId) != null)
                return true;
            // The run's own entry is gone, yet its time is not up. Only an entry that ends later
            // ends the run: if the run lasts until tick 500, an entry ending at 400 is passed
            // over, one ending at 900 removes it.
            if (run.endTimeTick >= entry.endTimeTicks || Records?.GetDataWithSchedulerId(scheduled) is not { } record)
                return false;
            enteredEvents.Remove(record.internalId);
            Announce(scheduled);
            return true;
        }
        if (!entry.IsActiveAndRunning())
            return false;
        // 0 stands for no castle, so DoesEventNeedStartRequest sends a HERO event to the server
        // again.
        run.castleId = 0;
        run.UpdateFromScheduler(entry);
        Announce(scheduled);
        return true;
    }

    public void UpdateFromScheduleEventKey(ScheduleEvent entry)
    {
        if (RunOf(entry) is { } entered && entered.Run.schedulerEventId == entry.id)
            entered.Run.UpdateFromScheduler(entry);
    }

    public void OnScheduleEvent(Notification notification)
    {
        if (notification is not SchedulerNotification change)
            return;
        // A set, so that an event with several changed entries is announced once, after the runs
        // are up to date.
        var changed = new HashSet<int>();
        foreach (var entry in change.removedEvents ?? [])
            if (RunOf(entry) is { } entered && entered.Run.schedulerEventId == entry.id)
            {
                entered.Run.UpdateFromScheduler(null);
                changed.Add(EventOf(entry));
            }
        foreach (var entry in change.updatedEvents ?? [])
        {
            UpdateFromScheduleEventKey(entry);
            changed.Add(EventOf(entry));
        }
        // Updated entries are added unchecked, and those of other kinds bring in −1.
        changed.Remove(-1);
        foreach (var scheduled in changed)
            Announce(scheduled);
    }
}
