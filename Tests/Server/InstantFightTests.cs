/*
 * Compares battles fought by hand with instant ones, and checks the daily limits on both and the
 * sale of another round. Before a test, a world is published and a server started on it with one
 * signed-in player; afterwards all of it is removed. Win, AtOnce and Polish each return an error
 * code, or null when the call is accepted. An instant fight needs an earlier victory in the same
 * battle with the hero still standing, so the tests usually begin with Win.
 */
using System.Text.Json.Nodes;
using Tarnwick.Server;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Server;

/// A mirror that allows a dozen battles a day, ten of them in one call. These bring more than the purse holds, and a new level.
public sealed class InstantFightTests : IAsyncLifetime
{
    /// <summary>
    /// The numbers make ten fights differ from one fight times ten. A win in battle 3 nets 50 gold,
    /// so the 1000 at the start meet the limit of 1210 on the fifth win. The seventh brings
    /// experience to 105, past the 100 for level 2, which pays 100 gold and raises the limit to
    /// 1450. Adding up all loot first and cutting it once would give another purse.
    /// </summary>
    const string places = """
        {
            "game tarnwick": {
                "playerLevelJson": { "list": [
                    { "id": 1, "currenciesMax": { "CurrencyEnum.GOLD": 1210 }, "upgrade": { "upgradePlayerXP": 100, "rewards": ["100 gold"] } },
                    { "id": 2, "currenciesMax": { "CurrencyEnum.GOLD": 1450 }, "upgrade": {} },
                ] },
                "unitLevelingCostJson": { "list": [["1 gold"]] }, "unitUpgradingCostJson": { "list": [{ "quantity": 1 }] }, "idleModeJson": { "list": [] },
                "starts": ["guest"],
            },
            "start guest": { "heroes": [{ "unitData": "dorabel" }], "items": ["1000 gold", "50 hard"] },
            "currency experience": { "id": 5, "currencyType": "PLAYER_XP" },
            "gear spoon": { "id": 420 },
            "missions chain": { "id": 9, "missions": [
                { "id": 1, "enabled": true, "objectives": [{ "type": "CLEAR_BATTLE_IN_MODE", "goal": 20 }, { "type": "COLLECT_ITEM_IN_MODE", "goal": 20 }, { "type": "TOTAL_ITEM", "parameters": [420], "goal": 99 }] },
            ] },
            "timetable year": { "opens": { "missions chain": "always" } },
            "mirror mode glass": { "mode": "MIRROR", "numPlaysPerDay": 12, "numInstantFightPossible": [1, 10] },
            "battle mirror": {
                "id": 3, "mode": "MIRROR", "battleModeConfig": "glass", "enemy1": { "unit": "gnaw" }, "costs": ["10 gold"],
                "loots": ["60 gold", "15 experience", "2 spoon", { "first": true, "simple": "20 hard" }],
            },
            "mirror mode shy": { "mode": "MIRROR", "numPlaysPerDay": 4, "numInstantsPerDay": 1, "numInstantFightPossible": [1] },
            "battle shy": { "id": 5, "mode": "MIRROR", "battleModeConfig": "shy", "enemy1": { "unit": "gnaw" } },
            "battle plain": { "id": 4, "enemy1": { "unit": "gnaw" } },
            "region glassmere": { "id": 2, "mode": "MIRROR", "battles": ["battle mirror", "battle shy"] },
            "region kettledown": { "id": 3, "battles": ["battle plain"] },
            "game mode mirror": { "mode": "MIRROR", "regions": ["glassmere"], "instantReplayConfig": { "instantReplayCostsLists": [["20 hard"]] } },
            "game mode story": { "mode": "NORMAL", "regions": ["kettledown"] },
        }
        """;

    /// <summary>
    /// The test framework makes a new instance for each test, so no two tests share a folder, a
    /// server or an account.
    /// </summary>
    readonly string folder = Directory.CreateTempSubdirectory("tarnwick-mirror").FullName;
    GameServer server = null!;
    Caller player = null!;

    /// <summary>
    /// The order is fixed: the world must lie in the folder before the server starts there, and
    /// signing in needs the server's address.
    /// </summary>
    public async Task InitializeAsync()
    {
        SmallWorld.Publish(Path.Combine(folder, "published"), "91a5591a5591", SmallWorld.Heroes, places);
        server = await TestServer.Start(folder);
        player = await Caller.SignIn(server.Address);
    }

    /// <summary>
    /// The folder goes last, once the server that works in it has stopped.
    /// </summary>
    public async Task DisposeAsync()
    {
        player.Dispose();
        await server.DisposeAsync();
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// Fights one battle with hero 7 and reports the error of the start only; the answer to the end
    /// is not looked at. The start must return a token, which the end sends back. With stands false
    /// it is still a victory, but nobody is left alive.
    /// </summary>
    static async Task<string?> Win(Caller player, int battle, bool stands = true)
    {
        var (_, begun) = await player.Post("/accounts/startBattle", new() { ["battleId"] = battle, ["unitIds"] = new JsonArray(7) });
        await player.Post(
            "/accounts/endBattle",
            new()
            {
                ["isVictory"] = true,
                ["battleId"] = battle,
                ["battleToken"] = (int)begun["battleToken"]!,
                ["unitIds"] = new JsonArray(7),
                ["aliveUnitIds"] = stands ? new JsonArray(7) : [],
            }
        );
        return (string?)begun["error"];
    }

    /// <summary>
    /// The button is an index into numInstantFightPossible, from 0: in battle 3, button 0 is one
    /// fight and button 1 is ten. Calls that share a requestId are answered as one.
    /// </summary>
    static async Task<string?> AtOnce(Caller player, int battle, int button, string? requestId = null) =>
        (string?)
            (await player.Post("/accounts/instantReplay", new() { ["battleId"] = battle, ["countReplayId"] = button }, requestId)).Answer[
                "error"
            ];

    /// <summary>
    /// Buys another round of the day's fights for 20 hard.
    /// </summary>
    static async Task<string?> Polish(Caller player, int battle = 3) =>
        (string?)(await player.Post("/accounts/instantReplayRefresh", new() { ["battleId"] = battle })).Answer["error"];

    [Fact]
    public async Task Ten_instant_fights_bring_the_same_as_ten_battles_and_are_never_repeated()
    {
        using var other = await Caller.SignIn(server.Address);
        await Win(player, 3);
        await Win(other, 3);
        for (var i = 0; i < 10; i++)
            await Win(player, 3);
        // One win and ten instant fights make 11 of the 12 plays, so a second real run of ten
        // would be refused. Three times null shows that the repeats were not carried out.
        for (var attempt = 0; attempt < 3; attempt++)
            Assert.Null(await AtOnce(other, 3, 1, "the same"));
        // The same things are shown together.
        var (_, brought) = await other.Post("/accounts/instantReplay", [], "the same");
        // The body was empty, so this answer was found by its request id alone. It names the full
        // loot of ten fights, 600 gold among it, though the purse could not hold that much.
        Assert.Equal([20, 150, 600], brought["loots"]!.AsArray().Select(l => (int)l!["quantity"]!).Order());

        var (byHand, atOnce) = (await player.Load(), await other.Load());
        Assert.Equal(2, (int)byHand["level"]!);
        // Compared as JSON text, so the order of entries has to agree as well.
        foreach (var value in (string[])["level", "currencies", "inventoryManager", "accountMissionsManager"])
            Assert.Equal(byHand[value]!.ToJsonString(), atOnce[value]!.ToJsonString());
        // In the order of the objectives: 11 wins; 3 loot entries for each win and one more for
        // the first, 34 in all, counted past the goal of 20; and 22 spoons. The second counts
        // entries, so two spoons in one loot are one.
        Assert.Equal([11, 1 + 11 * 3, 11 * 2], Counters(atOnce));
        static IEnumerable<int> Counters(JsonNode account) =>
            account["accountMissionsManager"]!["missions"]!["9"]!["criteriaStatuses"]!.AsArray().Select(c => (int)c!["value"]!);
    }

    [Fact]
    public async Task The_daily_number_of_fights_can_be_extended_for_a_price()
    {
        Assert.Equal("BATTLE_LOCKED", await AtOnce(player, 3, 0));
        await Win(player, 3);
        // Battle 4 is won as well, so its refusal below comes from its mode and not from a missing
        // victory.
        await Win(player, 4);
        (string What, Func<Task<string?>> Call, string? Code)[] day =
        [
            ("a battle of the story", () => AtOnce(player, 4, 0), "BATTLE_LOCKED"),
            ("a button that is not there", () => AtOnce(player, 3, 2), "BAD_REQUEST"),
            ("too early", () => Polish(player), "PLAYS_LEFT"),
            ("the eleventh", () => AtOnce(player, 3, 1), null),
            ("more than are left", () => AtOnce(player, 3, 1), "NO_PLAYS_LEFT"),
            ("another round while one is left", () => Polish(player), "PLAYS_LEFT"),
            ("the twelfth", () => AtOnce(player, 3, 0), null),
            ("one too many", () => AtOnce(player, 3, 0), "NO_PLAYS_LEFT"),
            ("another round", () => Polish(player), null),
            ("of ten", () => AtOnce(player, 3, 1), null),
            ("and two", () => AtOnce(player, 3, 0), null),
            ("and two", () => AtOnce(player, 3, 0), null),
            ("a third round is not sold", () => Polish(player), "NO_PLAYS_LEFT"),
            ("another mirror", () => Win(player, 5), null),
            ("at once", () => AtOnce(player, 5, 0), null),
            ("nor a second one there", () => Polish(player, 5), "NO_PLAYS_LEFT"),
        ];
        // The label is compared along with the code, so a failure tells which step it was.
        foreach (var (what, call, code) in day)
            Assert.Equal((what, code), (what, await call()));
        // A day later the plays are back without a purchase. The round bought before was the only
        // one for sale, as the cost list has one entry, and battle 5 shared it.
        server.Services.Clock.Offset = TimeSpan.FromDays(1);
        await player.Renew();
        Assert.Null(await AtOnce(player, 3, 1));
    }

    [Fact]
    public async Task A_mirror_can_allow_fewer_instant_fights_than_battles()
    {
        await Win(player, 5);
        Assert.Null(await AtOnce(player, 5, 0));
        Assert.Equal("NO_PLAYS_LEFT", await AtOnce(player, 5, 0));
        // Started directly, because only the permission to fight matters here. The win and the
        // instant fight used two of four plays, so battles remain while the single instant fight
        // is spent.
        var (_, begun) = await player.Post("/accounts/startBattle", new() { ["battleId"] = 5, ["unitIds"] = new JsonArray(7) });
        Assert.Null(begun["error"]);
        // Another round has as many again.
        Assert.Null(await Polish(player, 5));
        // The sale above went through with plays left over, since the instant fights had run out.
        Assert.Null(await AtOnce(player, 5, 0));
    }

    [Fact]
    public async Task Only_victories_with_three_stars_are_repeated_at_once()
    {
        // A victory in which the hero fell does not open instant fights.
        await Win(player, 3, stands: false);
        Assert.Equal("BATTLE_LOCKED", await AtOnce(player, 3, 0));
        await Win(player, 3);
        Assert.Null(await AtOnce(player, 3, 0));

        // Another round to fight is sold for fewer, too.
        for (var i = 0; i < 4; i++)
            await Win(player, 5, stands: false);
        // Four wins used up the four plays. None had a survivor, yet the round is sold: buying
        // asks for less than an instant fight does.
        Assert.Null(await Polish(player, 5));
    }
}
