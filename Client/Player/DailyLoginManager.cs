/*
 * Follows the login calendars and asks the server for the rewards of the day. SetDailyLoginStatus
 * fills the map from the account and then starts listening to the schedule, whose news arrives in
 * RefreshScheduledEvent. CheckUpdateAccount has one request running at a time; a successful answer
 * marks the day as done, reports changes through NewDayCame and then replaces the statuses. Reset
 * ends the listening but keeps the map.
 */
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The daily login rewards. The server is called once a day to advance the calendars.
public sealed class DailyLoginManager
{
    /// <summary>
    /// The server day on which the last successful request was sent, not the moment of its answer.
    /// </summary>
    long lastCheckAccountTime;
    readonly Dictionary<int, DailyLoginStatus> dailyCalendarMap = [];
    /// <summary>
    /// Which calendars were unlocked at that request, to notice a change since then.
    /// </summary>
    Dictionary<int, bool> unlockedDaily = [];
    readonly ScheduleFollower schedule;

    public DailyLoginManager() => schedule = new(ScheduleKind.DailyLogin, RefreshScheduledEvent);

    public bool Checking { get; private set; }
    public int TotalCollected => dailyCalendarMap.Values.Sum(s => s.totalCollected);

    static IReadOnlyDictionary<int, DailyLoginData> Calendars =>
        GameDataManager.Current?.GetDailyLoginList() ?? new Dictionary<int, DailyLoginData>();

    public DailyLoginStatus? GetDailyLoginStatus(int calendarId) => dailyCalendarMap.GetValueOrDefault(calendarId);

    public void SetDailyLoginStatus(Dictionary<int, AccountDailyLoginStatus>? accountMap)
    {
        dailyCalendarMap.Clear();
        foreach (var id in Calendars.Keys)
        {
            var status = dailyCalendarMap[id] = new();
            if (accountMap?.GetValueOrDefault(id) is { } known)
            {
                status.totalCollected = known.totalCollected;
                status.lastDayCollected = known.lastDayCollected;
                status.Restore(known.eventId, known.startTime, known.endTime);
            }
        }
        schedule.StartScheduleListening();
    }

    void RefreshScheduledEvent(int calendarId)
    {
        // The schedule may name a calendar that was not in the game data when the map was filled.
        if (!dailyCalendarMap.TryGetValue(calendarId, out var status))
            dailyCalendarMap[calendarId] = status = new();
        var entries = schedule.GetEntries(calendarId);
        // Comes before the search below, which looks for the entry that the status now belongs to.
        status.Follow(entries);
        var data = entries.Find(e => e.id == status.schedulerEventId)?.data as DailyLoginScheduleEventData;
        status.additionalTimer = TimeSyncManager.ParseServerTimeString(data?.additionalTimer).Ticks;
    }

    /// Called each time the home screen opens. It only sends a request once a day, and when a calendar was unlocked.
    public void CheckUpdateAccount()
    {
        if (Checking || !UserInfo.Get().Guidance.AreFirstStepsDone)
            return;
        var unlocked = Calendars.ToDictionary(c => c.Key, c => c.Value.IsUnlocked());
        // A calendar missing from unlockedDaily is no news, so before the first success only the
        // day decides.
        var hasNews = unlocked.Any(c => unlockedDaily.TryGetValue(c.Key, out var before) && before != c.Value);
        // A response after midnight still belongs to the day before.
        var today = TimeSyncManager.GetServerNewDayTime();
        if (!hasNews && lastCheckAccountTime >= today)
            return;
        Checking = true;
        // SetDailyLoginStatus empties the map itself and puts new objects in it, so this copy
        // keeps the old statuses for NewDayCame.
        var before = new Dictionary<int, DailyLoginStatus>(dailyCalendarMap);
        var isRepeated = false;
        var call = new NetworkConnection<UpdateAccountResponse>(
            Calls.ClaimDailyRewards,
            new UpdateAccountRequest { platform = Versioning.GetPlatform() }
        );
        Ask();

        void Ask() => NetworkHelper.instance.Execute(call, OnAnswered, canRetry: false);

        void OnAnswered(NetworkResult<UpdateAccountResponse> result)
        {
            // The player has the presents, but only the lost answer tells which they are. The same call gets it again.
            if (result.isAccountRead && !isRepeated)
            {
                // Allows a single repetition. Checking stays true meanwhile, so no other request
                // starts.
                isRepeated = true;
                call.ResetRetryCount();
                Ask();
                return;
            }
            Checking = false;
            if (!result.Succeeded(out UpdateAccountResponse? answer))
            {
                // lastCheckAccountTime stays as it was, so the next opening of the home screen can
                // ask again.
                Log.Error("Error Update Account");
                return;
            }
            (lastCheckAccountTime, unlockedDaily) = (today, unlocked);
            if (answer.changes is { Count: > 0 })
                User.instance.NewDayCame?.Invoke(answer, before);
            // A day can count without bringing anything.
            if (answer.dailyLoginManager is { } state)
                SetDailyLoginStatus(state.dailyCalendarMap);
        }
    }

    public void Reset() => schedule.EndScheduleListening();
}
