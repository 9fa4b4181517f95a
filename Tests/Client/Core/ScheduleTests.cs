/*
 * Checks how ScheduleManager reads, merges, begins and ends calendar entries by a server clock
 * that the tests set themselves. The constructor puts the managers into the scene, sets the clock
 * to noon and collects update notifications in told. The tests then hand over entries or move the
 * clock, let time go by with Pass, and compare the lists of events, the notifications or the time
 * that was asked for.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Xunit;

namespace Tarnwick.Tests.Client.Core;

public sealed class ScheduleTests : CoreFixture
{
    static readonly DateTime noon = new(2026, 12, 22, 12, 0, 0, DateTimeKind.Utc);
    readonly ScheduleManager schedule = new();
    readonly List<SchedulerNotification> told = [];

    public ScheduleTests()
    {
        root.Add(new SceneObject("Managers", new NetworkHelper(), new DLCManager(), new User(), schedule));
        // The clock takes milliseconds since the Unix epoch, while entries hold their times in
        // ticks.
        TimeSyncManager.Update((long)(noon - DateTime.UnixEpoch).TotalMilliseconds);
        bus.AddListener(Notification.Type.SCHEDULEDEVENT_UPDATED, n => told.Add((SchedulerNotification)n));
    }

    static ScheduleEvent Read(string json) => Json.Read<ScheduleEvent>(json, new ScheduleEventConverter())!;

    /// <summary>
    /// start and end are seconds from noon, and negative ones lie in the past.
    /// </summary>
    static ScheduleEvent Event(int id, ScheduleKind kind, double start, double end) =>
        new()
        {
            id = id,
            kind = kind,
            data = new EmptyScheduleEventData(),
            startTimeTicks = noon.AddSeconds(start).Ticks,
            endTimeTicks = noon.AddSeconds(end).Ticks,
        };

    [Fact]
    public void Events_are_read_as_the_service_writes_them()
    {
        // data is a JSON text inside the JSON and is parsed as well. The empty endTime gives 0
        // ticks, and an entry like this that has begun counts as running.
        var bean = Read(
            """{"id":7,"kind":"PlayerEvent","startTime":"2026-12-22T10:00:00Z","endTime":"","data":"{\"eventId\":3,\"sub_event_start\":\"2026-12-22T11:00:00Z\"}"}"""
        );
        var data = bean.GetDataAsIfKindMatch<EventScheduleEventData>(ScheduleKind.PlayerEvent)!;
        Assert.Equal((7, 3, noon.AddHours(-1).Ticks, 0L), (bean.id, data.eventId, data.subEventStartTimeTicks, bean.endTimeTicks));
        Assert.True(bean.IsActiveAndRunning());

        // Here endTime is missing instead of empty. That gives -1 rather than 0, and the entry
        // counts as finished.
        var endless = Read("""{"id":1,"kind":"mission","startTime":""}""");
        Assert.Equal((ScheduleKind.Unknown, -1L), (endless.kind, endless.endTimeTicks));
        Assert.False(endless.IsActiveAndRunning());
        Assert.True(endless.IsFinished());

        Assert.Throws<JsonRecordException>(() => Read("""{"id":1,"startTime":"soon"}"""));
        Assert.Contains(Logged, l => l.StartsWith("Could not parse ScheduleEvent: "));
    }

    [Fact]
    public void Events_begin_and_end_by_the_servers_clock_and_only_changes_are_reported()
    {
        // The Castle entry ends and the Blessing begins one second after noon, so after 1.3
        // seconds they have changed places.
        schedule.UpdateScheduledEventList([Event(1, ScheduleKind.Castle, -10, 1), Event(2, ScheduleKind.Blessing, 1, 60)], "");
        Assert.Equal([1], schedule.runningEvents.Select(e => e.id));
        Pass(1.3f);
        Assert.Equal([2], schedule.runningEvents.Select(e => e.id));
        Assert.Empty(schedule.futureEvents);
        // told[0] came with the list itself. The end of 1 and the beginning of 2 arrive together
        // in told[1].
        Assert.Equal([1, 2], told[1].updatedEvents!.Select(e => e.id));

        // Repeated entries are not reported. Missing entries are removed, but only those of the kinds that were asked for.
        schedule.UpdateScheduledEventList([Event(1, ScheduleKind.Castle, -10, 1)], "Mission, Castle");
        // Entry 1 is known already, and entry 2 is missing but is a Blessing, which was not asked
        // for. So there is nothing to report.
        Assert.Equal(2, told.Count);
        schedule.UpdateScheduledEventList([], "Mission, Castle");
        Assert.Equal([1], told[2].removedEvents!.Select(e => e.id));
        Assert.Equal([2], schedule.eventList.Keys);

        // An entry with a new end replaces the old one.
        schedule.UpdateScheduledEventList([Event(2, ScheduleKind.Blessing, 1, 90)], "");
        Assert.Equal(noon.AddSeconds(90).Ticks, Assert.Single(schedule.runningEvents).endTimeTicks);
        // No kinds are named this time, so the missing Blessing is removed too.
        schedule.UpdateScheduledEventList([], "");
        Assert.Empty(schedule.runningEvents);
    }

    [Fact]
    public void An_event_that_was_postponed_or_cancelled_does_not_begin()
    {
        schedule.UpdateScheduledEventList([Event(1, ScheduleKind.Castle, 1, 60), Event(2, ScheduleKind.Castle, 1, 60)], "");
        // Entry 1 now begins at 3 seconds instead of 1, and entry 2 is cancelled because it is
        // missing. Neither may run at 1.3 seconds, and only entry 1 at 3.3.
        schedule.UpdateScheduledEventList([Event(1, ScheduleKind.Castle, 3, 60)], "");
        Pass(1.3f);
        Assert.Empty(schedule.runningEvents);
        Pass(2);
        Assert.Equal([1], schedule.runningEvents.Select(e => e.id));
    }

    [Fact]
    public void What_waits_for_the_servers_clock_is_called_after_the_machine_has_slept()
    {
        var calls = 0;
        new ServerAlarm(schedule).SetIn(3 * TimeUnit.HOUR_IN_MS, () => calls++);
        // The clock jumps to four seconds before the alarm. After 1.2 more seconds there are still
        // 2.8 left, so nothing may be called yet.
        TimeSyncManager.Update((long)(noon.AddHours(3).AddSeconds(-4) - DateTime.UnixEpoch).TotalMilliseconds);
        Pass(1.2f);
        Assert.Equal(0, calls);
        TimeSyncManager.Update((long)(noon.AddHours(3) - DateTime.UnixEpoch).TotalMilliseconds);
        Pass(2.2f);
        Assert.Equal(1, calls);
    }

    [Fact]
    public void The_schedule_is_read_immediately_after_days_of_sleep()
    {
        schedule.StartUpdateSchedule();
        var woken = noon.AddDays(3);
        TimeSyncManager.Update((long)(woken - DateTime.UnixEpoch).TotalMilliseconds);
        // A fraction of a second must be enough after the jump of three days. Only the date is
        // compared, as the clock has gone on a little.
        Pass(0.3f);
        Assert.Equal(woken.Date, schedule.askedFor.Date);
    }

    /// <summary>
    /// The window lies around 12:00 although 12:04:59 is passed, so the time is rounded down before
    /// a day is subtracted and added.
    /// </summary>
    [Fact]
    public void The_calendar_is_asked_for_a_day_before_and_a_day_after() =>
        Assert.Equal(
            "start=2026-12-21T12:00:00.0000000Z&end=2026-12-23T12:00:00.0000000Z",
            schedule.WindowAround(noon.AddMinutes(4).AddSeconds(59))
        );

    [Fact]
    public void The_calendar_goes_on_when_the_window_is_restored()
    {
        schedule.StartUpdateSchedule();
        World.SetPaused(true);
        TimeSyncManager.Update((long)(noon.AddMinutes(9) - DateTime.UnixEpoch).TotalMilliseconds);
        // No time is passed with Pass here, so restoring the window must itself make the schedule
        // ask. The tolerance of 0.1 minutes is six seconds.
        World.SetPaused(false);
        Assert.Equal(9, (schedule.askedFor - noon).TotalMinutes, 0.1);
    }

    [Fact]
    public void Blessings_of_an_event_count_there_as_soon_as_they_are_in_the_calendar()
    {
        ScheduleEvent Blessing(int id, int eventId, double start)
        {
            var entry = Event(id, ScheduleKind.Blessing, start, start + 60);
            entry.data = new BlessingScheduleEventData { eventId = eventId, blessingId = id };
            return entry;
        }
        // Each blessing lasts 60 seconds. Number 2 has yet to begin and number 4 ended 40 seconds
        // ago, but both count for event 7. Number 3 belongs to event 8 and is left out.
        schedule.UpdateScheduledEventList([Blessing(1, 7, -10), Blessing(2, 7, 10), Blessing(3, 8, -10), Blessing(4, 7, -100)], "");
        Assert.Equal([1, 2, 4], ScheduledBlessingsManager.GetActiveScheduledBlessings(BattleModeEnum.CASTLE, 7));
    }
}
