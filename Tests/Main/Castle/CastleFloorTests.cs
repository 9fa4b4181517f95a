using Tarnwick.Main.Menus.Castle;
using Tarnwick.Main.Menus.Home;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;
using World = Tarnwick.Engine.World;

namespace Tarnwick.Tests.Main.Castle;

/// A castle of two floors, and a player with one hero who walks through it with taps.
public sealed class CastleFloorTests : OnlineGame
{
    const int castle = 1;

    protected override void Publish(string revision) =>
        SmallWorld.Publish(
            Path.Combine(folder, "published"),
            "ca57ca57ca57",
            SmallWorld.Heroes,
            $$"""
            {
                "game tarnwick": { "playerLevelJson": { "list": [{ "id": 1 }] }, "idleModeJson": { "list": [] }, "unitLevelingCostJson": { "list": [["1 gold"]] }, "unitUpgradingCostJson": { "list": [{ "quantity": 1 }] }, "starts": ["guest"], "castleId": "castle tower" },
                "start guest": { "heroes": [{ "unitData": "dorabel", "level": 8 }], "items": ["1000 gold"] },
                "battle castle-fight": { "id": 900, "mode": "CASTLE" },
                "blessing luck": { "skill": "thick-skin" }, "blessing might": { "skill": "thick-skin" }, "blessing calm": { "skill": "thick-skin" },
                "castle tower": { "id": 1, "castleName": "TOWER", "powerCoefficients": { "positionIncrementCoeff": 0.1 }, "chestLoots": ["7 gold"], "blessingList": ["luck", "might", "calm"], "battlesGivingBlessings": "Standard", "floors": ["cellar", "roof"] },
                "timetable year": { "opens": { "castle tower": "every Monday" } },
                "castle floor cellar": { "floorName": "1", "mapString": "s bc bfe ba B E", "lootEndChest": ["100 gold"], "battles": [{ "loots": ["30 gold"], "units": "guests" }, { "units": "guests" }, { "units": "guests" }] },
                "castle floor roof": { "floorName": "2", "mapString": "s bc e.b ab B E", "battles": [{ "units": "guests" }, { "units": "guests" }, { "units": "guests" }] },
                {{string.Concat(Enumerable.Range(1, 6).Select(Guest))}}
                "loot group guests": { "groups": ["1 guest-1", "1 guest-2", "1 guest-3", "1 guest-4", "1 guest-5", "1 guest-6"] },
            }
            """
        );

    static string Guest(int number) =>
        $$"""
            "hero foe-{{number}}": { "id": {{50
                + number}}, "nameLoca": "FOE", "positionPriority": {{number}}, "skills": { "actions": [["bonk"], ["mend"], ["bonk"], ["bonk"], ["bonk"]], "ultimate": ["roar", "roar"], "passives": [["thick-skin"], ["thick-skin"], ["thick-skin"]] },
                "segments": { "health": [[{{60
                + number
                    * 10}}, 290], [300, 690], [700, 990], [1000, 1300], [1400, 1800], [1900, 2300], [2400, 2900], [3000, 3500], [3600, 4200], [4300, 5000]], "attack": [[10, 29], [30, 69], [70, 100], [101, 130], [131, 160], [161, 200], [201, 240], [241, 290], [291, 340], [341, 400]] } },
            "hero item foe-{{number}}-guest": { "id": {{70 + number}}, "hero": "foe-{{number}}" },
            "loot guest-{{number}}": { "item": "foe-{{number}}-guest", "quantity": 1, "weight": 1 },

            """;

    static CastleHistoryManager History => UserInfo.Get().CastleHistoryManager;

    static List<CastleCellView> Rooms => World.All<CastleCellView>();

    static CastleCellView Room(int column, int cell) => Rooms.Find(r => (r.cellColumn, r.idCastleCellView) == (column, cell))!;

    /// The column and number of each room to which a hand points.
    static string Hands =>
        string.Join(
            ' ',
            Rooms
                .Where(r => r.handPointer.ActiveInHierarchy)
                .Select(r => $"{r.cellColumn}-{r.idCastleCellView}")
                .Order(StringComparer.Ordinal)
        );

    MenuCastle Open()
    {
        History.StartCastle(castle, () => MenuLoader.BasicMenuOpen(ScreenType.CASTLE));
        Until(() => Menu is { IsReadyForDisplay: true } && SceneFieldManager.instance!.fading!.IsInStandBy());
        return Menu!;
    }

    static MenuCastle? Menu => MenuManager.instance?.CurrentMenu as MenuCastle;

    void Tap(CastleCellView room) =>
        robot.Press(Menu!.mapUi.GetMapCamera().WorldToScreen(new(room.owner.position.X, room.owner.position.Y))).Wait(0.1f);

    [Fact]
    public void A_floor_shows_what_can_be_seen_from_its_first_room()
    {
        Assert.Equal("AQAAAgkAGgAGAQACAQQDAQUCAgEGAQMBCAYBAAIEAQMCCQECBgEBAwEI", CastleCode.Write(["s bc bfe ba B E", "s cb e.b ab B E"]));
        EnterGame();
        Open();
        Assert.Equal("1-1 1-2", Hands);
        Assert.Equal(
            "COMPLETED | REGULAR REGULAR | PREVIEW PREVIEW PREVIEW | EMPTY PREVIEW | PREVIEW | PREVIEW",
            string.Join(" | ", Rooms.GroupBy(r => r.cellColumn).Select(c => string.Join(' ', c.Select(r => r.state))))
        );
        Assert.StartsWith("TOWER\n", Header.instance!.FindActiveHeaderComponent<TitleComponent>()!.title.text);
        Assert.Contains("1/2", CastleMapView.GetHeaderTitle());
    }

    [Fact]
    public void The_same_guests_wait_when_one_comes_back()
    {
        EnterGame();
        Open();
        var before = Guests();
        Assert.Equal(4, Room(1, 1).units.Count);
        Assert.All(Rooms.Where(r => r.IsBattle), r => Assert.InRange(r.battlePower, 1, int.MaxValue));
        Start();
        EnterGame();
        Open();
        Assert.Equal(before, Guests());

        static string Guests() =>
            string.Join(
                '\n',
                Rooms.Select(r =>
                    $"{r.seed} {r.battlePower} {string.Join(' ', r.units.Select(u => $"{u.unitData!.name} {u.level} {u.star}"))}"
                )
            );
    }

    [Fact]
    public void A_chest_is_taken_and_the_way_beside_it_falls()
    {
        EnterGame();
        Open();
        var (battle, gold) = (Room(1, 1), Gold);
        Tap(Room(2, 1));
        Assert.False(MenuManager.instance!.IsPopupActive);
        Tap(Room(1, 2));
        Until(() => Popup<CastleCellDetailPopup>() != null);
        Popup<CastleCellDetailPopup>()!.OnPressGoButton();
        Until(() => Popup<PopupResultRewards>() != null);
        Assert.Equal(gold + 7, Gold);
        Popup<PopupResultRewards>()!.Close();
        Until(() => Menu!.CanInteract);
        Assert.Equal((CastleCellView.State.FALLEN, "2-2 2-3"), (battle.state, Hands));
        Assert.Equal((2, 2), (History.castles[castle].currentPosition.line, History.castles[castle].currentPosition.cell));
    }

    [Fact]
    public void When_the_castle_leaves_its_hill_the_player_goes_home_whatever_is_open()
    {
        EnterGame();
        Open();
        Tap(Room(1, 2));
        Until(() => Popup<CastleCellDetailPopup>() != null);
        server.Services.Clock.Offset += TimeSpan.FromDays(8);
        TimeSyncManager.Update(server.Services.Clock.Milliseconds);
        var question = Question();
        Assert.Equal("CASTLE_RESET_TITLE", question.title.text);
        question.OnOk();
        Until(() => MenuManager.instance is { CurrentMenu: Homepage, IsPopupActive: false });
    }

    [Fact]
    public void After_a_refusal_the_same_room_can_be_chosen_again()
    {
        EnterGame();
        Open();
        Fault("Error", "/accounts/castle/moveToCell");
        for (var attempt = 0; attempt < 2; attempt++)
        {
            Tap(Room(1, 2));
            Until(() => Popup<CastleCellDetailPopup>() != null, 5);
            Popup<CastleCellDetailPopup>()!.OnPressGoButton();
            if (attempt == 0)
            {
                Question().OnOk();
                Until(() => !MenuManager.instance!.IsPopupActive);
            }
        }
        Until(() => Popup<PopupResultRewards>() != null, 5);
    }

    [Fact]
    public void Wounds_of_a_lost_battle_stay_on_both_sides()
    {
        EnterGame();
        Open();
        EditTeam Enter()
        {
            Tap(Room(1, 1));
            Until(() => Popup<CastleBattlePopup>() != null, 5);
            robot.Wait(0.5f).Press("EDIT_TEAM_FIGHT");
            Until(() => MenuManager.instance!.CurrentMenu is EditTeam, 5);
            return (EditTeam)MenuManager.instance!.CurrentMenu!;
        }
        Enter().Back();
        Until(() => Menu is { CanInteract: true });
        History.SetEnemiesHp(castle, new() { [0] = 40 });
        History.UpdateUnitsHp(castle, [new() { id = 7, currentHp = 0 }]);
        var foe = Room(1, 1).units[0];
        var team = Enter();
        Assert.Equal(40, foe.startingHpPercentage);
        var fallen = World.All<UnitMiniItem>().Select(i => i.UnitConfig).First(u => u?.unitData?.internalId == 7)!;
        team.SelectUnit(fallen);
        Assert.DoesNotContain(fallen, team.teamViewer.GetTeamUnitConfigs());
    }
}
