/*
 * Buys, crushes, redeems receipts and draws wishes as a player on a test server, and checks error
 * codes as well as what the player has afterwards. Each test publishes a world into the temporary
 * folder, then calls Open to start the server on it and sign in; DisposeAsync relies on that
 * server. Several refusals are followed by a success, to show that a refused request uses nothing
 * up.
 */
using System.Text.Json.Nodes;
using Tarnwick.Records;
using Tarnwick.Server;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Server;

public sealed class MarketTests : IAsyncDisposable
{
    readonly string folder = Directory.CreateTempSubdirectory("tarnwick-market").FullName;
    GameServer? server;

    async Task<Caller> Open(bool isDeveloper = false)
    {
        server = await TestServer.Start(folder, isDeveloper);
        return await Caller.SignIn(server.Address);
    }

    public async ValueTask DisposeAsync()
    {
        await server!.DisposeAsync();
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// Section -1 asks for an offer without naming a section.
    /// </summary>
    static JsonObject Offer(int offer, int section) => new() { ["shopId"] = offer, ["listId"] = section };

    /// <summary>
    /// Null means that the purchase went through.
    /// </summary>
    static async Task<string?> Buy(Caller player, int offer, int section) =>
        (string?)(await player.Post("/accounts/gacha", Offer(offer, section))).Answer["error"];

    [Fact]
    public async Task Only_open_offers_can_be_bought()
    {
        SmallWorld.Publish(Path.Combine(folder, "published"), "5a1e5a1e5a1e", SmallWorld.Heroes, SmallWorld.Stalls);
        using var player = await Open();
        (string What, int Offer, int Section, string Code)[] cases =
        [
            ("another section", 10, 2, "ERROR_SHOP_CLOSED"),
            ("a present that the story hands over", 16, 1, "ERROR_SHOP_CLOSED"),
            ("the same without a section", 16, -1, "ERROR_SHOP_CLOSED"),
            ("gems without money", 13, 1, "ERROR_SHOP_CLOSED"),
            ("an advert unseen", 12, 1, "ERROR_SHOP_CLOSED"),
            ("a section behind a battle", 18, 2, "ERROR_SHOP_CLOSED"),
            ("the same around its back", 18, -1, "ERROR_SHOP_CLOSED"),
            ("what nobody has unlocked", 17, 1, "SHOP_NOTIFICATION_EXPIRED"),
            ("more than the purse holds", 19, 1, "NOT_ENOUGH_RESOURCE_GOLD"),
        ];
        foreach (var (what, offer, section, code) in cases)
            Assert.Equal((what, code), (what, await Buy(player, offer, section)));
        Assert.Equal(1000, await player.Gold());

        // A victory unlocks the cellar, and an offer for a limited time.
        var (_, begun) = await player.Post("/accounts/startBattle", new() { ["battleId"] = 3, ["unitIds"] = new JsonArray(7) });
        var (_, won) = await player.Post(
            "/accounts/endBattle",
            new()
            {
                ["isVictory"] = true,
                ["battleId"] = 3,
                ["battleToken"] = (int)begun["battleToken"]!,
                ["unitIds"] = new JsonArray(7),
                ["aliveUnitIds"] = new JsonArray(7),
            }
        );
        Assert.Equal(1_000_000, (int)won["shopUnlockRecordList"]![0]!["id"]!);
        // Both were refused above with the same arguments: 18 for its locked section, 17 because
        // nobody had unlocked it. The victory changes that, and 17 can be had once.
        Assert.Null(await Buy(player, 18, 2));
        Assert.Null(await Buy(player, 17, 1));
        Assert.Equal("SHOP_NOTIFICATION_EXPIRED", await Buy(player, 17, 1));

        // Limited offers are available again at the next fair.
        Assert.Null(await Buy(player, 15, 1));
        Assert.Equal("ERROR_SHOP_MAX_PULL", await Buy(player, 15, 1));
        server!.Services.Clock.Offset += TimeSpan.FromDays(1);
        await player.Renew();
        Assert.Null(await Buy(player, 15, 1));
        var now = server.Services.Clock.Now;
        // Opens the schedule from now until now, so it is over at once. The offer is then reported
        // as expired, although its limit is used up as well.
        server.Services.World.Timetable.OpenByHand(Records.Core.ScheduleKind.ShopRefresh, 51, now, now);
        Assert.Equal("SHOP_NOTIFICATION_EXPIRED", await Buy(player, 15, 1));
    }

    [Fact]
    public async Task Only_owned_items_can_be_crushed_at_the_same_price_for_one_and_many()
    {
        // A hat crushes into 5 hard, a cap has no conversion. The 350 gold are enough to crush
        // three times at 100.
        const string crusher = """
            {
                "gear hat": { "id": 30, "conversion": { "type": "CRUSH", "item": "hard", "amount": 5 } },
                "gear cap": { "id": 31 },
                "conversion costs prices": { "costsPerType": [["100 gold"], []] },
                "start guest": { "heroes": [{ "unitData": "dorabel" }], "items": ["350 gold", "15 hat", "3 cap"] },
            }
            """;
        // The start in SmallWorld.Stalls is taken out so that the one in crusher does not meet a
        // second of the same name.
        SmallWorld.Publish(
            Path.Combine(folder, "published"),
            "5a1e5a1e5a1e",
            SmallWorld.Heroes,
            SmallWorld
                .Stalls.Replace("\"start guest\": { \"heroes\": [{ \"unitData\": \"dorabel\" }], \"items\": [\"1000 gold\"] },", "")
                .Replace("\"starts\":", "\"conversionCosts\": \"prices\", \"starts\":"),
            crusher
        );
        using var player = await Open();
        async Task<string?> Crush(int item, long quantity) =>
            (string?)(await player.Post("/accounts/item/exchange", new() { ["itemId"] = item, ["quantity"] = quantity })).Answer["error"];

        // The price is for the whole batch, not for each hat: 350 - 100 = 250 gold are left, and
        // 12 * 5 = 60 hard come in.
        Assert.Null(await Crush(30, 12));
        Assert.Equal(250, await player.Gold());
        Assert.Equal(60, (long)(await player.Load())["currencies"]![(int)CurrencyEnum.HARD]!["currentValue"]!);
        // Three of the fifteen hats are left, so 4 are too many; 0 and -3 are no quantities; the
        // cap cannot be converted, 99 is not owned, and five times the largest long would
        // overflow.
        foreach (var (item, quantity) in new[] { (30, 4L), (30, 0), (30, -3), (31, 1), (99, 1), (30, long.MaxValue) })
            Assert.NotNull(await Crush(item, quantity));
        Assert.Equal(250, await player.Gold());
        Assert.Null(await Crush(30, 3));
    }

    [Fact]
    public async Task A_receipt_is_valid_for_its_player_and_product_only()
    {
        SmallWorld.Publish(Path.Combine(folder, "published"), "5a1e5a1e5a1e", SmallWorld.Heroes, SmallWorld.Stalls);
        using var player = await Open();
        using var other = await Caller.SignIn(server!.Address);
        var id = Guid.NewGuid().ToString();
        var (_, receipt) = await player.Post("/store/buy", new() { ["productId"] = "gems", ["transactionId"] = id });

        async Task<string?> Fetch(Caller who, string product, string payload, string transaction) =>
            (string?)
                (
                    await who.Post(
                        "/accounts/iap/validate",
                        new()
                        {
                            ["data"] = new JsonObject
                            {
                                ["productId"] = product,
                                ["receipt"] = new JsonObject { ["payload"] = payload, ["transactionId"] = transaction },
                            },
                        }
                    )
                ).Answer["error"];

        var payload = (string)receipt["Payload"]!;
        // The order matters: the attempts by another player, for another product and with a
        // changed payload must leave the receipt usable, since the right request succeeds after
        // them, and does so once.
        Assert.Equal("ERROR_SHOP_IAP_DUPLICATE", await Fetch(other, "gems", payload, id));
        Assert.Equal("ERROR_SHOP_RESERVATION_NOT_FOUND", await Fetch(player, "chest", payload, id));
        Assert.Equal("ERROR_SHOP_RESERVATION_NOT_FOUND", await Fetch(player, "gems", payload[..^3] + "abc", id));
        Assert.Null(await Fetch(player, "gems", payload, id));
        Assert.Equal("ERR_CONSUMED", await Fetch(player, "gems", payload, id));
    }

    /// Draws ten wishes at a time from the published pond. TARNWICK_DRAWS sets the total number.
    [Fact]
    public async Task The_pond_draws_with_the_odds_that_it_shows()
    {
        RealWorld.Publish(Path.Combine(folder, "published"));
        using var player = await Open(isDeveloper: true);
        // Without a number in the variable it is 10,000. Use a multiple of ten, since draws / 10
        // rounds down while the expected counts use draws.
        var draws = int.TryParse(Environment.GetEnvironmentVariable("TARNWICK_DRAWS"), out var wanted) ? wanted : 10_000;
        await player.Post(
            "/developer/give",
            new()
            {
                ["account"] = int.Parse(player.Account),
                ["item"] = "gems",
                ["amount"] = draws * 90,
            }
        );
        var world = server!.Services.World.Catalogue;
        var offer = world.names.Find<ShopData>("ten-dips")!;
        Dictionary<int, int> drawn = [];
        for (var i = 0; i < draws / 10; i++)
        {
            var (_, answer) = await player.Post("/accounts/gacha", Offer(offer.internalId, -1));
            Assert.Equal(10, answer["loots"]!.AsArray().Count);
            foreach (var loot in answer["loots"]!.AsArray())
                drawn[HeroOf(loot!["instanceId"])] = drawn.GetValueOrDefault(HeroOf(loot["instanceId"])) + 1;
        }
        // A hero who is already owned is replaced by shards, so both count together.
        var shown = offer
            .loots.SelectMany(l => l.GetDetailledRates()!.Select(r => (Hero: HeroOf(r.itemId), Share: r.rate * l.numDrops / 10)))
            .GroupBy(r => r.Hero, r => r.Share);
        // Share is the chance of a hero in an average wish of the ten: a loot that gives 9 of them
        // at a rate of 0.01 adds 0.009, and the shares from all loots are summed.
        foreach (var hero in shown)
        {
            var share = (double)hero.Sum();
            // Standard deviation of a binomial count. A share of 0.01 in 10,000 draws gives 100
            // expected and a spread of about 9.95, so 51 to 149 pass; five spreads make a failure
            // by chance very rare.
            var spread = Math.Sqrt(draws * share * (1 - share));
            Assert.InRange(drawn.GetValueOrDefault(hero.Key), draws * share - 5 * spread, draws * share + 5 * spread);
            drawn.Remove(hero.Key);
        }
        // Whatever is left was drawn without being shown in the odds.
        Assert.Empty(drawn);

        // Odds and answers both name an item by its index in the item list. The cast throws for an
        // item that is not a shard.
        int HeroOf(JsonNode? item) => ((ShardItemData)world.GetItemDataList()[(int)item!]).GetPlayableUnitData()!.internalId;
    }
}
