/*
 * Drives the choice of a team and the list of heroes by robot, clicks and direct calls, and checks
 * the screen against the account. A test enters the game, opens EditTeam with a battle or UnitList
 * without one, and mostly compares ids less 100. Fault makes the test's server refuse or drop a
 * request, Question picks up the popup that follows, and the player's data is then checked on the
 * client and sometimes on the server. Tests that open the editor twice leave it first and wait
 * until the old one is gone or home is back.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Heroes;

/// The list of heroes, and the choice of a team.
public sealed class TeamTests : HeroGame
{
    /// <summary>
    /// Ids come in the order of the team, lower priority first, and not in the order of the taps.
    /// Each call makes a new array, so a loop over it can change the team.
    /// </summary>
    static int[] Team(EditTeam editor) => [.. editor.teamViewer.GetUnitIds().Select(id => id - 100)];

    /// <summary>
    /// One tap puts a hero in and the next takes the same hero out, as long as the battle admits
    /// the hero. It clicks the card itself and does not use the robot.
    /// </summary>
    static void Tap(EditTeam editor, int number) => editor.GetUnitButton(Record(number))!.Click();

    [Fact]
    public void A_new_hero_replaces_the_weakest_in_a_full_team()
    {
        isOneSided = true;
        EnterGame();
        var editor = Open<EditTeam>(new EditTeamMenuData(Battle("gate")));
        // Heroes with a lower priority stand in front, in whatever order they were chosen.
        Assert.Equal([4, 3, 2, 1], Team(editor));
        // The places run the other way round: the ids are 4, 3, 2, 1 and the children 1, 2, 3, 4.
        Assert.Equal(
            [1, 2, 3, 4],
            editor.teamViewer.places.Children.Select(p => p.Get<EditTeamUnitViewer>()!.GetUnitData()!.internalId - 100)
        );
        Assert.True(editor.unitFilter.owner.Active);
        int Places() => Header.instance!.owner.GetBelow<TeamNumberComponent>()!.owner.GetAllBelow<Piece>().Count(p => p.color.A == 1);
        Assert.Equal(4, Places());

        // The weakest of the four is replaced, and a double click counts once.
        var weakest = Enumerable.Range(1, 4).MinBy(n => Hero(n).GetPower());
        var card = editor.GetUnitButton(Record(5))!.owner;
        // If the second press counted, it would take hero 5 out again.
        robot.Wait(2).Press(card).Press(card);
        Assert.Equal([5, .. new[] { 4, 3, 2, 1 }.Where(n => n != weakest)], Team(editor));
        robot.Wait(0.5f);
        // The next figure moves to where this one was.
        var figure = Robot.Middle(editor.teamViewer.GetUnitViewer(Hero(5))!.owner) - new System.Numerics.Vector2(40, 0);
        robot.Press(figure).Wait(0.1f).Press(figure).Wait(0.5f);
        Assert.Equal(3, Team(editor).Length);
        foreach (var member in Team(editor))
        {
            Tap(editor, member);
            robot.Wait(0.1f);
        }
        Assert.Equal((false, 0), (editor.fightButton.interactable, Places()));
        Tap(editor, 7);
        Assert.True(editor.fightButton.interactable);
        Assert.NotNull(editor.teamViewer.GetUnitViewer(Hero(7)));

        // Who leaves without a fight finds the team as it was.
        editor.Back();
        Until(() => !editor.IsAlive());
        // One of twenty heroes goes, and with 19 the editor shows no filter any more.
        UserInfo.Get().UnitManager.RemoveUnitConfig(Hero(20));
        editor = Open<EditTeam>(new EditTeamMenuData(Battle("gate")));
        Assert.Equal([4, 3, 2, 1], Team(editor));
        Assert.False(editor.unitFilter.owner.Active);
    }

    [Fact]
    public void Who_sends_a_hero_home_by_key_can_call_her_back_with_the_next_one()
    {
        EnterGame();
        var editor = Open<EditTeam>(new EditTeamMenuData(Battle("gate")));
        // Whoever hammers on Enter begins no fight.
        for (var i = 0; i < 10; i++)
            robot.Press(Key.Enter).Wait(0.3f);
        Assert.Same(editor.fightButton, Focus.Current);
        Focus.Set(editor.teamViewer.GetUnitViewer(Hero(2))!.owner.GetBelow<Button>(), true);
        robot.Press(Key.Enter);
        Assert.Equal([4, 3, 1], Team(editor));
        // The focus is not set again: after the hero has left, it must lie where Enter calls her
        // back. The wait keeps this press apart from the last one.
        robot.Wait(0.6f).Press(Key.Enter).Wait(0.5f);
        Assert.Equal([1, 2, 3, 4], Team(editor).Order());
        Assert.Same(editor, Navigation.CurrentMenu);
    }

    /// Enter would go round in circles between the question of a training and its "Cancel".
    [Fact]
    public void Each_choice_of_a_team_begins_at_the_fight_wherever_the_keys_were_in_the_last_one()
    {
        EnterGame();
        var editor = Open<EditTeam>(new EditTeamMenuData(Battle("gate")));
        // Leaves the focus on the training button, so the next editor would start there if it took
        // over the old focus.
        Focus.Set(editor.autoUpgradeButton.Need<Button>(), true);
        editor.Back();
        Until(() => !editor.IsAlive());
        editor = Open<EditTeam>(new EditTeamMenuData(Battle("gate")));
        robot.Wait(1);
        Assert.Same(editor.fightButton, Focus.Current);
    }

    /// "Fight" lies where the last screen had the button that leads here.
    [Fact]
    public void A_second_press_on_the_way_to_the_team_begins_no_fight()
    {
        EnterGame();
        // Opened without Open, so that the test can act in the middle of the fade.
        Navigation.OpenMenu(new EditTeamMenuData(Battle("gate")));
        Until(() => SceneFieldManager.instance.fading!.IsFadingOut());
        robot.Press("EDIT_TEAM_FIGHT").Wait(1);
        Assert.IsType<EditTeam>(Navigation.CurrentMenu);
        robot.Press("EDIT_TEAM_FIGHT");
        // One request in all: the press during the fade sent none, and the one after it did.
        Assert.Single(Requests(1, "startBattle"));
    }

    [Fact]
    public void A_screen_that_cannot_open_leaves_the_current_one_usable()
    {
        EnterGame();
        var home = Seen<Homepage>();
        // The market cannot open without a stall.
        Navigation.OpenMenu(new(SceneType.MENU, ScreenType.SHOP));
        robot.Wait(1);
        Assert.Same(home, Seen<Homepage>());
        // The failed screen has left no step in the history, and the next line shows that
        // navigation still works.
        Assert.Equal(1, Navigation.HistoriesCount);
        Assert.Equal(ScreenType.UNIT_LIST, Open<UnitList>(new UnitListMenuData()).Data!.screenType);
    }

    [Fact]
    public void Only_heroes_with_health_can_go_on_in_the_castle()
    {
        EnterGame();
        var castles = UserInfo.Get().CastleHistoryManager;
        // The castle carries its own health for each hero, and currentCastleId picks this entry.
        // Heroes 5 and 4 have none left, hero 2 has 0.5.
        castles.castles[1] = new()
        {
            castleId = 1,
            unitList = [new() { id = 105, currentHp = 0 }, new() { id = 104, currentHp = 0 }, new() { id = 102, currentHp = 0.5f }],
        };
        castles.currentCastleId = 1;
        var editor = Open<EditTeam>(new EditTeamMenuData(new BattleData { mode = BattleModeEnum.CASTLE }));
        Assert.Empty(Team(editor));
        Tap(editor, 5);
        // The tap on hero 5 has been ignored, since a single hero in the team would be enough to
        // open the fight.
        Assert.False(editor.fightButton.interactable);
        Tap(editor, 2);
        Assert.Equal([2], Team(editor));
    }

    /// <summary>
    /// Boosts hero 2 alone. The dictionary gets an entry for that hero and is left as it is for
    /// others; 0.15 with percent and ADD is shown as COINS +15%.
    /// </summary>
    sealed class Favour : IBoostConfig
    {
        public bool IsUnitBoosted(UnitData unit) => unit.internalId == 102;

        public void GetStartingBoost(UnitData unitData, Dictionary<string, BoostData> boostDatas)
        {
            if (IsUnitBoosted(unitData))
                boostDatas["COINS"] = new()
                {
                    valueType = BoostData.ValueType.ADD,
                    percent = true,
                    value = 0.15f,
                };
        }
    }

    [Fact]
    public void The_marks_of_a_battle_are_not_on_the_players_own_heroes()
    {
        EnterGame();
        var editor = Open<EditTeam>(new EditTeamMenuData(Battle("attackers-only")) { boostConfig = new Favour() });
        // The others of the story's team are not let in.
        Assert.Equal([4, 2], Team(editor));
        Assert.True(robot.Sees("COINS +15%"));
        // Whoever comes into the place of this hero has no such favour.
        Tap(editor, 2);
        Tap(editor, 10);
        Assert.False(robot.Sees("COINS +15%"));
        Tap(editor, 10);
        Tap(editor, 2);
        robot.Wait(2);
        // Scrolls to the end, where the last card is, a hero whom this battle does not admit. The
        // press is answered with a message and the team stays.
        editor.unitList.scroll.horizontalNormalizedPosition = 1;
        robot.Wait(0.1f).Press(editor.unitList[^1].owner);
        Assert.Equal([4, 2], Team(editor));
        Assert.True(IsSaid("EDIT_TEAM_NOT_ADMITTED"));
        // The editor marks configs of its own: one in the team carries Boosted, while those of the
        // manager carry neither mark. Marks on the player's objects would take a battle's rules
        // along to other screens.
        Assert.Contains(editor.teamViewer.GetTeamUnitConfigs(), u => u.Boosted);
        Assert.DoesNotContain(UserInfo.Get().UnitManager.GetUnitList(), u => u.Locked || u.Boosted);
    }

    /// It is stored when the battle begins, even if the server then refuses.
    [Fact]
    public void A_changed_team_is_that_of_all_battles()
    {
        isOneSided = true;
        EnterGame();
        var editor = Open<EditTeam>(new EditTeamMenuData(Battle("attackers-only")));
        Tap(editor, 4);
        Fault("Error", "startBattle", code: "BATTLE_LOCKED", status: 400);
        robot.Press("EDIT_TEAM_FIGHT");
        Question().OnOk();
        Assert.Equal([102], UserInfo.Get().TeamManager.GetDefaultActiveTeam()!.teamUnitIds);
    }

    [Fact]
    public void A_failed_start_can_be_repeated_with_the_same_team()
    {
        EnterGame();
        var editor = Open<EditTeam>(new EditTeamMenuData(Battle("gate")));
        Tap(editor, 3);
        Fault("Error", "startBattle", code: "BATTLE_LOCKED", status: 400);
        robot.Press("EDIT_TEAM_FIGHT");
        var refused = Question();
        // A refusal with a code can only be acknowledged. A lost request, further down, offers
        // cancel and retry instead.
        Assert.Equal(("BATTLE_LOCKED", true, false), (refused.description.text, refused.okButton.Active, refused.retryButton.Active));
        refused.OnOk();

        Fault("Drop", "startBattle", 20);
        Until(() => SceneFieldManager.instance.fading!.IsInStandBy());
        robot.Wait(Button.NoticeSeconds).Press("EDIT_TEAM_FIGHT");
        var lost = Question();
        Assert.Equal((true, true), (lost.cancelButton.Active, lost.retryButton.Active));
        Assert.Equal([4, 2, 1], Team(editor));
        // The faults go before the retry, or the repeated request could be dropped as well.
        server.Services.Faults.Clear();
        lost.OnRetry();
        Until(() => SceneFieldManager.instance.CurrentSceneType == SceneType.BATTLE);
        Assert.Equal(
            [104, 102, 101],
            Account["player"]!["teamManager"]!["teams"]![0]!["teamUnitIds"]!.AsArray().Select(id => id!.GetValue<int>())
        );
        // Neither the refused start nor the lost one was counted.
        Assert.Equal(1, Hero(4).battleCount);
        // The next battle begins with them.
        Assert.Equal([104, 102, 101], UserInfo.Get().TeamManager.GetDefaultActiveTeam()!.teamUnitIds);

        // Another attempt counts, too, and has other luck.
        Until(() => BattleRunner.Instance?.LaunchConfig != null);
        var battle = BattleRunner.Instance!.LaunchConfig;
        // StartBattle reports success with null, so told begins as a text; Until would otherwise
        // end at once. The old token is kept because the next start replaces it.
        var (luck, told) = (battle.battleToken, (string?)"nothing yet");
        battle.StartBattle(error => told = error);
        Until(() => told == null);
        Assert.Equal((2, false), (Hero(4).battleCount, luck == battle.battleToken));
    }

    [Fact]
    public void A_team_is_upgraded_together_as_far_as_the_purse_allows()
    {
        isOneSided = true;
        EnterGame();
        var editor = Open<EditTeam>(new EditTeamMenuData(Battle("gate")));
        (int, int, int)[] Grown() => [.. Enumerable.Range(1, 4).Select(n => (Hero(n).level, Hero(n).star, Hero(n).GetPower()))];
        var (before, purse) = (Grown(), (Purse(CurrencyEnum.GOLD), Purse(CurrencyEnum.MILK)));

        // A lent level cannot be raised.
        Hero(4).LinkedLvl = 20;
        Assert.Empty(new TeamUpgrade([Hero(4)]).Units);
        // Taken back before the training, because hero 4 would otherwise be left out of it.
        Hero(4).LinkedLvl = null;

        // Levels 10 and 11 cost 10 and 11 milk; then the rest is not enough.
        var source = ReceivableSourceEnum.UNIT_DETAILS_SPENDING;
        // Of 25 milk, 10 and 11 are used and 4 remain. Level in Units is the number of levels
        // gained, so the sum is 2 and not a level reached. Working out an upgrade spends nothing.
        UserInfo.Get().CurrencyManager.SetCurrency(CurrencyEnum.MILK, 25, source, source);
        var poor = new TeamUpgrade(editor.teamViewer.GetTeamUnitConfigs());
        Assert.Equal(
            (2, 21),
            (poor.Units.Sum(u => u.level), poor.Costs.Single(c => c.item is CurrencyItemData { currencyType: CurrencyEnum.MILK }).quantity)
        );
        UserInfo.Get().CurrencyManager.SetCurrency(CurrencyEnum.MILK, purse.Item2, source, source);

        // The server refuses the first training. Once the popup is closed, the client must look as
        // before, without levels or costs that only it knows of.
        Fault("Error", "unit/update/batch", code: "BAD_LEVEL", status: 400);
        Train();
        Question().OnOk();
        Rest();
        Assert.Equal(before, Grown());
        Assert.Equal(purse, (Purse(CurrencyEnum.GOLD), Purse(CurrencyEnum.MILK)));

        Train();
        Rest();
        // The first hero has the shards for a second star, which allows more levels.
        Assert.Equal((2, 5, false), (Hero(1).star, Shards(1), editor.autoUpgradeButton.Active));
        Assert.True(Hero(1).level > Hero(2).level);
        Assert.All(Enumerable.Range(1, 4), n =>
            Assert.Equal((Hero(n).level, false), (OnServer(n)["level"]!.GetValue<int>(), Hero(n).IsNotMaxLevel()))
        );
        Assert.Equal(
            (PurseOnServer(CurrencyEnum.GOLD), PurseOnServer(CurrencyEnum.MILK)),
            (Purse(CurrencyEnum.GOLD), Purse(CurrencyEnum.MILK))
        );

        void Train()
        {
            robot.Press("EDIT_TEAM_UPGRADE").Wait(0.5f);
            Popup<ConfirmPopup>()!.Confirm();
        }
    }

    [Fact]
    public void A_special_battle_suggests_the_team_that_won_the_battle_before()
    {
        isOneSided = true;
        EnterGame();
        // Nobody has won here yet.
        Assert.Empty(Team(Open<EditTeam>(new EditTeamMenuData(Battle("moon-1")))));
        Navigation.CurrentMenu!.Back();
        Seen<Homepage>();
        // The win is entered in the history directly with heroes 9 and 8, then another battle,
        // moon-3, is asked for its team.
        UserInfo.Get().BattleHistoryManager.FinishBattle(Battle("moon-1"), new() { isVictory = true, star = 3 }, [109, 108]);
        Assert.Equal([9, 8], Team(Open<EditTeam>(new EditTeamMenuData(Battle("moon-3")))));
    }

    [Fact]
    public void The_list_is_updated_with_its_heroes_and_keeps_its_filters()
    {
        isOneSided = true;
        EnterGame();
        var list = Open<UnitList>(new UnitListMenuData());
        int[] Shown() => [.. Enumerable.Range(0, list.unitList.Count).Select(i => list.unitList[i].UnitData!.internalId - 100)];
        // The strongest first. Hidden ones are not listed.
        Assert.Equal((5, 3, 22), (Shown()[0], Shown()[1], Shown().Length));
        Assert.DoesNotContain(22, Shown());
        list.unitFilter.FilterButtonChange(ClassEnum.Attacker);
        Assert.All(Shown(), n => Assert.Equal(0, n % 2));
        var before = Array.IndexOf(Shown(), 20);

        robot.Wait(3);
        Assert.Contains("+", list.GetUnitButton(Record(4))!.owner.Words());
        list.GetUnitButton(Record(2))!.Click();
        var (page, source) = (Seen<UnitDetail>(), ReceivableSourceEnum.UNIT_DETAILS_SPENDING);
        // All this happens while the page covers the list. Without milk the plus on hero 4 has to
        // go, and level 20 has to move hero 20 up. The update is posted by hand because the level
        // is set directly on the hero.
        UserInfo.Get().CurrencyManager.SetCurrency(CurrencyEnum.MILK, 0, source, source);
        Hero(20).UpdateLevel(20);
        NotificationManager.Post(new UnitConfigUpdateNotification(Notification.Type.UNIT_CONFIG_UPDATE, 120), true);
        page.Back();
        Assert.Same(list, Seen<UnitList>());
        Assert.All(Shown(), n => Assert.Equal(0, n % 2));
        Assert.True(Array.IndexOf(Shown(), 20) < before);
        Assert.DoesNotContain("+", list.GetUnitButton(Record(4))!.owner.Words());

        var all = list.unitFilter.filterButtonAll;
        // The button for all drops the class filter; choosing a class switches it off again.
        all.ChangeValueToggle();
        Assert.Equal((22, true), (Shown().Length, all.IsOn));
        list.unitFilter.FilterButtonChange(ClassEnum.Attacker);
        Assert.False(all.IsOn);
    }

    [Fact]
    public void The_list_begins_at_the_top_again_and_rests_during_a_lesson()
    {
        EnterGame();
        var list = Open<UnitList>(new UnitListMenuData());
        robot.Wait(3);
        list.unitList.ScrollValue = 0.4f;
        UnitList.OpenUnitDetail(Hero(1), Record(1));
        Seen<UnitDetail>().Back();
        Assert.Same(list, Seen<UnitList>());
        Assert.Equal(1, list.unitList.ScrollValue);
        foreach (var isLed in new[] { true, false })
        {
            // Both values are tried, so that the list must also scroll again after the lesson. The
            // two frames give the screen time to notice the flag.
            UserInfo.Get().Guidance.IsLessonRunning = isLed;
            Frames(2);
            Assert.Equal(!isLed, list.unitList.scroll.Enabled);
        }
    }
}
