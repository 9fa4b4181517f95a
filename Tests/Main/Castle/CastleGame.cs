/*
 * Publishes a small game with one castle and gives derived tests the means to walk through it. A
 * subclass chooses the floors through Floors, or replaces Publish to add more content; Content
 * puts those names into the JSON and adds six enemies from Guest. A test enters the game first,
 * then Open begins the castle and waits for its menu, and only then can Room find a room and Tap
 * press it. Menu, Rooms and History are looked up anew at each use, so they follow the game when
 * it changes menus or starts again.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Castle;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Network;

namespace Tarnwick.Tests.Main.Castle;

/// A castle, and a player with one hero who plays it with taps.
public abstract class CastleGame : OnlineGame
{
    protected const int castle = 1;

    /// The floors from the lowest to the highest.
    protected virtual string Floors => "\"cellar\", \"roof\"";

    /// <summary>
    /// The given revision is not used. The length of Floors, as two hexadecimal digits, ends the
    /// identifier instead, so that the castles of different tests stay apart: the default floors
    /// take 16 characters with their quotes and give ca57ca57ca10, the attic alone gives
    /// ca57ca57ca07. Lists of equal length would share one.
    /// </summary>
    protected override void Publish(string revision) =>
        SmallWorld.Publish(Path.Combine(folder, "published"), $"ca57ca57ca{Floors.Length:x2}", SmallWorld.Heroes, Content(Floors));

    /// <summary>
    /// The floors go into a JSON array as they are, so they must be quoted names that have a
    /// "castle floor" entry below. In a mapString each group between spaces is a column, counted
    /// from 0: "s cc c E" has two chests to choose from in column 1, one in column 2 and the end
    /// chest in column 3.
    /// </summary>
    internal static string Content(string floors) =>
        $$"""
            {
                "game tarnwick": { "playerLevelJson": { "list": [{ "id": 1 }] }, "idleModeJson": { "list": [] }, "unitLevelingCostJson": { "list": [["1 gold"]] }, "unitUpgradingCostJson": { "list": [{ "quantity": 1 }] }, "starts": ["guest"], "castleId": "castle tower" },
                "start guest": { "heroes": [{ "unitData": "dorabel", "level": 8 }], "items": ["1000 gold"] },
                "gear tea": { "id": 421 },
                "battle castle-fight": { "id": 900, "mode": "CASTLE" },
                "blessing luck": { "skill": "thick-skin" }, "blessing might": { "skill": "thick-skin" }, "blessing calm": { "skill": "thick-skin" },
                "castle tower": { "id": 1, "castleName": "TOWER", "powerCoefficients": { "positionIncrementCoeff": 0.1 }, "chestLoots": ["7 gold"], "regenUnitsItemData": "tea", "freeRegenTimer": 60, "blessingList": ["luck", "might", "calm"], "battlesGivingBlessings": "Standard", "floors": [{{floors}}] },
                "timetable year": { "opens": { "castle tower": "every Monday" } },
                "castle floor cellar": { "floorName": "1", "mapString": "s bc bfe ba B E", "lootEndChest": ["100 gold"], "battles": [{ "loots": ["30 gold"], "units": "guests" }, { "units": "guests" }, { "units": "guests" }] },
                "castle floor attic": { "floorName": "1", "mapString": "s cc c E", "lootEndChest": ["100 gold"], "battles": [{ "units": "guests" }, { "units": "guests" }, { "units": "guests" }] },
                "castle floor roof": { "floorName": "2", "mapString": "s bc e.b ab B E", "battles": [{ "units": "guests" }, { "units": "guests" }, { "units": "guests" }] },
                {{string.Concat(Enumerable.Range(1, 6).Select(Guest))}}
                "loot group guests": { "groups": ["1 guest-1", "1 guest-2", "1 guest-3", "1 guest-4", "1 guest-5", "1 guest-6"] },
            }
            """;

    /// <summary>
    /// The number keeps the ids apart and makes later guests a little tougher: guest 1 has id 51,
    /// item 71 and health from 70, guest 6 has id 56, item 76 and health from 120. The text ends
    /// with a comma and a line break, so that guests can be joined without a separator.
    /// </summary>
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

    protected static CastleHistoryManager History => UserInfo.Get().CastleHistoryManager;

    protected static List<CastleCellView> Rooms => World.All<CastleCellView>();

    protected static CastleCellView Room(int column, int cell) => Rooms.Find(r => (r.cellColumn, r.idCastleCellView) == (column, cell))!;

    /// The column and number of each room that a hand points at.
    protected static string Hands =>
        string.Join(
            ' ',
            Rooms
                .Where(r => r.handPointer.ActiveInHierarchy)
                .Select(r => $"{r.cellColumn}-{r.idCastleCellView}")
                .Order(StringComparer.Ordinal)
        );

    /// <summary>
    /// Needs a player who has entered the game. The menu opens only in the callback of StartCastle,
    /// and taps make sense only once it is ready and the fading is over, hence the wait for both.
    /// </summary>
    protected MenuCastle Open()
    {
        History.StartCastle(castle, () => Navigation.BasicMenuOpen(ScreenType.CASTLE));
        Until(() => Menu is { IsReadyForDisplay: true } && SceneFieldManager.instance.fading!.IsInStandBy());
        return Menu!;
    }

    protected static MenuCastle? Menu => Navigation.CurrentMenu as MenuCastle;

    /// <summary>
    /// The room lies in the world of the map, so its position goes through the map's own camera to
    /// find the point on the screen.
    /// </summary>
    protected void Tap(CastleCellView room) =>
        robot.Press(Menu!.mapUi.MapCamera.MyCamera.WorldToScreen(new(room.owner.position.X, room.owner.position.Y))).Wait(0.1f);
}
