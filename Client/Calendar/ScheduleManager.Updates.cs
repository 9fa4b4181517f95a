/*
 * Keeps the calendar fresh by asking the server for the entries from one day before to one day
 * after the current server time. AskForSchedule starts a request, Query builds the address of one
 * page, and Send handles the answer: it asks for the next page, tries again after a failure, or
 * hands the collected list to UpdateScheduledEventList after the last page. Answers for a time
 * more than ten minutes away from askedFor are dropped. The minute timer, the end of a pause and
 * CatchUp all lead to AskForSchedule.
 */
using System.Collections;
using System.Globalization;
using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Loads the calendar once a minute, page by page.
public sealed partial class ScheduleManager
{
    const int startTimeMinutesRounding = 5;
    const int startTimeDelay = 1440;
    const int endTimeDelay = 1440;
    const int refreshTime = 60;

    /// The kinds that are asked for, separated by commas; all if empty.
    public string defaultKinds = "";

    static readonly TimeSpan longestNap = TimeSpan.FromMinutes(10);

    bool isAutoUpdateRunning;

    /// A failed request is being repeated.
    bool retryRoutineRunning;
    bool shouldRestartScheduler;
    double lastUpdateTime;

    /// The time by the server's clock for which the calendar was last asked for.
    internal DateTime askedFor { get; private set; }

    /// Whatever runs before this time is in the known calendar.
    DateTime knownUntil;

    public void StartUpdateSchedule()
    {
        if (isAutoUpdateRunning)
            return;
        isAutoUpdateRunning = true;
        AskForSchedule();
        Repeat(UpdateSchedule, refreshTime, refreshTime);
    }

    /// <summary>
    /// Stops only the timer; an answer that is still under way is applied when it arrives.
    /// </summary>
    public void EndUpdateSchedule()
    {
        if (!isAutoUpdateRunning)
            return;
        isAutoUpdateRunning = false;
        Cancel(UpdateSchedule);
    }

    public void UpdateSchedule()
    {
        // The tolerance is for a timer that fires slightly early: 59.995 seconds since the last
        // request still count as a minute. While a retry is running, the timer leaves the loading
        // to it.
        if (
            Clock.Real - lastUpdateTime >= refreshTime - 0.01
            && User.instance.IsAccountLoaded()
            && !retryRoutineRunning
            && TimeSyncManager.IsInitialized()
        )
            AskForSchedule();
    }

    protected override void OnPause(bool paused)
    {
        if (paused)
        {
            // Has to be read before EndUpdateSchedule clears the flag.
            shouldRestartScheduler = isAutoUpdateRunning;
            EndUpdateSchedule();
        }
        else if (shouldRestartScheduler)
        {
            shouldRestartScheduler = false;
            StartUpdateSchedule();
        }
    }

    protected override void OnDestroy() => EndUpdateSchedule();

    public void AskForSchedule()
    {
        lastUpdateTime = Clock.Real;
        askedFor = TimeSyncManager.GetCurrentServerTimeAsUTCDateTime();
        Query(askedFor, 0, []);
    }

    /// After the computer has slept, entries for the new time have to be loaded.
    void CatchUp()
    {
        // Duration drops the sign, so a clock that was set back counts too. AskForSchedule renews
        // askedFor, so one jump causes one request.
        if (isAutoUpdateRunning && (TimeSyncManager.GetCurrentServerTimeAsUTCDateTime() - askedFor).Duration() > longestNap)
            AskForSchedule();
    }

    internal string WindowAround(DateTime now)
    {
        // Rounds down, so requests within the same five minutes ask for the same window: 10:07:30
        // becomes 10:05, and the window runs from 10:05 yesterday to 10:05 tomorrow.
        var centre = new DateTime(now.Ticks - now.Ticks % (startTimeMinutesRounding * TimeSpan.TicksPerMinute), DateTimeKind.Utc);
        var start = centre.AddMinutes(-startTimeDelay);
        return string.Create(CultureInfo.InvariantCulture, $"start={start:O}&end={start.AddMinutes(startTimeDelay + endTimeDelay):O}");
    }

    void Query(DateTime time, int page, List<ScheduleEvent> known)
    {
        var kinds = defaultKinds.Length > 0 ? $"kinds={defaultKinds}&" : "";
        var query = $"?{kinds}{WindowAround(time)}{(page != 0 ? $"&page={page}" : "")}&active=true&scan=1";
        var connection = new NetworkConnection<SchedulerSearchResponse>(Calls.SearchSchedule)
        {
            idempotencyEnabled = false,
            getAdditionalData = query,
        };
        Send(connection, time, page, known);
    }

    void Send(NetworkConnection<SchedulerSearchResponse> connection, DateTime time, int page, List<ScheduleEvent> known) =>
        NetworkHelper.instance.ExecuteLowPrio(
            connection,
            result =>
            {
                // The clock has jumped since, and the calendar was asked for again.
                if ((askedFor - time).Duration() > longestNap)
                    return;
                retryRoutineRunning = false;
                // A failed later page is tried again even when the calendar is known, because the
                // pages collected so far are only used after the last one. The first load is
                // retried too, since knownUntil starts at the lowest date.
                if (result.error != null)
                {
                    // A known calendar can wait for the next minute.
                    if (TimeSyncManager.GetCurrentServerTimeAsUTCDateTime() >= knownUntil || page > 0)
                        StartRoutine(Retry(connection, time, page, known));
                }
                else if (!result.Succeeded(out SchedulerSearchResponse? answer) || page == 0 && answer.events == null)
                    Log.Error($"The calendar cannot be read: {result.rawResponseData}");
                else
                {
                    // A later page without events adds nothing and ends the loading, because only
                    // an explicit false in last asks for another page.
                    known.AddRange(answer.events?.content ?? []);
                    if (answer.events?.last == false)
                        Query(time, page + 1, known);
                    else
                    {
                        knownUntil = time.AddMinutes(endTimeDelay);
                        // Passing the kinds on keeps entries of other kinds from being removed as
                        // missing.
                        UpdateScheduledEventList(known, defaultKinds);
                    }
                }
            },
            displayLoading: false,
            canRetry: false
        );

    /// <summary>
    /// Sends the same page again after two seconds with the list collected so far. The flag holds
    /// back the minute timer but not CatchUp; if that asks anew, the answer to this older request
    /// is dropped in Send.
    /// </summary>
    IEnumerator Retry(NetworkConnection<SchedulerSearchResponse> connection, DateTime time, int page, List<ScheduleEvent> known)
    {
        connection.ResetRetryCount();
        retryRoutineRunning = true;
        yield return Wait.Seconds(2);
        Send(connection, time, page, known);
    }
}
