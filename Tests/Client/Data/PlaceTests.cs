/*
 * Checks what is derived from a shared set of map records: the factors between classes, the
 * position of a battle in the story, costs and rewards, and what blessings add to a castle. The
 * tests that need records load Heroes together with Map, because Map names units and items that it
 * does not define itself. Each test then changes only its own loaded objects. The last one takes
 * just the skill from the records and passes hand-made blessings through BlessingFactory.
 */
using Tarnwick.Records;
using Xunit;

namespace Tarnwick.Tests.Client.Data;

/// Battles, regions, castles and their blessings.
public sealed class PlaceTests : RecordsFixture
{
    /// <summary>
    /// The tests count on the order in here: battles and regions get their index from it, replay
    /// costs are picked by position, and the nine damage factors follow the order of classDatas.
    /// </summary>
    const string Map = """
        {
            "game tarnwick": {
                "classDatas": [{ "unitClass": "Defender" }, { "unitClass": "Attacker" }, { "unitClass": "Support" }], "defaultBattleConfig": "usual", "castleItem": "coin",
            },
            "battle rules usual": { "elementalModifiersAsSingleArray": [1, 0.8, 1.3, 1.3, 1, 0.8, 0.8, 1.3, 1] },
            "event item coin": { "nameLoca": "COIN" }, "event item other-coin": { "nameLoca": "OTHER" },
            "battle a": { "nodeTextLoca": "12", "enemy1": { "unit": "dorabel" }, "enemy2": { "unit": "gnaw" }, "enemy4": { "unit": "dorabel" }, "loots": [{ "simple": "1 gold", "featured": true }, { "simple": "2 gold", "featured": true, "first": true }] },
            "battle b": { "nodeTextLoca": "1-4" }, "battle c": { "mode": "SPECIAL" },
            "region north": { "battles": ["battle a", "battle b"] }, "region south": { "battles": ["battle c"] },
            "region list story": { "regions": ["north", "south"] },
            "game mode normal": { "mode": "NORMAL", "regions": "story", "instantReplayConfig": { "instantReplayCostsLists": [["1 gold"], ["2 gold"], ["3 gold"]] } },
            "skill strength": { "nameLoca": "STRENGTH", "effects": [{ "effect": { "type": "AttackModifier", "dynamicValue": 0.2 } }] },
            "blessing brave": { "skill": "strength", "targetType": "SpecificClass", "targetClass": "Attacker", "powerValue": 15.5, "scoreLoca": "SCORE", "lootBoosts": ["0.5 coin", "0.25 coin", "3 other-coin"] },
            "castle tower": { "startingBlessingList": ["brave"], "floors": [{ "floorName": "1" }, { "floorName": "2" }], "scoreResourceItem": "coin", "shopResourceItem": "gold" },
        }
        """;

    [Fact]
    public void Recommended_classes_follow_the_table_of_damage_factors()
    {
        Load(Heroes, Map);
        var rules = Get<BattleConfigData>("usual");
        // The flat list is read column by column: its first three values, 1, 0.8 and 1.3, become
        // the first column. Each resulting row thus belongs to the class that is hit, and each
        // column to the class that strikes.
        Assert.Equal(
            [
                [1, 1.3f, 0.8f],
                [0.8f, 1, 1.3f],
                [1.3f, 0.8f, 1],
            ],
            rules.GetElementalModifiers()
        );
        // An Attacker strikes a Defender with 1.3 and a Support strikes an Attacker with 1.3, so
        // one class is recommended for each class among the enemies, and the second dorabel adds
        // nothing.
        Assert.Equal([ClassEnum.Attacker, ClassEnum.Support], Get<BattleData>("a").GetRecommendedClass().Select(c => c.unitClass));
        // Against both together a Defender has 1 and 1.3, an Attacker 1.3 and 0.8, and a Support
        // 0.8 and 1, so the Defender wins, though it is not the best against a Defender alone.
        Assert.Equal(ClassEnum.Defender, rules.GetBestClassAgainst(ClassEnum.Defender | ClassEnum.Support)!.unitClass);
        // Four values make a table of two by two; the missing row and column are filled with the
        // neutral factor 1.
        rules = new() { elementalModifiersAsSingleArray = [2, 3, 4, 5] };
        Assert.Equal(
            [
                [2, 4, 1],
                [3, 5, 1],
                [1, 1, 1],
            ],
            rules.GetElementalModifiers()
        );
    }

    [Fact]
    public void Battles_know_their_place_and_their_rewards()
    {
        var catalogue = Load(Heroes, Map);
        var (a, b, c) = (Get<BattleData>("a"), Get<BattleData>("b"), Get<BattleData>("c"));
        var story = catalogue.GetRegionList(BattleModeEnum.NORMAL)!;
        // The index starts at 1 and runs on across regions, so c is third although it is the first
        // of its region. A battle that is in no region gets 0.
        Assert.Equal([1, 2, 3, 0], new[] { a, b, c, new BattleData() }.Select(story.GetBattleIndex));
        Assert.Equal([1, 1, 2, 0], new[] { a, b, c, new BattleData() }.Select(story.GetRegionIndex));
        // One of the two featured loots is marked as first; it is counted only when the argument
        // is true.
        Assert.Equal((1, 2), (a.GetFeaturedLoots(false).Count, a.GetFeaturedLoots(true).Count));
        Assert.Equal([false, false, true], new[] { a, b, c }.Select(x => x.IsEventMode()));
        var mode = catalogue.registryGameModeConfig.GetGameModeConfigData(BattleModeEnum.NORMAL)!;
        // Costs are picked from zero, so 1 means the second list with 2 gold. Position 5 lies
        // beyond the three lists and has no cost.
        Assert.Equal((2, null), (mode.GetFirstCost(1)!.quantity, mode.GetCost(5)));
        // With this switch a position past the end takes the last list, 3 gold.
        mode.instantReplayConfig.repeatLastCost = true;
        Assert.Equal(3, mode.GetFirstCost(5)!.quantity);
        // The new enemies replace the old ones completely, and the list keeps four places: the
        // empty ones have level 0 and no unit.
        a.SetEnemies([Owns("dorabel", 9, 2)]);
        Assert.Equal(
            [(9, 2, true), (0, 0, false), (0, 0, false), (0, 0, false)],
            a.GetEnemyList().Select(e => (e.level, e.starLevel, e.unitData != null))
        );
    }

    [Fact]
    public void Blessings_boost_their_units_and_rewards()
    {
        Load(Heroes, Map);
        var (castle, brave) = (Get<CastleData>("tower"), Get<BlessingData>("brave"));
        var (attacker, defender) = (Get<UnitData>("gnaw"), Get<UnitData>("dorabel"));
        Assert.Equal((true, false), (castle.IsUnitBoosted(attacker), castle.IsUnitBoosted(defender)));
        var lines = new Dictionary<string, BoostData>();
        castle.GetStartingBoost(attacker, lines);
        // Two boosts for coin, the castle's score item, add up: 0.5 + 0.25 = 0.75. The boost for
        // other-coin gets no line. The comparison is ordered, so rewards have to come before the
        // effects of the skill.
        Assert.Equal([("EFFECT_BONUS_COIN", 0.75f), ("EFFECT_BONUS_ATK", 0.2f)], lines.Select(l => (l.Key, l.Value.value)));
        // The power is a percentage: 15.5 % of 1000 is 155. The blessing has no name of its own
        // and shows that of its skill.
        Assert.Equal(
            (155, "STRENGTH", (0.75f, "SCORE")),
            (brave.GetPower(1000), brave.GetNameLoca(), brave.GetBoostBlessingStr(Get<ItemData>("coin")))
        );
        Assert.Null(brave.GetBoostBlessingStr(Get<ItemData>("gold")));
        // Floor 10 does not exist, so the name of the last floor is used.
        Assert.Equal(("2", "coin", null), (castle.GetFloorName(10), castle.GetScoreCoin()?.name, castle.GetGachaCoin()));
    }

    [Fact]
    public void Blessings_that_do_not_add_up_count_once_with_the_highest_rarity()
    {
        Load(Heroes, Map);
        var skill = Get<SkillData>("strength");
        // All blessings share one skill, so only number, rarity and the stackable flag can tell
        // them apart.
        BlessingData Of(int id, BlessingRarity rarity, bool stackable = false) =>
            new()
            {
                skillData = skill,
                blessingId = id,
                rarity = rarity,
                isStackable = stackable,
            };
        var made = BlessingFactory.CreateBlessings([
            Of(1, BlessingRarity.Rare),
            Of(2, BlessingRarity.Rare),
            Of(1, BlessingRarity.Epic),
            Of(1, BlessingRarity.Epic),
            Of(3, 0, true),
        ])!;
        // Five blessings become three: those with number 1 are merged into one, number 2 stays
        // separate despite the same skill, and the stackable one is kept for itself.
        Assert.Equal([1, 3, 4], made.Select(b => b.BattleCount));
    }
}
