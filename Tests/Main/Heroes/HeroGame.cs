/*
 * Sets up a small game world for tests about heroes and gives them short ways to read and operate
 * it. Publish hands the text from Content to SmallWorld, and the start named guest in that text
 * decides what the player owns. Hero, Purse and Shards read the client's state, while OnServer and
 * PurseOnServer read the account on the server, so a test can compare the two. Open and Seen bring
 * a screen to the point where presses count, and both rely on Rest.
 */
using System.Text.Json.Nodes;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Network;

namespace Tarnwick.Tests.Main.Heroes;

/// The whole game with twenty heroes, gear and money. Texts are shown as their keys.
public abstract class HeroGame : OnlineGame
{
    /// <summary>
    /// Written into the world as the id of the battle gate, which the guest start counts as won.
    /// Stars beyond the fifth depend on that victory.
    /// </summary>
    protected const int gate = 445;

    /// Hero 1 has level 10; the others are as their tests need them. Heroes with higher numbers stand further in front.
    static readonly Dictionary<int, (int Level, int Star)> grown = new()
    {
        [1] = (10, 1),
        [2] = (20, 1),
        [3] = (18, 2),
        [4] = (9, 1),
        [5] = (100, 5),
    };

    /// Revisions are identified by their names, so this world needs its own.
    protected override void Publish(string revision) =>
        SmallWorld.Publish(Path.Combine(folder, "published"), "4e0e54e0e54e", SmallWorld.Heroes, Content());

    /// <summary>
    /// The text is JSON with trailing commas, so its reader must accept those. Tests compute their
    /// expected values from these numbers, so change both together.
    /// </summary>
    internal static string Content()
    {
        var text = new System.Text.StringBuilder("{\n");
        // Heroes 1 to 20 belong to the player from the start. Hero 21 is left to be unlocked and
        // begins with two stars, and 22 is hidden in the list. Ids are the number plus 100, which
        // Hero, Record, Shards and OnServer add again.
        for (var i = 1; i <= 22; i++)
            text.Append(
                $$"""
                "shard h{{i}}-shard": { "hero": "h{{i}}" },
                "hero h{{i}}": {
                    "id": {{100 + i}}, "nameLoca": "H{{i}}", "unitNameReference": "h{{i}}", "classes": "{{(
                    i % 2 == 0 ? "Attacker" : "Defender"
                )}}", "races": "Royal", "shard": "h{{i}}-shard", "ai": "clever", "positionPriority": {{100 - i}}, "gearSet": "set",
                    "initialStarLevel": {{(i == 21 ? 2 : 1)}}, "hideInUnitList": {{(i == 22 ? "true" : "false")}},
                    "skills": { "actions": [["bonk", "mend"], ["mend", "mend-2"], ["bonk"], ["bonk"], ["bonk"]], "ultimate": ["roar", "roar"], "passives": [["thick-skin"], ["thick-skin"], ["thick-skin"]] },
                    "segments": { "health": [{{Segments(100)}}], "attack": [{{Segments(10)}}] },
                },

                """
            );
        // Cost lists are read by the level or star to be reached: entry 11 is the price of going
        // from level 10 to 11, 110 gold and 11 milk, and entry 2 asks 20 shards for the second
        // star. The stock is just enough to wear a hat and a coat and then craft one crown from
        // the second hat and both threads.
        return text
            + $$"""
                "gear hat": { "slotType": "HEAD", "hpBonus": 10 }, "gear coat": { "slotType": "CHEST", "hpBonus": 10 }, "gear thread": { "slotType": "COMPONENT" },
                "gear crown": { "slotType": "HEAD", "hpBonus": 50, "recipe": { "ingredients": ["1 hat", "2 thread"], "costs": ["100 gold"] } },
                "gear tier first": { "slots": ["HEAD 96", "CHEST 96"], "costToNext": ["500 gold"] }, "gear tier second": { "slots": ["HEAD 96"] },
                "gear set set": { "gears": [{ "tier": "first", "slots": ["HEAD hat", "CHEST coat"] }, { "tier": "second", "slots": ["HEAD crown"] }] },

                "game tarnwick": {
                    "classDatas": [{ "unitClass": "Defender", "className": "DEFENDER" }, { "unitClass": "Attacker", "className": "ATTACKER" }, { "unitClass": "Support", "className": "SUPPORT" }],
                    "traitDatas": [{ "unitTrait": "Royal", "traitName": "ROYAL" }],
                    "playerLevelJson": { "list": [{ "id": 1 }] }, "idleModeJson": { "list": [] },
                    "unitLevelingCostJson": { "list": [{{string.Join(
                    ", ",
                    Enumerable.Range(1, 200).Select(l => $"[\"{l * 10} gold\", \"{l} milk\"]")
                )}}] },
                    "unitUpgradingCostJson": { "list": [{{string.Join(
                    ", ",
                    Enumerable.Range(1, 10).Select(s => $$"""{ "quantity": {{s * 10}} }""")
                )}}] },
                    "starts": ["guest"], "linkedLvlData": "temple",
                },
                "temple temple": { "slots": [{ "id": 1, "costs": ["100 gold"] }, { "id": 2, "costs": ["200 gold"] }, { "id": 3, "costs": ["300 gold"], "hardCosts": ["5 hard"] }], "refreshCost": ["50 gold"] },
                "start guest": {
                    "heroes": [{{string.Join(
                    ", ",
                    Enumerable.Range(1, 20).Select(i =>
                        $$"""{ "unitData": "h{{i}}", "level": {{grown.GetValueOrDefault(i, (1, 1)).Item1}}, "star": {{grown.GetValueOrDefault(i, (1, 1)).Item2}} }"""
                    )
                )}}],
                    "items": ["50000 gold", "5000 milk", "2 hat", "1 coat", "2 thread", "25 h1-shard", "30 h21-shard"], "wonBattles": ["gate"],
                },
                "battle gate": { "id": {{gate}}, "enemy1": { "unit": "gnaw", "hp": 40, "attack": 1 } },
                "battle attackers-only": { "id": 5, "enemy1": { "unit": "gnaw", "hp": 40, "attack": 1 }, "restrictions": { "classes": "Attacker" } },
                "battle moon-1": { "id": 6, "mode": "SPECIAL" }, "battle moon-2": { "id": 7, "mode": "SPECIAL", "unlockConditions": ["moon-1"] }, "battle moon-3": { "id": 8, "mode": "SPECIAL", "unlockConditions": ["moon-2"] },
                "region kettledown": { "id": 2, "battles": ["battle gate", "battle attackers-only"] }, "region moon": { "id": 3, "battles": ["battle moon-1", "battle moon-2", "battle moon-3"] },
                "region list story": { "regions": ["kettledown"] }, "game mode normal": { "mode": "NORMAL", "regions": "story" },
                }
                """;

        // Gives ten pairs that grow evenly: for 100 they run from [100, 300] to [1000, 3000].
        static string Segments(int unit) => string.Join(", ", Enumerable.Range(1, 10).Select(s => $"[{unit * s}, {unit * s * 3}]"));
    }

    /// <summary>
    /// Looks the hero up at each call, so it also finds the object that replaced another after a
    /// reload. Despite the exclamation mark the result is null for a hero not owned, which the
    /// unlock test relies on.
    /// </summary>
    protected static PlayableUnitConfig Hero(int number) => UserInfo.Get().UnitManager.GetUnitConfig(100 + number)!;

    /// <summary>
    /// Comes from the game data and not from the player, so it exists for locked heroes too.
    /// </summary>
    protected static PlayableUnitData Record(int number) => GameDataManager.Current!.GetPlayableUnitDataList()[100 + number];

    protected static BattleData Battle(string name) => GameDataManager.Current!.names.Find<BattleData>(name)!;

    /// <summary>
    /// The client's own count, which may already include a payment the server has not confirmed.
    /// </summary>
    protected static long Purse(CurrencyEnum currency) => UserInfo.Get().CurrencyManager.GetCurrency(currency);

    protected static long Shards(int number) => UserInfo.Get().InventoryManager.GetShardQuantityForUnit(100 + number);

    /// <summary>
    /// First throws if the server does not have the hero, so ask for a newly unlocked one only
    /// after its answer has arrived.
    /// </summary>
    protected JsonNode OnServer(int number) =>
        Account["player"]!["unitInventory"]!["content"]!.AsArray().First(u => u!["id"]!.GetValue<int>() == 100 + number)!;

    /// <summary>
    /// The enum's number serves as the index, so this depends on the server listing the currencies
    /// in that order.
    /// </summary>
    protected long PurseOnServer(CurrencyEnum currency) =>
        Account["player"]!["currencies"]![(int)currency]!["currentValue"]!.GetValue<long>();

    /// All answers have arrived, and the screen accepts taps again.
    protected void Rest() =>
        Until(() =>
            NetworkHelper.instance.IsIdle
            && !NetworkHelper.instance.IsLoadingOverlayActive()
            && SceneFieldManager.instance.fading!.IsInStandBy()
        );

    /// Whether a short message with this text is shown.
    protected bool IsSaid(string text)
    {
        // Gives the message time to appear. The check looks once and does not poll.
        robot.Wait(0.3f);
        return PopupManager.instance!.notificationNode!.Children.Any(toast => Below(toast).Any(o => o.Get<Label>()?.text == text));

        // Yields the object itself and then everything beneath it, so a label is found at any
        // depth.
        static IEnumerable<SceneObject> Below(SceneObject o) => o.Children.SelectMany(Below).Prepend(o);
    }

    /// Opens a screen and waits until the player can use it.
    protected T Open<T>(NavigationLayerData record)
        where T : BaseMenu
    {
        // Skips the buttons that normally lead to the screen, so it works from whichever screen is
        // open.
        Navigation.OpenMenu(record);
        return Seen<T>();
    }

    /// <summary>
    /// The order matters: the screen must have arrived before Rest can speak for it, and the last
    /// wait passes the time in which a new page still ignores presses. Tests of early presses must
    /// therefore avoid this method.
    /// </summary>
    protected T Seen<T>()
        where T : BaseMenu
    {
        Arrive<T>();
        Rest();
        robot.Wait(Button.NoticeSeconds);
        return (T)Navigation.CurrentMenu!;
    }
}
