using Tarnwick.Main.Core;
using Tarnwick.Main.Network;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Player;

/// Each mission list is run by one entry of the schedule at a time. A new window begins with nothing done and an empty purse.
public sealed partial class MissionsStatusManager
{
    static IEnumerable<ScheduleEvent> Schedule => ScheduleManager.instance?.eventList.Values ?? (IEnumerable<ScheduleEvent>)[];

    static int? ListOf(ScheduleEvent scheduled) =>
        scheduled.GetDataAsIfKindMatch<MissionScheduleEventData>(ScheduleKind.Mission)?.missionListId;

    public void StarScheduleListening()
    {
        EndScheduleListening();
        NotificationManager.instance?.AddListener(Notification.Type.SCHEDULEDEVENT_UPDATED, OnScheduleEvent, true);
    }

    public void EndScheduleListening() =>
        NotificationManager.instance?.RemoveListener(Notification.Type.SCHEDULEDEVENT_UPDATED, OnScheduleEvent);

    void RefreshScheduledEvents()
    {
        foreach (var (id, status) in missionListsStatus)
            RefreshScheduledEvent(id, status);
    }

    void RefreshScheduledEvent(int missionListId, MissionListStatus status)
    {
        var before = status.eventId;
        var known = before != 0 ? ScheduleManager.instance?.GetEventInfo(before) : null;
        if (known != null)
            Adopt(known, status, missionListId);
        if (known == null || !status.IsActiveAndRunning())
            foreach (var candidate in Schedule)
                if (ListOf(candidate) == missionListId && CheckIfBestSuitedScheduleEvent(candidate, status, missionListId))
                    break;
    }

    /// Binds a list to an entry. Progress counts for one window only: it goes when the list begins to run under another, not before.
    static void Adopt(ScheduleEvent scheduled, MissionListStatus status, int missionListId)
    {
        status.UpdateFromScheduler(scheduled);
        if (!status.IsActiveAndRunning() || status.progressEventId == status.eventId)
            return;
        status.progressEventId = status.eventId;
        status.ResetProgression();
        ResetCurrencyFormMission(missionListId);
    }

    static void ResetCurrencyFormMission(int missionListId)
    {
        if (Lists.TryGetValue(missionListId, out var list))
            list.ResetCurrencies();
    }

    /// Lets an entry run the list if it suits better than the present one. True when there is no need to look further.
    static bool CheckIfBestSuitedScheduleEvent(ScheduleEvent candidate, MissionListStatus status, int missionListId)
    {
        if (status.eventId != 0 && status.eventId != candidate.id)
        {
            if (status.IsActiveAndRunning())
            {
                if (ScheduleManager.instance?.GetEventInfo(status.eventId) != null)
                    return true;
                if (status.startTime >= candidate.startTimeTicks)
                    return false;
            }
            else if (!candidate.IsActiveAndRunning())
            {
                // What has begun and does not run is over. Of what is to come the first is kept.
                var now = PlayerFacts.Current.ServerTicks;
                if (now < candidate.startTimeTicks && !(status.startTime > now && candidate.startTimeTicks >= status.startTime))
                    Adopt(candidate, status, missionListId);
                return false;
            }
        }
        Adopt(candidate, status, missionListId);
        return status.IsActiveAndRunning();
    }

    void OnScheduleEvent(Notification notification)
    {
        if (notification is not SchedulerNotification change)
            return;
        var touched = new HashSet<int>();
        foreach (var removed in change.removedEvents ?? [])
        {
            if (ListOf(removed) is not { } id)
                continue;
            touched.Add(id);
            if (GetMissionListStatus(id) is not { } status || status.eventId != removed.id)
                continue;
            RefreshScheduledEvent(id, status);
            if (status.eventId == removed.id)
                status.UpdateFromScheduler(null);
        }
        foreach (var updated in change.updatedEvents ?? [])
        {
            if (ListOf(updated) is not { } id)
                continue;
            touched.Add(id);
            if (GetMissionListStatus(id) is not { } status)
                continue;
            CheckIfBestSuitedScheduleEvent(updated, status, id);
            status.SetDirty(true);
        }
        foreach (var id in touched)
            Tell(id);
    }
}
