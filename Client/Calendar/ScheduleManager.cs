/*
 * Holds the calendar entries by id and sorts them into running and future ones; an entry that has
 * already finished on arrival is only in eventList. UpdateScheduledEventList merges a complete
 * download into these collections, and OnFrame moves entries between them as time passes. Both
 * post a notification only if something has changed. The collections share the same entry objects,
 * so a replaced entry has to leave the lists before its successor is added.
 */
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Client;

/// The current part of the server's calendar. Sends a notification when entries change, start or end.
public sealed partial class ScheduleManager : Manager<ScheduleManager>
{
    public readonly OrderedDictionary<int, ScheduleEvent> eventList = [];
    public readonly List<ScheduleEvent> runningEvents = [];
    public readonly List<ScheduleEvent> futureEvents = [];

    /// <summary>
    /// Starts at the threshold, so the first frame already makes a check.
    /// </summary>
    float updateTimer = 0.1f;

    /// Whether the calendar was loaded completely at least once.
    public bool Initialized { get; private set; }

    public ScheduleEvent? GetEventInfo(int eventId) => eventList.GetValueOrDefault(eventId);

    public bool IsEventActive(int id) => GetEventInfo(id)?.IsActiveAndRunning() == true;

    /// Replaces the known entries. Missing ones are removed, unless their kind was not requested.
    internal void UpdateScheduledEventList(List<ScheduleEvent> received, string kinds = "")
    {
        var stale = eventList.Keys.ToHashSet();
        List<ScheduleEvent> updated = [],
            removed = [];
        foreach (var scheduled in received)
        {
            // Has to come before the check for equality, or unchanged entries would be removed as
            // stale below.
            stale.Remove(scheduled.id);
            if (eventList.TryGetValue(scheduled.id, out var known))
            {
                if (scheduled.Equals(known))
                    continue;
                runningEvents.Remove(known);
                futureEvents.Remove(known);
            }
            eventList[scheduled.id] = scheduled;
            updated.Add(scheduled);
            if (scheduled.IsActiveAndRunning())
                runningEvents.Add(scheduled);
            else if (!scheduled.IsFinished())
                futureEvents.Add(scheduled);
        }
        // Null stands for all kinds: the comparison with false below then fails, and missing
        // entries are removed whatever their kind.
        var asked = kinds.Length == 0 ? null : kinds.Split(',').Select(ScheduleEventConverter.ParseKind).OfType<ScheduleKind>().ToHashSet();
        foreach (var id in stale)
        {
            var gone = eventList[id];
            if (asked?.Contains(gone.kind) == false)
                continue;
            removed.Add(gone);
            eventList.Remove(id);
            runningEvents.Remove(gone);
            futureEvents.Remove(gone);
        }
        if (updated.Count + removed.Count > 0)
            NotificationManager.Post(new SchedulerNotification(updated, removed));
        // Also set when the answer was empty or brought no change.
        Initialized = true;
    }

    protected override void OnFrame()
    {
        updateTimer += Clock.UnscaledStep;
        if (updateTimer < 0.1f)
            return;
        updateTimer = 0;
        CatchUp();
        MoveStates();
    }

    /// Updates which entries are running, ten times per second.
    void MoveStates()
    {
        List<ScheduleEvent>? changed = null;
        // Counts down, because RemoveAt shifts the entries that follow.
        for (var i = runningEvents.Count - 1; i >= 0; i--)
        {
            if (runningEvents[i].IsActiveAndRunning())
                continue;
            (changed ??= []).Add(runningEvents[i]);
            runningEvents.RemoveAt(i);
        }
        // Runs after the loop above, so an entry that starts now is first checked for its end in
        // the next pass.
        for (var i = futureEvents.Count - 1; i >= 0; i--)
        {
            if (!futureEvents[i].IsActiveAndRunning())
                continue;
            (changed ??= []).Add(futureEvents[i]);
            runningEvents.Add(futureEvents[i]);
            futureEvents.RemoveAt(i);
        }
        // Started and ended entries go out together as updated ones, so listeners have to ask each
        // entry for its state.
        if (changed != null)
            NotificationManager.Post(new SchedulerNotification(changed, null));
    }
}
