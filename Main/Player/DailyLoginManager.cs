/*
 * Keeps the progress of the daily present calendars and ties each to a calendar event on the
 * schedule. Loading rebuilds the statuses, matches them with events and starts listening for
 * schedule changes, which run through the same matching. The home screen's check sends a server
 * request when a new day has begun or a calendar's unlock state has changed. If the answer brings
 * changes, listeners get the old statuses before they are rebuilt from it.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Network;
using Tarnwick.Main.Onboarding;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Player;

/// The presents for coming back each day. Once a day the server is asked to move the calendars on.
public sealed class DailyLoginManager
{
    /// <summary>
    /// Start of the server day for which the last successful check was sent; 0 when there was none.
    /// </summary>
    long lastCheckAccountTime;
    readonly Dictionary<int, DailyLoginStatus> dailyCalendarMap = [];
    /// <summary>
    /// Which calendars were unlocked at the last successful check, to notice a change within the
    /// day.
    /// </summary>
    Dictionary<int, bool> unlockedDaily = [];
    bool listens;

    /// A new day began, with presents: the answer, and the calendars as they were.
    public event Action<UpdateAccountResponse, IReadOnlyDictionary<int, DailyLoginStatus>>? OnNewDay;

    public bool Checking { get; private set; }
    public int TotalCollected => dailyCalendarMap.Values.Sum(s => s.totalCollected);

    /// <summary>
    /// Empty until the game data is loaded, so statuses set before then would be empty too.
    /// </summary>
    static IReadOnlyDictionary<int, DailyLoginData> Calendars =>
        GameDataManager.Current?.GetDailyLoginList() ?? new Dictionary<int, DailyLoginData>();

    public DailyLoginStatus? GetDailyLoginStatus(int calendarId) => dailyCalendarMap.GetValueOrDefault(calendarId);

    public void SetDailyLoginStatus(Dictionary<int, AccountDailyLoginStatus>? accountMap)
    {
        // Rebuilds the map with new objects. A calendar the account does not know still gets a
        // status, with nothing collected, and a null map is treated as knowing none.
        dailyCalendarMap.Clear();
        foreach (var id in Calendars.Keys)
        {
            var status = dailyCalendarMap[id] = new();
            if (accountMap?.GetValueOrDefault(id) is { } known)
            {
                status.totalCollected = known.totalCollected;
                status.lastDayCollected = known.lastDayCollected;
                status.eventId = known.eventId;
                status.startTimeTick = known.startTime.Ticks;
                status.endTimeTick = known.endTime.Ticks;
            }
        }
        // The statuses must be filled first: matching compares their event ids and may reset their
        // progress.
        RefreshScheduledEvents();
        StartScheduleListening();
    }

    public void StartScheduleListening()
    {
        // Statuses are set again after a new day's answer, and this keeps the listener from being
        // added twice.
        if (listens)
            return;
        listens = true;
        NotificationManager.instance?.AddListener(Notification.Type.SCHEDULEDEVENT_UPDATED, OnScheduleEvent, true);
    }

    public void EndScheduleListening()
    {
        listens = false;
        NotificationManager.instance?.RemoveListener(Notification.Type.SCHEDULEDEVENT_UPDATED, OnScheduleEvent);
    }

    static DailyLoginScheduleEventData? DataOf(ScheduleEvent scheduled) =>
        scheduled.GetDataAsIfKindMatch<DailyLoginScheduleEventData>(ScheduleKind.DailyLogin);

    public void RefreshScheduledEvents()
    {
        // Matching changes the status objects but not the map, so it can be walked directly.
        foreach (var (id, status) in dailyCalendarMap)
            RefreshScheduledEvent(id, status);
    }

    /// Keeps the calendar's event, or finds a better one; with another event the calendar begins anew.
    public void RefreshScheduledEvent(int calendarId, DailyLoginStatus status)
    {
        // An event id of 0 means that the calendar has no event yet.
        var before = status.eventId;
        if (before != 0 && ScheduleManager.instance?.GetEventInfo(before) is { } known)
            status.UpdateFromScheduler(known, DataOf(known));
        else
            known = null;
        // Other events are tried only if the present one is missing or not running. The search
        // ends at the first that the check accepts.
        if (known == null || !status.IsActiveAndRunning())
            foreach (var scheduled in ScheduleManager.instance?.eventList.Values ?? (IEnumerable<ScheduleEvent>)[])
                if (
                    DataOf(scheduled) is { } data
                    && data.dailyListId == calendarId
                    && CheckIfBestSuitedScheduleEvent(scheduled, status, data)
                )
                    break;
        // Presents are counted per event: going from event 7 to 9 drops the counts to 0, while
        // staying with 7 keeps them. Losing the event altogether resets nothing.
        if (status.eventId != before && status.eventId > 0)
            status.ResetProgression();
    }

    /// <summary>
    /// Returns true when the search can end. A false result may still have changed the status, so
    /// callers must not read it as "nothing happened".
    /// </summary>
    public static bool CheckIfBestSuitedScheduleEvent(ScheduleEvent offered, DailyLoginStatus status, DailyLoginScheduleEventData data)
    {
        // Takes the event without resetting progress; RefreshScheduledEvent does that if the id
        // has changed.
        if (status.eventId == 0 || status.eventId == offered.id)
        {
            status.UpdateFromScheduler(offered, data);
            return status.IsActiveAndRunning();
        }
        if (status.IsActiveAndRunning())
        {
            // A running event that is still scheduled is not given up for another.
            if (ScheduleManager.instance?.GetEventInfo(status.eventId) != null)
                return true;
            // The present event has left the schedule but is still running, so only one that
            // starts later replaces it. With a start of 100, an offer starting at 100 is refused
            // and one at 101 is taken.
            if (offered.startTimeTicks <= status.startTimeTick)
                return false;
            status.UpdateFromScheduler(offered, data);
            status.ResetProgression();
            return status.IsActiveAndRunning();
        }
        var now = TimeSyncManager.GetCurrentServerTimeAsUTCDateTimeTicks();
        if (offered.IsActiveAndRunning())
        {
            status.UpdateFromScheduler(offered, data);
            status.ResetProgression();
            return true;
        }
        // Nothing is running, so the nearest coming event is noted. At 100, a status starting at
        // 50 takes an offer for 400, and a later offer for 200 replaces that. The result stays
        // false so that the search can still find a running event.
        if (offered.startTimeTicks > now && (status.startTimeTick < now || offered.startTimeTicks < status.startTimeTick))
            status.UpdateFromScheduler(offered, data);
        return false;
    }

    void OnScheduleEvent(Notification notification)
    {
        if (notification is not SchedulerNotification changes)
            return;
        foreach (var removed in changes.removedEvents ?? [])
        {
            // Removing an event concerns a calendar only if it is the one its status holds.
            if (DataOf(removed) is not { } data || GetDailyLoginStatus(data.dailyListId) is not { } status || status.eventId != removed.id)
                continue;
            RefreshScheduledEvent(data.dailyListId, status);
            // No replacement was found, so the status is detached from the removed event.
            if (status.eventId == removed.id)
                status.UpdateFromScheduler(null, null);
        }
        foreach (var updated in changes.updatedEvents ?? [])
        {
            if (DataOf(updated) is not { } data)
                continue;
            // A calendar that had no status when the account was loaded gets an empty one now.
            if (!dailyCalendarMap.TryGetValue(data.dailyListId, out var status))
                dailyCalendarMap[data.dailyListId] = status = new();
            CheckIfBestSuitedScheduleEvent(updated, status, data);
        }
    }

    /// Asked by the home screen each time it opens; it sends something once a day, and when a calendar has opened.
    public void CheckUpdateAccount()
    {
        // One request at a time, and none until the introduction is complete.
        if (Checking || FtueManager.instance?.isComplete != true)
            return;
        var unlocked = Calendars.ToDictionary(c => c.Key, c => c.Value.IsUnlocked());
        // A change either way counts. Calendars not seen in an earlier successful check are passed
        // over, so after a reset the day alone decides.
        var hasNews = unlocked.Any(c => unlockedDaily.TryGetValue(c.Key, out var before) && before != c.Value);
        // An answer that comes after midnight is still about the day before.
        var today = TimeSyncManager.GetServerNewDayTime();
        if (!hasNews && lastCheckAccountTime >= today)
            return;
        // Set before sending, so that opening the home screen again meanwhile sends no second
        // request.
        Checking = true;
        Calls.UpdateAccount.Send(
            new() { platform = Versioning.GetPlatform() },
            result =>
            {
                // Whoever has left for the title meanwhile finds the presents in the account.
                if (!Checking)
                    return;
                // Cleared before the result is examined. After a failure the day and the unlock
                // states stay as they were, so the next visit asks again.
                Checking = false;
                if (!result.Succeeded(out UpdateAccountResponse? answer))
                {
                    Log.Error("Error Update Account");
                    return;
                }
                (lastCheckAccountTime, unlockedDaily) = (today, unlocked);
                if (answer.changes is not { Count: > 0 })
                    return;
                // Listeners get a copy because the next call clears the map. Copying the
                // references is enough, as that call creates new statuses instead of altering
                // these.
                OnNewDay?.Invoke(answer, new Dictionary<int, DailyLoginStatus>(dailyCalendarMap));
                SetDailyLoginStatus(answer.dailyLoginManager?.dailyCalendarMap);
            },
            canRetry: false
        );
    }

    /// <summary>
    /// Clearing Checking makes an answer still under way be ignored, and the 0 lets the next check
    /// go out whatever the day.
    /// </summary>
    public void Reset()
    {
        dailyCalendarMap.Clear();
        unlockedDaily.Clear();
        lastCheckAccountTime = 0;
        Checking = false;
        EndScheduleListening();
    }
}
