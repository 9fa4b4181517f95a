/*
 * Runs a real game server in a temporary folder and plays against it through a signed-in client,
 * to check rules for castles, purses, daily presents, logins and missions. InitializeAsync
 * publishes the content, starts the server, moves its clock to a Tuesday and signs in, in that
 * order. The tests send requests with Ask and compare error codes and purses. Where a test needs a
 * special state, it loads the account from the server's services, changes it and saves it before
 * the next request.
 */
using System.Text.Json.Nodes;
using Tarnwick.Records;
using Tarnwick.Server;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Server;

/// A small castle, a small purse and a calendar of two days.
public sealed class CastleAndPurseTests : IAsyncLifetime
{
    static readonly string places = SmallWorld
        .Places.Replace("s bb b E", "s bf bbb bb b E")
        .Replace(
            "\"blessingList\":",
            "\"regenUnitsItemData\": \"ladle\", \"freeRegenTimer\": 60, \"powerCoefficients\": { \"numberOfAverageUnitLevel\": 5 }, \"blessingList\":"
        )
        .Replace("\"currenciesMax\": { \"CurrencyEnum.ENERGY\": 20 }", "\"currenciesMax\": { \"CurrencyEnum.GOLD\": 1050 }")
        .Replace("{ \"id\": 2, \"upgrade\": {} }", "{ \"id\": 2, \"currenciesMax\": { \"CurrencyEnum.GOLD\": 5000 }, \"upgrade\": {} }")
        .Replace(
            "\"castle tower\": \"every Monday\"",
            "\"castle tower\": \"every Monday\", \"calendar week\": \"every Monday\", \"missions chain\": \"always\""
        );

    /// <summary>
    /// A new player of level 1 already meets the goal of mission 2 but not that of mission 1, so a
    /// refusal of 2 comes from its "after". The commas before closing brackets need a reader that
    /// allows them.
    /// </summary>
    const string more = """
        {
            "calendar week": { "id": 1, "days": [{ "loots": ["5 milk"] }, { "loots": ["5 milk"] }] },
            "currency paid": { "id": 4, "currencyType": "HARD_PAID", "txtSprite": "gem" },
            "missions chain": { "id": 9, "missions": [
                { "id": 1, "enabled": true, "objectives": [{ "type": "UP_PLAYER_LEVEL", "goal": 50 }], "loots": ["1 gold"] },
                { "id": 2, "enabled": true, "after": 1, "objectives": [{ "type": "UP_PLAYER_LEVEL", "goal": 1 }], "loots": ["1 gold"] },
            ] },
            "minigame purse": { "id": 81, "loots": ["500 gold"] },
            "minigame lesson": { "id": 82, "loots": ["99 experience"] },
            "minigame last": { "id": 83, "loots": ["1 experience"] },
        }
        """;

    readonly string folder = Directory.CreateTempSubdirectory("tarnwick-purse").FullName;
    GameServer server = null!;
    Client player = null!;

    public async Task InitializeAsync()
    {
        SmallWorld.Publish(Path.Combine(folder, "published"), "c0ffeec0ffee", SmallWorld.Heroes, places, more);
        server = await GameServer.StartAsync(
            new() { DataFolder = Path.Combine(folder, "data"), ContentFolder = Path.Combine(folder, "published") }
        );
        // Tuesday noon.
        var now = server.Services.Clock.Now;
        // Adds the days until Tuesday, 0 to 6, and half a day for noon: on a Thursday (2 - 4 + 7)
        // % 7 = 5. The four days of the calendar test then end on Friday, before the next Monday.
        server.Services.Clock.Offset += now.Date.AddDays((DayOfWeek.Tuesday - now.DayOfWeek + 7) % 7 + 0.5) - now;
        player = await Client.SignIn(server.Address);
    }

    public async Task DisposeAsync()
    {
        player.Dispose();
        await server.DisposeAsync();
        Directory.Delete(folder, true);
    }

    async Task<JsonObject> Ask(string path, string body = "{}") =>
        (await player.Post("/accounts/" + path, JsonNode.Parse(body)!.AsObject())).Answer;

    static string? Error(JsonObject answer) => (string?)answer["error"];

    /// <summary>
    /// Asks through the client, so a test sees what a player is told. The list is indexed by the
    /// currency's number.
    /// </summary>
    async Task<long> Purse(CurrencyEnum currency) => (long)(await player.Load())["currencies"]![(int)currency]!["currentValue"]!;

    [Fact]
    public async Task The_castle_keeps_its_rules()
    {
        var token = 0;
        Task<JsonObject> Move(int line, int cell) =>
            Ask(
                "castle/moveToCell",
                $$"""{ "castleId": 1, "castlePosition": { "floor": 1, "line": {{line}}, "cell": {{cell}} }, "actionData": { "actionId": {{(int)CastleCellType.STANDARD_BATTLE}} } }"""
            );
        // If the answer carries no number, the last one stays, so that End still has one to send.
        async Task<JsonObject> Begin()
        {
            var answer = await Ask("castle/startBattle", """{ "castleId": 1, "listUnitHp": [{ "id": 7, "currentHp": 100 }] }""");
            token = (int?)answer["battleToken"] ?? token;
            return answer;
        }
        Task<JsonObject> End(bool won, int health, int wrong = 0) =>
            Ask(
                "castle/endBattle",
                $$"""{ "castleId": 1, "isVictory": {{(won ? "true" : "false")}}, "battleToken": {{token + wrong}}, "listUnitHp": [{ "id": 7, "currentHp": {{health}} }] }"""
            );
        async Task<JsonObject> Bless(int which) =>
            await Ask("castle/selectBlessing", $$"""{ "castleId": 1, "blessingId": {{cards[which]}} }""");
        (string What, Func<Task<JsonObject>> Call, string? Code)[] day =
        [
            ("in", () => Ask("castle/startCastle", """{ "castleId": 1 }"""), null),
            ("to the upper room", () => Move(2, 1), null),
            ("past its battle", () => Move(3, 1), "CASTLE_MOVE_NOT_ALLOWED"),
            ("a fight", Begin, null),
            ("that is lost", () => End(false, 0), null),
            ("with the fallen", Begin, "UNIT_DEAD"),
            ("tea", () => Ask("castle/usePotion", """{ "castleId": 1 }"""), null),
            ("a second cup", () => Ask("castle/usePotion", """{ "castleId": 1 }"""), "NOT_ENOUGH_ITEM"),
            ("once more", Begin, null),
            ("won with another number", () => End(true, 50, 1), "BATTLE_TOKEN_INVALID"),
            ("won", () => End(true, 50), null),
            ("won again", () => End(true, 50), "BATTLE_TOKEN_INVALID"),
            ("on without a blessing", () => Move(3, 1), "CASTLE_MOVE_NOT_ALLOWED"),
            ("a blessing", () => Bless(0), null),
            ("another one", () => Bless(1), "BLESSING_NOT_OFFERED"),
            ("to the far room", () => Move(3, 3), "CASTLE_MOVE_NOT_ALLOWED"),
            ("over a whole column", () => Move(4, 1), "CASTLE_MOVE_NOT_ALLOWED"),
            ("to the next", () => Move(3, 2), null),
        ];
        // The calls are lambdas, so they read token and cards when their turn comes, after earlier
        // steps have set them. Each step starts from the state the last one left, so their order
        // matters. The fallen hero is refused although Begin claims a health of 100: the server
        // goes by its own count.
        foreach (var (what, call, code) in day)
        {
            var answer = await call();
            Assert.Equal((what, code), (what, Error(answer)));
            // An answer without an offer leaves the cards alone, so that "another one" can send a
            // card that was offered but is no longer open.
            if (answer["blessingsToChoose"] is JsonArray { Count: > 0 } offered)
                cards = [.. offered.Select(c => (int)c!)];
        }
        // The next Monday has new rooms, and remembers who has won.
        server.Services.Clock.Offset += TimeSpan.FromDays(7);
        await player.Renew();
        var run = (await Ask("castle/startCastle", """{ "castleId": 1 }"""))["castle"]!;
        Assert.Equal((1, 1, 0), ((int)run["currentPosition"]!["line"]!, (int)run["victoryCount"]!, run["blessingList"]!.AsArray().Count));
    }

    int[] cards = [];

    [Fact]
    public async Task Each_day_brings_one_present_until_the_calendar_is_over()
    {
        // Two days of 5 milk make 10, so the third and fourth day add nothing. Two starts a day
        // show that the second one does not pay again.
        foreach (var day in new[] { 5, 10, 10, 10 })
        {
            for (var start = 0; start < 2; start++)
                Assert.Null(Error(await Ask("updateAccount")));
            Assert.Equal(day, await Purse(CurrencyEnum.MILK));
            server.Services.Clock.Offset += TimeSpan.FromDays(1);
            await player.Renew();
        }
    }

    [Fact]
    public async Task A_purse_takes_what_fits_loses_nothing_and_grows_with_the_level()
    {
        var account = server.Services.LoadAccount(long.Parse(player.Account))!;
        // 1100 is more than the 1050 that level 1 allows. The 500 gold of minigame 81 are not
        // added, and the surplus is not cut down to the limit either.
        account.player.currencies[(int)CurrencyEnum.GOLD].currentValue = 1100;
        (
            account.player.currencies[(int)CurrencyEnum.HARD].currentValue,
            account.player.currencies[(int)CurrencyEnum.HARD_PAID].currentValue
        ) = (1, 0);
        server.Services.SaveAccount(account);
        await Ask("endMinigame", """{ "minigameId": 81 }""");
        Assert.Equal(1100, await Purse(CurrencyEnum.GOLD));
        // 99 experience stop just short of level 2, and 1 more reaches it. Under the new limit of
        // 5000 there is room for the 500 gold that come with the level: 1100 + 500 = 1600.
        await Ask("endMinigame", """{ "minigameId": 82 }""");
        Assert.Equal(1, (int)(await player.Load())["level"]!);
        await Ask("endMinigame", """{ "minigameId": 83 }""");
        // The level's own present already finds the larger purse.
        Assert.Equal((2, 1600), ((int)(await player.Load())["level"]!, await Purse(CurrencyEnum.GOLD)));
        Assert.Equal(5000, (long)(await player.Load())["currencies"]![(int)CurrencyEnum.GOLD]!["currentMaxValue"]!);
    }

    [Theory]
    [InlineData(1, 600, 200, null, 401)] // what was given goes before what was paid for
    [InlineData(0, 100, 200, "NOT_ENOUGH_RESOURCE_HARD", 100)]
    public async Task Gems_are_paid_from_both_pockets(int given, int bought, int price, string? code, int left)
    {
        var account = server.Services.LoadAccount(long.Parse(player.Account))!;
        account.player.nameChangedCount = 1;
        account.player.currencies[(int)CurrencyEnum.HARD].currentValue = given;
        account.player.currencies[(int)CurrencyEnum.HARD_PAID].currentValue = bought;
        server.Services.SaveAccount(account);
        // The request does not carry the price; this ties the rows above to the number they were
        // reckoned with. 1 + 600 - 200 = 401, while 0 + 100 do not reach 200 and stay untouched.
        Assert.Equal(200, price);
        Assert.Equal(code, Error(await Ask("changeName", """{ "newName": "Wren" }""")));
        Assert.Equal(left, await Purse(CurrencyEnum.HARD) + await Purse(CurrencyEnum.HARD_PAID));
    }

    [Fact]
    public async Task Several_levels_cost_all_their_prices()
    {
        var account = server.Services.LoadAccount(long.Parse(player.Account))!;
        account.player.currencies[(int)CurrencyEnum.GOLD].currentValue = 150;
        server.Services.SaveAccount(account);
        // The levels are refused as a whole: 150 gold do not pay for them together, and nothing is
        // spent on the first ones.
        Assert.Equal("NOT_ENOUGH_RESOURCE_GOLD", Error(await Ask("unitLevelUp", """{ "unitId": 7, "targetLevel": 4 }""")));
        Assert.Equal(150, await Purse(CurrencyEnum.GOLD));
    }

    [Fact]
    public async Task Nobody_takes_over_a_login_that_belongs_to_another()
    {
        // Both identities prove themselves with their own id and secret, and send the same name
        // and word. The second is refused even so, because knowing the word does not give it a
        // name that belongs to the first.
        static JsonObject Word(JsonNode who, string name) =>
            new()
            {
                ["userId"] = (string)who["userId"]!,
                ["secret"] = (string)who["secret"]!,
                ["provider"] = "google.com",
                ["name"] = name,
                ["word"] = "lamp oil and soup",
            };
        var (one, other) = ((await player.Post("/identity/anonymous", [])).Answer, (await player.Post("/identity/anonymous", [])).Answer);
        Assert.Null(Error((await player.Post("/identity/link", Word(one, "maren"))).Answer));
        Assert.Equal("CREDENTIAL_ALREADY_IN_USE", Error((await player.Post("/identity/link", Word(other, "maren"))).Answer));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(50, 80)]
    [InlineData(90, 100)]
    public async Task The_fire_warms_and_wakes_nobody(float before, float after)
    {
        await Ask("castle/startCastle", """{ "castleId": 1 }""");
        var account = server.Services.LoadAccount(long.Parse(player.Account))!;
        // The castle must have been started before, so that entry 1 is there to change. The fire
        // then adds 30 up to 100: 50 becomes 80, 90 stops at 100, and 0 stays 0.
        var units = account.player.accountCastleManager.accountCastleMap[1].unitList;
        units.Clear();
        units.Add(new() { id = 7, currentHp = before });
        server.Services.SaveAccount(account);
        var move =
            $$"""{ "castleId": 1, "castlePosition": { "floor": 1, "line": 2, "cell": 2 }, "actionData": { "actionId": {{(int)CastleCellType.CAMP_FIRE}} } }""";
        Assert.Null(Error(await Ask("castle/moveToCell", move)));
        account = server.Services.LoadAccount(long.Parse(player.Account))!;
        Assert.Equal(after, account.player.accountCastleManager.accountCastleMap[1].unitList.Single().currentHp);
    }

    [Fact]
    public async Task The_second_errand_waits_for_the_first()
    {
        Assert.Equal("MISSION_NOT_COMPLETE", Error(await Ask("completeMission", """{ "missionListId": 9, "missionIds": [2] }""")));
    }
}
