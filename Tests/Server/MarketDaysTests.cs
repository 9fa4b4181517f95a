/*
 * Runs a whole server on a small world with a few added offers and checks what the market answers
 * as the clock goes on, what purchases bring and how battle stars unlock more. The test runner
 * calls InitializeAsync before and DisposeAsync after each test on a new instance, so each has its
 * own folder, server and player. Requests go through Ask, which posts JSON text; an answer without
 * an error means success. Time passes by Clock.Offset, not by waiting.
 */
using System.Text.Json.Nodes;
using Tarnwick.Server;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Server;

/// A day at the market by the clock, and what money buys.
public sealed class MarketDaysTests : IAsyncLifetime
{
    /// <summary>
    /// Mastery opens with three stars in the first battle. The sack costs 1 gold and brings 300,
    /// with 50 more the first time. Reward three waits for the third purchase and for reward one
    /// before it.
    /// </summary>
    const string more = """
        {
            "battle mastery": { "id": 5, "enemy1": { "unit": "gnaw" }, "unlockConditions": [{ "battle": "first", "require3Stars": true }] },
            "offer sack": { "id": 21, "prefabs": [{}], "cost": { "kind": "items", "costs": ["1 gold"] }, "loots": ["300 gold", { "first": true, "simple": "50 gold" }] },
            "shop section attic": { "id": 3, "offers": ["sack"] },
            "purchase reward one": { "id": 31, "ruleCompletion": [{ "rule": "IAP_DROP_RULE_ANY" }], "loots": ["1 gold"], "notification": { "title": "ONE" } },
            "purchase reward three": { "id": 32, "ruleCompletion": [{ "rule": "IAP_DROP_RULE_ANY_PURCHASE_COUNT", "parameters": [3] }], "previousTriggerId": 31, "loots": ["1 gold"], "notification": { "title": "THREE" } },
        }
        """;

    readonly string folder = Directory.CreateTempSubdirectory("tarnwick-days").FullName;
    GameServer server = null!;
    Client player = null!;

    public async Task InitializeAsync()
    {
        // Replace leaves the text as it is when nothing matches, so the pieces looked for must
        // stay equal to those in SmallWorld.Stalls. The new ones set a gold limit of 1100 and
        // enter the added battle and section in their lists.
        SmallWorld.Publish(
            Path.Combine(folder, "published"),
            "5a1e5a1e5a1f",
            SmallWorld.Heroes,
            SmallWorld
                .Stalls.Replace(
                    "\"list\": [{ \"id\": 1 }] }",
                    "\"list\": [{ \"id\": 1, \"currenciesMax\": { \"CurrencyEnum.GOLD\": 1100 } }] }"
                )
                .Replace("\"battles\": [\"battle first\"]", "\"battles\": [\"battle first\", \"battle mastery\"]")
                .Replace("[\"stall\", \"cellar\"]", "[\"stall\", \"cellar\", \"attic\"]"),
            more
        );
        server = await GameServer.StartAsync(
            new() { DataFolder = Path.Combine(folder, "data"), ContentFolder = Path.Combine(folder, "published") }
        );
        player = await Client.SignIn(server.Address);
    }

    public async Task DisposeAsync()
    {
        player.Dispose();
        await server.DisposeAsync();
        Directory.Delete(folder, true);
    }

    async Task<JsonObject> Ask(string path, string body = "{}") => (await player.Post(path, JsonNode.Parse(body)!.AsObject())).Answer;

    Task<JsonObject> Buy(int offer, int section = 1) => Ask("/accounts/gacha", $$"""{ "shopId": {{offer}}, "listId": {{section}} }""");

    /// <summary>
    /// The hours lie on both sides of each term: a wish is refused after 0.4 hours and granted
    /// after 0.6; an advert reserved at 0.6 is too old at 1.2; the victory at 2 opens an offer
    /// until 50, so it is gone at 51.
    /// </summary>
    [Fact]
    public async Task What_is_offered_for_a_while_goes_and_comes_by_the_clock()
    {
        async Task<JsonObject> Win()
        {
            var token = (int)(await Ask("/accounts/startBattle", """{ "battleId": 3, "unitIds": [7] }"""))["battleToken"]!;
            return await Ask(
                "/accounts/endBattle",
                $$"""{ "isVictory": true, "battleId": 3, "battleToken": {{token}}, "unitIds": [7], "aliveUnitIds": [7] }"""
            );
        }
        // Holds the token of the latest advert. Reward leaves it in place, which is how the same
        // one can be sent twice.
        var seen = 0;
        async Task<JsonObject> Look()
        {
            var answer = await Ask("/accounts/adsReserve", """{ "shopId": 12, "listId": 1 }""");
            seen = (int?)answer["reservedToken"] ?? 0;
            return answer;
        }
        Task<JsonObject> Reward() => Ask("/accounts/adsRewarded", $$"""{ "reservedToken": {{seen}} }""");
        (double Hour, string What, Func<Task<JsonObject>> Call, string? Code)[] days =
        [
            (0, "a wish", () => Buy(11), null),
            (0.4, "too early", () => Buy(11), "ERROR_SHOP_NOT_REFRESHED"),
            (0.6, "the next wish", () => Buy(11), null),
            (0.6, "an advert", Look, null),
            (0.6, "its reward", Reward, null),
            (0.6, "the same reward", Reward, "ADS_ERROR_REWARDED"),
            (0.6, "another advert", Look, null),
            (1.2, "seen too slowly", Reward, "ADS_ERROR_REWARDED"),
            (2, "a victory, which brings an offer for two days", Win, null),
            (51, "on the third day", () => Buy(17), "SHOP_NOTIFICATION_EXPIRED"),
        ];
        var now = 0.0;
        foreach (var (hour, what, call, code) in days)
        {
            // Hours in the table count from the start, so the clock moves by the difference, and
            // the rows have to stay in order of time.
            server.Services.Clock.Offset += TimeSpan.FromHours(hour - now);
            if (hour > now)
                await player.Renew();
            now = hour;
            // The same text on both sides names the row when the check fails.
            Assert.Equal((what, code), (what, (string?)(await call())["error"]));
        }
    }

    [Fact]
    public async Task What_is_bought_comes_even_into_a_full_purse_and_the_first_time_with_a_present()
    {
        // 1000 - 1 + 300 + 50 = 1349, beyond the limit of 1100; the second time comes without the
        // present, 1349 - 1 + 300 = 1648.
        await Buy(21, 3);
        Assert.Equal(1349, await player.Gold());
        await Buy(21, 3);
        Assert.Equal(1648, await player.Gold());
    }

    [Fact]
    public async Task Purchases_are_thanked_for_once_and_no_thanks_get_lost()
    {
        // Number of letters after each purchase: the first brings one, the third another, the
        // second and fourth none.
        foreach (var parcels in new[] { 1, 1, 2, 2 })
        {
            var id = Guid.NewGuid().ToString();
            var receipt = await Ask("/store/buy", $$"""{ "productId": "gems", "transactionId": "{{id}}" }""");
            await Ask(
                "/accounts/iap/validate",
                $$"""{ "data": { "productId": "gems", "receipt": { "payload": {{receipt["Payload"]!.ToJsonString()}}, "transactionId": "{{id}}" } } }"""
            );
            await Ask("/store/confirm", $$"""{ "transactionId": "{{id}}" }""");
            Assert.Equal(parcels, (await Letters()).Count);
        }
        var parcel = (int)(await Letters())[0]!["id"]!;
        async Task<JsonArray> Letters() => (await Ask("/api/notification/inbox/read/full"))["notifications"]!.AsArray();
        async Task<string?> Throw() => (string?)(await Ask("/api/notification/inbox/delete", $$"""{ "ids": [{{parcel}}] }"""))["error"];
        Assert.Equal("GIFT_NOT_COLLECTED", await Throw());
        await Ask("/accounts/inbox/collectGift", $$"""{ "notificationId": [{{parcel}}] }""");
        Assert.Null(await Throw());
        Assert.Single(await Letters());
    }

    [Fact]
    public async Task Better_stars_replace_the_ones_before()
    {
        // Without a survivor the victory gives 2 stars, with one 3. The region then holds 3, not
        // 5, and a worse victory afterwards neither lowers it nor locks battle 5 again.
        foreach (var (alive, stars) in new[] { ("", 2), ("7", 3), ("", 3) })
        {
            var token = (int)(await Ask("/accounts/startBattle", """{ "battleId": 3, "unitIds": [7] }"""))["battleToken"]!;
            await Ask(
                "/accounts/endBattle",
                $$"""{ "isVictory": true, "battleId": 3, "battleToken": {{token}}, "unitIds": [7], "aliveUnitIds": [{{alive}}] }"""
            );
            var region = server.Services.LoadAccount(long.Parse(player.Account))!.player.accountBattleHistoryManager.battleHistorySummaries[
                2
            ];
            Assert.Equal(stars, region.totalStars);
            var next = await Ask("/accounts/startBattle", """{ "battleId": 5, "unitIds": [7] }""");
            Assert.Equal(stars < 3 ? "BATTLE_LOCKED" : null, (string?)next["error"]);
        }
    }
}
