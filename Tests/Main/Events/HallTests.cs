/*
 * Checks how the events menu and the home screen follow events through the calendar: announced,
 * running, ending and over. More adds the events with their schedules, and the clock alone decides
 * which state they are in. At moves the time of server and client together; after that the tests
 * wait for the screens to react by themselves. OpenHall enters the game and opens the menu, so a
 * test that wants to begin in another state has to call At before it.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Events;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;
using static Tarnwick.Records.EventData.EventState;

namespace Tarnwick.Tests.Main.Events;

/// A fair on Monday from 12 to 15 o'clock, announced at 11 and visible until 16; and a new mine each day.
public sealed class HallTests : OnlineGame
{
    /// <summary>
    /// At 11:59:50 the fair is already announced, because it is told one hour before 12:00, but it
    /// has not begun.
    /// </summary>
    public HallTests() => At(11, 59);

    /// <summary>
    /// The fair has a running time, an hour before it and an hour after it, while the gear mine and
    /// the bazaar are open for the whole Monday. The essence mine depends on the battle "second"
    /// and is missing from the mines that the tests expect in the list.
    /// </summary>
    protected override SmallWorld.More More =>
        new(
            """
            {
                "event item points": {}, "event item lamp": {}, "refresh energy": { "item": "lamp", "limit": 5 }, "region mine": {},
                "regional event fair": { "id": 2, "schedulerId": 20, "eventKey": "FAIR", "scoreItem": "points", "energy": { "config": "energy" } },
                "regional event bazaar": { "id": 7, "schedulerId": 21, "eventKey": "BAZAAR", "scoreItem": "points", "energy": { "config": "energy" } },
                "mining event essence": { "id": 3, "schedulerId": 30, "mines": "ESSENCE", "region": "mine", "tryResource": "lamp", "shared": { "unlockCondition": { "battle": "second" } } },
                "mining event gear": { "id": 4, "schedulerId": 31, "mines": "GEAR", "region": "mine", "tryResource": "lamp" },
                "mining event gold": { "id": 5, "schedulerId": 32, "mines": "GOLD", "region": "mine", "tryResource": "lamp" },
                "mining event party": { "id": 6, "schedulerId": 33, "mines": "PARTY", "region": "mine", "tryResource": "lamp" },
            }
            """,
            """
            "regional event fair": { "when": "every Monday at 12:00 for 3 hours", "told": "1 hour", "stays": "1 hour" },
            "mining event gear": "every Monday for 1 day", "regional event bazaar": "every Monday for 1 day"
            """
        );

    /// Sets the clock to the first Monday of 2027.
    void At(int hour, int minute)
    {
        // The seconds are fixed at 50, so At(12, 0) lies 50 seconds behind the opening and not
        // exactly on it.
        var clock = server.Services.Clock;
        clock.Now = new DateTime(2027, 1, 4, hour, minute, 50, DateTimeKind.Utc);
        // Hands the new time to the client at once, so that both sides agree on the state of an
        // event.
        TimeSyncManager.Update(clock.Milliseconds);
    }

    /// <summary>
    /// The cast throws when another menu is open, so this can be used between OpenHall and the
    /// return to the homepage.
    /// </summary>
    static MenuEvents Hall => (MenuEvents)Navigation.CurrentMenu!;

    void OpenHall()
    {
        EnterGame();
        Navigation.BasicMenuOpen(ScreenType.EVENTS_MENU);
        Arrive<MenuEvents>();
    }

    [Fact]
    public void A_fair_that_opens_moves_to_the_active_tab_and_appears_at_home()
    {
        OpenHall();
        Assert.False(robot.Sees("REGIONAL_FAIR_NAME"));
        robot.Press("MENU_EVENT_INACTIVE_TAB");
        Assert.True(robot.Sees("REGIONAL_FAIR_NAME") && robot.Sees("MENU_EVENT_TIME_NOT_STARTED"));
        robot.Press("REGIONAL_FAIR_NAME");
        Assert.Equal("EVENT_NOT_STARTED", Question().description.text);
        Question().OnOk();
        Until(() => robot.Reaches("MENU_EVENT_ACTIVE_TAB"));
        robot.Press("MENU_EVENT_ACTIVE_TAB");
        // Nothing is pressed after this: the active tab is already showing, and the fair has to
        // enter it because the time has come.
        At(12, 0);
        Until(() => robot.Sees("REGIONAL_FAIR_NAME"));
        Hall.Back();
        Until(() => Navigation.CurrentMenu is Homepage && robot.Sees("REGIONAL_FAIR_NAME"));
    }

    [Fact]
    public void Announced_mines_are_listed_in_their_order()
    {
        OpenHall();
        // Null as the first argument sets no limit on the states. The three mines found here are
        // the two not started and the one running that are counted below.
        var mines = Hall.GetScheduleEvents(null, [MenuEvents.Type.MINING])
            .ConvertAll(e => ((EventScheduleEventData)e.Occurrence.data!).eventId);
        // The first one has an entry in the calendar, the others are numbered by their records.
        Assert.Equal([31, 6, 5], mines);
        Assert.Equal(2, Hall.GetScheduleEvents([NOT_STARTED], [MenuEvents.Type.MINING]).Count);
        Assert.Single(Hall.GetScheduleEvents([RUNNING, ENDING], [MenuEvents.Type.MINING]));
        EventManager.instance.GoMiningEvent(GameDataManager.Current!.registryEventData.Find(6)!);
        Assert.Equal("EVENT_NOT_STARTED", Question().description.text);
    }

    static string? Open => Navigation.ActivePopup?.Data?.screenType.ToString();

    [Fact]
    public void The_end_of_an_event_is_announced_once_and_later_its_screen_closes()
    {
        At(12, 0);
        OpenHall();
        var fair = GameDataManager.Current!.registryEventData.Find(2)!;
        var opening = EventManager.instance.GetScheduleEventList(fair)![0];
        // The entry is built by hand from the current schedule, so that the player has entered
        // this fair without playing it.
        var run = new AccountEvent { gamePlayEventId = EventManager.instance.GetCurrentGameplaySchedulerId(2) };
        run.UpdateFromScheduler(opening);
        UserInfo.Get().EventHistoryManager.enteredEvents[2] = run;
        var (watch, switchedOff) = (new EventMenuInterrupt(), 0);
        watch.onGameplayEnd += () => switchedOff++;
        watch.Init(Hall, fair);
        watch.WatchWhileEnabled(Hall);
        Frames(30);
        Assert.Null(Open);

        // 15:00:50 is past the three hours of play but within the hour in which the fair stays
        // visible, so its end is announced and the screen remains.
        At(15, 0);
        Until(() => Open == "HERO_EVENT_ENDING");
        Assert.Equal(1, switchedOff);
        // The time until the stalls close goes on.
        Write("EVENT_HERO_ENDING_NO_PLACE {0}");
        // From 15:30:50 there are 29 minutes and 10 seconds left until 16:00; the popup shows them
        // as 00:30, rounded up to the minute.
        At(15, 30);
        Until(() => Navigation.ActivePopup!.owner.Words().Contains("EVENT_HERO_ENDING_NO_PLACE 00:30"));
        Navigation.ActivePopup!.Close();
        // Further notices of the same end must not open the closed popup again.
        for (var i = 0; i < 3; i++)
            NotificationManager.Post(new GameplayUpdateNotification(2), true);
        Frames(30);
        Assert.Null(Open);

        // Now the visible hour is over too: a dialog says so, and confirming it leads home.
        At(16, 0);
        Assert.Equal("EVENT_IS_ALREADY_ENDED", Question().description.text);
        Popup<GenericErrorPopup>()!.OnOk();
        Until(() => Navigation.CurrentMenu is Homepage);
        Frames(30);
        Assert.Null(Open);
    }

    [Fact]
    public void Open_events_stand_in_the_order_of_their_beginning_and_tabs_without_events_are_pale()
    {
        At(12, 0);
        OpenHall();
        // The bazaar has been open since Monday began and the fair since 12:00, hence 21 before
        // 20. The filter below 30 leaves out the gear mine with its 31.
        var open = Hall.GetScheduleEvents([RUNNING], null).ConvertAll(e => ((EventScheduleEventData)e.Occurrence.data!).eventId);
        Assert.Equal([21, 20], open.Where(id => id < 30));
        // Now, later, towers, mines, fairs, calendars.
        Assert.Equal([1, 1, 0.45f, 1, 1, 0.45f], World.All<EventTab>().Select(t => t.owner.GetBelow<CanvasGroup>()!.alpha));
    }
}
