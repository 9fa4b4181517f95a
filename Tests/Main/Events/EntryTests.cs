/*
 * Follows events through their calendar: entering, leaving, closing and beginning anew. At moves
 * the server's clock and the client's time together, Enter waits until an event runs, taps its
 * button and waits for the expected screen, and the tests then compare the client's history,
 * castles, lamps and points with what that run should hold. The fixture starts on a Monday; tests
 * of the hero's castle go on to Tuesday before EnterGame, so that the game starts with that event
 * running. Most effects come back through the server, hence the many waits with Until before a
 * check.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Castle;
using Tarnwick.Main.Menus.Events;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Events;

/// A fair with two paths each Monday, and a castle with a hero each Tuesday.
public sealed class EntryTests : OnlineGame
{
    /// <summary>
    /// The 4th is a Monday, so the fair is open at noon unless a test sets another day.
    /// </summary>
    public EntryTests() => At(4, 12);

    /// <summary>
    /// The tests ask for events by these ids: 2 is the fair, 3 the hero's event, 4 that of the
    /// tutorial and 5 the daily market. The tutorial's event is missing from the calendar text,
    /// where only its castle and missions are always there. The hero's event can be played on
    /// Tuesday and stays for 3 days, so Wednesday the 6th finds it closed but present; its castle
    /// has its own date on Thursday.
    /// </summary>
    protected override SmallWorld.More More =>
        new(
            """
            {
                "event item points": { "isScore": true }, "event item lamp": {}, "refresh energy": { "item": "lamp", "limit": 5 },
                "battle stall": { "id": 20, "mode": "SPECIAL", "enemy1": { "unit": "gnaw" }, "costs": ["2 lamp"], "loots": ["3 points"] },
                "battle tent": { "id": 21, "mode": "SPECIAL", "enemy1": { "unit": "gnaw" }, "unlockConditions": ["stall"] },
                "region meadow": { "mode": "SPECIAL", "battles": ["battle stall", "battle tent"] }, "region hill": { "mode": "SPECIAL" },
                "event item lantern": {}, "refresh light": { "item": "lantern", "limit": 5 },
                "regional event market": {
                    "id": 5, "schedulerId": 50, "eventKey": "MARKET", "scoreItem": "points", "energy": { "config": "light" }, "difficulties": [{ "region": "hill" }],
                },
                "leaderboard players": { "eventInternalId": "regional event fair" },
                "regional event fair": {
                    "id": 2, "schedulerId": 20, "eventKey": "FAIR", "scoreItem": "points", "energy": { "config": "energy", "refillTime": 10 },
                    "difficulties": [{ "region": "meadow" }, { "region": "hill" }], "shared": { "leaderboard": "players" },
                },
                "castle moon-tower": { "id": 2, "castleType": "EVENT", "floors": ["cellar"] },
                "hero event moon": { "id": 3, "schedulerId": 30, "eventKey": "MOON", "castle": "moon-tower" },
                "missions first": { "id": 60, "missions": [{ "id": 1, "enabled": true, "loots": ["1 gold"], "objectives": [{ "type": "UP_PLAYER_LEVEL", "goal": 1 }] }] },
                "castle first-tower": { "id": 3, "castleType": "EVENT", "floors": ["cellar"] },
                "hero event first": {
                    "id": 4, "schedulerId": 0, "eventKey": "FIRST", "castle": "first-tower", "shared": { "isTutorial": true, "missions": "first" },
                },
            }
            """,
            "\"regional event fair\": \"every Monday for 1 day\", \"regional event market\": \"every day\", \"hero event moon\": { \"when\": \"every Tuesday for 1 day\", \"stays\": \"3 days\" }, \"castle moon-tower\": \"every Thursday for 1 day\", \"castle first-tower\": \"always\", \"missions first\": \"always\""
        );

    /// Sets the clock to a day of January 2027, which began on a Friday.
    void At(int day, int hour)
    {
        var clock = server.Services.Clock;
        clock.Now = new DateTime(2027, 1, day, hour, 0, 0, DateTimeKind.Utc);
        // The client has to learn the same moment as the server, or the two would disagree on
        // which events are running.
        TimeSyncManager.Update(clock.Milliseconds);
    }

    static EventHistoryManager History => UserInfo.Get().EventHistoryManager;

    static EventData Event(int id) => GameDataManager.Current!.registryEventData.Find(id)!;

    static ScreenType? Screen => Navigation.CurrentMenu?.Data?.screenType;

    /// <summary>
    /// Enters an event as a player would and returns once the expected screen is there. It can be
    /// used again for a later visit, which may lead to another screen.
    /// </summary>
    void Enter(EventData record, ScreenType expected)
    {
        Until(() => EventManager.instance.FindEventState(record) == EventData.EventState.RUNNING);
        EventManager.instance.OnEventButton(record);
        // A second tap at once must neither start the event twice nor leave the request flag set;
        // the callers count the requests through Started.
        EventManager.instance.OnEventButton(record);
        Until(() => Screen == expected && !SceneFieldManager.IsSceneLoading);
        Assert.False(EventManager.instance.EventEnterRequested);
    }

    /// <summary>
    /// Counts the start requests since the game began, so a visit that needs none leaves the number
    /// as it was.
    /// </summary>
    int Started => Requests().Count(r => r.Contains("/accounts/startEvent"));

    [Fact]
    public void The_next_fair_begins_anew_even_if_the_answer_is_lost()
    {
        EnterGame();
        var fair = (SpecialEventData)Event(2);
        Enter(fair, ScreenType.EVENT_DIFFICULTY);
        var history = UserInfo.Get().BattleHistoryManager;
        bool IsNextOpen()
        {
            // The region is registered before the question is asked, so the answer rests on the
            // progress of the present run. Battle 21 opens once battle 20 is won.
            history.RegisterRegion(fair.difficulties[0].region);
            return history.IsUnlocked(GameDataManager.Current!.GetBattleDataList()[21]);
        }
        Beat(20);
        Assert.True(IsNextOpen());

        // The 11th is the next Monday. The wait below ends when the scheduler names another
        // playing time than the one that was entered.
        At(11, 12);
        Until(() => EventManager.instance.GetCurrentGameplaySchedulerId(2) != History.enteredEvents[2].gamePlayEventId);
        Fault("DropAnswer", "/accounts/startEvent", 2);
        var (isOver, isNew) = (false, false);
        EventManager.instance.Enter(fair, (isStarted, isError) => (isOver, isNew) = (true, isStarted && !isError));
        Question().OnCancel();
        Until(() => isOver);
        // Though the answer was lost and the question cancelled, Enter reports a start without an
        // error, and battle 21 is locked again, so the old run's victory no longer counts.
        Assert.Equal((true, false), (isNew, IsNextOpen()));
    }

    [Fact]
    public void Two_taps_enter_a_fair_once_and_the_next_one_begins_anew()
    {
        EnterGame();
        var fair = (SpecialEventData)Event(2);
        Enter(fair, ScreenType.EVENT_DIFFICULTY);
        var run = History.enteredEvents[2];
        var first = run.schedulerEventId;
        // A new run begins with the full 5 lamps and no points.
        Assert.Equal((2, 5L, 0L), (History.currentEventId, Lamps, fair.Score));
        Until(() => Started == 1);
        Until(() => History.GetLeaderboardRank(run.leaderboardKey) > 0);

        // Who only looks at the paths hears the fair's first dialog at the next visit.
        Frames(60);
        SceneFieldManager.instance.OnReturnButton();
        Until(() => Screen == ScreenType.HOME);
        // Others may have overtaken the player.
        History.SetLeaderboardRank(run.leaderboardKey, 99, 0);
        Enter(fair, ScreenType.EVENT_DIFFICULTY);
        Assert.True(((DifficultyNavigation)Navigation.CurrentMenu!.Data!).justStarted);
        Until(() => History.GetLeaderboardRank(run.leaderboardKey) is > 0 and < 99);

        int Stars() => UserInfo.Get().BattleHistoryManager.GetStars(fair.difficulties[0].region.internalId);
        Beat(20);
        // Battle 20 costs 2 of the 5 lamps and brings 3 points, so 3 lamps and 3 points are left.
        Assert.Equal((3, 3L, 3L), (Stars(), Lamps, fair.Score));
        // The next lamp is on its way, and the points count on the board.
        Assert.InRange(EventEnergy.Get(fair).Next, 1, 10 * TimeUnit.MIN_IN_MS);
        // The board's score is waited for, as it follows the battle only after a while.
        Until(() => History.leaderboardRanks[run.leaderboardKey!].score == 3);
        bool IsNextOpen()
        {
            // Maps do so when they open.
            UserInfo.Get().BattleHistoryManager.RegisterRegion(fair.difficulties[0].region);
            return UserInfo.Get().BattleHistoryManager.IsUnlocked(GameDataManager.Current!.GetBattleDataList()[21]);
        }
        Assert.True(IsNextOpen());

        // The path is chosen once for each run; then the fair's own screen opens.
        UserHelper.SetEventDifficulty(2, run.schedulerEventId, 0);
        Enter(fair, ScreenType.SPECIAL_EVENT_MENU);
        // Three visits to the same run have sent a single start request.
        Assert.Equal(1, Started);

        // A boost ends with its fair.
        fair.boostAd.ad = new() { internalId = 77 };
        // Puts a boost under the id of the fair's ad, to see it removed when the next run starts.
        UserInfo.Get().BoostManager.UpdateBoost(77, new());
        At(11, 12);
        // Until the scheduler has moved on, the client would still take the old run for the
        // present one.
        Until(() => EventManager.instance.GetCurrentGameplaySchedulerId(2) != run.gamePlayEventId);
        Assert.True(History.DoesEventNeedStartRequest(fair));
        Enter(fair, ScreenType.EVENT_DIFFICULTY);
        Assert.Null(UserInfo.Get().BoostManager.GetBoost(77));
        Assert.NotEqual(first, History.enteredEvents[2].schedulerEventId);
        // Stars, lamps and points are all back at their first values, and battle 21 has to be
        // earned again.
        Assert.Equal((0, 5L, 0L), (Stars(), Lamps, fair.Score));
        Assert.False(IsNextOpen());
    }

    static long Lamps => PlayerFacts.Current.GetQuantity(((SpecialEventData)Event(2)).Energy.Item!);

    [Fact]
    public void A_heros_castle_opens_with_its_event()
    {
        isOneSided = true;
        At(5, 12);
        EnterGame();
        var moon = (HeroEventData)Event(3);
        Enter(moon, ScreenType.EVENT_DIFFICULTY);
        var castles = UserInfo.Get().CastleHistoryManager;
        // Entering the event also selects its castle, here number 2, before any path is chosen.
        Assert.Equal((2, CastleType.EVENT), (castles.currentCastleId, castles.currentCastleType));
        Assert.True(castles.castles[2].IsActiveAndRunning() && !History.DoesEventNeedStartRequest(moon));

        // If the server refuses, nothing opens, and the player can try again.
        Fault("error", "/accounts/startEvent", code: "EVENT_NOT_STARTED");
        // With its entry gone the event needs a start request again, which now meets the refusal.
        History.enteredEvents.Clear();
        EventManager.instance.OnEventButton(moon);
        Assert.Equal("EVENT_NOT_STARTED", Question().description.text);
        // A flag left set would block the next tap.
        Assert.False(EventManager.instance.EventEnterRequested);
    }

    [Fact]
    public void The_event_of_the_tutorial_runs_without_a_calendar()
    {
        EnterGame();
        // Started directly, since this event has no date that Enter could wait for.
        History.StartEvent(Event(4), (_, _) => { });
        Until(() => History.enteredEvents.ContainsKey(4));
        Assert.False(History.DoesEventNeedStartRequest(Event(4)));
    }

    [Fact]
    public void The_direct_way_into_a_castle_asks_for_the_path_only_once()
    {
        At(5, 12);
        EnterGame();
        var moon = (HeroEventData)Event(3);
        Until(() => EventManager.instance.FindEventState(moon) == EventData.EventState.RUNNING);
        // On the first call the run is new, so the way leads to the choice of a path. The same
        // call further down goes straight to the castle.
        EventManager.instance.GoHeroEvent(moon);
        Until(() => Screen == ScreenType.EVENT_DIFFICULTY && !SceneFieldManager.IsSceneLoading);

        // The chosen path is not stored on this device, but on the server.
        Assert.Equal(-1, UserHelper.GetEventDifficulty(3).Run);
        EventManager.instance.GoHeroEvent(moon);
        Until(() => Screen == ScreenType.HERO_EVENT_MENU && !SceneFieldManager.IsSceneLoading);
        // The visit stores path 0 together with the id of the run.
        Assert.Equal((0, History.enteredEvents[3].schedulerEventId), UserHelper.GetEventDifficulty(3));
        Assert.Equal(1, Started);
    }

    [Fact]
    public void A_castle_goes_on_after_a_visit_to_another_event()
    {
        At(5, 12);
        EnterGame();
        Enter(Event(3), ScreenType.EVENT_DIFFICULTY);
        Navigation.OpenMenu(new EventMenuNavigationData(ScreenType.HERO_EVENT_MENU));
        UntilOpen(ScreenType.HERO_EVENT_MENU);
        Navigation.BasicMenuOpen(ScreenType.SETTINGS);
        UntilOpen(ScreenType.SETTINGS);
        // Starting another event while the castle's screen waits below the settings changes the
        // current event to 4. Going back must undo that.
        History.StartEvent(Event(4), (_, _) => { });
        Until(() => History.currentEventId == 4);

        Navigation.NavigationGoBack();
        UntilOpen(ScreenType.HERO_EVENT_MENU);
        // Both have to return together: the event is 3 again and the castle is 2, or the screen
        // would act on the wrong run.
        Assert.Equal((3, 2), (History.currentEventId, UserInfo.Get().CastleHistoryManager.currentCastleId));
        Assert.True(Navigation.GetCurrentMenu<MenuHeroEvent>()!.UserCanInteractWithCastle);
    }

    /// <summary>
    /// The screen's type can change before the fade is over, so both are waited for; only then can
    /// the next step act on the finished screen.
    /// </summary>
    void UntilOpen(ScreenType screen) => Until(() => Screen == screen && SceneFieldManager.instance.fading!.IsInStandBy());

    [Fact]
    public void Whoever_stands_in_a_tower_hears_that_it_has_closed_and_later_that_it_is_built_anew()
    {
        At(5, 12);
        EnterGame();
        Enter(Event(3), ScreenType.EVENT_DIFFICULTY);
        Navigation.OpenMenu(new EventMenuNavigationData(ScreenType.HERO_EVENT_MENU));
        UntilOpen(ScreenType.HERO_EVENT_MENU);
        var tower = Navigation.GetCurrentMenu<MenuHeroEvent>()!;

        // Wednesday: the playing time is over but the event stays, so the tower's screen remains
        // open and a popup tells of the end.
        At(6, 12);
        Until(() => Popup<RulesEventEndingPopup>() != null);
        Popup<RulesEventEndingPopup>()!.Close();
        // Choosing a cell in the closed tower must not bring up another popup.
        tower.mapUi.SetCurrentCellView(World.All<CastleCellView>().First(r => r.cellColumn == 1));
        Assert.False(Navigation.IsPopupActive);

        // Thursday is the castle's own date. The question announces the rebuilt tower, and its
        // answer leads home.
        At(7, 12);
        Assert.Equal("EVENT_RESET_CASTLE_TITLE", Question().description.text);
        Question().OnOk();
        UntilOpen(ScreenType.HOME);
        // The seed is read before the tower is entered again; a different one afterwards shows
        // that the tower is new and not the old one reopened.
        var before = UserInfo.Get().CastleHistoryManager.GetAccountCastle(2)!.castleSeed;
        EventManager.instance.GoHeroEvent((HeroEventData)Event(3));
        UntilOpen(ScreenType.HERO_EVENT_MENU);
        Assert.NotEqual(before, UserInfo.Get().CastleHistoryManager.castles[2].castleSeed);
        Assert.True(Navigation.GetCurrentMenu<MenuHeroEvent>()!.UserCanInteractWithCastle);
    }

    [Fact]
    public void The_stairs_of_a_closed_tower_lead_home()
    {
        At(5, 12);
        EnterGame();
        Enter(Event(3), ScreenType.EVENT_DIFFICULTY);
        Navigation.OpenMenu(new EventMenuNavigationData(ScreenType.HERO_EVENT_MENU));
        UntilOpen(ScreenType.HERO_EVENT_MENU);
        At(6, 12);
        Until(() => Popup<RulesEventEndingPopup>() != null);
        Popup<RulesEventEndingPopup>()!.Close();
        // The stairs are the other way on from a closed tower. They ask first, and go home after
        // the answer.
        Navigation.GetCurrentMenu<MenuHeroEvent>()!.mapUi.OnStairsPress();
        Assert.Equal("GAMEPLAY_END", Question().description.text);
        Question().OnOk();
        UntilOpen(ScreenType.HOME);
    }

    [Fact]
    public void A_tower_that_closed_before_a_path_was_chosen_shows_its_places_and_shop()
    {
        At(5, 12);
        EnterGame();
        Enter(Event(3), ScreenType.EVENT_DIFFICULTY);
        // The event closes while the player still has the choice of paths open, so no path is
        // stored.
        At(6, 12);
        Until(() => !Event(3).IsGameplayRunning());
        // The same button that led to the choice of paths now opens the castle's screen at once,
        // as there is nothing left to choose.
        EventManager.instance.OnEventButton(Event(3));
        UntilOpen(ScreenType.HERO_EVENT_MENU);
    }

    [Fact]
    public void A_new_rank_is_marked_until_the_leaderboard_was_opened()
    {
        EnterGame();
        var fair = (SpecialEventData)Event(2);
        Enter(fair, ScreenType.EVENT_DIFFICULTY);
        var key = History.enteredEvents[2].leaderboardKey;
        // The badge belongs to the fair and is placed on a canvas of its own, so it can be checked
        // without a menu.
        var badge = new EventPlacesBadge { eventData = fair };
        Scenes.Persistent.Add(new SceneObject("Screen", new Canvas()) { Badge.Create(new(), badge) });

        History.SetLeaderboardRank(key, 12, 3);
        // The text is the number of news and not the rank, which is 12.
        Assert.Equal("1", badge.notificationText!.text);
        // Looking at the guilds' board must not clear the mark of the personal one; only the
        // matching type does.
        EventPlacesBadge.See(fair, LeaderboardTypeEnum.GUILD);
        Assert.True(badge.notificationText.owner.Active);
        EventPlacesBadge.See(fair, LeaderboardTypeEnum.PERSONAL);
        Assert.False(badge.notificationText.owner.Active);
        // A change of rank after the visit, from 12 to 11, sets the mark again.
        History.SetLeaderboardRank(key, 11, 6);
        Assert.True(badge.notificationText.owner.Active);
    }

    [Fact]
    public void A_market_that_closes_while_it_is_entered_is_entered_on_its_next_day()
    {
        EnterGame();
        // The clock jumps to the next day just when the server's answer arrives, so the run that
        // was started is already over when the client hears of it.
        WhenAnswered<EventStartResponse>(() => At(5, 12));
        Enter(Event(5), ScreenType.EVENT_DIFFICULTY);
        // The run that was entered in the end belongs to the 5th and is still going on.
        Assert.False(History.enteredEvents[5].IsFinished());
    }

    [Fact]
    public void A_fair_is_entered_again_in_each_of_its_playing_times()
    {
        isOneSided = true;
        EnterGame();
        var fair = Event(2);
        Enter(fair, ScreenType.EVENT_DIFFICULTY);
        (bool, bool) State() => (History.DoesEventNeedStartRequest(fair), EventManager.instance.IsCurrentGameplayActive(2));
        Assert.Equal((false, true), State());
        // Lowering the id makes the entry look like one of an earlier playing time without moving
        // the clock. The event then needs a start request and no longer counts as active.
        History.enteredEvents[2].gamePlayEventId--;
        Assert.Equal((true, false), State());
    }

    [Fact]
    public void The_event_of_the_tutorial_ends_with_its_castle_even_if_that_fails_once()
    {
        EnterGame();
        History.StartEvent(Event(4), (_, _) => { });
        Until(() => History.enteredEvents.ContainsKey(4) && NetworkHelper.instance.IsIdle);
        // The castle is not finished yet, so this call must send nothing; the count of 0 further
        // down covers it too.
        History.TryEndEvent();
        LetServerFinish();
        var account = server.Services.LoadAccount(long.Parse(UserHelper.GetAccountId()))!;
        foreach (
            var run in new[] { account.player.accountCastleManager.accountCastleMap[3], UserInfo.Get().CastleHistoryManager.castles[3] }
        )
            while (!run.IsCompleted())
                run.currentPosition.line++;
        server.Services.SaveAccount(account);
        int Tries() => Requests().Count(r => r.Contains("/accounts/endEvent"));
        void Try()
        {
            // Asked twice in a row, to show that a request under way is not sent a second time.
            History.TryEndEvent();
            History.TryEndEvent();
            LetServerFinish();
            Frames(5);
        }
        // A reward is left.
        Try();
        Assert.Equal(0, Tries());
        isOneSided = true;
        // Claims the only mission of the event, so no reward is left to hold back its end.
        UserInfo.Get().MissionsStatusManager.SetMissionsClaimed(60, [1]);
        Fault("Error", "/accounts/endEvent", code: "BROKEN", status: 400);
        Try();
        Question().OnOk();
        // The refused request must not mark the event as finished, or it would never be tried
        // again.
        Assert.False(UserInfo.Get().Guidance.IsFinished(Event(4).EventName));
        var told = 0;
        // The listener is added after the failure, so it counts only the update of the successful
        // end.
        NotificationManager.instance!.AddListener(Notification.Type.EVENT_UPDATE, _ => told++, true);
        Try();
        Until(() => UserInfo.Get().Guidance.IsFinished(Event(4).EventName));
        Try();
        // Two requests in all, the refused one and the one that succeeded, and a single update:
        // the last Try, after the end, sends nothing more.
        Assert.Equal((2, 1), (Requests(2, "/accounts/endEvent").Length, told));
    }
}
