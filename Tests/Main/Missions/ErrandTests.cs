/*
 * Plays through the errands screen against a small published world: collecting rows, opening
 * chests, following errands to their places and coming back. More defines a daily list with the id
 * 9, which has a bar with two chests, and a lasting list with the id 10. The tests change the
 * player's state with helpers such as Beat, Give and Later, act on the menu, and wait until Shown
 * or Chests, which turn rows and chests into short texts, have the expected value. Some tests
 * change the mission records in memory, which other tests share, and put the place of an errand
 * back afterwards.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.Menus.Missions;
using Tarnwick.Main.Menus.Settings;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Missions;

/// Two victories complete the first errand, which unlocks another one. The rewards fill a bar that opens a chest.
public sealed class ErrandTests : OnlineGame
{
    /// <summary>
    /// The numbers are chosen to work together. Errands 1 and 4 of the daily list bring 20 stars
    /// each, which is just the 40 of the first chest, and the second needs 100. Errand 3 stays out
    /// of sight until errand 1 is claimed. A new player has level 1 and one hero, so errand 4 of
    /// the daily list and errand 1 of the lasting one can be collected from the start.
    /// </summary>
    protected override SmallWorld.More More =>
        new(
            """
            {
                "mission chest star": { "id": 90, "nameLoca": "STARS" },
                "missions daily": {
                    "id": 9,
                    "missions": [
                        { "id": 1, "enabled": true, "loca": "WIN", "objectives": [{ "type": "CLEAR_BATTLE_IN_MODE", "goal": 1, "parameters": ["BattleModeEnum.NORMAL"] }], "loots": ["20 star"] },
                        { "id": 2, "enabled": true, "loca": "GROW", "objectives": [{ "type": "LEVEL_UP_UNIT", "goal": 5 }], "loots": ["20 star"] },
                        { "id": 3, "enabled": true, "loca": "ANOTHER", "after": 1, "objectives": [{ "type": "UP_PLAYER_LEVEL", "goal": 1 }], "loots": ["100 gold"] },
                        { "id": 4, "enabled": true, "loca": "OWN", "objectives": [{ "type": "COLLECT_HEROES", "goal": 1 }], "loots": ["20 star"] },
                    ],
                    "chest": { "item": "star", "steps": [{ "at": 40, "loots": ["7 gold"] }, { "at": 100, "loots": ["9 gold"] }] },
                },
                "missions life": {
                    "id": 10,
                    "missions": [
                        { "id": 1, "enabled": true, "loca": "GROW", "objectives": [{ "type": "UP_PLAYER_LEVEL", "goal": 1 }], "loots": ["5 gold"] },
                        { "id": 2, "enabled": true, "loca": "GROW MORE", "objectives": [{ "type": "UP_PLAYER_LEVEL", "goal": 2 }], "loots": ["5 gold"] },
                    ],
                },
            }
            """,
            "\"missions daily\": \"every day\", \"missions life\": \"always\", \"castle tower\": \"every Monday\"",
            "\"castleId\": \"castle tower\""
        );

    /// <summary>
    /// The cast fails when another screen is open, so use it only after the errands have been
    /// opened.
    /// </summary>
    static MenuMissions Menu => (MenuMissions)Navigation.CurrentMenu!;

    static MissionsStatusManager Status => UserInfo.Get().MissionsStatusManager;

    /// <summary>
    /// Only rows of the current menu that are active and can be operated count, in the order in
    /// which they stand on the screen. A row that is just closing may therefore be missing for a
    /// while, which is why the tests wait for a text instead of reading it once.
    /// </summary>
    static IEnumerable<UIMission> Rows =>
        World
            .All<UIMission>()
            .Where(r =>
                r.owner.ActiveInHierarchy && r.canvasGroup!.interactable && r.owner.GetAbove<MenuMissions>() == Navigation.CurrentMenu
            )
            .OrderBy(r => r.owner.SiblingIndex);

    /// <summary>
    /// One id and state for each row, such as "1:COLLECT 2:HIDDEN". The order is part of the text,
    /// so the tests check the sorting of the rows as well.
    /// </summary>
    static string Shown => string.Join(' ', Rows.Select(r => $"{r.Id}:{r.MissionState}"));

    /// <summary>
    /// The states by the id of the chest, so the first word belongs to the chest at 40 stars and
    /// the second to the one at 100.
    /// </summary>
    static string Chests =>
        string.Join(
            ' ',
            World.All<ChestButton>().Where(c => c.owner.GetAbove<MenuMissions>() == Menu).OrderBy(c => c.Id).Select(c => c.State)
        );

    /// The number on the tab of a list.
    static string Number(int list) =>
        World
            .All<MissionListAccess>()
            .Single(a => a.MissionList?.internalId == list && a.owner.GetAbove<MenuMissions>() == Menu)
            .badge.notificationText!.text;

    static void Choose(int list) =>
        Menu.OnSelect(World.All<MissionTab>().Single(t => t.MissionList!.internalId == list && t.owner.GetAbove<MenuMissions>() == Menu));

    /// <summary>
    /// When the wait gives up, the assertion compares once more, so that a failure shows the
    /// expected rows beside the real ones instead of a mere timeout.
    /// </summary>
    void UntilShown(string rows)
    {
        try
        {
            Until(() => Shown == rows);
        }
        catch (InvalidOperationException)
        {
            Assert.Equal(rows, Shown);
        }
    }

    [Fact]
    public void Completed_errands_are_collected_together_and_fill_the_bar_of_the_chests_until_the_day_ends()
    {
        EnterGame();
        // Errand 4 of list 9 and errand 1 of list 10. The victory adds errand 1 of list 9, which
        // makes three.
        Until(() => Status.GetNumberOfClaimableMissions(false) == 2);
        Beat(3);
        Assert.Equal(3, Status.GetNumberOfClaimableMissions(false));

        Navigation.BasicMenuOpen(ScreenType.MISSIONS);
        UntilShown("1:COLLECT 4:COLLECT 2:HIDDEN");
        Assert.Equal("Locked Locked", Chests);
        Rows.First().Collect();
        // One click claims errands 1 and 4 with a single request, since the list collects all
        // together. Claiming 1 brings up errand 3, which is complete at once because it asks for
        // level 1. What can be collected stands first, then what is unfinished, then what is
        // claimed, and by id within each group.
        UntilShown("3:COLLECT 2:HIDDEN 1:CLAIMED 4:CLAIMED");
        Assert.Single(Requests(1, "/accounts/completeMission"));

        // The chest opens after the bar has been filled.
        Assert.Equal("Locked Locked", Chests);
        Until(() => Chests == "Ready Locked");
        // The errand, without the chest.
        Assert.Equal("1", Number(9));
        var gold = Gold;
        World.All<ChestButton>().Single(c => c.CanCollect).OnClick();
        // The 7 gold of the chest at 40 stars, which the two claimed errands have just reached.
        Until(() => Gold == gold + 7);
        // Leaving the screen meanwhile shows the contents first.
        Menu.OnReturnButton();
        Until(() => Popup<PopupResultRewards>() != null);
        Popup<PopupResultRewards>()!.Close();
        Until(() => Navigation.CurrentMenu is not MenuMissions);

        Navigation.BasicMenuOpen(ScreenType.MISSIONS);
        UntilShown("3:COLLECT 2:HIDDEN 1:CLAIMED 4:CLAIMED");
        Assert.Equal("Opened Locked", Chests);
        Assert.Equal("1", Number(9));
        // Leaving the screen while the row closes keeps the reward.
        gold = Gold;
        Rows.First().Collect();
        // The row is still closing although the server has answered. Leaving at exactly this
        // moment is what the next lines try out.
        Until(() => Menu.missions.IsClaiming && NetworkHelper.instance.IsIdle);
        Menu.OnReturnButton();
        // Errand 3 brings 100 gold, and it must be marked as claimed even though its screen was
        // left.
        Until(() => Gold == gold + 100 && Status.IsMissionClaimed(9, 3));

        Navigation.BasicMenuOpen(ScreenType.MISSIONS);
        UntilShown("2:HIDDEN 1:CLAIMED 3:CLAIMED 4:CLAIMED");
        Choose(10);
        UntilShown("1:COLLECT 2:HIDDEN");
        Rows.First().Collect();
        Until(() => Menu.missions.IsClaiming && NetworkHelper.instance.IsIdle);
        // So does switching to another list.
        Choose(9);
        // Gold was noted before errand 3 was collected, so its 100 and the 5 of the lasting list
        // add up to 105.
        Until(() => Gold == gold + 105 && Status.IsMissionClaimed(10, 1) && !Menu.missions.IsClaiming);
        Later(TimeSpan.FromDays(1));
        // The new day clears the claims and the victory of the daily list, and errand 3 hides
        // again behind errand 1. Errand 4 is complete at once, as the player still has the hero.
        UntilShown("4:COLLECT 1:HIDDEN 2:HIDDEN");
        Assert.Equal("Locked Locked", Chests);
        Beat(3);
        // One and not two: the victory of the day before no longer counts.
        Assert.Equal(1, Status.GetCriteriaCurrentValue(9, new(MissionObjectiveType.CLEAR_BATTLE_IN_MODE, 1) { parameters = [0] }));
    }

    /// By default all are collected together, without a window.
    [Fact]
    public void Lists_can_also_be_collected_one_by_one_and_show_their_rewards()
    {
        EnterGame();
        var list = GameDataManager.Current!.GetMissionListDataList()[9];
        (list.autoCollect, list.chestData.autoCollect, list.resultType) = (false, false, MissionListData.ResultType.SCREEN);
        // With these 60 stars the two errands of 20 each reach 100, so both chests become ready.
        Give(60, "star");
        Beat(3);
        Navigation.BasicMenuOpen(ScreenType.MISSIONS);
        UntilShown("1:COLLECT 4:COLLECT 2:HIDDEN");
        Rows.First().Collect();
        Until(() => Popup<PopupResultRewards>()?.owner.Words() == "REWARDS_TITLE | 20 | OK");
        Popup<PopupResultRewards>()!.Close();
        UntilShown("3:COLLECT 4:COLLECT 2:HIDDEN 1:CLAIMED");
        // Errand 4, as the newly unlocked errand 3 has moved to the top.
        Rows.ElementAt(1).Collect();
        Until(() => Popup<PopupResultRewards>() != null);
        Popup<PopupResultRewards>()!.Close();
        Until(() => Chests == "Ready Ready");
        var gold = Gold;
        // Ids of chests start at 0, so this is the second one with its 9 gold. The first must stay
        // ready, because chests no longer open together.
        World.All<ChestButton>().Single(c => c.Id == 1).OnClick();
        Until(() => Gold == gold + 9 && Popup<PopupResultRewards>() != null);
        Assert.Equal("Ready Opened", Chests);
    }

    [Fact]
    public void The_keys_go_on_from_one_collection_to_the_next_and_not_away()
    {
        EnterGame();
        GameDataManager.Current!.GetMissionListDataList()[9].autoCollect = false;
        Beat(3);
        Navigation.BasicMenuOpen(ScreenType.MISSIONS);
        UntilShown("1:COLLECT 4:COLLECT 2:HIDDEN");
        // Errand 2 is unfinished. With a place to go to, its row shows GO, and pressing Enter
        // there would leave the screen.
        var away = Rows.Last().Mission!;
        away.missionGoType = MissionGoScreenType.UNIT_LIST;
        // Starts at errand 4, the second row, so that the focus has to move up to the first row
        // after the collection.
        Focus.Set(Rows.ElementAt(1).button.button, true);
        // Enter first claims errand 4, and the focus must pass to errand 1. The next Enter claims
        // that one, errand 3 appears on top, and the focus must land there and not on the GO of
        // errand 2.
        foreach (var rows in new[] { "1:COLLECT 2:GO 4:CLAIMED", "3:COLLECT 2:GO 1:CLAIMED 4:CLAIMED" })
        {
            robot.Press(Key.Enter);
            UntilShown(rows);
            // The pause lets the focus settle, so that a late jump to another row would be
            // noticed.
            robot.WaitUntil(() => Focus.IsVisible).Wait(0.6f);
            Assert.Same(Rows.First().button.button, Focus.Current);
        }
        // After the last errand they rest, and go on at the chest that opens.
        robot.Press(Key.Enter);
        UntilShown("2:GO 1:CLAIMED 3:CLAIMED 4:CLAIMED");
        robot.WaitUntil(() => Focus.Current != null).Wait(0.6f);
        Assert.Equal("Ready Locked", Chests);
        // Nothing selects the chest here, so it opens only if the focus has moved to it by itself.
        robot.Press(Key.Enter);
        Until(() => Chests == "Opened Locked");
        // Other tests use the same record.
        away.missionGoType = MissionGoScreenType.NOTHING;
    }

    [Fact]
    public void Choosing_another_list_shows_what_an_opening_chest_holds()
    {
        EnterGame();
        Beat(3);
        Navigation.BasicMenuOpen(ScreenType.MISSIONS);
        UntilShown("1:COLLECT 4:COLLECT 2:HIDDEN");
        Rows.First().Collect();
        Until(() => Chests == "Ready Locked");
        var gold = Gold;
        World.All<ChestButton>().Single(c => c.CanCollect).OnClick();
        // The gold arrives before the chest has shown its contents. Switching lists in between
        // must bring up the window with the rewards.
        Until(() => Gold == gold + 7);
        Choose(10);
        Until(() => Popup<PopupResultRewards>() != null);
    }

    [Fact]
    public void From_the_place_of_an_errand_the_way_leads_back_to_the_errands()
    {
        EnterGame();
        Navigation.BasicMenuOpen(ScreenType.MISSIONS);
        UntilShown("4:COLLECT 1:HIDDEN 2:HIDDEN");
        // The last row is an unfinished errand, whose button leads to a place instead of
        // collecting.
        var row = Rows.Last();
        row.Mission!.missionGoType = MissionGoScreenType.MIRROR;
        row.GO();
        // Other tests use the same record.
        row.Mission.missionGoType = MissionGoScreenType.NOTHING;
        Until(() => Navigation.CurrentMenu is MenuMirror);
        // Battles end on the home screen.
        Navigation.ForceBackMenu(ScreenType.HOME);
        Until(() => Navigation.CurrentMenu is Homepage { IsReadyForDisplay: true } && !SceneFieldManager.IsSceneLoading);
        // The way back to the errands must survive the detour to the home screen, so its return
        // button leads to them.
        Navigation.CurrentMenu!.OnReturnButton();
        Until(() => Navigation.CurrentMenu is MenuMissions);
    }

    [Fact]
    public void An_errand_on_the_home_screen_leads_there()
    {
        EnterGame();
        Navigation.BasicMenuOpen(ScreenType.MISSIONS);
        UntilShown("4:COLLECT 1:HIDDEN 2:HIDDEN");
        var row = Rows.Last();
        row.Mission!.missionGoType = MissionGoScreenType.HOMEPAGE;
        row.GO();
        row.Mission.missionGoType = MissionGoScreenType.NOTHING;
        Arrive<Homepage>();
    }

    [Fact]
    public void An_errand_whose_place_is_still_closed_says_so()
    {
        EnterGame();
        Navigation.BasicMenuOpen(ScreenType.MISSIONS);
        UntilShown("4:COLLECT 1:HIDDEN 2:HIDDEN");
        var row = Rows.Last();
        // A new player has none of these places open yet.
        foreach (var place in new[] { "MIRROR", "MAGIC_BEAN", "CASTLE", "SHOP" })
        {
            row.Mission!.missionGoType = Enum.Parse<MissionGoScreenType>(place);
            // The state of the row was worked out before the record changed, so it has to be
            // worked out again.
            row.CollectRefresh();
            Assert.Equal(UIMissionBase.State.LOCKED, row.MissionState);
            row.LockedClick();
            robot.Wait(0.1f);
            // The key of the message has no underscores in the name of the place: MAGIC_BEAN
            // becomes MISSION_GO_ERROR_MAGICBEAN.
            Assert.True(robot.Sees($"MISSION_GO_ERROR_{place.Replace("_", "")}"), place);
        }
    }

    [Fact]
    public void An_errand_that_was_completed_elsewhere_can_be_collected_on_the_return()
    {
        EnterGame();
        Navigation.BasicMenuOpen(ScreenType.MISSIONS);
        UntilShown("4:COLLECT 1:HIDDEN 2:HIDDEN");
        // Another screen covers the errands while the battle is won, so the rows must be brought
        // up to date on the return.
        Navigation.BasicMenuOpen(ScreenType.SETTINGS);
        Arrive<MenuSettings>();
        Beat(3);
        Navigation.NavigationGoBack();
        Arrive<MenuMissions>();
        UntilShown("1:COLLECT 4:COLLECT 2:HIDDEN");
    }

    [Fact]
    public void A_shortcut_opens_the_list_of_its_errand_and_marks_that_first()
    {
        EnterGame();
        // The ids of the rows that have a "chosen" thing. Comparing the whole text also proves
        // that no second row is marked.
        string Marked() => string.Join(' ', Rows.Where(r => r.owner.Has("chosen")).Select(r => r.Id));
        // Errand 2 is unfinished in both lists and would normally stand below those to collect.
        // The shortcut puts it on top.
        foreach (var (list, errand, rows) in new[] { (9, 2, "2:HIDDEN 4:COLLECT 1:HIDDEN"), (10, 2, "2:HIDDEN 1:COLLECT") })
        {
            ContentLinks.OpenMissions(new(errand, list));
            Arrive<MenuMissions>();
            UntilShown(rows);
            Assert.Equal("2", Marked());
            Navigation.CurrentMenu!.Back();
            Until(() => Navigation.CurrentMenu is Homepage);
        }
        // Without a shortcut nothing is marked.
        Navigation.BasicMenuOpen(ScreenType.MISSIONS);
        UntilShown("4:COLLECT 1:HIDDEN 2:HIDDEN");
        Assert.Equal("", Marked());
    }

    [Theory]
    [InlineData(MissionGoScreenType.MIRROR, ScreenType.MIRROR)]
    [InlineData(MissionGoScreenType.MAGIC_BEAN, ScreenType.MAGIC_BEAN)]
    [InlineData(MissionGoScreenType.CASTLE, ScreenType.CASTLE)]
    [InlineData(MissionGoScreenType.SETTINGS, ScreenType.SETTINGS)]
    [InlineData(MissionGoScreenType.UNIT_LIST, ScreenType.UNIT_LIST)]
    [InlineData(MissionGoScreenType.MINIGAME_LIST, ScreenType.MINIGAME_LIST)]
    public void Each_errand_leads_to_its_place_and_the_way_back_to_the_errands(MissionGoScreenType place, ScreenType screen)
    {
        EnterGame();
        Navigation.BasicMenuOpen(ScreenType.MISSIONS);
        UntilShown("4:COLLECT 1:HIDDEN 2:HIDDEN");
        var row = Rows.Last();
        row.Mission!.missionGoType = place;
        // The place is read when the button is pressed, so the shared record can be put back right
        // after it.
        row.GO();
        row.Mission.missionGoType = MissionGoScreenType.NOTHING;
        // Waits for the fading too, since a return pressed in the middle of a change of scenes
        // would come too early.
        bool Stands(ScreenType wanted) =>
            Navigation.CurrentMenu is { IsReadyForDisplay: true } menu
            && menu.Data?.screenType == wanted
            && SceneFieldManager.instance.fading!.IsInStandBy();
        Until(() => Stands(screen));
        Navigation.CurrentMenu!.OnReturnButton();
        Until(() => Stands(ScreenType.MISSIONS));
    }

    /// The number on each list is compared with that after a new start.
    [Fact]
    public void A_new_level_completes_errands_in_all_lists()
    {
        EnterGame();
        // Errand 1 of the lasting list asks for level 1 and errand 2 for level 2, which the
        // experience reaches.
        Until(() => Status.GetNumberOfClaimableMissions(10) == 1);
        Give(100, "experience");
        Until(() => Status.GetNumberOfClaimableMissions(10) == 2);
    }

    [Fact]
    public void Deeds_that_only_the_game_sees_are_counted_for_each_errand()
    {
        EnterGame();
        // Errand 3 is reported three times, 5 once and 4 not at all, hence the counts 3, 0 and 1.
        foreach (var errand in new[] { 3, 5, 3, 3 })
            UserHelper.SetGenericMissionDone(errand);
        Assert.Equal([3, 0, 1], new[] { 3, 4, 5 }.Select(UserHelper.GetGenericMissionDone));
    }

    [Fact]
    public void After_a_refusal_an_errand_can_be_collected_again()
    {
        EnterGame();
        Navigation.BasicMenuOpen(ScreenType.MISSIONS);
        Until(() => Shown.StartsWith("4:COLLECT"));
        Fault("Error", "/accounts/completeMission");
        Rows.First().Collect();
        // Cancelling the first question gives up the request, and only then does the second one
        // name the error.
        Question().OnCancel();
        Assert.Equal("MISSION_COLLECT_ERROR_TITLE", Question().title.text);
        Question().OnOk();
        Until(() => !Navigation.IsPopupActive);
        Rows.First().Collect();
        // The refused attempt must not leave the row blocked or the errand claimed.
        Until(() => Shown.Contains("4:CLAIMED"));
    }

    [Fact]
    public void Rows_tabs_and_badges_tell_how_far_the_errands_are()
    {
        EnterGame();
        // The words of the button on the home screen, whose number counts the errands to collect
        // in both lists.
        string Home() => robot.Showing("MISSIONS_TITLE").Parent!.Words();
        Until(() => Home() == "MISSIONS_TITLE | 2");
        Beat(3);
        Until(() => Home() == "MISSIONS_TITLE | 3");
        Navigation.BasicMenuOpen(ScreenType.MISSIONS);
        UntilShown("1:COLLECT 4:COLLECT 2:HIDDEN");
        // An unfinished row has no word for collecting, only its progress and its reward.
        Assert.Equal(
            ["WIN | 1/1 | 20 | ACHIEVEMENT_COLLECT", "OWN | 1/1 | 20 | ACHIEVEMENT_COLLECT", "GROW | 0/5 | 20"],
            Rows.Select(r => r.owner.Words())
        );
        Assert.All(Rows, r => Assert.Single(r.owner.GetAllBelow<MultiStateReward>()));
        // The daily list has errands 1 and 4 to collect, the lasting one only errand 1.
        Assert.Equal(["2", "1"], World.All<MissionTab>().Where(t => t.owner.ActiveInHierarchy).Select(t => t.owner.Words()));
        // A closed chest tells what opens it.
        robot.Press(World.All<ChestButton>().Single(c => c.Id == 1).owner);
        Until(() => robot.Sees("STARS"));
        Choose(10);
        UntilShown("1:COLLECT 2:HIDDEN");
        Rows.First().Collect();
        Until(() => Status.IsMissionClaimed(10, 1) && !Menu.missions.IsClaiming);
        Frames(30);
        Assert.Equal(["2", ""], World.All<MissionTab>().Where(t => t.owner.ActiveInHierarchy).Select(t => t.owner.Words()));
    }

    [Fact]
    public void One_chest_can_be_opened_after_the_other()
    {
        EnterGame();
        // Gold is noted once, before both chests, so the second round expects 7 + 9 = 16 more.
        var (gold, heard) = (Gold, Ears.Open("chest-open"));
        Give(40, "star");
        Navigation.BasicMenuOpen(ScreenType.MISSIONS);
        UntilShown("4:COLLECT 1:HIDDEN 2:HIDDEN");
        foreach (var (chests, more) in new[] { ("Ready Locked", 7), ("Opened Ready", 16) })
        {
            Until(() => Chests == chests);
            World.All<ChestButton>().Single(c => c.CanCollect).OnClick();
            Until(() => Gold == gold + more && Popup<PopupResultRewards>() != null);
            Popup<PopupResultRewards>()!.Close();
            Until(() => !Navigation.IsPopupActive);
            UntilHeaderShowsGold();
            Assert.Contains("chest-open", heard);
            heard.Clear();
            // After the first round this makes 100 stars, enough for the second chest. Switching
            // to the other list and back makes the page show the new amount.
            Give(60, "star");
            Choose(10);
            Choose(9);
        }
    }
}
