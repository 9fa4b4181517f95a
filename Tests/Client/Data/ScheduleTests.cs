/*
 * Follows entries of the schedule through their life, from announced to running to ended or
 * removed, and checks what missions, windows, castles and events make of them. The constructor
 * installs a fresh schedule and notification manager as the shared instances, and Dispose removes
 * them. Add and Move write the entry first and then notify, so a listener finds the new times in
 * place. Missions and castles react to these notifications, whereas windows are given a calendar
 * through Follow and the event index is rebuilt with RefreshEvents.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Xunit;
using static Tarnwick.Records.EventData.EventState;

namespace Tarnwick.Tests.Client.Data;

/// Missions and events, as the schedule opens and closes them.
public sealed class ScheduleTests : RecordsFixture
{
    readonly ScheduleManager schedule = new();
    readonly NotificationManager notifications = new();

    public ScheduleTests()
    {
        (Singleton<ScheduleManager>.instance, NotificationManager.instance) = (schedule, notifications);
        // Hours counts from the player's clock, so it has to agree with the server time for an
        // entry from -1 to 1 to be running now.
        player.now = TimeSyncManager.GetCurrentServerTime();
    }

    /// <summary>
    /// The instances are static and would otherwise carry entries and listeners over into the next
    /// test.
    /// </summary>
    public override void Dispose()
    {
        (Singleton<ScheduleManager>.instance, NotificationManager.instance) = (null, null);
        base.Dispose();
    }

    /// <summary>
    /// Negative counts lie in the past.
    /// </summary>
    long Hours(int count) => player.ServerTicks + count * TimeSpan.TicksPerHour;

    ScheduleEvent Add(int id, ScheduleKind kind, BaseScheduleEventData data, int from, int to)
    {
        var scheduled = new ScheduleEvent
        {
            id = id,
            kind = kind,
            data = data,
            startTimeTicks = Hours(from),
            endTimeTicks = Hours(to),
        };
        schedule.eventList[id] = scheduled;
        // The first list holds entries that are new or changed, the second those that were
        // removed.
        notifications.Notify(new SchedulerNotification([scheduled], []), true);
        return scheduled;
    }

    ScheduleEvent Day(int id, int from, int to) =>
        Add(id, ScheduleKind.Mission, new MissionScheduleEventData { missionListId = 1 }, from, to);

    /// <summary>
    /// The entry is changed in place, so the schedule, which holds the same object, needs no update
    /// of its own.
    /// </summary>
    void Move(ScheduleEvent scheduled, int from, int to)
    {
        (scheduled.startTimeTicks, scheduled.endTimeTicks) = (Hours(from), Hours(to));
        notifications.Notify(new SchedulerNotification([scheduled], []), true);
    }

    /// <summary>
    /// Mission 2 can be claimed only after mission 1, and mission 3 is not enabled although its
    /// goal is the easiest to reach. The null stands for a player without a stored status.
    /// </summary>
    MissionsStatusManager Missions()
    {
        Load(
            """
            { "missions daily": { "id": 1, "missions": [
                { "id": 1, "enabled": true, "objectives": [{ "type": "LEVEL_UP_UNIT", "goal": 2 }] },
                { "id": 2, "enabled": true, "after": 1, "objectives": [{ "type": "LEVEL_UP_UNIT", "goal": 2 }] },
                { "id": 3, "objectives": [{ "type": "LEVEL_UP_UNIT", "goal": 1 }] },
            ] } }
            """
        );
        var manager = new MissionsStatusManager();
        manager.SetMissionsStatus(null);
        return manager;
    }

    static MissionCriteriaChangeTracer LevelUps(int count) => new() { missionListId = 1, newValue = count };

    [Fact]
    public void What_counts_for_a_new_day_is_kept_when_the_calendar_comes_late()
    {
        var today = Day(10, -1, 1);
        var missions = Missions();
        missions.SetMissionsClaimed(1, [1]);
        // Day 10 is over and no other day is known yet, so the level-up that follows falls between
        // two days.
        Move(today, -3, -1);
        missions.SetCriteriaNewValue(LevelUps(1));
        Day(11, -1, 1);
        var done = missions.GetCriteriaCurrentValue(1, new(MissionObjectiveType.LEVEL_UP_UNIT, 2));
        // The level-up is credited to day 11, while the claim made on day 10 is gone.
        Assert.Equal((1, false), (done, missions.IsMissionClaimed(1, 1)));
    }

    [Fact]
    public void The_badge_counts_what_can_be_claimed_and_successors_follow()
    {
        Day(10, -1, 1);
        var missions = Missions();
        Assert.Equal(0, missions.GetNumberOfClaimableMissions(true));
        missions.SetCriteriaNewValue(LevelUps(2));
        // The missions read their progress from the player, so the manager's counter is copied
        // there by hand.
        player.criteria[MissionObjectiveType.LEVEL_UP_UNIT] = missions.GetCriteriaCurrentValue(
            1,
            new(MissionObjectiveType.LEVEL_UP_UNIT, 2)
        );
        // The counter of 2 reaches all three goals, yet only mission 1 counts: mission 2 still
        // waits for it and mission 3 is not enabled.
        Assert.Equal(1, missions.GetNumberOfClaimableMissions(true));
        player.claimed.Add(1);
        missions.SetMissionsClaimed(1, [1]);
        // The number stays 1 because mission 2 takes the place of the claimed one.
        Assert.Equal((1, true), (missions.GetNumberOfClaimableMissions(1), missions.IsMissionClaimed(1, 1)));
        missions.SetMissionsClaimed(1, [2]);
        Assert.Equal(0, missions.GetNumberOfClaimableMissions(1));
        // An objective with parameters has a counter of its own, which the level-ups without
        // parameters did not raise.
        Assert.Equal(0, missions.GetCriteriaCurrentValue(1, new(MissionObjectiveType.LEVEL_UP_UNIT, 2) { parameters = [3] }));
    }

    /// Also when the next day is announced in a gap between two days.
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_new_day_begins_with_nothing_done(bool gap)
    {
        var today = Day(10, -1, 1);
        var missions = Missions();
        missions.SetMissionsClaimed(1, [1]);
        var tomorrow = Day(11, 1, 2);
        // Announcing the next day does not push out the one that is still running.
        Assert.Equal(10, missions.GetMissionListStatus(1)!.schedulerEventId);
        if (gap)
        {
            Move(today, -3, -2);
            Move(tomorrow, 1, 2);
            // In the gap the status already points to day 11, but the claims remain until that day
            // really begins.
            Assert.Equal((11, true), (missions.GetMissionListStatus(1)!.schedulerEventId, missions.IsMissionClaimed(1, 1)));
        }
        else
            Move(today, -3, -1);
        // Now day 11 runs. Claims are cleared in both cases, also when the status had switched to
        // this entry beforehand.
        Move(tomorrow, -1, 1);
        Assert.Equal((11, false), (missions.GetMissionListStatus(1)!.schedulerEventId, missions.IsMissionClaimed(1, 1)));
        // The entry must be gone from the schedule before its removal is announced, or the status
        // could find it there again.
        schedule.eventList.Clear();
        notifications.Notify(new SchedulerNotification([], [tomorrow]), true);
        Assert.Equal((0, 0L), (missions.GetMissionListStatus(1)!.schedulerEventId, missions.GetMissionListStatus(1)!.endTimeTicks));
    }

    /// <param name="entries">the hours in which each runs, from now; the window has the first</param>
    [Theory]
    [InlineData(false, 1, "-2 1", "-1 3")] // it stays while it runs
    [InlineData(false, 2, "-2 -1", "-1 3")]
    [InlineData(false, 1, "-2 -1", "1 3")]
    [InlineData(true, 3, "-2 -1", "2 4", "1 3")]
    [InlineData(true, 1, "2 4", "-4 -3", "3 5")]
    public void A_window_takes_the_entry_that_matters_most(bool takesUpcoming, int expected, params string[] entries)
    {
        // The entries are numbered from 1 in the order given, and expected names one of these
        // numbers.
        var calendar = new List<ScheduleEvent>();
        foreach (var (i, hours) in entries.Select(e => Array.ConvertAll(e.Split(' '), int.Parse)).Index())
            calendar.Add(Add(i + 1, ScheduleKind.ShopRefresh, new SectionSecheduleEventData(), hours[0], hours[1]));
        // Both kinds move from an ended entry to a running one. For an entry that is still to come
        // the shop keeps its ended one, while the gameplay window takes the nearest: hour 1 before
        // hour 2.
        ScheduledWindow window = takesUpcoming ? new EventGameplayStatus() : new ShopScheduler(0);
        window.UpdateFromScheduler(calendar[0]);
        // Follow reports whether the window changed its entry. It began with number 1, so any
        // other expected number means a change.
        Assert.Equal((expected != 1, expected), (window.Follow(calendar), window.schedulerEventId));
        // An empty calendar makes the window let go of its entry and its times.
        window.Follow([]);
        Assert.Equal((0, 0, false), (window.schedulerEventId, window.MillisecondsBeforeEnd, window.IsActiveAndRunning()));
    }

    [Fact]
    public void A_castle_that_opens_again_waits_for_a_new_run_and_the_last_one_can_still_be_read()
    {
        Load("""{ "castle floor cellar": { "mapString": "s b E" }, "castle tower": { "id": 4, "floors": ["cellar"] } }""");
        var week = Add(1, ScheduleKind.Castle, new CastleScheduleEventData { castleId = 4 }, -3, 1);
        var (castles, run) = (new CastleHistoryManager(), new AccountCastle { castleId = 4, victoryCount = 3 });
        // The run takes over the times of its entry before the manager gets it; from then on the
        // manager moves it.
        run.UpdateFromScheduler(week);
        castles.SetCastleHistory(new() { [4] = run });
        Move(week, -3, -1);
        Add(2, ScheduleKind.Castle, new CastleScheduleEventData { castleId = 4 }, 1, 3);
        // The old run has ended and the next has not begun, so the old one keeps its place and no
        // castle is waiting.
        Assert.Equal((true, false), (castles.castles.ContainsKey(4), castles.waitingCastles.ContainsKey(4)));

        // Once the second entry runs, the old run leaves castles, and a castle without a run yet
        // waits in its place.
        Move(schedule.eventList[2], -1, 3);
        Assert.Equal((false, true), (castles.castles.ContainsKey(4), castles.waitingCastles[4].IsActiveAndRunning()));
        // The finished run is still handed out, so its victories are not lost while the new castle
        // waits.
        Assert.Same(run, castles.GetAccountCastle(4));
        // Achievements count its victories.
        Assert.Equal(3, castles.GetCompletedCountFormissionTag(Get<CastleData>("tower").missionTag));
    }

    [Fact]
    public void The_index_of_events_keeps_what_runs_what_comes_next_and_what_ended_last()
    {
        Load(
            """
            {
                "event item points": {}, "event item try": {}, "refresh energy": { "item": "try" }, "region mine": {},
                "regional event fair": { "id": 2, "schedulerId": 20, "scoreItem": "points", "energy": { "config": "energy" } },
                "mining event mine": { "id": 3, "schedulerId": 30, "region": "mine", "tryResource": "try" },
            }
            """
        );
        var (fair, mine) = (Get<EventData>("fair"), Get<EventData>("mine"));
        // Entries of kind PlayerEvent name an event by its schedulerId, here 20, whereas
        // EventGameplay entries use its id, 2. Mixing them up would leave the entry without its
        // event.
        EventScheduleEventData Fair() => new() { eventId = 20, subEventStartTimeTicks = Hours(-20) };
        Add(1, ScheduleKind.PlayerEvent, Fair(), -9, -8);
        Add(2, ScheduleKind.PlayerEvent, Fair(), -5, -4);
        Add(3, ScheduleKind.PlayerEvent, new EventScheduleEventData { eventId = 30 }, -5, -4);
        Add(4, ScheduleKind.EventGameplay, new EventGameplayScheduleEventData { eventId = 2 }, 5, 6);
        Add(5, ScheduleKind.EventGameplay, new EventGameplayScheduleEventData { eventId = 2 }, 3, 4);
        var index = new EventManager();
        index.RefreshEvents();
        // Both entries of fair have ended, and the later one, 2, is kept. The ended entry of mine
        // leaves no trace: it counts as not started and has no list.
        Assert.Equal(
            (ENDED, 2, NOT_STARTED, null),
            (index.FindEventState(fair), index.GetCurrentEventSchedulerId(2), index.FindEventState(mine), index.GetScheduleEventList(mine))
        );
        // Entry 5 begins at hour 3 and entry 4 at hour 5, so the nearer one is current although it
        // was added later, and it is not active yet.
        Assert.Equal((5, false), (index.GetCurrentGameplaySchedulerId(2), index.IsGameplayActive(2)));

        Add(6, ScheduleKind.PlayerEvent, Fair(), -1, 2);
        Add(7, ScheduleKind.EventGameplay, new EventGameplayScheduleEventData { eventId = 2 }, -1, 1);
        Add(8, ScheduleKind.PlayerEvent, new EventScheduleEventData { eventId = 30 }, 3, 4);
        Add(9, ScheduleKind.PlayerEvent, new EventScheduleEventData { eventId = 30 }, 5, 6);
        player.gameplay.Add(2);
        index.RefreshEvents();
        // Of two coming entries the nearer one is taken: 8 at hour 3 before 9 at hour 5.
        Assert.Equal((NOT_STARTED, 8), (index.FindEventState(mine), index.GetCurrentEventSchedulerId(3)));
        // Running entries now displace both the ended event entry 2 and the coming gameplay entry
        // 5.
        Assert.Equal(
            (RUNNING, 6, 7, true),
            (
                index.FindEventState(fair),
                index.GetCurrentEventSchedulerId(2),
                index.GetCurrentGameplaySchedulerId(2),
                index.IsCurrentGameplayActive(2)
            )
        );
        // The player's state names gameplay entry 4 while 7 is the current one, so the gameplay no
        // longer counts as active for this player.
        player.events[2] = new(6, true, gamePlayEventId: 4);
        Assert.False(index.IsCurrentGameplayActive(2));
    }
}
