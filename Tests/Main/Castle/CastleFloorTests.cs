/*
 * Plays through the castle: the map and its rooms, chests, fights, tea, blessings and the closing
 * of the castle. The base class CastleGame supplies the game, a test server and helpers such as
 * Open, Tap and Room. Popups, answers and movements take frames, so nearly each step is followed
 * by a wait for its result. Enter and Prepare lead on to the team screen, from where a fight can
 * begin. The run exists on the server and in the game, and Change alters both so that they still
 * agree.
 */
using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Menus.Castle;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Start;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Fights;
using Tarnwick.Tests.Main.Screens;
using Xunit;

namespace Tarnwick.Tests.Main.Castle;

public sealed class CastleFloorTests : CastleGame
{
    /// The states of all rooms, column by column.
    static string States => string.Join(" | ", Rooms.GroupBy(r => r.cellColumn).Select(c => string.Join(' ', c.Select(r => r.state))));

    [Fact]
    public void A_new_floor_shows_the_rooms_next_to_the_first_one()
    {
        // Ties the written form of the plan to a fixed code. The first text has words of 1, 2, 3,
        // 2, 1 and 1 letters, as many as there are rooms in the six columns of the states below.
        Assert.Equal("AQAAAgkAGgAGAQACAQQDAQUCAgEGAQMBCAYBAAIEAQMCCQECBgEBAwEI", CastleCode.Write(["s bc bfe ba B E", "s cb e.b ab B E"]));
        EnterGame();
        Open();
        Assert.Equal("1-1 1-2", Hands);
        // The hands only show the way, so the rule behind them is asked as well: both rooms in
        // reach are in column 1.
        Assert.Equal([1, 1], Rooms.Where(World.First<CastleMapView>()!.CanMoveToCell).Select(r => r.cellColumn));
        Assert.Equal("COMPLETED | REGULAR REGULAR | PREVIEW PREVIEW PREVIEW | EMPTY PREVIEW | PREVIEW | PREVIEW", States);
        Assert.StartsWith("TOWER\n", Header.instance!.FindActiveHeaderComponent<TitleComponent>()!.title.text);
        Assert.Contains("1/2", CastleMapView.GetHeaderTitle());
        Assert.Equal(1, History.GetHeight());
    }

    [Fact]
    public void The_enemies_in_a_room_stay_the_same()
    {
        EnterGame();
        Open();
        var before = Guests();
        Assert.Equal(4, Room(1, 1).units.Count);
        Assert.All(Rooms.Where(r => r.IsBattle), r => Assert.InRange(r.battlePower, 1, int.MaxValue));
        // Starts the game anew, so the rooms are built a second time and cannot simply be
        // remembered by the old map.
        Start();
        EnterGame();
        Open();
        Assert.Equal(before, Guests());

        // Puts seed, power and each enemy's name, level and stars into one text, so that a
        // difference in any room shows up in the comparison.
        static string Guests() =>
            string.Join(
                '\n',
                Rooms.Select(r =>
                    $"{r.seed} {r.battlePower} {string.Join(' ', r.units.Select(u => $"{u.unitData!.name} {u.level} {u.star}"))}"
                )
            );
    }

    [Fact]
    public void Collecting_a_chest_closes_the_other_way()
    {
        EnterGame();
        Open();
        var (battle, gold) = (Room(1, 1), Gold);
        // This room is two columns away, so a tap on it must open nothing.
        Tap(Room(2, 1));
        Assert.False(Navigation.IsPopupActive);
        Tap(Room(1, 2));
        Until(() => Popup<CastleCellDetailPopup>() != null);
        Popup<CastleCellDetailPopup>()!.OnPressGoButton();
        Until(() => Popup<PopupResultRewards>() != null);
        Assert.Equal(gold + 7, Gold);
        // There is no tea on the way from room to room.
        Menu!.OnPotionButton();
        Assert.IsType<PopupResultRewards>(Navigation.ActivePopup);
        Popup<PopupResultRewards>()!.Close();
        // A closed popup is not enough: the map has to accept input again before its rooms are
        // compared.
        Until(() => Menu!.CanInteract);
        // The hero went through 1-2, so the unvisited room 1-1 is lost, and only the rooms
        // connected with 1-2 are offered.
        Assert.Equal((CastleCellView.State.FALLEN, "2-2 2-3"), (battle.state, Hands));
        Assert.Equal("COMPLETED | FALLEN COMPLETED | REGULAR REGULAR REGULAR | PREVIEW PREVIEW | PREVIEW | PREVIEW", States);
        // A candle burns where the hero has been.
        bool Burns(CastleCellView room) => room.owner.Find("Body")!.Find("Candle")!.Active;
        // The first room has its candle, but the room where the hero stands now has none yet.
        Assert.Equal((true, false), (Burns(Room(0, 1)), Burns(Room(1, 2))));
        Tap(Room(2, 1));
        Assert.False(Navigation.IsPopupActive);
        // The tap on 2-1 has moved nobody. The line is the same number as in Room, but the cell
        // counts from 1, so column 1 is cell 2.
        Assert.Equal((2, 2), (History.castles[castle].currentPosition.line, History.castles[castle].currentPosition.cell));

        // The room with the chest is empty now.
        Tap(Room(1, 2));
        Assert.False(Navigation.IsPopupActive);

        // The guards of a room without a way to it can be looked at, but not fought.
        World.First<CastleMapView>()!.ShowCell(Room(2, 1));
        // ShowCell opens the card without asking for a way. The button for the fight must then do
        // nothing, so the card is still there after the press.
        Until(() => Popup<CastleBattlePopup>() != null);
        robot.Wait(0.5f).Press("EDIT_TEAM_FIGHT").Wait(0.1f);
        Assert.NotNull(Popup<CastleBattlePopup>());
    }

    [Fact]
    public void A_press_on_the_white_hand_opens_its_room()
    {
        EnterGame();
        Open();
        // Several rooms can have a hand, and the first active one is enough.
        var hand = Rooms.Find(r => r.handPointer.ActiveInHierarchy)!.handPointer;
        // Aims 0.3 above the position of the hand, at the drawn hand itself. The robot presses
        // points on the screen, so the map camera has to convert the place.
        var wrist = new Vector2(hand.position.X, hand.position.Y + 0.3f);
        robot.Press(Menu!.mapUi.MapCamera.MyCamera.WorldToScreen(wrist));
        Until(() => Navigation.IsPopupActive);
    }

    [Fact]
    public void When_the_castle_closes_the_home_screen_opens()
    {
        EnterGame();
        Open();
        // The card of a room is open when the time runs out, so the question must also appear over
        // a popup, and after it no popup may remain.
        Tap(Room(1, 2));
        Until(() => Popup<CastleCellDetailPopup>() != null);
        Later(TimeSpan.FromDays(8));
        var question = Question();
        Assert.Equal("CASTLE_RESET_TITLE", question.title.text);
        question.OnOk();
        Until(() => Navigation.CurrentMenu is Homepage && !Navigation.IsPopupActive);
    }

    [Fact]
    public void A_castle_that_closes_while_another_screen_opens_tells_so_on_the_way_back()
    {
        EnterGame();
        var menu = Open();
        Navigation.OpenMenu(new UnitListMenuData());
        // Catches the moment when the fade has begun but the castle is still active. VerifyReset
        // is called just then, and the question has to wait until the player comes back.
        Until(() => SceneFieldManager.instance.IsFadingInOrActive && menu.owner.ActiveInHierarchy);
        Later(TimeSpan.FromDays(8));
        menu.VerifyReset();
        Arrive<UnitList>();
        Navigation.NavigationGoBack();
        Assert.Equal("CASTLE_RESET_TITLE", Question().title.text);
        Question().OnOk();
        Until(() => Navigation.CurrentMenu is Homepage && !Navigation.IsPopupActive);
    }

    [Fact]
    public void When_the_server_closes_during_a_run_only_the_title_follows()
    {
        EnterGame();
        Open();
        // The server closes only after the map is open, so the next request, the move to the
        // chest, is the first to meet it.
        server.Services.Faults.Maintenance = true;
        Tap(Room(1, 2));
        Until(() => Popup<CastleCellDetailPopup>() != null);
        Popup<CastleCellDetailPopup>()!.OnPressGoButton();
        var question = Question();
        Assert.Equal("Closed for repairs", question.title.text);
        robot.Wait(5);
        // Still the same question after a wait, so no second message has taken its place.
        Assert.Same(question, Question());
        question.OnOk();
        Until(() => Navigation.CurrentMenu is MenuStart && !Navigation.IsPopupActive);
    }

    [Fact]
    public void After_a_refusal_the_same_room_can_be_chosen_again()
    {
        EnterGame();
        Open();
        // The first move is refused and the second is let through. The room must therefore open
        // its card again and lead to the reward.
        Fault("Error", "/accounts/castle/moveToCell");
        for (var attempt = 0; attempt < 2; attempt++)
        {
            Tap(Room(1, 2));
            Until(() => Popup<CastleCellDetailPopup>() != null);
            Popup<CastleCellDetailPopup>()!.OnPressGoButton();
            if (attempt == 0)
            {
                Question().OnOk();
                Until(() => !Navigation.IsPopupActive);
            }
        }
        Until(() => Popup<PopupResultRewards>() != null);
        Popup<PopupResultRewards>()!.Close();
        Until(() => Menu!.CanInteract);
    }

    /// <summary>
    /// Goes from the open map to the team screen through room 1-1, which must be in reach. The wait
    /// lets the card settle, because a press too soon after its opening does not count.
    /// </summary>
    EditTeam Enter()
    {
        Tap(Room(1, 1));
        Until(() => Popup<CastleBattlePopup>() != null);
        robot.Wait(0.5f).Press("EDIT_TEAM_FIGHT");
        return Arrive<EditTeam>();
    }

    /// A team before its first fight.
    EditTeam Prepare()
    {
        EnterGame();
        GameDataManager.Current!.defaultBattleConfig = new() { elementalModifiersAsSingleArray = [1, 1, 1, 1, 1, 1, 1, 1, 1] };
        Template.Add("figures/tester", () => UnitTemplates.Create(Field.Figure(), "tester"));
        // Any hero or enemy may appear in the fight, so each unit gets the one figure that was
        // registered above. This happens before the map is opened.
        foreach (var unit in GameDataManager.Current.names.All<UnitData>())
            unit.prefabAssetReference = new("figures/tester");
        Open();
        var team = Enter();
        // A team that already has members is left as it is. Otherwise hero 7 joins, the one whose
        // health the tests read afterwards.
        if (team.teamViewer.GetTeamUnitConfigs().Count == 0)
            team.SelectUnit(World.All<UnitMiniItem>().Select(i => i.UnitConfig).First(u => u?.unitData?.internalId == 7)!);
        return team;
    }

    [Fact]
    public void A_fight_that_cannot_be_tried_again_says_so_and_is_given_up()
    {
        Prepare().OnStartButton();
        // A selected unit is the sign that the battle has loaded and waits for an order.
        Until(() => BattleRunner.Instance?.HumanController?.SelectedUnit != null);
        // Set only now, so that the first start succeeds and the repeated one is refused.
        Fault("Error", "/accounts/castle/startBattle", code: "BATTLE_LOCKED", status: 400);
        BattleRunner.Instance!.RetryBattle();
        // The refusal is told twice, one message after the other. The frames after each answer
        // give the next popup time to open, and in the end the result screen is there.
        for (var message = 0; message < 2; message++)
        {
            Assert.Equal("BATTLE_LOCKED", Question().description.text);
            Question().OnOk();
            Frames(60);
        }
        Assert.IsType<BattleResultScreen>(Navigation.ActivePopup);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_victory_opens_a_room_and_a_defeat_costs_the_heroes_their_health(bool isWon)
    {
        // The order matters: Prepare enters the game first, and only then is there gold to read.
        var (team, gold) = (Prepare(), Gold);
        // The gauge is as full as after the last battle, or completely full after a sip of tea.
        Change(run => (run.lastCastleBattle.ultimate, run.potionUsed) = (40, !isWon));
        team.OnStartButton();
        Until(() => BattleRunner.Instance?.HumanController?.SelectedUnit != null);
        var runner = BattleRunner.Instance!;
        // The gauge of 40 is carried over in the row that wins. In the other row tea was drunk, so
        // the gauge starts at its full size in spite of the 40.
        Assert.Equal(isWon ? 40 : GameConstants.ultimateSkillGaugeSize, runner.LaunchConfig.initialUltimateGauge);
        // Empties the health of the enemies for a victory or of the heroes for a defeat. Places on
        // the field can be empty, hence the check for null.
        foreach (var place in runner.GetPlayers()[isWon ? 1 : 0].GetUnitList())
            place.unitOnSpot?.BattleLibUnit.currentHp = 0;
        // The health was changed behind the runner's back, so the end of a turn is started by hand
        // to make it notice that a side has fallen.
        runner.StartRoutine(runner.EndTurn(runner.GetPlayers()[0]));
        // The result has to reach the server as well, or the health and gold checked below could
        // still be the old ones.
        Until(() => Popup<BattleResultScreen>() != null && NetworkHelper.instance.IsIdle);
        Frames(300);
        // A lost fight in the castle cannot be repeated with the same heroes.
        Assert.Equal(!isWon, Popup<BattleResultScreen>()!.owner.Read().EndsWith("(BATTLE_RETRY)"));
        robot.Press(Key.Escape);
        Until(() => Menu is { IsReadyForDisplay: true } && SceneFieldManager.instance.fading!.IsInStandBy());
        // A victory leaves hero 7 at 100 and brings 30 gold. A defeat leaves 0 and brings nothing.
        Assert.Equal((isWon ? 100 : 0, gold + (isWon ? 30 : 0)), (History.castles[castle].GetUnitHp(7), Gold));
        if (isWon)
        {
            // A won battle is followed by the choice of a blessing, which must be made before the
            // map goes on.
            Until(() => Popup<CastleBlessingChoosePopup>() != null);
            Popup<CastleBlessingChoosePopup>()!.skillCards[0].OnChooseBlessing();
        }
        Until(() => !Navigation.IsPopupActive && Menu!.CanInteract);
        Assert.Equal(
            isWon ? (CastleCellView.State.COMPLETED, "2-1 2-2") : (CastleCellView.State.REGULAR, "1-1"),
            (Room(1, 1).state, Hands)
        );
        // Before a lost battle the hero stands one room further back.
        var (hero, stand) = (World.Find("PlayerToken")!, Room(isWon ? 1 : 0, 1).owner);
        // The figure of the hero may still be walking, so its place is waited for instead of
        // compared at once.
        Until(() => MathF.Abs(hero.position.X - stand.position.X) < 0.1f);
    }

    [Fact]
    public void After_a_defeat_both_sides_keep_their_health()
    {
        EnterGame();
        Open();
        Enter().Back();
        Until(() => Menu is { CanInteract: true });
        Change(run =>
        {
            // The health is kept as a percentage under the enemy's index in the room, so the 40
            // belongs to units[0]. Hero 7 is worn out with 0.
            run.lastCastleBattle.mapEnemyHp = new() { [0] = 40 };
            run.GetPlayerUnit(7, CastleUnitType.OWNED).currentHp = 0;
        });
        var foe = Room(1, 1).units[0];
        var team = Enter();
        // The stored health reaches the enemy when the team screen is opened for this room.
        Assert.Equal(40, foe.startingHpPercentage);
        var fallen = World.All<UnitMiniItem>().Select(i => i.UnitConfig).First(u => u?.unitData?.internalId == 7)!;
        // The choice is refused without an error: the hero does not join the team, and a message
        // says why.
        team.SelectUnit(fallen);
        Assert.DoesNotContain(fallen, team.teamViewer.GetTeamUnitConfigs());
        Assert.True(robot.Sees("EDIT_TEAM_WORN_OUT"));
    }

    [Fact]
    public void The_card_of_a_battle_counts_blessings_as_the_choice_of_the_team_does()
    {
        EnterGame();
        Open();
        var blessing = GameDataManager.Current!.registryBlessingData.Records.First();
        // Gives the blessing a clear effect, so that a power counted without it would not match.
        blessing.powerValue = 50;
        Change(run => run.blessingList.Add(blessing.internalId));
        Tap(Room(1, 1));
        Until(() => Popup<CastleBattlePopup>() != null);
        // Formatted like the number in the header, because the two are compared as text.
        var told = TextProvider.BigNumbers(((CastleBattlePopupData)Popup<CastleBattlePopup>()!.Data!).teamPower);
        robot.Wait(0.5f).Press("EDIT_TEAM_FIGHT");
        Arrive<EditTeam>().SelectUnit(World.All<UnitMiniItem>().First().UnitConfig!);
        Assert.StartsWith($"{told} | vs", Header.instance!.owner.GetBelow<TeamPowerComponent>()!.owner.Words());
    }

    /// Changes the run in the game and on the server.
    void Change(Action<AccountCastle> change)
    {
        // The change runs twice, on the server's copy and on the game's. An action must therefore
        // do the same both times and create its own lists inside, or both copies would share one.
        var account = server.Services.LoadAccount(long.Parse(UserHelper.GetAccountId()))!;
        change(account.player.accountCastleManager.accountCastleMap[castle]);
        server.Services.SaveAccount(account);
        change(History.castles[castle]);
    }

    [Fact]
    public void Tea_revives_all_heroes_and_is_free_once()
    {
        EnterGame();
        Open();
        // Opens the popup anew for each cup, because a successful drink closes it.
        void Drink() => Navigation.OpenPopup<CastlePotionPopup>(new(SceneType.MENU, ScreenType.CASTLE_POTION_POPUP))!.DrinkButton();
        void Wound() => Change(run => run.GetPlayerUnit(7, CastleUnitType.OWNED).currentHp = 0);
        Wound();
        // Listening has to begin before the first cup, or its sound would be missed.
        var heard = Ears.Open("tea");
        Drink();
        Until(() => Popup<CastlePotionPopup>() == null);
        Assert.Equal(100, History.castles[castle].GetUnitHp(7));
        Assert.Equal(["tea"], heard);

        // The next free one takes an hour, but the player can have cups of one's own.
        Wound();
        Drink();
        // The free cup is used and the player owns none, so the popup stays open with a message
        // and the time until the next one.
        Until(() => robot.Sees("CASTLE_NO_TEA"));
        Assert.StartsWith("ITEM_MOON_TEA | 0 | CASTLE_FREE_TEA | 01:00 | CASTLE_DRINK", Popup<CastlePotionPopup>()!.owner.Words());
        Popup<CastlePotionPopup>()!.Close();
        Until(() => !Navigation.IsPopupActive);
        // Only the first cup was asked for. The second press was turned down in the game without a
        // request.
        Assert.Single(Requests(1, "/castle/usePotion"));
        Give(2, "tea");
        Drink();
        Until(() => Popup<CastlePotionPopup>() == null);
        // One of the two cups is gone, and the hero is well again.
        Assert.Equal((100, 1), (History.castles[castle].GetUnitHp(7), Item("tea").GetQuantity()));

        // It also fills the gauge, even while everybody is well.
        Change(run => run.potionUsed = false);
        Drink();
        Until(() => Popup<CastlePotionPopup>() == null);
        // Nobody was wounded this time, yet the last cup is used and the run is marked for a full
        // gauge.
        Assert.Equal((true, 0), (History.castles[castle].potionUsed, Item("tea").GetQuantity()));
    }

    [Fact]
    public void Tea_whose_answer_got_lost_is_not_offered_again()
    {
        EnterGame();
        Open();
        Change(run => run.GetPlayerUnit(7, CastleUnitType.OWNED).currentHp = 0);
        CastlePotionPopup Tea() => Navigation.OpenPopup<CastlePotionPopup>(new(SceneType.MENU, ScreenType.CASTLE_POTION_POPUP))!;
        // The answer is dropped for two requests, so the first drink fails for the player even
        // after another try.
        Fault("DropAnswer", "/castle/usePotion", 2);
        Tea().DrinkButton();
        Question().OnOk();
        // After the message the menu loads again, and the next press must wait until the fade is
        // over.
        Until(() => !Navigation.IsPopupActive && Menu!.IsReadyForDisplay && SceneFieldManager.instance.fading!.IsInStandBy());
        Tea().DrinkButton();
        Frames(30);
        // Both requests belong to the first drink. The second press adds none, so the game has
        // learned by then that the free cup is gone.
        Assert.Equal(2, Requests(2, "/castle/usePotion").Length);
    }

    [Fact]
    public void After_a_victory_a_blessing_must_be_chosen()
    {
        EnterGame();
        Open();
        var offered = GameDataManager.Current!.registryBlessingData.Records.Select(b => b.internalId).ToList();
        Change(run =>
        {
            // Puts the run behind a won battle with a choice still open. The list is copied inside
            // the action, so the server and the game do not share it.
            run.currentPosition = new(1, 1, 2);
            run.selectedCellHistory = [1];
            run.chooseOneBlessingList = [.. offered];
        });
        // Leaves the castle and returns, because the choice is offered when the map opens.
        Navigation.CurrentMenu!.OnReturnButton();
        Until(() => Navigation.CurrentMenu is Homepage);
        Open();
        Until(() => Popup<CastleBlessingChoosePopup>() != null);
        Popup<CastleBlessingChoosePopup>()!.Close();
        Until(() => !Navigation.IsPopupActive);
        // The choice was closed without an answer, so the hero cannot go on to column 2. A tap on
        // the won room brings the choice back.
        Assert.All(Rooms.Where(World.First<CastleMapView>()!.CanMoveToCell), r => Assert.Equal(1, r.cellColumn));
        Tap(Room(1, 1));
        Until(() => Popup<CastleBlessingChoosePopup>() != null);
        var cards = Popup<CastleBlessingChoosePopup>()!.skillCards;
        // Writes one sign per card, with a star for the card that shows the button to choose it.
        string Selected() => string.Concat(cards.Select(c => c.owner.Words().Contains("CASTLE_CHOOSE") ? '*' : '-'));
        // Impatient presses on the last screen must not choose.
        Assert.Equal("---", Selected());
        // Enter selects a card and leads to its button. Whoever hammers on it chooses nothing.
        robot.Press(Key.Enter).Wait(1);
        // Ten presses, 0.3 apart, keep the middle card selected and its button in focus without
        // choosing it.
        for (var i = 0; i < 10; i++)
            robot.Press(Key.Enter).Wait(0.3f);
        Assert.Equal("-*-", Selected());
        Assert.Same(cards[1].chooseButton, Focus.Current!.owner);
        robot.Press(Key.Left);
        Assert.Equal("*--", Selected());
        var heard = Ears.Open("card", "blessing");
        // Waits a moment after the hammering, so that this press counts as a new one.
        robot.Wait(1).Press(cards[2].owner).Wait(0.3f);
        Assert.Equal("--*", Selected());
        robot.Press("CASTLE_CHOOSE");
        Until(() => !Navigation.IsPopupActive && Menu!.CanInteract);
        Until(() => heard.Contains("card") && heard.Contains("blessing"));
        // The third card stands for the third blessing offered. Choosing it also empties the
        // offer, so it is not asked again.
        Assert.Equal([offered[2]], History.castles[castle].blessingList);
        Assert.StartsWith("COMPLETED | COMPLETED | REGULAR REGULAR REGULAR | PREVIEW", States);
        Assert.Empty(History.castles[castle].chooseOneBlessingList);
    }

    [Fact]
    public void A_double_click_on_a_room_closes_no_other()
    {
        isOneSided = true;
        EnterGame();
        var map = Open().mapUi.castleMapView;
        // Both kinds of card are tried, one with a fight and one with a chest, each with the name
        // of its own button.
        foreach (var (room, enter) in ((CastleCellView, string)[])[(Room(1, 1), "EDIT_TEAM_FIGHT"), (Room(1, 2), "CASTLE_GO")])
        {
            map.ShowCell(room);
            // Presses after 0.2, earlier than Enter with its 0.5. Such a press belongs to the
            // double click that opened the card, so the card has to stay.
            robot.Wait(0.2f).Press(enter).Wait(0.5f);
            Assert.True(Navigation.IsPopupActive, enter);
            Navigation.ActivePopup!.Close();
            Frames(60);
        }
    }

    [Fact]
    public void Rooms_tea_and_blessings_tell_what_they_are()
    {
        isOneSided = true;
        EnterGame();
        // These texts get places for their numbers, so that the amounts and the level can be read
        // in the words below.
        Write("CASTLE_CELL_CHEST_TEXT {0} {1}", "LEVEL_SHORT {0}");
        var menu = Open();
        // Takes the words before the popup closes, and lets frames pass on both sides so that it
        // is fully open first and gone before the next one.
        string Read(Action open)
        {
            open();
            Frames(60);
            var words = Navigation.ActivePopup!.owner.Words();
            Navigation.ActivePopup!.Close();
            Frames(60);
            return words;
        }
        var map = menu.mapUi.castleMapView;
        // The number on the map must return on the card of the fight, so the player sees one power
        // in both places.
        var power = Room(1, 1).owner.Words();
        Assert.True(int.Parse(power) > 50);
        var fight = Read(() => map.ShowCell(Room(1, 1)));
        Assert.StartsWith("CASTLE_BATTLE_STANDARD | 1 | ", fight);
        Assert.EndsWith($" | {power} | 30 | EDIT_TEAM_FIGHT", fight);
        Assert.Equal(
            "CASTLE_CELL_CHEST_TITLE | CASTLE_CELL_CHEST_TEXT 30 50 | CASTLE_BACK | CASTLE_GO",
            Read(() => map.ShowCell(Room(1, 2)))
        );

        Give(3, "tea");
        Assert.StartsWith("ITEM_MOON_TEA | 3 | CASTLE_POTION_READY | CASTLE_DRINK", Read(menu.OnPotionButton));

        Assert.Contains("CASTLE_NO_BLESSINGS", Read(menu.OnBlessingInventoryButton));
        var blessings = GameDataManager.Current!.registryBlessingData.Records.Take(2).ToList();
        // Only the game's copy is changed here, since the list is just read and nothing is sent to
        // the server.
        History.GetAccountCastle(castle)!.blessingList.AddRange(blessings.Select(b => b.internalId));
        // Makes the second blessing the rarer one, so the expected order is the reverse of the
        // order in which they were added.
        blessings[1].rarity = BlessingRarity.Epic;
        menu.OnBlessingInventoryButton();
        Frames(30);
        var cards = Popup<BlessingListPopup>()!.owner.GetAllBelow<BlessingCard>();
        // The sibling index gives the order on the screen, which need not be the order in which
        // the cards are found.
        Assert.Equal([blessings[1], blessings[0]], cards.OrderBy(c => c.owner.SiblingIndex).Select(c => c.blessing));
    }
}
