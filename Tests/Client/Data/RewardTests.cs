/*
 * Covers what a player pays and receives: costs against the purse, weighted draws and their
 * published odds, the yield of idle towers, and refill counters. Most tests load Heroes for the
 * items gold, milk and hard and add their own tables where needed. The two gacha tests share one
 * tree of groups, so that the odds listed and the draws made are measured against the same
 * weights. Tables inside the game record can be read only after Init, which the tower tests
 * therefore call.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Xunit;

namespace Tarnwick.Tests.Client.Data;

/// Prices, rewards, and the odds that are shown to the player.
public sealed class RewardTests : RecordsFixture
{
    [Fact]
    public void A_price_names_the_first_thing_that_is_missing()
    {
        Load(Heroes);
        List<Cost> price = [new(Get<ItemData>("gold"), 10), new(Get<ItemData>("hard"), 1)];
        player.purse[CurrencyEnum.GOLD] = 25;
        // Three times the price is 30 gold against 25, so 5 are missing. The second item is
        // missing too, but the order of the price decides.
        Assert.Equal((price[0].item, 5), Cost.GetLacking(price, 3));
        // For two, 20 gold are enough, and the answer moves on to the two missing hard.
        Assert.Equal((price[1].item, 2), Cost.GetLacking(price, 2));
        (player.purse[CurrencyEnum.HARD], player.purse[CurrencyEnum.HARD_PAID]) = (1, 1);
        // The free and the paid kind of hard are added up: 1 + 1 covers the 2 that are needed.
        Assert.True(Cost.CanPay(price, 2));
        Assert.Equal("10<sprite name=\"gold\"> 1<sprite name=\"gem\"> ", Cost.GetLoca(price));
        // Hidden items are left out of the text, so a price made only of them is empty.
        price[0].item.hide = price[1].item.hide = true;
        Assert.Equal("", Cost.GetLoca(price));
    }

    /// <summary>
    /// An entry such as "3 gold-1" is a weight followed by a group. The weights of top add up to
    /// 100, so they can be read as percentages; those of common and rare are shares of 2 and of 4.
    /// </summary>
    const string Gacha = """
        {
            "loot milk-1": { "item": "milk", "quantity": 1 }, "loot milk-5": { "item": "milk", "quantity": 5 }, "loot gold-1": { "item": "gold", "quantity": 1 },
            "loot group common": { "groups": ["1 milk-1", "1 milk-5"] },
            "loot group rare": { "groups": ["3 gold-1", "1 milk-5"] },
            "loot group top": { "groups": [{ "group": "common", "weight": 70, "title": "COMMON" }, { "group": "rare", "weight": 25, "title": "RARE" }, { "group": "gold-1", "weight": 4, "title": "ONE" }, "1 milk-1"] },
            "offer egg": { "scope": "GACHA", "loots": [{ "nested": "top", "description": "EGG" }, { "nested": "top", "description": "" }, { "simple": "3 hard", "first": true }] },
        }
        """;

    [Fact]
    public void Shown_odds_match_the_draws()
    {
        Load(Heroes, Gacha);
        var egg = Get<ShopData>("egg");
        // The plain list stops at the branches of top and leaves out the one without a title. The
        // group is nested in two loots of the offer, yet a single table comes out.
        Assert.Equal(
            [("COMMON", 0.7f), ("RARE", 0.25f), ("ONE", 0.04f)],
            Assert.Single(egg.GetRates()).Value.Select(r => (r.Key, r.Value))
        );
        var lines = Assert.Single(egg.GetDetailledRates()).Value.ToDictionary(r => (r.itemId, r.quantity), r => r.rate);
        // The detailed list goes down to the items and merges equal pairs of item and quantity:
        // five titled paths give three lines.
        Assert.Equal(3, lines.Count);
        // Five milk come from common with 0.7 × 1/2 = 0.35 and from rare with 0.25 × 1/4 = 0.0625.
        Assert.Equal(0.35f + 0.0625f, lines[(2, 5)], 5); // from two branches
        // One gold comes from rare with 0.25 × 3/4 = 0.1875 and from the direct branch with 0.04.
        Assert.Equal(0.1875f + 0.04f, lines[(1, 1)], 5);
        Assert.Equal(0.99f, lines.Values.Sum(), 5); // the branch without a title is not listed, but it counts
        // Only the simple loot is shown as a picture; the nested ones would give no single item.
        Assert.Equal((3, "hard"), (egg.GetVisualLoots().Single().quantity, egg.GetVisualLoots().Single().item.name));
    }

    [Fact]
    public void A_draw_follows_the_weights_and_excludes_banned_groups()
    {
        Load(Heroes, Gacha);
        var top = Get<MetaLootGroupData>("top");
        // The fixed seed makes the draws repeatable, so the ranges below cannot fail by chance.
        RandomHelper.SetDetermenisticSeed(5);
        var drawn = Enumerable.Range(0, 2000).Select(_ => top.GetLootGroup()!.name).CountBy(n => n).ToDictionary();
        // 0.7 × 1/2 through common and 0.01 from the direct branch make 0.36, about 720 of 2000
        // draws.
        Assert.InRange(drawn["milk-1"], 640, 800); // 36 %
        // 0.1875 + 0.04 = 0.2275 leads to about 455 draws.
        Assert.InRange(drawn["gold-1"], 380, 530); // 22.75 %
        // The ban also has to work below the top level, since milk-5 can be reached through rare
        // even when common is excluded.
        var banned = new[] { Get<LootGroupData>("milk-5"), Get<LootGroupData>("common") };
        Assert.DoesNotContain("milk-5", Enumerable.Range(0, 200).Select(_ => top.GetLootGroup(banned)!.name));
        Assert.Null(new MetaLootGroupData().GetLootGroup());
    }

    [Fact]
    public void More_of_a_loot_is_cut_to_whole_pieces_and_its_stored_form_wins()
    {
        Load(Heroes);
        var seven = new Loot { dropCalculationType = LootDropEnum.SIMPLE, simpleLootDataV2 = new(Get<ItemData>("gold"), 7) };
        // The factor is what comes on top: 7 × 1.5 = 10.5, which is cut to 10.
        Assert.Equal(10, new Loot(seven, 0.5f).simpleLootDataV2!.quantity);
        // This writes the stored form. The live fields are then spoilt on purpose, so that only
        // the stored form can bring back the seven gold.
        seven.OnBeforeSerialize();
        (seven.simpleLootDataV2, seven.dropCalculationType) = (null, LootDropEnum.AVERAGE);
        seven.OnAfterDeserialize();
        Assert.Equal(new SimpleLootData(Get<ItemData>("gold"), 7), seven.GetLootData());
    }

    [Fact]
    public void Idle_towers_fill_by_their_rates_each_item_in_its_own_time()
    {
        var catalogue = Load(
            Heroes,
            """
            { "game tarnwick": {
                "unitLevelingCostJson": "this is no table",
                "idleModeJson": { "list": [
                    { "id": 1, "loots": [{ "item": "gold", "quantity": 4, "timeUnit": "PER_HOUR" }, { "item": "milk", "quantity": 30, "timeUnit": "PER_HOUR" }, { "item": "hard", "quantity": 120, "timeUnit": "PER_MIN" }, { "item": "gold", "quantity": 4, "timeUnit": "PER_DAY" }] },
                    { "id": 2, "minimumTimeToCollect": 5000 },
                ] },
                "playerLevelJson": { "list": [{ "id": 1, "currenciesMax": { "1": 500, "CurrencyEnum.ENERGY": 20 } }] },
            } }
            """
        );
        // Init reads the tables. One that cannot be read is logged and does not keep the others
        // from loading.
        catalogue.Init();
        Assert.Contains(log, l => l.StartsWith("The table UNIT_LEVELING_COST cannot be read"));
        // Keys of currenciesMax may be numbers or enum names; both end up as numbers.
        Assert.Equal(
            20,
            catalogue.GetJsonGameData<PlayerLevelData>(JsonGameDataType.PLAYER_LEVEL)!.Get(1)!.currenciesMax[(int)CurrencyEnum.ENERGY]
        );
        var towers = catalogue.GetJsonGameData<IdleModeLootData>(JsonGameDataType.IDLE_MODE)!;
        var rewards = new List<FloatReceivable>();
        // The last argument selects the item, here gold. In 90 minutes 4 per hour give 6 and 4 per
        // day give 0.25, and each rate keeps its own entry.
        towers.GetIdleModeLoot(1)!.Drop(rewards, 90 * TimeUnit.MIN_IN_MS, 1);
        // No time has passed, so no entry is added.
        towers.GetIdleModeLoot(1)!.Drop(rewards, 0, 1);
        Assert.Equal([6, 0.25f], rewards.Select(r => r.quantity));
        // The time for one piece: 60 / 4 = 15 minutes for gold, by its faster rate, and 60 / 30 =
        // 2 minutes for milk. The third item would need half a second and is raised to one minute.
        Assert.Equal([900_000, 120_000, 60_000, 900_000], new[] { 1, 2, 3, 1 }.Select(towers.GetIdleModeLoot(1)!.MinimumTimeToDrop));
        // A minimum set on the tower itself takes precedence and may be shorter than a minute.
        Assert.Equal(5000, towers.GetIdleModeLoot(2)!.MinimumTimeToDrop(1));
        Assert.Null(towers.GetIdleModeLoot(3));
    }

    /// Ten hours with one tower, then two with two. The limit is twelve hours; what was made before is kept.
    [Fact]
    public void A_tower_unlocked_meanwhile_produces_until_the_limit()
    {
        const long hour = TimeUnit.HOUR_IN_MS;
        Load(
                Heroes,
                """
                { "game tarnwick": { "idleModeJson": { "list": [
                    { "id": 1, "loots": [{ "item": "gold", "quantity": 60, "timeUnit": "PER_HOUR" }] },
                    { "id": 2, "loots": [{ "item": "gold", "quantity": 100, "timeUnit": "PER_HOUR" }] },
                ] } } }
                """
            )
            .Init();
        var status = new IdleStatus { startTime = hour };
        // The first state is closed and the second has no end, so it runs on until the time asked
        // for or the limit.
        status.stateList[0] =
        [
            new()
            {
                towerCount = 1,
                startTime = hour,
                endTime = 11 * hour,
            },
            new() { towerCount = 2, startTime = 11 * hour },
        ];
        var idle = new IdleManager { statusMap = { [1] = status } };
        // The first ten hours give 10 × 60 = 600. After that the record with the number of the
        // tower count applies, 100 per hour and not 60 + 100. The limit falls on hour 13, so hour
        // 40 gives no more than 800.
        Assert.Equal([700, 800, 800], new[] { 12, 13, 40 }.Select(h => idle.GetRewards(h * hour).Sum(r => r.quantity)));
    }

    [Fact]
    public void Only_published_records_are_found_by_number()
    {
        var catalogue = Load("""{ "currency gold": { "id": 1 }, "currency draft": { "id": 5, "published": false } }""");
        Assert.Equal([1], catalogue.GetItemDataList().Keys);
        // The registry itself still finds the draft; only the lookups of the catalogue leave it
        // out and log the miss.
        Assert.Equal("draft", catalogue.registryItemData.Find(5)!.name);
        Assert.Null(catalogue.GetItemData(5));
        Assert.Contains("Item missing 5", log);
        // Records are equal when class and number match, whatever the other fields hold, and the
        // hash code has to agree with that.
        Assert.Equal(new CurrencyItemData { internalId = 1 }, Get<ItemData>("gold"));
        Assert.Equal(new CurrencyItemData { internalId = 1 }.GetHashCode(), Get<ItemData>("gold").GetHashCode());
        Assert.NotEqual<object>(new EventItemData { internalId = 1 }, Get<ItemData>("gold"));
    }

    [Fact]
    public void The_odds_of_a_simple_choice_follow_its_weights()
    {
        Load(Heroes);
        NormalLootGroupData Piece(int quantity, float weight) =>
            new()
            {
                itemData = Get<ItemData>("gold"),
                quantity = quantity,
                weight = weight,
            };
        // 6 of 8 is 0.75 and 2 of 8 is 0.25; the quantities do not influence the odds.
        Assert.Equal(
            [(1, 0.75f), (9, 0.25f)],
            new SpecifiedLootData([Piece(1, 6), Piece(9, 2)]).GetDetailledGachaRates().Select(r => (r.quantity, r.rate))
        );
    }

    /// <summary>
    /// The state starts at 0 and the period is 60, so 59 is the last moment at which the two
    /// purchases count. From 60 on there is no running state, as for an item never bought.
    /// </summary>
    [Theory]
    [InlineData(0, 2)]
    [InlineData(59, 2)]
    [InlineData(60, null)]
    public void Prices_of_refills_begin_anew_after_their_time(long now, int? bought)
    {
        var refills = new RefreshItemManager { stateMap = { [7] = new() { count = 2 } } };
        Assert.Equal(bought, refills.GetRunning(7, 60, now)?.count);
        Assert.Null(refills.GetRunning(8, 60, now));
    }
}
