using Tarnwick.Records.Core;

namespace Tarnwick.Client;

/// Listens to one kind of calendar entries. <paramref name="changed"/> receives the <see cref="BaseScheduleEventData.Subject"/> of entries
/// that were added, changed, started or ended.
public sealed class ScheduleFollower(ScheduleKind kind, Action<int> changed)
{
    IEnumerable<ScheduleEvent> Entries => ScheduleManager.instance.eventList.Values.Where(IsOurs);

    bool IsOurs(ScheduleEvent entry) => entry.kind == kind && entry.data is { Subject: not -1 };

    /// Also reports the entries that are already known.
    public void StartScheduleListening()
    {
        EndScheduleListening();
        NotificationManager.instance?.AddListener(Notification.Type.SCHEDULEDEVENT_UPDATED, OnScheduleEvent, true);
        Tell(Entries);
    }

    public void EndScheduleListening() =>
        NotificationManager.instance?.RemoveListener(Notification.Type.SCHEDULEDEVENT_UPDATED, OnScheduleEvent);

    public List<ScheduleEvent> GetEntries(int subject) => [.. Entries.Where(e => e.data!.Subject == subject)];

    void OnScheduleEvent(Notification notification)
    {
        if (notification is SchedulerNotification news)
            Tell([.. news.removedEvents ?? [], .. news.updatedEvents ?? []]);
    }

    void Tell(IEnumerable<ScheduleEvent> entries)
    {
        foreach (var subject in entries.Where(IsOurs).Select(e => e.data!.Subject).Distinct().ToList())
            changed(subject);
    }
}
