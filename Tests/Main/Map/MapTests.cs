/*
 * Tests the home map, the beanstalk and the mirrors as a player meets them, with a class for each
 * kind of player. The classes differ mainly in the battles already won, from which the chosen
 * battle and the loaded regions follow. Tests act through the robot or change the history directly
 * and open the menus again, since a map shows a victory when it opens. Map waits until such a show
 * is over, while Next returns during it, so the choice between them decides what a check can see.
 * Lands, Leaves and Plate turn the scene into short values to compare.
 */
using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Home.Instant;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Map;

/// A new player: the first region, and the fog behind it.
public class FirstLandTests : MapGame
{
    /// <summary>
    /// After battle 11 the map chooses 12 by itself. Battle 13 is still locked, so a tap on it
    /// changes nothing, while 11 can be chosen again although it is won.
    /// </summary>
    [Fact]
    public void A_tap_chooses_a_battle_and_the_button_leads_to_it()
    {
        isOneSided = true;
        Home();
        Win(11);
        OpenHome();
        var map = Map<MapUi>();
        Assert.Equal(12, map.SelectedBattleNode!.BattleData!.internalId);

        Tap(map.GetBattleNode(13)!);
        Assert.Equal(12, map.SelectedBattleNode!.BattleData!.internalId);

        Tap(map.GetBattleNode(11)!);
        Assert.Equal(11, map.SelectedBattleNode!.BattleData!.internalId);
        Assert.Equal("B11", map.battleTitle!.text);
        Assert.Equal(X(map.GetBattleNode(11)!), World.Find("PlayerToken")!.position.X, 0.01f);
        Assert.Equal(1, World.All<PieceRenderer>().Count(p => p.owner.name == "Selection" && p.owner.ActiveInHierarchy));

        // The map has a camera of its own.
        var main = MenuManager.instance!.MainCamera!.owner;
        Assert.False(main.Active);
        // The battle costs 10 gold.
        Hold(9);
        // With 9 gold the press leads nowhere and shows no notification. With exactly 10 it opens
        // the team menu, so the price itself is enough.
        robot.Press("Battle").Wait(0.1f);
        Assert.Null(World.First<UiNotification>());
        Assert.IsType<Homepage>(Navigation.CurrentMenu);
        Hold(10);
        robot.Press("Battle");
        Arrive<EditTeam>();
        Assert.True(main.Active);

        static void Hold(long gold) => UserInfo.Get().CurrencyManager.SetCurrency(CurrencyEnum.GOLD, gold, default, default);
    }

    /// <summary>
    /// Tab walks the focus over the controls, and Enter on a MapPlace chooses its battle. The ids
    /// are kept in a set, because twenty presses may reach the same place more than once. The
    /// locked battle 13 must not be among them.
    /// </summary>
    [Fact]
    public void Keys_choose_open_battles_too_and_drags_none()
    {
        isOneSided = true;
        Home();
        Win(11);
        OpenHome();
        var map = Map<MapUi>();
        // A battle under the finger is not chosen by a drag.
        var finger = Camera.MyCamera.WorldToScreen(new(X(map.GetBattleNode(11)!), map.GetBattleNode(11)!.owner.position.Y));
        robot.Drag(finger, finger + new Vector2(60, 0), 0.2f).Wait(1);
        Assert.Equal(12, map.SelectedBattleNode!.BattleData!.internalId);
        var chosen = new HashSet<int>();
        Control? last = null;
        for (var i = 0; i < 20; i++)
        {
            robot.Press(Key.Tab).Wait(0.3f);
            if (Focus.Current is not MapPlace place)
                continue;
            last = place;
            robot.Press(Key.Enter);
            chosen.Add(map.SelectedBattleNode!.BattleData!.internalId);
        }
        Assert.Equal([11, 12], chosen.Order());
        // From the chosen battle another press leads on.
        Focus.Set(last, true);
        robot.Press(Key.Enter).Wait(1);
        Assert.Equal("Battle", Focus.Current!.owner.Words());
    }

    [Fact]
    public void A_drag_moves_the_map_and_chooses_nothing()
    {
        var map = Home();
        var before = X(Camera);
        // The map follows the finger to the left, so the camera moves right. The 300 pixels are
        // 3.75 units at 80 pixels each, well above the 2 that are asked for.
        robot.Drag(new Vector2(900, 400), new Vector2(600, 400), 0.5f);
        Assert.True(X(Camera) > before + 2);
        Assert.Equal(11, map.SelectedBattleNode!.BattleData!.internalId);
        // Keys lead to its ends.
        var middle = X(Camera);
        robot.Press(Key.End).Wait(5);
        var end = X(Camera);
        robot.Press(Key.Home).Wait(5);
        var start = X(Camera);
        Assert.True(start < middle && middle < end, $"{start} {middle} {end}");
        // A window above the map keeps it still.
        var window = Navigation.OpenPopup(new ConfirmPopupData("", "?", null))!;
        robot.Press(Key.End).Wait(1);
        Assert.Equal(start, X(Camera));
        window.Close();
        robot.Wait(0.5f).Press(Key.End).Wait(5);
        Assert.True(X(Camera) > middle);
    }

    [Fact]
    public void The_map_can_be_dragged_a_little_beyond_its_edge_and_returns()
    {
        Home();
        Camera.SnapTo(0f);
        var edge = X(Camera);
        // Moves by three units of the world; a unit is 80 pixels wide here.
        var pixels = Screen.Size.Y / 9;
        robot.Down(new(500, 400));
        // Ten steps of 0.3 units, 24 pixels each, take the finger from 500 to 740 without a
        // release. Beyond the edge the camera follows by a quarter only: 3 units become 0.75.
        for (var i = 1; i <= 10; i++)
            robot.Point(new(500 + pixels * 0.3f * i, 400), true);
        Assert.Equal(edge - 0.75f, X(Camera), 0.01f);
        robot.Up().Wait(2);
        // It moves back a little.
        Assert.InRange(X(Camera), edge, edge + 1);
    }

    /// <summary>
    /// The first scroll heads for the far end and is interrupted after 0.2 seconds. If it went on,
    /// the camera would not rest one unit further, where the second one sends it.
    /// </summary>
    [Fact]
    public void A_new_scroll_replaces_the_current_one()
    {
        Home();
        Camera.SnapTo(0f);
        Camera.ScrollTo(1f);
        robot.Wait(0.2f);
        var target = X(Camera) + 1;
        Camera.ScrollTo(new Vector2(target, 0));
        robot.Wait(3);
        Assert.Equal(target, X(Camera), 0.01f);
    }

    [Fact]
    public void The_first_victory_is_shown_once()
    {
        isOneSided = true;
        var before = Home();
        Win(11);
        OpenHome();
        // Next and not Map, because Map would wait until the show is over and the locks checked
        // below are gone.
        var map = Next(before);
        Assert.True(map.actionsLocked);
        Assert.False(map.interfacePanel!.Active);
        bool CanOpenSettings() => Header.instance!.FindActiveHeaderComponent<SettingButtonComponent>()!.Get<Button>()!.interactable;
        Assert.False(CanOpenSettings());
        // Called past the disabled button. Map below still needs the map as the current menu, so
        // this call must not have led away from it.
        SettingButtonComponent.OnSetting();
        Assert.Equal(12, Map<MapUi>().SelectedBattleNode!.BattleData!.internalId);
        Assert.True(map.interfacePanel.Active);
        Assert.Equal(UiBattleNodeState.COMPLETE, map.GetBattleNode(11)!.Get<UiBattleNode>()!.State);
        // Both records are used up by the show, so opening the map again does not repeat it.
        Assert.Null(History.lastBeatenBattle);
        Assert.Empty(History.GetNewlyUnlockedBattles(BattleModeEnum.NORMAL)!);
        Assert.True(CanOpenSettings() && World.Find("PlayerToken")!.ActiveInHierarchy);
        Assert.Equal(
            ["done check ***", "now Battle --- halo", "locked lock --- tower-dark"],
            new[] { 11, 12, 13 }.Select(b => Plate(map, b))
        );
        // Winning it again unlocks nothing.
        Win(11, 2);
        OpenHome();
        Assert.False(Next(map).actionsLocked);
    }
}

/// A player before a side battle whose stars are missing.
public class SpotTests : MapGame
{
    protected override int[] Won => [11, 12, 13, 21, 22, 23, 31, 32, 33, 41, 42, 43, 51];

    [Fact]
    public void A_locked_side_battle_does_not_block_the_way()
    {
        var map = Home();
        Assert.Equal(53, map.SelectedBattleNode!.BattleData!.internalId);
        // It would need 99 stars. The thirteen battles won give at most 39, with three each, so
        // the sign is off.
        Assert.Equal("locked off ---", Plate(map, 52));
        map.SnapTo(new Vector2(X(map.GetBattleNode(52)!), 0));
        Tap(map.GetBattleNode(52)!);
        Assert.Equal(53, map.SelectedBattleNode!.BattleData!.internalId);
    }
}

/// A player who can choose between the tower and the side battle.
public class SideBattleTests : MapGame
{
    protected override int[] Won => [11, 12, 13, 21, 22, 23, 31, 32, 33, 41, 42, 43, 51];
    /// <summary>
    /// The same victories as in SpotTests, but no stars are required, so 52 and 53 are open at
    /// once.
    /// </summary>
    protected override int StarsOfSideBattle => 0;

    [Fact]
    public void After_a_side_battle_the_story_waits_and_after_the_last_one_the_map_says_that_it_is_over()
    {
        isOneSided = true;
        var before = Home();
        Assert.Equal("open on --- halo", Plate(before, 52));
        before.SelectBattleNode(before.GetBattleNode(52));
        Assert.True(robot.Sees("MAP_CAN_BE_LEFT_OUT"));
        before.SelectBattleNode(before.GetBattleNode(53));
        Assert.False(robot.Sees("MAP_CAN_BE_LEFT_OUT"));

        Win(52);
        OpenHome();
        // First the show has to be seen running, then Map waits for its end. Without this step the
        // old map could be taken for the new one.
        Until(() => Navigation.CurrentMenu?.Get<MapUi>() is { readyAndLoaded: true, actionsLocked: true });
        // The choice stays on the side battle, while the halo on 53 tells where the story goes on.
        Assert.Equal(52, Map<MapUi>().SelectedBattleNode!.BattleData!.internalId);
        Assert.Contains("halo", Plate(Map<MapUi>(), 53));
        Assert.False(robot.Sees("MAP_STORY_IS_READ"));
        Win(53);
        OpenHome();
        Until(() => robot.Sees("MAP_STORY_IS_READ"));
    }
}

/// A player who has left out a battle three lands before.
public class LeftOutBattleTests : MapGame
{
    /// <summary>
    /// Battle 22 is left out although 23 follows it, since the start lists the won battles
    /// directly. The next one is 51, so the player stands in region 5, and the show for 22 must not
    /// cost 51 its halo.
    /// </summary>
    protected override int[] Won => [11, 12, 13, 21, 23, 31, 32, 33, 41, 42, 43];

    [Fact]
    public void The_next_battle_still_glows_after_a_victory_in_a_land_that_is_out_of_view()
    {
        isOneSided = true;
        Home();
        Win(22);
        OpenHome();
        Assert.Equal("now Battle --- halo", Plate(Map<MapUi>(), 51));
    }
}

/// A player with one tower, which brings two coins a minute.
public class TowerCoinTests : MapGame
{
    protected override int[] Won => [11, 12, 13];

    protected override string Towers =>
        """
            { "id": 1, "loots": [{ "item": "gold", "timeUnit": "PER_MIN", "quantity": 2 }], "visibleLoots": [{ "item": "gold", "timeUnit": "PER_MIN", "quantity": 2 }] }
            """;

    /// <summary>
    /// Twice the loot object has to appear and vanish again; a single pass would not show that the
    /// flight repeats. The log is checked as well, since an error there need not stop the waits.
    /// </summary>
    [Fact]
    public void Coins_fly_from_the_towers_again_and_again()
    {
        Home();
        for (var minute = 0; minute < 2; minute++)
        {
            robot.Wait(50);
            Until(() => World.Find("Loot") != null);
            Until(() => World.Find("Loot") == null);
        }
        Assert.DoesNotContain(Logged, l => l.StartsWith("Error"));
    }
}

/// A player in the third region, before its tower.
public class LandsTests : MapGame
{
    /// <summary>
    /// The next battle is the tower 33, so the map opens in region 3.
    /// </summary>
    protected override int[] Won => [11, 12, 13, 21, 22, 23, 31, 32];

    /// <summary>
    /// The ids of the loaded regions, with true for those that are active. Inactive ones are
    /// included, because a region is hidden first and removed later.
    /// </summary>
    static Dictionary<int, bool> Lands => World.All<UiRegion>(true).ToDictionary(r => r.RegionDataID, r => r.owner.Active);

    void Look(MapUi map, int battle)
    {
        map.SnapTo(new Vector2(X(map.GetBattleNode(battle)!), 0));
        robot.Wait(0.2f);
    }

    /// <summary>
    /// The region in view and its neighbours are active: 2, 3 and 4 at first, then 1, 2 and 3 at
    /// battle 22, where region 4 is hidden but still loaded.
    /// </summary>
    [Fact]
    public void Regions_are_loaded_with_the_camera_and_removed_ten_seconds_later()
    {
        var map = Home();
        Until(() => Lands.Count == 3);
        Assert.Equal([2, 3, 4], Lands.Keys.Order());

        Look(map, 22);
        Until(() => Lands.Count == 4);
        Assert.Equal(
            new Dictionary<int, bool>
            {
                [1] = true,
                [2] = true,
                [3] = true,
                [4] = false,
            },
            Lands.OrderBy(l => l.Key).ToDictionary()
        );
        robot.Wait(5);
        Look(map, 32);
        // Region 1 has been hidden for about 8 seconds after this wait and is not counted, as only
        // active ones are compared. Four seconds later it has passed ten and is gone. Region 4 was
        // hidden for only about 5 seconds and is active again, so it stays.
        robot.Wait(8);
        Assert.Equal([2, 3, 4], Lands.Where(l => l.Value).Select(l => l.Key).Order());
        robot.Wait(4);
        Assert.Equal([2, 3, 4], Lands.Keys.Order());

        Look(map, 22);
        Until(() => Lands.ContainsKey(1));
        // Low memory removes the hidden region 4 at once, without the ten seconds.
        World.RaiseLowMemory();
        Assert.Equal([1, 2, 3], Lands.Keys.Order());
    }

    /// <summary>
    /// The victory over 33 has to move the player to 41 in region 4. Its tower 43 loses the shade,
    /// as the region is now reached, but stays dark until it is won.
    /// </summary>
    [Fact]
    public void The_last_tower_of_a_region_unlocks_the_next_one()
    {
        isOneSided = true;
        var before = Home();
        Assert.Equal(
            ["done check ***", "now Battle --- tower-dark halo", "locked lock ---", "locked lock --- tower-dark in the shade"],
            new[] { 32, 33, 41, 43 }.Select(b => Plate(before, b))
        );
        Win(33);
        OpenHome();
        Until(() => Navigation.CurrentMenu?.Get<MapUi>()?.regionText?.text == "LAND");
        var map = Map<MapUi>();
        Assert.Equal(41, map.SelectedBattleNode!.BattleData!.internalId);
        Assert.Equal(
            ["done check ***", "done check *** tower-free", "now Battle --- halo", "locked lock ---", "locked lock --- tower-dark"],
            new[] { 32, 33, 41, 42, 43 }.Select(b => Plate(map, b))
        );
        // The cloud now stands at the first battle of region 5, the first region that is still
        // closed.
        var border = World.All<UiRegion>().Find(r => r.RegionDataID == 5)!;
        Assert.Equal(border.GetFirstNodeTransform()!.position.X, map.GetCloudToMove()!.position.X, 0.01f);
        Assert.Empty(History.newTowersTaken);

        Win(33, 2);
        OpenHome();
        Assert.False(Next(map).actionsLocked);
    }

    /// Errands lead there.
    [Fact]
    public void The_way_to_a_battle_leads_through_the_regions_between_and_never_to_a_locked_one()
    {
        var map = Home();
        // Battle 41 is locked behind the tower 33, so the choice has to stay where it is.
        map.ShowBattle(Battle(41));
        robot.Wait(1);
        Assert.Equal(33, map.SelectedBattleNode!.BattleData!.internalId);
        // Battle 12 lies two regions back, in one that is not loaded at first, and 31 leads
        // forward again. The choice can change before the camera arrives, so half a second is
        // added before its place is compared.
        foreach (var battle in new[] { 12, 31 })
        {
            map.ShowBattle(Battle(battle));
            Until(() => map.SelectedBattleNode!.BattleData!.internalId == battle);
            robot.Wait(0.5f);
            Assert.Equal(X(map.SelectedBattleNode!), X(Camera), 0.1f);
        }
    }

    /// <summary>
    /// The camera is moved away to 22 first, so that only a return to the player can restore the
    /// old place.
    /// </summary>
    [Fact]
    public void The_player_is_in_view_again_after_the_window_has_changed_its_shape()
    {
        var (map, size) = (Home(), Screen.Size);
        var place = X(Camera);
        Look(map, 22);
        try
        {
            Screen.Resize((int)size.X - 200, (int)size.Y);
            robot.Wait(0.2f);
            Assert.Equal(place, X(Camera), 0.1f);
        }
        finally
        {
            // The screen is shared with other tests, so its size is restored even when the check
            // fails.
            Screen.Resize((int)size.X, (int)size.Y);
        }
    }

    /// <summary>
    /// No battle has the id 777, so this taken tower belongs to no region. Map would wait in vain
    /// if the map stayed locked by it.
    /// </summary>
    [Fact]
    public void A_tower_without_a_region_does_not_block_the_map()
    {
        isOneSided = true;
        Home();
        History.SetTowersTaken([.. History.GetTowersTaken(), 777]);
        History.GetNewlyUnlockedBattles(BattleModeEnum.NORMAL)!.Add(33);
        OpenHome();
        Assert.Equal(33, Map<MapUi>().SelectedBattleNode!.BattleData!.internalId);
    }
}

/// A player before the sixth battle of the beanstalk.
public class BeanstalkTests : MapGame
{
    protected override int[] Won => [11, 201, 202, 203, 204, 205];

    UIMagicBeanRegion region = null!;

    /// The state of a leaf: "7" with an enemy, "7 grey" not reachable yet, "7 done", "7 -" without an enemy.
    static string Leaf(UIBattleNodeMagicBean leaf)
    {
        // The ids start at 201, so 207 gives 7. A finished leaf is answered first, whatever its
        // enemy looks like.
        var number = leaf.battleNode.BattleData!.internalId - 200;
        if (leaf.stageCompletedNode.Active)
            return $"{number} done";
        return leaf.characterNodes.Exists(c => c.owner.Active)
            ? leaf.State == UiBattleNodeState.LOCKED
                ? $"{number} grey"
                : $"{number}"
            : $"{number} -";
    }

    /// <summary>
    /// Goes from the bottom section to the top one, two leaves in each, and skips inactive leaves.
    /// Sorting by height makes the text independent of the order in which World.All finds the
    /// sections.
    /// </summary>
    string Leaves =>
        string.Join(
            ", ",
            World
                .All<UIMagicBeanRegionSection>()
                .OrderBy(s => s.GetBottomPosition().Y)
                .SelectMany(s => s.uIBattleNodes)
                .Where(l => l.owner.Active)
                .Select(Leaf)
        );

    /// Opens the beanstalk with sections that have no pictures.
    MagicBeanMapUi Climb()
    {
        // The sections are made from bare places as soon as the region exists and before Map waits
        // for the menu. Bottom and top are 900 apart, and first and second hold the two leaves.
        Navigation.BasicMenuOpen(ScreenType.MAGIC_BEAN);
        Until(() => (region = World.First<UIMagicBeanRegion>()!) != null);
        var stalk = new SceneryData
        {
            places = new()
            {
                ["bottom"] = [new(0, -450)],
                ["top"] = [new(0, 450)],
                ["first"] = [new(280, -178)],
                ["second"] = [new(-280, 254)],
            },
        };
        region.CreateSections(new SceneObject("Sky"), () => BeanstalkLook.Section(stalk));
        return Map<MagicBeanMapUi>();
    }

    [Fact]
    public void A_leaf_that_is_won_leads_to_the_next_one_and_the_last_one_to_the_top()
    {
        isOneSided = true;
        Home();
        var map = Climb();
        // Who looks at a leaf that is done still fights on the next one.
        Tap(map.GetBattleNode(205)!);
        Assert.Equal(206, map.SelectedBattleNode!.BattleData!.internalId);
        robot.Press("Battle");
        Assert.Equal(206, ((EditTeamMenuData)Arrive<EditTeam>().Data!).battleData.internalId);
        for (var i = 206; i <= 212; i++)
        {
            Win(i);
            // The battles 206 to 212 are won in turn, but the beanstalk is opened again only after
            // the first and the last of them.
            if (i is not (206 or 212))
                continue;
            Navigation.ForceBackMenu(ScreenType.HOME);
            Map<MapUi>();
            Climb();
            // After 206 the view has moved up by one section. After 212 there is no leaf above 12,
            // so only four are listed, and the button gives way to the text for the top.
            Assert.Equal(i == 206 ? "5 done, 6 done, 7, 8 grey, 9 grey, 10 grey" : "9 done, 10 done, 11 done, 12 done", Leaves);
            Assert.Equal((i == 206, i == 212), (robot.Sees("Battle"), robot.Sees("MAGIC_BEAN_TOP")));
        }
    }

    [Fact]
    public void Three_sections_show_all_leaves()
    {
        Home();
        Write("MAGICBEAN_LEVEL {0}");
        var map = Climb();
        Assert.Equal("3 done, 4 done, 5 done, 6, 7 grey, 8 grey", Leaves);
        Assert.Equal(206, map.SelectedBattleNode!.BattleData!.internalId);

        // The sixth enemy has six stars, which are shown as one of the second kind.
        var enemy = map.GetBattleNode(206)!.Get<UIBattleNodeMagicBean>()!.characterNodes[0];
        Assert.Equal((false, true, "1"), (enemy.stars[0].Active, enemy.stars[1].Active, enemy.starLevelText!.text));

        Assert.Equal("MAGICBEAN_LEVEL 6", map.GetBattleNode(206)!.Get<UIBattleNodeMagicBean>()!.levelPlate.Words());

        Camera.ScrollTo(new Vector2(0, Camera.owner.position.Y + 9));
        robot.Wait(2);
        // The scroll of 9 units moves the view by one section, so 3 and 4 are gone. Enemies stand
        // up to three leaves ahead of the next battle: 7 to 9 are grey, and 10 has none.
        Assert.Equal("5 done, 6, 7 grey, 8 grey, 9 grey, 10 -", Leaves);

        // The ring belongs to the battle, not to the leaf, which is reused.
        var leaf = map.SelectedBattleNode!;
        var ring = leaf.ground!.Find("Selection")!;
        leaf.SetBattleData(Battle(201));
        Assert.False(ring.Active);
        leaf.SetBattleData(Battle(206));
        Assert.True(ring.Active);
    }
}

/// <summary>
/// Concerns the mirror battle 101, which allows three fights a day. More fights are sold twice a
/// day, for 30 and then 50 gold, and a new player starts with 25.
/// </summary>
public class MirrorTests : MapGame
{
    [Fact]
    public void A_mirror_allows_three_fights_a_day()
    {
        isOneSided = true;
        Home();
        Navigation.BasicMenuOpen(ScreenType.MIRROR);
        var map = Map<MirrorMapUi>();
        Write("MIRROR_FIGHTS_LEFT {0}");
        robot.Wait(1.1f);
        Assert.Equal("MIRROR_FIGHTS_LEFT 3", map.battleButton.remainingText.text);
        // The start of the server's day. A summary that starts here counts as today, and one less
        // counts as yesterday.
        var today = TimeSyncManager.GetServerNewDayTime();
        var summary = new MirrorBattleHistorySummary
        {
            count = 3,
            dailyCount = 3,
            startTime = today,
            bestBattle = new() { isVictory = true, star = 3 },
        };
        History.UpdateBattleHistorySummary(summary, Battle(101), false);
        robot.Wait(1.1f);
        Assert.Equal(CostButton.State.CAN_NOT_BUY, map.battleButton.cost.CurrentState);

        // Another round costs more than the player has, until there is more gold. It is sold twice a day.
        string Button() => map.battleButton.owner.Words();
        Assert.Equal("MIRROR_POLISH | 30 | MIRROR_FIGHTS_BACK_IN", Button());
        var (purse, source) = (UserInfo.Get().CurrencyManager, ReceivableSourceEnum.GIFT);
        purse.SetCurrency(CurrencyEnum.GOLD, 50, source, source);
        robot.Wait(0.1f);
        Assert.Equal(CostButton.State.CAN_BUY, map.battleButton.cost.CurrentState);
        robot.Press(map.battleButton.cost.owner);
        Until(() => Popup<InstantReplayPopup>() != null);
        Popup<InstantReplayPopup>()!.Close();
        // The first value is the number of rounds already bought. After one the price is 50; after
        // two there is no price, and a press only shows a text.
        foreach (
            var (round, words) in new[] { (1, "MIRROR_POLISH | 50 | MIRROR_FIGHTS_BACK_IN"), (2, "MIRROR_POLISH | MIRROR_FIGHTS_BACK_IN") }
        )
        {
            History.SetCurrentMirrorRefreshInfo(round, today);
            map.battleButton.ForceRefresh();
            Assert.Equal(words, Button());
        }
        robot.Wait(0.5f).Press(map.battleButton.cost.owner).Wait(0.1f);
        Assert.True(robot.Sees("MIRROR_TIRED") && !Navigation.IsPopupActive);

        // The last victory was yesterday.
        summary.startTime = today - 1;
        robot.Wait(1.1f);
        Assert.Equal(CostButton.State.CAN_BUY, map.battleButton.cost.CurrentState);
        Assert.True(History.CanStart(Battle(101)));

        // The line above the button tells what is missing.
        Battle(101).costs.Add(new(GameDataManager.Current!.GetCurrencyItemData(CurrencyEnum.GOLD)!, 1000));
        map.battleButton.ForceRefresh();
        robot.Press(map.battleButton.cost.owner).Wait(0.5f);
        Assert.Equal("NOT_ENOUGH_RESOURCE_GOLD", map.battleButton.error.owner.Words());
        // The battle data is changed in place, so the extra cost has to be taken out before the
        // battle can be entered.
        Battle(101).costs.Clear();
        map.battleButton.ForceRefresh();
        Assert.False(map.battleButton.error.owner.Active);
        robot.Press(map.battleButton.cost.owner);
        Until(() => Navigation.CurrentMenu is EditTeam);
    }

    [Theory]
    [InlineData(2, false)]
    [InlineData(3, true)]
    public void Only_a_battle_with_all_stars_can_be_won_at_once(int stars, bool opens)
    {
        isOneSided = true;
        Home();
        var summary = new MirrorBattleHistorySummary
        {
            count = 1,
            bestBattle = new() { isVictory = true, star = stars },
        };
        History.UpdateBattleHistorySummary(summary, Battle(101), false);
        Navigation.BasicMenuOpen(ScreenType.MIRROR);
        Map<MirrorMapUi>().battleButton.owner.GetAllBelow<ButtonBase>().Single().multiState.button.Click();
        Frames(5);
        Assert.Equal(opens, Popup<InstantReplayPopup>() != null);
    }

    [Fact]
    public void Fights_are_counted_for_each_day()
    {
        isOneSided = true;
        Home();
        var today = TimeSyncManager.GetServerNewDayTime();
        var yesterday = new MirrorBattleHistorySummary
        {
            count = 9,
            dailyCount = 9,
            startTime = today - 1,
        };
        History.UpdateBattleHistorySummary(yesterday, Battle(101), false);
        // The new day starts from zero, so two fights give 2 and not 11. Neither is marked as a
        // victory, and both count.
        History.FinishBattle(Battle(101), new() { star = 3 }, null);
        History.FinishBattle(Battle(101), new() { star = 3 }, null);
        Assert.Equal(2, yesterday.PlaysOn(today));

        History.SetCurrentMirrorRefreshInfo(2, today);
        // The number of rounds bought is valid for its day only: 2 with today's date, 0 with the
        // one before.
        Assert.Equal(2, History.GetCurrentMirrorRefreshCount());
        History.SetCurrentMirrorRefreshInfo(2, today - 1);
        Assert.Equal(0, History.GetCurrentMirrorRefreshCount());
    }

    /// The featured reward of a first victory is gone with it. Mirrors keep theirs, with a clock when the day's fights are used up.
    [Fact]
    public void Featured_rewards_stand_beside_their_battles()
    {
        isOneSided = true;
        var home = Home();
        var gold = Item("gold");
        // Any asset will do, as it is not loaded here.
        gold.iconRef = new("catalogue");
        // Battle 11 gets one featured reward, for the first victory. Battle 101 gets two, as its
        // second loot is featured too.
        foreach (var battle in new[] { 11, 101 })
            Battle(battle)
                .loots.AddRange([
                    new()
                    {
                        featured = true,
                        isFirstLoot = true,
                        simpleLootDataV2 = new(gold, 5),
                        dropCalculationType = LootDropEnum.SIMPLE,
                    },
                    new()
                    {
                        featured = battle == 101,
                        simpleLootDataV2 = new(gold, 5),
                        dropCalculationType = LootDropEnum.SIMPLE,
                    },
                ]);
        string Rewards(BaseMapUi map, int battle) =>
            string.Join(
                ' ',
                map.GetBattleNode(battle)!
                    .Get<UiBattleNode>()!
                    .notableRewardContainer.Children.Select(r => r.Find("Timer")!.Active ? "later" : "now")
            );
        // The loots were added after the map was built, so it is opened again to show them.
        OpenHome();
        home = Next(home);
        Assert.Equal("now", Rewards(home, 11));
        Win(11);
        OpenHome();
        Next(home);
        Assert.Equal("", Rewards(Map<MapUi>(), 11));
        Navigation.BasicMenuOpen(ScreenType.MIRROR);
        var mirrors = Map<MirrorMapUi>();
        Assert.Equal("now now", Rewards(mirrors, 101));
        // Three victories use up the day, so both rewards of the mirror show the clock, without
        // the map being opened again.
        for (var i = 0; i < 3; i++)
            History.FinishBattle(Battle(101), new() { star = 3, isVictory = true }, null);
        Assert.Equal("later later", Rewards(mirrors, 101));
    }

    [Fact]
    public void A_new_level_closes_the_window_of_instant_fights_and_is_told_on_the_map()
    {
        Home();
        Beat(101);
        // Opened when there were no fights left, it notices by itself that there are new ones.
        Navigation.OpenPopup(new InstantFightData(Battle(101), 0, null, true, null, null));
        Until(() => World.All<InstantFightButton>().Count == 2);
        LevelUpPopupManager.instance.Show(1, 2);
        World.All<InstantFightButton>()[0].Fight();
        // A level-up popup is a PopupResultRewards too, so it is excluded here. The rewards have
        // to come first, and the new level is told after they are closed.
        Until(() => Popup<PopupResultRewards>() is { } rewards and not PopupLevelUp && rewards.IsAlive());
        Popup<PopupResultRewards>()!.Close();
        Until(() => Popup<PopupLevelUp>() != null);
        Popup<PopupLevelUp>()!.Close();
        Until(() => !Navigation.IsPopupActive);
    }

    [Fact]
    public void Better_stars_replace_the_ones_before()
    {
        isOneSided = true;
        var map = Home();
        var node = map.GetBattleNode(11)!.Get<UiBattleNode>()!;
        foreach (var stars in new[] { 1, 2, 3 })
        {
            // The stars of the region must be replaced, not added up: 1, 2, 3 and not 1, 3, 6. The
            // count grows along, as with three victories in a row.
            var summary = BattleHistorySummary.Of(Battle(11).mode);
            summary.count = stars;
            summary.bestBattle = new() { isVictory = true, star = stars };
            History.UpdateBattleHistorySummary(summary, Battle(11), true);
            node.CheckStars(History, Battle(11).regionDataId);
            Assert.Equal((stars, stars), (History.GetStars(Battle(11).regionDataId), node.starRenderers.Count(s => s.Piece == "star-on")));
            map.SelectBattleNode(map.GetBattleNode(11));
            Assert.Equal(stars < 3, robot.Sees("MAP_HOW_TO_GET_STARS"));
        }
    }

    [Fact]
    public void A_won_mirror_can_be_repeated_instantly_until_the_daily_limit()
    {
        Home();
        Assert.False(PlayerFacts.Current.IsBattleFinished(101));
        Beat(101);
        Assert.True(PlayerFacts.Current.IsBattleFinished(101));
        Give(30, "gold");
        var gold = Gold;
        // The button behind the window hears of each round that begins or ends.
        var rounds = 0;
        var popup = Navigation.OpenPopup<InstantReplayPopup>(new InstantFightData(Battle(101), 2, null, true, () => rounds++, null))!;
        // Fights and waits until the rewards are closed and the window is in front again, so it
        // does not suit a fight that closes the window.
        void Press(InstantFightButton button)
        {
            button.Fight();
            Until(() => Popup<PopupResultRewards>() != null && NetworkHelper.instance.IsIdle);
            Popup<PopupResultRewards>()!.Close();
            Until(() => Navigation.ActivePopup == popup);
        }
        List<InstantFightButton> Buttons() => [.. World.All<InstantFightButton>().Where(b => b.owner.ActiveInHierarchy)];
        Write("MIRROR_INSTANT_FIGHT_BUTTON {0}");
        popup.SecondInit();
        Assert.Equal(["MIRROR_INSTANT_FIGHT_BUTTON 1", "MIRROR_INSTANT_FIGHT_BUTTON 2"], Buttons().Select(b => b.owner.Words()));
        var heard = Ears.Open("scuffle");
        // The victory by Beat has used one of the three fights, so the button for two uses up the
        // rest.
        Press(Buttons()[1]);
        Assert.Empty(Buttons());
        Until(() => heard.Contains("scuffle"));
        // A second press does not pay again.
        popup.OnRefreshButton();
        popup.OnRefreshButton();
        Until(() => Buttons().Count == 2 && NetworkHelper.instance.IsIdle);
        // Only 30 gold is paid for the two presses. The window has reported twice, once for the
        // fight and once for the new round.
        Assert.Equal((gold - 30, 2), (Gold, rounds));
        // The new round brings three fights: one leaves two, and two more leave none.
        Press(Buttons()[0]);
        Assert.True(History.CanStart(Battle(101)));
        Press(Buttons()[1]);
        Assert.Empty(Buttons());
        Assert.False(History.CanStart(Battle(101)));
        Assert.Equal(1, History.GetCurrentMirrorRefreshCount());
        // A retry button for the same battle has to refuse as well once the round is used up.
        RetryButton.Create(Tone.Blue, () => { }, Skin.Middle(200, 100), 40, out var retry);
        retry.Init(new(Battle(101), [], 0, () => true), null);
        Assert.Equal(CostButton.State.CAN_NOT_BUY, retry.cost.CurrentState);

        // The second round costs more, and is the last one.
        Give(50, "gold");
        gold = Gold;
        popup.OnRefreshButton();
        Until(() => Buttons().Count == 2 && NetworkHelper.instance.IsIdle);
        Assert.Equal(gold - 50, Gold);
        Press(Buttons()[1]);
        // One fight is left of three, so the button for one can be used and the button for two
        // cannot.
        Assert.Equal(
            [CostButton.State.CAN_BUY, CostButton.State.CAN_NOT_BUY],
            Buttons().Select(b => b.owner.GetBelow<CostButton>()!.CurrentState)
        );
        // Not through Press, as the window now closes by itself: neither a fight nor a new round
        // is left.
        Buttons()[0].Fight();
        Until(() => !popup.IsAlive());
    }
}
