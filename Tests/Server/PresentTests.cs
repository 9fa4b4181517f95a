/*
 * Checks what rewards turn into when they are paid out, and that they may go beyond the limit of a
 * purse. The small world gives each kind of reward to a little game of its own. The first test
 * plays them one after the other and compares the whole state of the player as one sentence; the
 * second starts with a full purse and goes through several ways of being rewarded. In both, each
 * step builds on the account the step before has left.
 */
using System.Text.Json.Nodes;
using Tarnwick.Records;
using Xunit;

namespace Tarnwick.Tests.Server;

/// What becomes of rewards that are neither money nor things. Little games give them.
public sealed class PresentTests()
    : SmallServer(
        """
        "shard ansel-shard": { "id": 40, "hero": "ansel" }, "hero ansel": { "id": 8, "shard": "ansel-shard", "numShardsReplacement": 20 },
        "hero item ansel-card": { "id": 41, "hero": "ansel" }, "idle hours nap": { "id": 42, "resources": "gold" },
        "gear hat": { "id": 30, "conversion": { "type": "CRUSH", "item": "milk", "amount": 1 } }, "conversion costs prices": { "costsPerType": [["1 gold"], []] },
        "mission chest star": { "id": 46 },
        "missions day": {
            "id": 9, "missions": [{ "id": 1, "enabled": true, "objectives": [{ "type": "UP_PLAYER_LEVEL", "goal": 1 }], "loots": ["1 milk", "1 star"] }],
            "chest": { "item": "star", "steps": [{ "at": 1, "loots": ["1 milk"] }, { "at": 2, "loots": ["1 milk"] }] },
        },
        "timetable year": { "opens": { "missions day": "every day" } },
        "minigame sixth": { "id": 86, "loots": ["500 milk"] },
        "minigame milk": { "id": 80, "loots": ["1 milk"] },
        "max currency pail": { "id": 43, "currencyType": "MILK", "addedMaxValue": 50 },
        "offer parcel": { "id": 44, "cost": { "kind": "items", "free": true }, "loots": ["3 milk", "1 nap"] }, "shop item basket": { "id": 45, "shopData": "parcel" },
        "minigame first": { "id": 81, "loots": ["2 ansel-card"] }, "minigame second": { "id": 82, "loots": ["3 ansel-card"] },
        "minigame third": { "id": 83, "loots": ["2 nap"] }, "minigame fourth": { "id": 84, "loots": ["2 pail"] }, "minigame fifth": { "id": 85, "loots": ["2 basket"] },
        """,
        levels: "{ \"id\": 1, \"currenciesMax\": { \"CurrencyEnum.MILK\": 100 } }",
        idle: """
        { "id": 1, "loots": [{ "itemType": 1, "itemId": 1, "quantity": 60, "timeUnit": "PER_HOUR" }] },
        { "id": 2, "loots": [{ "itemType": 1, "itemId": 1, "quantity": 90, "timeUnit": "PER_HOUR" }] }
        """,
        game: "\"conversionCosts\": \"prices\","
    )
{
    [Fact]
    public async Task Cards_naps_pails_and_baskets_become_what_they_promise()
    {
        // Holds the changes of the latest game. Play overwrites it, so it has to be looked at
        // before the next game.
        JsonArray told = [];
        async Task<string> Play(int game)
        {
            var answer = await Ask("endMinigame", $$"""{ "minigameId": {{game}} }""");
            told = answer["changes"]!.AsArray();
            var items = server.Services.World.Catalogue.GetItemDataList();
            var shown = answer["loots"]!.AsArray().Select(l => $"{l!["quantity"]} {items[(int)l["instanceId"]!].name}");
            // Read from the server's account and not from the answer, so the sentence sets what
            // was really booked beside what the answer shows.
            var own = server.Services.LoadAccount(long.Parse(player.Account))!.player;
            var shards = own.inventoryManager.Get(server.Services.World.Catalogue.names.Find<ItemData>("ansel-shard")!).quantity;
            var milk = own.currencies[(int)CurrencyEnum.MILK];
            return $"{own.unitInventory.content.Count} heroes, {shards} shards, {own.currencies[(int)CurrencyEnum.GOLD].currentValue} gold, "
                + $"{milk.currentValue} of {milk.GetMaxValue()} milk for {string.Join(" and ", shown)}";
        }
        // The first card unlocks the hero; others are worth shards.
        Assert.Equal("2 heroes, 20 shards, 1000 gold, 0 of 100 milk for 1 ansel-card and 20 ansel-shard", await Play(81));
        Assert.Equal([8], told.Where(c => c!["playerUnits"] != null).Select(c => (int)c!["playerUnits"]![0]!["id"]!));
        Assert.Equal("2 heroes, 80 shards, 1000 gold, 0 of 100 milk for 60 ansel-shard", await Play(82));
        // A nap brings what two towers make in an hour.
        Change(p => p.accountBattleHistoryManager.takenTowers = [1, 2]);
        Assert.Equal("2 heroes, 80 shards, 1180 gold, 0 of 100 milk for 2 nap", await Play(83));
        // Each pail adds 50 to the limit and nothing to the content: 100 + 2 × 50 = 200.
        Assert.Equal("2 heroes, 80 shards, 1180 gold, 0 of 200 milk for 2 pail", await Play(84));
        // A basket is opened at once into its offer, 3 milk and 1 nap. Two make 6 milk and two
        // naps, again worth 180 gold.
        Assert.Equal("2 heroes, 80 shards, 1360 gold, 6 of 200 milk for 6 milk and 2 nap", await Play(85));
        // 6 + 500 = 506, although the limit is 200: the reward is neither cut nor refused.
        Assert.Equal("2 heroes, 80 shards, 1360 gold, 506 of 200 milk for 500 milk", await Play(86));
    }

    /// There is room for 100.
    [Fact]
    public async Task Rewards_fit_into_a_full_purse()
    {
        // The purse is filled to its limit, and the hat and the letter are laid ready for the
        // exchange and the gift further down.
        var account = server.Services.LoadAccount(long.Parse(player.Account))!;
        account.player.currencies[(int)CurrencyEnum.MILK].currentValue = 100;
        account.player.inventoryManager.Get(server.Services.World.Catalogue.names.Find<ItemData>("hat")!).quantity = 1;
        account.server.inbox.Add(
            new()
            {
                id = 77,
                kind = "Gift",
                payload = """{ "receivables": [{ "instanceId": 2, "quantity": 1 }] }""",
            }
        );
        server.Services.SaveAccount(account);
        // Chest 0 opens at one star and chest 1 at two. The errand brings one star, so chest 0 is
        // closed before it and open after it, while chest 1 stays closed.
        const string chest = """{ "missionListId": 9, "chestIds": [0] }""";
        (string What, string Path, string Body, string? Refusal, long Milk)[] cases =
        [
            ("a little game", "endMinigame", """{ "minigameId": 80 }""", null, 101),
            ("a letter", "inbox/collectGift", """{ "notificationId": [77] }""", null, 102),
            ("a chest, too early", "collectChest", chest, "MISSION_CHEST_CLOSED", 102),
            ("an errand", "completeMission", """{ "missionListId": 9, "missionIds": [1] }""", null, 103),
            ("its chest", "collectChest", chest, null, 104),
            ("and again", "collectChest", chest, "MISSION_CHEST_CLOSED", 104),
            ("the next one", "collectChest", """{ "missionListId": 9, "chestIds": [1] }""", "MISSION_CHEST_CLOSED", 104),
            ("an exchange", "item/exchange", """{ "itemId": 30, "quantity": 1 }""", null, 105),
        ];
        // The request runs before the purse is read, as the tuple is evaluated from left to right.
        // Each success adds one milk and each refusal none, so the expected numbers depend on the
        // order of the cases.
        foreach (var (what, path, body, refusal, milk) in cases)
            Assert.Equal((what, refusal, milk), (what, await Refusal(path, body), await Purse(CurrencyEnum.MILK)));
    }
}
