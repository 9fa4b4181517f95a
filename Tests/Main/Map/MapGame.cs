/*
 * Builds the world that the map tests share and gives them the steps to play in it. Publish writes
 * the text from Places, which subclasses vary through Won, StarsOfSideBattle and Towers. A test
 * usually calls Home, changes the history with Win, calls OpenHome and then waits with Map for a
 * usable map or with Next for the new one. Plate and Tap then read and touch battles on it.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Network;

namespace Tarnwick.Tests.Main.Map;

/// The whole game with five regions of three battles each, without pictures. Battle 12 is the second one of the first region; the third one
/// of each region is a tower. In the last region the second one is a side battle, which opens nothing.
public abstract class MapGame : OnlineGame
{
    /// Battles that are won before the account is created.
    protected virtual int[] Won => [];

    /// What the side battle of the last region requires.
    protected virtual int StarsOfSideBattle => 99;

    /// What towers bring.
    protected virtual string Towers => "";

    static MapGame()
    {
        for (var land = 1; land <= 5; land++)
        {
            var name = $"land-{land}";
            // The factory may run after the loop, so it captures name, which is new in each pass.
            // The variable land is shared by the passes and would then be 6.
            Template.Add("regions/" + name, () => RegionLook.Create(
                    new SceneryData
                    {
                        name = name,
                        numbers = new() { ["width"] = 2160, ["intensity"] = 1 },
                        places = new()
                        {
                            ["title"] = [default],
                            ["battles"] = [new(-500, 0), new(200, 0), new(900, 0)],
                            ["tower"] = [new(1000, 100)],
                        },
                    },
                    name
                ));
        }
    }

    /// Revisions are identified by their names, so each world needs its own.
    protected override void Publish(string revision) =>
        SmallWorld.Publish(
            Path.Combine(folder, "published"),
            $"3a93a9{Towers.Length:x3}{StarsOfSideBattle:x2}{Won.Length:x}",
            SmallWorld.Heroes,
            Places()
        );

    /// <summary>
    /// Publish names this world by the lengths of Towers and Won and by the stars, so a subclass
    /// with other content needs a combination of its own: 13 victories with 99 stars end in 63d,
    /// with 0 stars in 00d.
    /// </summary>
    string Places()
    {
        var text = new System.Text.StringBuilder("{\n");
        for (var land = 1; land <= 5; land++)
        {
            for (var i = 1; i <= 3; i++)
            {
                var isBeside = (land, i) == (5, 2);
                // The battle that has to be won first: 12 needs 11, 21 needs the tower 13, and 11
                // needs nothing, which 0 stands for. Battle 53 needs 51 and not 52, so the side
                // battle can be left out.
                var before =
                    (land, i) == (5, 3) ? 51
                    : i > 1 ? land * 10 + i - 1
                    : land > 1 ? (land - 1) * 10 + 3
                    : 0;
                text.Append(
                    $$""" "battle b{{land * 10 + i}}": { "id": {{land * 10 + i}}, "nameLoca": "B{{land * 10 + i}}", "nodeType": "{{(i == 3 ? "CASTLE" : isBeside ? "SPOT_STAR" : "SPOT")}}", "numUnlockStars": {{(isBeside ? StarsOfSideBattle : 0)}}, "enemy1": { "unit": "gnaw" }, "costs": ["10 gold"], "unlockConditions": [{{(before > 0 ? $"\"b{before}\"" : "")}}] },"""
                        + "\n"
                );
            }
            text.Append(
                $$""" "region land-{{land}}": { "id": {{land}}, "regionNameLoca": "LAND", "map": "regions/land-{{land}}", "battles": ["battle b{{land}}1", "battle b{{land}}2", "battle b{{land}}3"], "bossBattleSequenceIds": ["battle b{{land}}3"] },"""
                    + "\n"
            );
        }
        // Twelve leaves in a chain with the ids 201 to 212. Level and stars equal the number of
        // the leaf, so a test can tell from the enemy which leaf it sees.
        for (var i = 1; i <= 12; i++)
            text.Append(
                $$""" "battle bean{{i}}": { "id": {{200 + i}}, "mode": "MAGIC_BEAN", "enemy1": { "unit": "gnaw", "level": {{i}}, "starLevel": {{i}} }, "unlockConditions": [{{(i > 1 ? $"\"bean{i - 1}\"" : "")}}] },"""
                    + "\n"
            );
        // Ids above 200 in Won become beans, so 205 is written as bean5, while 12 becomes b12.
        return text
            + $$"""
                "region beanstalk": { "id": 9, "mode": "MAGIC_BEAN", "map": "maps/beanstalk", "battles": [{{string.Join(
                    ", ",
                    Enumerable.Range(1, 12).Select(i => $"\"battle bean{i}\"")
                )}}] },
                "region glass": { "id": 8, "mode": "MIRROR", "map": "regions/land-1", "battles": ["battle mirror"] },
                "mirror mode thrice": { "mode": "MIRROR", "numPlaysPerDay": 3, "numInstantFightPossible": [1, 2] },
                "battle mirror": { "id": 101, "mode": "MIRROR", "nameLoca": "MIRROR", "enemy1": { "unit": "gnaw" }, "battleModeConfig": "thrice" },
                "region list story": { "regions": ["land-1", "land-2", "land-3", "land-4", "land-5"] }, "region list beans": { "regions": ["beanstalk"] }, "region list mirrors": { "regions": ["glass"] },
                "game mode normal": { "mode": "NORMAL", "regions": "story" }, "game mode bean": { "mode": "MAGIC_BEAN", "regions": "beans" }, "game mode mirror": { "mode": "MIRROR", "regions": "mirrors", "instantReplayConfig": { "instantReplayCostsLists": [["30 gold"], ["50 gold"]] } },
                "game tarnwick": { "playerLevelJson": { "list": [{ "id": 1 }] }, "idleModeJson": { "list": [{{Towers}}] }, "unitLevelingCostJson": { "list": [["1 gold"]] }, "unitUpgradingCostJson": { "list": [{ "quantity": 1 }] }, "starts": ["guest"] },
                "start guest": { "heroes": [{ "unitData": "dorabel" }], "items": ["25 gold"], "wonBattles": [{{string.Join(
                    ", ",
                    Won.Select(id => id > 200 ? $"\"bean{id - 200}\"" : $"\"b{id}\"")
                )}}] },
                }
                """;
    }

    protected static BattleHistoryManager History => UserInfo.Get().BattleHistoryManager;

    protected static BattleData Battle(int id) => GameDataManager.Current!.GetBattleDataList()[id];

    /// Waits until the player can use the map.
    protected T Map<T>()
        where T : BaseMapUi
    {
        // A current map alone is not enough: loading, fading, requests and the map's own animation
        // must be over as well, or a tap could come too early. An old map is not told apart from a
        // new one; Next does that.
        Until(() =>
            !SceneFieldManager.IsSceneLoading
            && Navigation.CurrentMenu?.Get<T>() is { readyAndLoaded: true, actionsLocked: false }
            && SceneFieldManager.instance.fading!.IsInStandBy()
            && NetworkHelper.instance.IsIdle
        );
        return Navigation.CurrentMenu!.Get<T>()!;
    }

    protected MapUi Home()
    {
        EnterGame();
        return Map<MapUi>();
    }

    /// Updates the history as after a victory, before the menus open again.
    protected static void Win(int id, int times = 1)
    {
        // The count is a total and not an increase, so a repeated victory is passed as 2.
        History.UpdateBattleHistorySummary(
            new()
            {
                count = times,
                bestBattle = new() { isVictory = true, star = 3 },
            },
            Battle(id),
            true
        );
        // Only the first victory takes a tower. The setter gets the whole list, so the towers
        // taken before are passed along.
        if (Battle(id).nodeType == BattleNodeEnum.Type.CASTLE && times == 1)
            History.SetTowersTaken([.. History.GetTowersTaken(), id]);
    }

    /// The map that replaces this one, as it opens.
    protected MapUi Next(MapUi before)
    {
        MapUi? next = null;
        // Does not wait for actionsLocked to end, unlike Map, so a test can look at the map while
        // it still shows what is new.
        Until(() => (next = Navigation.CurrentMenu?.Get<MapUi>()) is { readyAndLoaded: true } && next != before);
        return next!;
    }

    protected static void OpenHome() => SceneFieldManager.instance.OpenMenuScene();

    protected static MapCamera Camera => World.First<MapCamera>()!;

    protected static float X(Component of) => of.owner.position.X;

    /// What a battle on the map looks like, such as "done check ***", "now Battle ---" or "locked lock tower-dark".
    protected static string Plate(MapUi map, int battle)
    {
        // The battle has to be in a region that is loaded, as the node is used without a check for
        // null.
        var node = map.GetBattleNode(battle)!;
        var view = node.Get<UiBattleNodeSpot>()!;
        var stars = string.Concat(view.starRenderers.Where(s => s.owner.Active).Select(s => s.Piece == "star-on" ? '*' : '-'));
        string[] parts =
        [
            view.plate.Piece["node-".Length..],
            view.sign.Piece.Split('/', '-')[^1],
            stars,
            view is UiBattleNodeCastle { tower: var tower } ? tower.Piece + (tower.color == Color.White ? "" : " in the shade") : "",
            node.owner.Find("Halo") is { ActiveInHierarchy: true } ? "halo" : "",
        ];
        return string.Join(' ', parts.Where(p => p.Length > 0));
    }

    /// <summary>
    /// The tap goes to a place on the screen, so the battle has to be in view of the camera first.
    /// </summary>
    protected void Tap(BattleNode node) =>
        robot.Press(Camera.MyCamera.WorldToScreen(new(node.owner.position.X, node.owner.position.Y))).Wait(0.1f);
}
