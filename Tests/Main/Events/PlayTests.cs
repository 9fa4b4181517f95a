/*
 * Plays running events from the client's side against a test server: choosing a path, spending and
 * refilling energy, potions, adverts, leaderboards, mines, and what happens when an event closes.
 * More adds a fair (2), a hero event with a castle (3) and a mine (4), and the constructor sets
 * the clock to a time when all three are open. A test enters the game and then usually calls
 * Enter, which waits until the event runs and presses its button. The fair and the hero event show
 * EventDifficultyMenu until a path is chosen, and OpenDifficulty leads on to their own screens.
 * Some tests write directly into UserInfo or the game data, others send calls and wait for the
 * server's answers with Until.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Castle;
using Tarnwick.Main.Menus.Events;
using Tarnwick.Main.Menus.Find;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Events;

/// A fair, a castle and a mine, all open on the same Monday.
public sealed class PlayTests : OnlineGame
{
    public PlayTests()
    {
        // The fourth of January 2027 is a Monday. At noon the hero event, open for one day, has
        // twelve hours left, and a test below reads exactly that from the header.
        var clock = server.Services.Clock;
        clock.Now = new DateTime(2027, 1, 4, 12, 0, 0, DateTimeKind.Utc);
    }

    /// <summary>
    /// The tests count on these numbers. Lamps are full at 10, one comes back every 5 minutes, and
    /// a punch is turned into 5 of them. Buying a refill costs 50, then 100, then 200 hard. The
    /// prize groups end at places 1, 3 and 10. Each battle of the mine after the first is locked
    /// until the one before it is won. Changing a value here means recalculating the expectations
    /// below.
    /// </summary>
    protected override SmallWorld.More More =>
        new(
            """
            {
                "event item points": { "isScore": true }, "event item lamp": { "nameLoca": "LAMPS" }, "event item pick": {}, "event item punch": { "conversion": { "type": "ENERGY", "item": "lamp", "amount": 5 } },
                "refresh energy": { "item": "lamp", "limit": 10, "refresh": 60, "costs": [["50 hard"], ["100 hard"], ["200 hard"]] },
                "region meadow": { "mode": "SPECIAL" }, "refill ad more-light": { "ad": { "placementId": "light", "androidAdId": "light", "trackingName": "light" }, "cd": 60 },
                "regional event fair": {
                    "id": 2, "schedulerId": 20, "eventKey": "FAIR", "scoreItem": "points",
                    "energy": { "config": "energy", "refillTime": 5, "potion": "punch" }, "refillAd": "more-light", "difficulties": [{ "region": "meadow" }],
                },
                "battle castle-fight": { "id": 30, "mode": "CASTLE" }, "castle moon-tower": { "id": 2, "castleType": "EVENT", "scoreResourceItem": "moons", "floors": ["attic"] },
                "event item moons": { "isScore": true }, "castle floor attic": { "mapString": "s bb b E", "battles": [{ "loots": ["5 moons"] }, {}, {}] },
                "special boost ad moon-ad": { "ad": { "placementId": "moon", "androidAdId": "moon", "trackingName": "moon" }, "boosts": ["2 moons"] },
                "hero event moon": { "id": 3, "schedulerId": 30, "eventKey": "MOON", "boostAd": { "ad": "moon-ad", "title": "MORE_POINTS", "desc": "" }, "castle": "moon-tower", "difficulties": ["0 0 0", "5 25 25"], "shared": { "leaderboard": "players" } },
                "leaderboard players": { "eventInternalId": "hero event moon", "brackets": [[
                    { "id": 1, "objectives": ["RANKING_CUMULATIVE 1"], "loots": ["800 gold"], "enabled": true, "text": "RANKS" },
                    { "id": 2, "objectives": ["RANKING_CUMULATIVE 3"], "loots": ["500 gold"], "enabled": true, "text": "RANKS" },
                    { "id": 3, "objectives": ["RANKING_CUMULATIVE 10"], "loots": ["300 gold"], "enabled": true, "text": "RANKS" },
                ]] },
                "battle dig-1": { "id": 31, "mode": "FARMING", "enemy1": { "unit": "gnaw" }, "costs": ["1 pick"], "loots": ["5 gold", "7 gold"] },
                "battle dig-2": { "id": 32, "mode": "FARMING", "enemy1": { "unit": "gnaw" }, "costs": ["1 pick"], "unlockConditions": ["dig-1"] },
                "battle dig-3": { "id": 33, "mode": "FARMING", "enemy1": { "unit": "gnaw" }, "costs": ["1 pick"], "unlockConditions": ["dig-2"] },
                "region mine": { "mode": "FARMING", "battles": ["battle dig-1", "battle dig-2", "battle dig-3"] },
                "mining event gold": { "id": 4, "schedulerId": 40, "mines": "GOLD", "region": "mine", "tryResource": "pick" },
            }
            """,
            "\"regional event fair\": \"every Monday for 3 days\", \"hero event moon\": \"every Monday for 1 day\", \"mining event gold\": \"every Monday for 2 days\""
        );

    /// <summary>
    /// Returns the record from the current game data, so a test that changes it, for example its
    /// adverts or its dialog, also changes what the screens read from there.
    /// </summary>
    static EventData Event(int id) => GameDataManager.Current!.registryEventData.Find(id)!;

    /// <summary>
    /// T is the screen that the button is expected to open, and it depends on the player's
    /// progress: EventDifficultyMenu for events 2 and 3 before a path is chosen, MenuSpecialEvent
    /// or MenuHeroEvent afterwards, and MenuMiningEvent for the mine, which has no paths.
    /// </summary>
    T Enter<T>(int id)
        where T : BaseMenu
    {
        var record = Event(id);
        // The state may not be known yet right after entering the game, so the button is used once
        // the event counts as running.
        Until(() => EventManager.instance.FindEventState(record) == EventData.EventState.RUNNING);
        EventManager.instance.OnEventButton(record);
        return Arrive<T>();
    }

    [Fact]
    public void Two_fast_taps_choose_one_path_and_a_refused_choice_can_be_repeated()
    {
        EnterGame();
        var paths = Enter<EventDifficultyMenu>(3);
        // Makes the server refuse the choice, which must leave the menu ready for another attempt.
        Fault("error", "/accounts/castle/difficulty", code: "NOT_NOW");
        paths.OpenDifficulty(1);
        Assert.Equal("NOT_NOW", Question().description.text);
        Popup<GenericErrorPopup>()!.OnOk();

        // Both calls come without a pause, like two quick taps on different paths. The first one
        // has to win.
        paths.OpenDifficulty(1);
        paths.OpenDifficulty(0);
        Arrive<MenuHeroEvent>();
        // One request is the refused one and the other belongs to the first tap; the second tap
        // sends nothing.
        Assert.Equal(2, Requests(2, "/accounts/castle/difficulty").Length);
        // Paths are counted from 0 in the data and from 1 on the screen, so path 1 is shown as
        // "2".
        Assert.Equal(1, UserHelper.GetEventDifficulty(3).Difficulty);
        Assert.Contains("2", robot.Showing("EVENT_TILE_DIFFICULTY").Parent!.Words().Split(" | "));

        // Coming back does not ask again.
        Navigation.CurrentMenu!.Back();
        Until(() => Navigation.CurrentMenu is Tarnwick.Main.Menus.Home.Homepage);
        Enter<MenuHeroEvent>(3);
    }

    [Fact]
    public void What_a_path_brings_no_more_of_is_dimmed()
    {
        EnterGame();
        ((HeroEventData)Event(3)).difficulties[1].currencyBoost = 0;
        // The boost was set to 0 before the menu opens, because the rewards are drawn from the
        // record. Index 1 is the second path, whose first reward stays bright while the second
        // drops to half.
        var path = Enter<EventDifficultyMenu>(3).owner.GetAllBelow<EventDifficulty>()[1];
        Assert.Equal([1, 0.5f], path.owner.GetAllBelow<UIReward>().Select(r => r.canvasGroup!.alpha));
    }

    [Fact]
    public void A_path_whose_answer_got_lost_is_the_chosen_one()
    {
        EnterGame();
        Enter<EventDifficultyMenu>(3).OpenDifficulty(0);
        var tower = Arrive<MenuHeroEvent>();
        // Opens the choice of paths again although path 0 is already chosen, so that the run can
        // change to path 1.
        Navigation.OpenMenu(new DifficultyNavigation((IDifficultyEvent)Event(3), true, false));
        Arrive<EventDifficultyMenu>();
        // Two answers are dropped. The server has stored path 1 by then, while the client still
        // knows path 0, and only loading the state anew brings both together.
        Fault("DropAnswer", "/accounts/castle/difficulty", 2);
        ((EventDifficultyMenu)Navigation.CurrentMenu!).OpenDifficulty(1);
        Question().OnCancel();
        Question().OnOk();
        // The paths are read after the fading has come to rest, when the new screen has taken the
        // place of the old one.
        Until(() => SceneFieldManager.instance.fading!.IsInStandBy());
        var paths = Navigation.CurrentMenu!.owner.GetAllBelow<EventDifficulty>();
        // "Continue" stands on the second path, which shows that the server's choice counts and
        // not the one the client last knew.
        Assert.Equal([false, true], paths.Take(2).Select(p => p.owner.Words().Contains("Continue")));
        // The rooms of the former one have the enemies of the old path.
        Navigation.CurrentMenu.Back();
        // A new screen object is required here; the old one would still show the castle of path 0.
        Assert.NotSame(tower, Arrive<MenuHeroEvent>());
    }

    [Fact]
    public void Each_path_that_has_opened_is_announced_once()
    {
        isOneSided = true;
        EnterGame();
        // Gives the text a place for a number, so that the test can tell which path is being
        // announced.
        Write("EVENT_DIFFICULTY_POPUP {0}");
        var fair = (SpecialEventData)Event(2);
        // Puts one piece of the item into the client's inventory without a call to the server.
        void Own(ItemData item) => UserInfo.Get().InventoryManager.UpdateItem(item.itemType, item.internalId, 1, false, default, default);
        ItemData[] keys = [.. new[] { "pick", "punch" }.Select(name => GameDataManager.Current!.names.Find<ItemData>(name)!)];
        // The fair has one path of its own. These two are added as the second and third, opened by
        // owning a pick and a punch.
        foreach (var key in keys)
            fair.difficulties.Add(
                new()
                {
                    region = fair.difficulties[0].region,
                    condition = new() { unlockType = GlobalUnlockType.ItemUnlock, itemUnlock = key },
                }
            );
        // The pick is owned before the first visit, so the second path is already open on arrival
        // and is announced there.
        Own(keys[0]);
        Enter<EventDifficultyMenu>(2).OpenDifficulty(0);
        Arrive<MenuSpecialEvent>();
        Until(() => robot.Sees("EVENT_DIFFICULTY_POPUP 2"));
        Navigation.ActivePopup!.Close();
        Until(() => !Navigation.IsPopupActive);
        // The badge counts the one additional path that has opened.
        Assert.Equal("1", World.First<EventDifficultyBadge>()!.notificationText!.text);

        Navigation.CurrentMenu!.Back();
        Until(() => Navigation.CurrentMenu is Tarnwick.Main.Menus.Home.Homepage);
        // The punch opens the third path while the player is at home, so the announcement has to
        // wait for the next visit to the fair.
        Own(keys[1]);
        Enter<MenuSpecialEvent>(2);
        Until(() => robot.Sees("EVENT_DIFFICULTY_POPUP 3"));
        Navigation.ActivePopup!.Close();
        Until(() => !Navigation.IsPopupActive);
        Navigation.CurrentMenu!.Back();
        Until(() => Navigation.CurrentMenu is Tarnwick.Main.Menus.Home.Homepage);
        Enter<MenuSpecialEvent>(2);
        // That something stays away cannot be awaited with Until. The test lets 60 frames pass, in
        // which a repeated announcement would have shown up.
        Frames(60);
        Assert.False(robot.Sees("EVENT_DIFFICULTY_POPUP 3"));
    }

    [Fact]
    public void Who_becomes_the_first_of_an_event_is_celebrated_once()
    {
        EnterGame();
        Enter<EventDifficultyMenu>(3).OpenDifficulty(0);
        Arrive<MenuHeroEvent>();
        var history = UserInfo.Get().EventHistoryManager;
        var board = history.GetCurrentLeaderboardPersonalKey(3)!;
        // Sets the player's place and reports whether the celebration appears within 30 frames.
        // The further 600 frames let it disappear, so that the next call does not see the old one.
        bool IsToldAt(int rank)
        {
            history.SetLeaderboardRank(board, rank, 10);
            Frames(30);
            var isTold = robot.Sees("EVENT_FIRST_PLACE");
            Frames(600);
            return isTold;
        }
        // Place 4 is not celebrated, the first arrival at place 1 is, and staying there or falling
        // to 2 is not. Select runs IsToldAt while the results are compared, so the places are set
        // one after the other in this order.
        Assert.Equal([false, true, false, false], new[] { 4, 1, 1, 2 }.Select(IsToldAt));
    }

    [Fact]
    public void An_advert_boosts_the_points_of_an_event_once()
    {
        EnterGame();
        Enter<EventDifficultyMenu>(3).OpenDifficulty(0);
        Arrive<MenuHeroEvent>();
        var button = World.First<EventBoostHeader>()!.owner;
        robot.Wait(0.5f).Press(button);
        Until(() => Popup<EventBoostPopup>() != null);
        robot.Wait(0.5f).Press("WATCH_AD");
        // The popup must have closed and the reward must have arrived before the boost is read.
        Until(() => !Navigation.IsPopupActive && NetworkHelper.instance.IsIdle);
        Assert.NotEqual(0, ((RulesEventData)Event(3)).GetBoostDuration());
        // While the boost lasts, the same button shows a short notice instead of opening the popup
        // again.
        robot.Wait(0.5f).Press(button).Wait(0.1f);
        Assert.True(robot.Sees("HERO_EVENT_BOOSTED_NOTIF") && !Navigation.IsPopupActive);
    }

    [Fact]
    public void Nobody_leaves_a_tower_while_the_hero_is_moving()
    {
        EnterGame();
        Enter<EventDifficultyMenu>(3).OpenDifficulty(0);
        Arrive<MenuHeroEvent>();
        // Picks a cell in column 1, the first step in the tower, whose battle the popup then
        // offers.
        World.First<CastleMapView>()!.ShowCell(World.All<CastleCellView>().First(c => c.cellColumn == 1));
        Until(() => Popup<CastleBattlePopup>() != null);
        Popup<CastleBattlePopup>()!.OnStartBattle();
        // Once a cell has fallen the hero is on his way. The rules are opened in just this moment,
        // and the game must still end up in EditTeam for the battle.
        Until(() => World.All<CastleCellView>().Exists(c => c.state == CastleCellView.State.FALLEN));
        World.First<EventTiles>()!.OpenRules();
        Until(() => Navigation.CurrentMenu is EditTeam);
    }

    [Fact]
    public void A_victory_in_a_tower_counts_on_its_leaderboard_at_once()
    {
        EnterGame();
        Enter<EventDifficultyMenu>(3).OpenDifficulty(0);
        Arrive<MenuHeroEvent>();
        var history = UserInfo.Get().EventHistoryManager;
        var board = history.GetCurrentLeaderboardPersonalKey(3)!;
        // The player's place has to be there before the battle, so that the score seen later is a
        // change to an existing entry.
        Until(() => history.GetLeaderboardRank(board) > 0);

        var tower = ((HeroEventData)Event(3)).castleData.internalId;
        List<UnitBattleData> team = [new() { id = 7, currentHp = 100 }];
        // 30 is the id of castle-fight in More.
        var battle = GameDataManager.Current!.GetBattleDataList()[30];
        // Moving, starting and ending are nested because each step needs the answer to the one
        // before it: the battle starts on the cell that was entered, and only a started battle can
        // be won. The screens take no part in this.
        Calls.MoveToCell.Send(
            new()
            {
                castleId = tower,
                castlePosition = new(1, 1, 2),
                actionData = new() { actionId = (int)CastleCellType.STANDARD_BATTLE },
            },
            _ =>
                CastleNetworkHelper.StartCastleBattle(new() { castleId = tower, listUnitHp = team }, _ =>
                    CastleNetworkHelper.EndCastleBattle(
                        new()
                        {
                            castleId = tower,
                            isVictory = true,
                            listUnitHp = team,
                            unitIds = [7],
                        },
                        battle,
                        _ => { }
                    )
                )
        );
        // No new ranking is asked for here. The entry must take over the points that the victory
        // gave the event.
        Until(() => history.leaderboardRanks[board].score > 0);
        Assert.Equal(((HeroEventData)Event(3)).Score, history.leaderboardRanks[board].score);
    }

    [Fact]
    public void At_the_top_of_a_tower_another_path_can_still_be_chosen()
    {
        EnterGame();
        Enter<EventDifficultyMenu>(3).OpenDifficulty(0);
        Arrive<MenuHeroEvent>();

        // The answers to the last moves got lost.
        LetServerFinish();
        // Pending requests were finished first, so that none of them can overwrite the account
        // that is changed and saved here.
        var account = server.Services.LoadAccount(long.Parse(UserHelper.GetAccountId()))!;
        // The run is moved to the top, with three chosen cells behind it, in the server's account
        // alone. The client still believes that the hero is at the bottom.
        var run = account.player.accountCastleManager.accountCastleMap[((HeroEventData)Event(3)).castleData.internalId];
        (run.currentPosition, run.selectedCellHistory) = (new(1, 1, 4), [1, 1, 1]);
        server.Services.SaveAccount(account);
        // Losing the answers to an unrelated call brings up the question about the connection.
        // Cancelling it makes the client load its state again, and the tower then appears with its
        // roof.
        Fault("DropAnswer", "/accounts/collectIdleRewards", 2);
        Calls.CollectIdle.Send(new());
        Question().OnCancel();
        Until(() => Navigation.CurrentMenu is MenuHeroEvent { roof.Active: true });
        Arrive<MenuHeroEvent>();
        robot.Press("EVENT_TILE_DIFFICULTY");
        Arrive<EventDifficultyMenu>();
    }

    [Fact]
    public void Hero_events_and_two_others_stand_at_home_and_open_with_a_tap()
    {
        EnterGame();
        Until(() => EventManager.instance.FindEventState(Event(2)) == EventData.EventState.RUNNING);
        Frames(20);
        // Looks the buttons up again at each call, because they change when an event ends. They
        // are sorted by their height on the screen, with the largest Y first.
        List<EventButton> Buttons() =>
            [.. World.All<EventButton>().Where(b => b.owner.ActiveInHierarchy).OrderByDescending(b => b.owner.position.Y)];
        // Takes the last piece of text on each button, which is the name of the event.
        string Shown() => string.Join(" / ", Buttons().Select(b => b.owner.Words().Split(" | ")[^1]));
        Assert.Equal("EVENT_HERO_MOON_NAME / REGIONAL_FAIR_NAME / MINING_EVENT_GOLD_TITLE", Shown());
        // On Tuesday at noon the hero event is over after its one day, while the fair with three
        // days and the mine with two go on.
        Later(TimeSpan.FromDays(1));
        Until(() => Shown() == "REGIONAL_FAIR_NAME / MINING_EVENT_GOLD_TITLE");
        Frames(60);
        // After the hero event has gone, index 1 is the mine.
        robot.Press(Buttons()[1].owner);
        Until(() => Navigation.CurrentMenu is MenuMiningEvent);
    }

    [Fact]
    public void Energy_can_be_bought()
    {
        EnterGame();
        Enter<EventDifficultyMenu>(2);
        var fair = (SpecialEventData)Event(2);
        Give(60, "hard");
        // Paying 4 of the 10 lamps leaves 6, so that there is something to refill.
        InOneCall(c => c.Pay([(Item("lamp"), 4L)]));
        Assert.Equal(6, fair.Energy.Item!.GetQuantity());
        Navigation.OpenPopup(new EnergyEventLayerData(fair));
        robot.Wait(0.5f).Press("EVENT_ENERGY_REFILL");
        Until(() => NetworkHelper.instance.IsIdle && robot.Sees("10/10"));
        // The refill costs 50 of the 60 hard and fills the lamps up to 10, so both amounts end at
        // 10.
        Assert.Equal((10, 10), (fair.Energy.Item.GetQuantity(), UserInfo.Get().CurrencyManager.GetCurrency(CurrencyEnum.HARD)));
        Until(() => robot.Reaches("EVENT_ENERGY_REFILL"));
        // With full lamps the same button gives a message and sells nothing.
        robot.Press("EVENT_ENERGY_REFILL");
        Until(() => robot.Sees("SEASONAL_REFILL_BUY_FULL"));
        // The next one costs more.
        InOneCall(c => c.Pay([(Item("lamp"), 4L)]));
        Until(() => robot.Sees("EVENT_ENERGY_REFILL") && robot.Sees("100"));
    }

    [Fact]
    public void Energy_is_refilled_over_time_and_each_refill_within_an_hour_costs_more()
    {
        isOneSided = true;
        EnterGame();
        Enter<EventDifficultyMenu>(2);
        var (fair, info) = ((SpecialEventData)Event(2), UserInfo.Get());
        var lamp = fair.Energy.Item!;
        // The stock is set to 7, and its refill began 12 minutes ago. At 5 minutes each, two lamps
        // have come since, which makes 9, and the third is due after 15 minutes, so 3 remain.
        info.InventoryManager.UpdateItem(lamp.itemType, lamp.internalId, 7, false, default, default);
        info.EventHistoryManager.enteredEvents[2].energyItemMap[lamp.internalId] = new()
        {
            startTime = PlayerFacts.Current.ServerTime - 12 * TimeUnit.MIN_IN_MS,
        };
        Navigation.OpenPopup(new EnergyEventLayerData(fair));
        Frames(30);
        // Two have been refilled since; the third one takes three minutes.
        Assert.True(robot.Sees("9/10") && robot.Texts.Count(t => t is "00:03:00" or "00:02:59") == 2, string.Join(" | ", robot.Texts));
        Assert.True(robot.Sees("50"));

        // A button of its own with a price of 9 lamps. The inventory was given 7, so it can be
        // bought only if the two refilled ones are counted as well.
        MenuManager.instance!.owner.Add(CostButton.Create("", Tone.Green, () => { }, Skin.Middle(300, 100), out var nine));
        nine.Event = fair;
        nine.ButtonUpdateUI([new Cost(lamp, 9)]);
        Assert.Equal(CostButton.State.CAN_BUY, nine.CurrentState);
        Assert.Equal(nine.uiCosts[0].ressourceAvailableColor, nine.uiCosts[0].text.color);

        // One refill bought just now raises the price from 50 to 100.
        info.RefreshItemManager.Update(lamp.internalId, new() { startTime = PlayerFacts.Current.ServerTime, count = 1 });
        Until(() => robot.Sees("100") && !robot.Sees("50"));
        // Moving the beginning back by an hour ends the period in which purchases are counted, and
        // the price returns to 50.
        info.RefreshItemManager.stateMap[lamp.internalId].startTime -= TimeUnit.HOUR_IN_MS;
        Until(() => robot.Sees("50"));

        // A press on a price that is too high offers more energy, until the next one has come back.
        Navigation.ActivePopup!.Close();
        nine.ButtonUpdateUI([new Cost(lamp, 10)]);
        Assert.Equal(CostButton.State.CAN_NOT_BUY, nine.CurrentState);
        nine.multiState!.button.Click();
        Until(() => Popup<EventPotionPopup>() != null);
        // The tenth lamp needed about three more minutes, so after four the price of 10 can be
        // paid, and the button must notice it without being updated by the test.
        Later(TimeSpan.FromMinutes(4));
        Until(() => nine.CurrentState == CostButton.State.CAN_BUY);
    }

    [Fact]
    public void The_next_level_is_unlocked_with_an_animation_once()
    {
        isOneSided = true;
        EnterGame();
        var mine = Enter<MenuMiningEvent>(4);
        Assert.Equal(0, mine.CurrentBattleIndex);
        mine.Back();
        Until(() => Navigation.CurrentMenu is not MenuMiningEvent);

        // Winning the first battle unlocks the second. It is entered directly in the history while
        // the mine is closed, so that the next visit finds something new.
        UserInfo.Get().BattleHistoryManager.FinishBattle(((MiningEventData)Event(4)).Battles[0], new() { star = 2 }, null);
        mine = Enter<MenuMiningEvent>(4);
        // The carousel has to start near the old level, because the way to the new one is what the
        // player should see. It then comes to rest at 1 and the lock disappears.
        Assert.InRange(mine.carouselView.Position, 0, 0.5f);
        Until(() => mine is { CurrentBattleIndex: 1, carouselView.Position: 1 });
        var levels = World.All<MiningEventBattleEntry>();
        Until(() => !levels[1].owner.Has("sign-lock"));
        // An instant victory requires three stars.
        levels[0].OnPointerClick(new());
        Until(() => mine.CurrentBattleIndex == 0);
        Assert.Equal(CostButton.State.CAN_NOT_BUY, mine.instantFightButtonCost.CurrentState);
        // Three stars replace the two from before. The history was changed behind the back of the
        // screen, so OnIndexChange is called to make it read the result again.
        UserInfo.Get().BattleHistoryManager.FinishBattle(((MiningEventData)Event(4)).Battles[0], new() { star = 3 }, null);
        mine.OnIndexChange();
        Assert.Equal(CostButton.State.CAN_BUY, mine.instantFightButtonCost.CurrentState);
        // The same method gives two answers: on an open level it speaks of missing energy, and on
        // a locked one, below, of the lock.
        mine.OnBattleButtonLocked();
        Until(() => robot.Sees("MINING_BATTLE_START_LOCKED_ENERGY_ERROR_MESSAGE"));
        // Index 2 is dig-3, which stays locked because dig-2 has not been won. No instant fight is
        // offered there.
        mine.carouselView.GoTo(2);
        mine.OnBattleButtonLocked();
        Until(() => robot.Sees("MINING_BATTLE_START_LOCKED_ERROR_MESSAGE"));
        Assert.False(mine.instantFightButtonCost.owner.Active);
        Assert.True(robot.Sees("-"));

        mine.Back();
        Until(() => Navigation.CurrentMenu is not MenuMiningEvent);
        // On the third visit the position is read at once and without waiting. It must already be
        // 1, since the animation has been shown.
        Assert.Equal(1, Enter<MenuMiningEvent>(4).carouselView.Position);
    }

    [Fact]
    public void Events_tell_their_own_times_levels_and_prizes()
    {
        isOneSided = true;
        EnterGame();
        // Gives these texts a place for their values, so that the numbers can be compared along
        // with the words.
        Write(
            "HERO_EVENT_DIFFICULTY_LVL {0}",
            "EVENT_HERO_CASTLE_TIME {0}",
            "EVENT_HERO_ENDING_TITLE {0}",
            "EVENT_HERO_ENDING_NO_PLACE {0}",
            "MINING_EVENT_ENTRY_LEVEL_TITLE {0}",
            "RANKS {0}"
        );
        var paths = Enter<EventDifficultyMenu>(3);
        // The shown level is one higher than the first number of a difficulty: "0 0 0" becomes
        // level 1 and "5 25 25" level 6. The first path brings no boost, the second one does.
        Assert.Equal(
            "EVENT_HERO_MOON_RULES_SUB_TITLE | 1 | HERO_EVENT_DIFFICULTY_LVL 1 | EVENT_DIFFICULTY_NO_BOOST | EVENT_DIFFICULTY_GO"
                + " | 2 | HERO_EVENT_DIFFICULTY_LVL 6 | EVENT_DIFFICULTY_MORE | HERO_EVENT_DIFFICULTY_BOOST | EVENT_DIFFICULTY_GO",
            paths.owner.Words()
        );
        paths.OpenDifficulty(1);
        Arrive<MenuHeroEvent>();
        Assert.StartsWith("EVENT_HERO_CASTLE_TIME 12:00 | ", Header.instance!.owner.Words());

        // The prizes for each group of places, with a frame around the player's own.
        UserInfo.Get().EventHistoryManager.SetLeaderboardRank(UserInfo.Get().EventHistoryManager.enteredEvents[3].leaderboardKey, 3, 5);
        Frames(5);
        Assert.StartsWith("CASTLE_BLESSINGS | 3 | - | ", Navigation.CurrentMenu!.owner.Words());
        robot.Press("EVENT_SUMMARY_TAB");
        Arrive<RulesRewardsMenu>();
        Assert.True(robot.Sees("EVENT_HERO_MOON_RULES_TITLE"));
        Navigation.CurrentMenu!.Back();
        Arrive<MenuHeroEvent>();
        robot.Press("EVENT_TILE_PLACES");
        Arrive<RulesRewardsMenu>();
        Assert.True(robot.Sees("LEADERBOARD_TOP"));
        Navigation.CurrentMenu!.Back();
        Arrive<MenuHeroEvent>();
        // Opens the same screen directly with a 2 as its last argument, and the ranking prizes are
        // what is then expected on it.
        Navigation.OpenMenu(new OpeningEventData(ScreenType.RULES_REWARDS, (RulesEventData)Event(3), 2));
        Arrive<RulesRewardsMenu>();
        Frames(60);
        // A group is given by its last place alone, and its first one follows from the group
        // before: 1, 3 and 10 become 1, 2 – 3 and 4 – 10.
        Assert.Equal(
            [
                "EVENT_RANKING_RANK_TITLE | 1 | 800",
                "EVENT_RANKING_RANK_TITLE | RANKS 2 – 3 | 500",
                "EVENT_RANKING_RANK_TITLE | RANKS 4 – 10 | 300",
            ],
            World.All<RankingRewardEntry>().Select(e => e.owner.Words())
        );
        // Each place is paired with the index of the prize that should be framed. Place 4 opens
        // the last group and place 10 closes it; place 11 is outside all three, and FindIndex then
        // gives -1.
        foreach (var (rank, prize) in new[] { (1, 0), (2, 1), (4, 2), (10, 2), (11, -1) })
        {
            UserInfo
                .Get()
                .EventHistoryManager.SetLeaderboardRank(UserInfo.Get().EventHistoryManager.enteredEvents[3].leaderboardKey, rank, 5);
            // Draws the bracket again, so that the frame follows the place that was just set.
            World.First<RankingRewardPanel>()!.ShowBracket(0);
            Frames(30);
            var prizes = World.All<RankingRewardEntry>();
            // The place stands on both sides only so that a failure names the place at which it
            // happened.
            Assert.Equal((rank, prize), (rank, prizes.FindIndex(e => e.owner.Has("chosen"))));
            Assert.EndsWith(" | 1 | 800", prizes[0].owner.Words());
        }
        robot.Press("EVENT_SUMMARY_TAB").Wait(0.2f);
        Assert.True(robot.Sees("EVENT_HERO_MOON_RULES_TITLE"));
        robot.Press("EVENT_BONUS_TAB").Wait(0.2f);
        Assert.True(robot.Sees("EVENT_NO_BONUS") && !robot.Sees("EVENT_HERO_MOON_RULES_TITLE"));
        robot.Press("LEADERBOARD").Wait(0.5f);
        Assert.True(robot.Sees("LEADERBOARD_TOP") && !robot.Sees("EVENT_NO_BONUS"));

        var mine = Enter<MenuMiningEvent>(4);
        Assert.EndsWith("MINING_EVENT_ENTRY_LEVEL_TITLE 3 | MINING_EVENT_ENTRY_LEVEL_TITLE 1 | 1 | 1", mine.owner.Words());
        // The counters run up to their values.
        Frames(100);
        Assert.Equal("MINING_EVENT_GOLD_TITLE | 3/3 | 1,000", Header.instance!.owner.Words());
    }

    /// The advert is closed early, and then the server refuses its reward.
    [Theory]
    [InlineData("light")]
    [InlineData("points")]
    [InlineData("tea")]
    public void After_an_advert_that_brought_nothing_another_one_can_be_watched(string reward)
    {
        isOneSided = true;
        EnterGame();
        UserHelper.FinishFtue(true);
        var advert = new AdsConfig { placementId = "ad", androidAdId = "ad" };
        Action watch;
        // Three popups offer an advert: the castle's potions, the fair's energy and the fair's
        // points. Each branch prepares one of them with the same advert and keeps the method that
        // starts it.
        if (reward == "tea")
        {
            Enter<EventDifficultyMenu>(3).OpenDifficulty(0);
            Arrive<MenuHeroEvent>();
            var tower = (HeroEventData)Event(3);
            (tower.potionAd, tower.castleData.freeRegenTimer) = (advert, 60);
            // Sets the time of the free potion far into the past and wounds unit 7 down to 10
            // health, so that the castle has somebody to heal.
            var run = UserInfo.Get().CastleHistoryManager.castles[tower.castleData.internalId];
            (run.freePotionRefreshTime, run.GetPlayerUnit(7, CastleUnitType.OWNED).currentHp) = (1, 10);
            watch = Navigation.OpenPopup<CastlePotionPopup>(new(SceneType.MENU, ScreenType.CASTLE_POTION_POPUP))!.DrinkButton;
        }
        else
        {
            Enter<EventDifficultyMenu>(2);
            var fair = (SpecialEventData)Event(2);
            (fair.refillAd, fair.boostAd.ad) = (new() { ad = advert }, new() { ad = advert });
            watch =
                reward == "light"
                    ? Navigation.OpenPopup<EventPotionPopup>(new EnergyEventLayerData(fair))!.AdRefill
                    : Navigation.OpenPopup<EventBoostPopup>(new(SceneType.MENU, ScreenType.HERO_EVENT_BOOST_POPUP))!.WatchAd;
        }
        // The first round leaves the advert early, the second watches it to the end and then gets
        // the server's refusal. Both use the popup that was opened above, so it has to be ready
        // again after each failure.
        foreach (var isLeft in new[] { true, false })
        {
            Until(() => AdsManager.instance.IsAdsReady("ad"));
            watch();
            Assert.True(AdsManager.instance.IsAdPlaying);
            // The castle's potion is asked for at another address than the two rewards of the
            // fair, so the refusal must match the case.
            Fault("Error", reward == "tea" ? "/castle/usePotion" : "/accounts/adsBoost", code: "BROKEN", status: 400);
            if (isLeft)
                robot.Wait(0.5f).Press("ADS_CARD_LEAVE");
            Question().OnOk();
            Frames(60);
        }
        // The third start is the real check: neither failure may leave the popup waiting for a
        // reward that does not come.
        Until(() => AdsManager.instance.IsAdsReady("ad"));
        watch();
        Assert.True(AdsManager.instance.IsAdPlaying);
    }

    [Fact]
    public void No_potion_is_wasted_by_a_double_click_or_when_the_battles_are_over()
    {
        EnterGame();
        Give(3, "punch");
        Enter<EventDifficultyMenu>(2);
        var popup = Navigation.OpenPopup<EventPotionPopup>(new EnergyEventLayerData((SpecialEventData)Event(2)))!;
        // This press comes just 0.2 seconds after the popup has opened, like the second half of a
        // double click. The last line of the test shows that it sent nothing.
        robot.Wait(0.2f).Press("CASTLE_DRINK");
        Frames(30);
        // With 0 potions chosen there is nothing to drink and the button is switched off; with 3
        // it works again.
        foreach (var potions in new[] { 0, 3 })
        {
            popup.owner.GetBelow<Slider>()!.value = potions;
            Assert.Equal(potions > 0, robot.Showing("CASTLE_DRINK").GetAbove<Button>()!.interactable);
        }
        // Without gameplay events the battles count as over, and energy would be of no use.
        // Neither the advert nor the potion may start any more.
        EventManager.instance.gameplayEvents.Clear();
        popup.AdRefill();
        Assert.False(AdsManager.instance.IsAdPlaying);
        popup.Drink();
        Frames(10);
        // Lets outstanding requests arrive first; otherwise a late exchange could be missed by the
        // check that there was none.
        LetServerFinish();
        Assert.DoesNotContain(Requests(), r => r.Contains("/item/exchange"));
    }

    [Fact]
    public void A_typed_number_of_potions_replaces_the_old_one_for_a_single_drink()
    {
        EnterGame();
        Give(6, "punch");
        Enter<EventDifficultyMenu>(2);
        var popup = Navigation.OpenPopup<EventPotionPopup>(new EnergyEventLayerData((SpecialEventData)Event(2)))!;
        // The typed 2 has to replace the number in the field instead of being added behind it, and
        // the slider follows.
        robot.Wait(0.5f).Press(popup.owner.GetBelow<InputField>()!.owner).Type("2");
        Assert.Equal(2, popup.owner.GetBelow<Slider>()!.value);
        robot.Press("CASTLE_DRINK");
        // Two of the six potions are drunk. The slider then stands at the four that are left, so
        // another accepted press would take all of them.
        Until(() => Item("punch").GetQuantity() == 4);
        Assert.Equal(4, popup.owner.GetBelow<Slider>()!.value);
        // The second press of a double click does not take them.
        Until(() => robot.Reaches("CASTLE_DRINK"));
        robot.Press("CASTLE_DRINK");
        LetServerFinish();
        Assert.Equal(4, Item("punch").GetQuantity());
    }

    [Fact]
    public void Hammering_on_Enter_drinks_no_more_than_was_chosen()
    {
        EnterGame();
        Give(6, "punch");
        Enter<EventDifficultyMenu>(2);
        var popup = Navigation.OpenPopup<EventPotionPopup>(new EnergyEventLayerData((SpecialEventData)Event(2)))!;
        popup.owner.GetBelow<Slider>()!.value = 2;
        // The focus is on the button, so that Enter presses it. Twelve presses 0.15 seconds apart
        // last almost two seconds, and still just the two chosen potions may go.
        Focus.Set(robot.Wait(1).Showing("CASTLE_DRINK").GetAbove<Button>(), true);
        for (var i = 0; i < 12; i++)
            robot.Press(Key.Enter).Wait(0.15f);
        Assert.Equal(4, Item("punch").GetQuantity());
    }

    /// The lamps of the fair are full with ten.
    [Fact]
    public void A_potion_and_an_advert_bring_energy()
    {
        EnterGame();
        UserHelper.FinishFtue(true);
        Give(1, "punch");
        Enter<EventDifficultyMenu>(2);
        var popup = Navigation.OpenPopup<EventPotionPopup>(new EnergyEventLayerData((SpecialEventData)Event(2)))!;
        // Takes 9 of the 10 lamps away, does what is to be tested and compares the result. Both
        // uses begin with a full stock, because the first one fills it up again.
        void After(Action press, long light)
        {
            InOneCall(c => c.Item(Item("lamp"), -9));
            Assert.Equal(1, Item("lamp").GetQuantity());
            press();
            // Gives the press time to start an advert or a request. Without these frames the next
            // condition could be true before anything has begun.
            Frames(5);
            Until(() => !AdsManager.instance.IsAdPlaying && NetworkHelper.instance.IsIdle);
            Assert.Equal(light, Item("lamp").GetQuantity());
        }
        Until(() => AdsManager.instance.IsAdsReady("light"));
        // The advert fills the lamps to the limit of 10, while the potion adds 5 to the remaining
        // one and reaches 6.
        After(popup.AdRefill, 10);
        After(popup.Drink, 6);
        // The next advert comes in an hour.
        Assert.Contains("01:00", popup.owner.Words());
    }

    [Fact]
    public void The_search_leads_to_an_event_while_it_runs()
    {
        EnterGame();
        Until(() => EventManager.instance.FindEventState(Event(4)) == EventData.EventState.RUNNING);
        // Battle 31 is dig-1, the first one of the mine, and it need not have been won for the way
        // to be offered.
        var way = new EventShortcutData
        {
            eventData = Event(4),
            requireBattleId = 31,
            battleMustBeCompleted = false,
        };
        Navigation.OpenMenu(new FindShortcutData(ScreenType.FIND_GEAR, "GOLD", null, [way], []));
        var panel = Arrive<FindShortcutMenu>().owner.GetBelow<EventShortcut>()!.owner;
        // A long name ends before the button for instant fights.
        var (name, instant) = (panel.GetAllBelow<Label>()[1].owner.rect!, panel.GetBelow<ButtonBase>(inactive: true)!.owner.rect!);
        Assert.True(name.LocalToScreen(name.Area.Max).X < instant.LocalToScreen(instant.Area.Min).X);
        robot.Wait(0.2f).Press("ACHIEVEMENT_SHORCUT");
        Arrive<MenuMiningEvent>();
        Navigation.NavigationGoBack();
        Arrive<FindShortcutMenu>();
        // The mine is open for two days from Monday on. By Wednesday noon the way to it must have
        // given place to the announcement, although the search has stayed open.
        Later(TimeSpan.FromDays(2));
        Until(() => robot.Sees("MENU_EVENT_MINING_ANNOUNCE_GOLD") && !robot.Sees("ACHIEVEMENT_SHORCUT"));
    }

    [Fact]
    public void The_blessing_of_an_event_leads_to_the_hero_whom_it_helps()
    {
        isOneSided = true;
        EnterGame();
        Enter<EventDifficultyMenu>(3).OpenDifficulty(0);
        Arrive<MenuHeroEvent>();
        var (tower, luck) = ((HeroEventData)Event(3), GameDataManager.Current!.names.Find<BlessingData>("luck")!);
        (luck.targetType, luck.targetUnit) = (BlessingData.TargetType.SpecificUnit, "dorabel");
        // The blessing is changed and added before the list opens, and the castle has no other, so
        // exactly one card is expected.
        tower.castleData.startingBlessingList.Add(luck);
        robot.Press("CASTLE_BLESSINGS").Wait(0.5f);
        Assert.Single(Popup<BlessingListPopup>()!.owner.GetAllBelow<BlessingCard>());
        Popup<BlessingListPopup>()!.Close();
        Navigation.OpenMenu(new OpeningEventData(ScreenType.RULES_REWARDS, tower));
        Arrive<RulesRewardsMenu>();
        // The blessing is tied to a single unit, which gives the button on the bonus tab a hero to
        // lead to.
        robot.Press("EVENT_BONUS_TAB").Wait(0.3f).Press("GO_BUTTON_IMPROVE_UNIT");
        Until(() => Navigation.CurrentMenu is UnitDetail);
    }

    [Fact]
    public void Who_has_bought_something_at_the_fair_gets_energy_without_an_advert()
    {
        isOneSided = true;
        EnterGame();
        UserHelper.FinishFtue(true);
        Enter<EventDifficultyMenu>(2);
        var fair = (SpecialEventData)Event(2);
        // Enters a purchase for this fair directly in the history. This is what turns the advert
        // into a free refill.
        UserInfo.Get().EventHistoryManager.Purchase(new IAPPurchasedNotification(new() { eventData = fair }));
        InOneCall(c => c.Item(Item("lamp"), -9));
        Navigation.OpenPopup(new EnergyEventLayerData(fair));
        robot.Wait(0.5f).Press("SHOP_FREE");
        Assert.False(AdsManager.instance.IsAdPlaying);
        // The free refill raises the one remaining lamp to 10, as the advert would have done.
        Until(() => Item("lamp").GetQuantity() == 10);
    }

    [Fact]
    public void Quick_fights_in_a_mine_end_with_its_opening()
    {
        EnterGame();
        Enter<MenuMiningEvent>(4);
        var mine = (MiningEventData)Event(4);
        Navigation.OpenPopup(new MiningInstantFightData(mine, mine.Battles[0], 3, () => { }));
        robot.Wait(0.5f);
        // Makes sure that the popup is really open; otherwise its disappearance at the end would
        // prove nothing.
        Assert.IsType<MiningInstantReplayPopup>(Navigation.ActivePopup);
        // Two days later the mine is closed, and the popup has to go without being touched.
        Later(TimeSpan.FromDays(2));
        Until(() => Navigation.ActivePopup is not MiningInstantReplayPopup);
    }

    [Theory]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void The_first_dialog_of_an_event_is_told_once(int id)
    {
        EnterGame();
        // No dialog is given in More, so it is added to the record before the event is entered for
        // the first time.
        Event(id).startDialog = new() { dialogElements = [new() { locaWords = "WELCOME" }] };
        if (id == 4)
            Enter<MenuMiningEvent>(id);
        else
            Enter<EventDifficultyMenu>(id).OpenDifficulty(0);
        Until(() => robot.Sees("WELCOME"));
        // Not again when the screen is built anew.
        Assert.False(
            Navigation.CurrentMenu!.Data is EventMenuNavigationData { justStarted: true } or MiningEventNavigationData { justStarted: true }
        );
    }

    [Fact]
    public void After_the_last_battles_of_a_fair_its_buttons_for_playing_do_nothing()
    {
        EnterGame();
        Enter<EventDifficultyMenu>(2).OpenDifficulty(0);
        var fair = Arrive<MenuSpecialEvent>();
        // The result is evaluated anew at each comparison, so the second use reads the buttons as
        // they are after the end. The three parts are the choice of path, the energy and the
        // battle.
        IEnumerable<bool> Work() =>
            new[] { robot.Showing("EVENT_TILE_DIFFICULTY"), robot.Showing("LAMPS"), fair.mapUi.battleButton.owner }.Select(part =>
                part.GetAbove<Button>()!.interactable
            );
        Assert.Equal([true, true, true], Work());
        // Clearing the list alone tells nobody. The notice posted afterwards makes the screen look
        // again and announce the end.
        EventManager.instance.gameplayEvents.Clear();
        NotificationManager.Post(new GameplayUpdateNotification(2), true);
        Until(() => Popup<RulesEventEndingPopup>() != null);
        Popup<RulesEventEndingPopup>()!.Close();
        Until(() => !Navigation.IsPopupActive);
        Assert.Equal([false, false, false], Work());
    }

    [Fact]
    public void Whoever_chooses_a_path_too_late_is_told_and_led_back()
    {
        EnterGame();
        var paths = Enter<EventDifficultyMenu>(3);
        // The choice of paths was opened in time and is still showing when the hero event ends
        // after its one day.
        Later(TimeSpan.FromDays(1));
        paths.OpenDifficulty(1);
        Assert.Equal("EVENT_IS_ALREADY_ENDED", Question().description.text);
        Question().OnOk();
        Until(() => Navigation.CurrentMenu is Tarnwick.Main.Menus.Home.Homepage);
        // The client itself recognises that it is too late, so the server is not asked at all.
        Assert.DoesNotContain(Requests(), r => r.Contains("/accounts/castle/difficulty"));
    }
}
