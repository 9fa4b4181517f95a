/*
 * Plays castles on a small server and checks movement, battles, blessings, healing and rewards.
 * The helpers turn a move, or the start or end of a battle, into a request and return the refusal
 * code, or null when it is accepted; Live runs such steps in order. Begin stores the battle's
 * number for End, and End stores the offered blessings for Bless, so these are called in that
 * order. Run starts a run or returns the current one, which lets a test read the state between
 * steps.
 */
using System.Text.Json.Nodes;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Xunit;

namespace Tarnwick.Tests.Server;

/// Playing through a castle. The tower has two floors; the hut has a camp fire and an alchemic circle beside each other.
public sealed class CastleTests()
    : SmallServer(
        $$"""
        "castle tower": {
            "id": 1, "floors": ["cellar", "attic"], "chestLoots": ["7 gold"], "regenUnitsItemData": "tea", "freeRegenTimer": 60,
            "blessingList": ["luck", "might", "calm"], "battlesGivingBlessings": "Standard",
        },
        "castle floor cellar": { "mapString": "s bf bbb ac c E", "lootEndChest": ["100 gold"], "battles": [{ "loots": ["30 gold"] }, {}, {}] },
        "castle floor attic": { "mapString": "s cc c E", "lootEndChest": ["500 gold"], "battles": [{}, {}, {}] },
        "castle hut": { "id": 2, "floors": ["hut"] },
        "castle floor hut": { "mapString": "s bb faf c E", "battles": [{}, {}, {}] },
        "castle keep": {
            "id": 3, "floors": ["keep"], "startingBlessingList": ["thrift", "missed"],
            "blessingList": ["luck", "might", "calm"], "battlesGivingBlessings": "Boss",
        },
        "blessing thrift": { "skill": "thick-skin", "lootBoosts": ["0.5 gold"] },
        "blessing missed": { "skill": "thick-skin", "targetType": "SpecificUnit", "targetUnit": "wren", "lootBoosts": ["2 gold"] },
        "castle floor keep": { "mapString": "s bm e BB E", "battles": [{ "loots": ["2 gold"] }, { "loots": ["20 gold"] }, { "loots": ["200 gold"] }] },
        "castle house": { "id": 4, "floors": ["house"] },
        "castle floor house": { "mapString": "s {{string.Join(
            ' ',
            quiet.Select(t => $"{t.Room.Letter}{t.Room.Letter} {t.Room.Letter}")
        )}} E" },
        "blessing luck": { "skill": "thick-skin" }, "blessing might": { "skill": "thick-skin" }, "blessing calm": { "skill": "thick-skin" },
        "gear tea": { "id": 421 },
        "timetable year": { "opens": { "castle tower": "every Monday", "castle hut": "every Monday", "castle keep": "every Monday", "castle house": "every Monday" } },
        """,
        levels: "{ \"id\": 1, \"castleInitialPower\": 5000 }"
    )
{
    /// The kinds of rooms without a battle.
    static readonly CastleCellType[] quiet = [.. Enum.GetValues<CastleCellType>().Where(t => t.Room is { IsClosed: false, Battle: null })];

    // The castle that the helpers ask for. A test that plays another one sets it before its first
    // Run.
    int castle = 1;
    int token;
    // The energy that End reports; one test raises it to 600 to see it cut to the limit.
    float gauge = 6;
    JsonArray cards = [];

    /// The run as the end of the last battle has left it.
    JsonNode? left;

    async Task<JsonNode> Run() => (await Ask("castle/startCastle", $$"""{ "castleId": {{castle}} }"""))["castle"]!;

    Task<string?> To(CastleCellType room, int line, int cell, int floor = 1) =>
        Refusal(
            "castle/moveToCell",
            $$"""{ "castleId": {{castle}}, "castlePosition": { "floor": {{floor}}, "line": {{line}}, "cell": {{cell}} }, "actionData": { "actionId": {{(int)room}} } }"""
        );

    Task<string?> ToBattle(int line, int cell) => To(CastleCellType.STANDARD_BATTLE, line, cell);

    // Claims a health of 100 for whoever fights. UNIT_DEAD after a lost battle shows that the
    // server goes by the health it has stored instead.
    async Task<string?> Begin(int hero = 7)
    {
        var (_, answer) = await player.Post(
            "/accounts/castle/startBattle",
            new() { ["castleId"] = castle, ["listUnitHp"] = new JsonArray(new JsonObject { ["id"] = hero, ["currentHp"] = 100 }) }
        );
        token = (int?)answer["battleToken"] ?? token;
        return (string?)answer["error"];
    }

    // A number other than 0 makes the battle's number wrong on purpose, and hero names who is said
    // to have fought. The answer is read here and not through Refusal, because it also brings the
    // blessings and the run.
    async Task<string?> End(bool wins, float health, int number = 0, int hero = 7)
    {
        var (_, answer) = await player.Post(
            "/accounts/castle/endBattle",
            new()
            {
                ["castleId"] = castle,
                ["isVictory"] = wins,
                ["battleToken"] = token + number,
                ["listUnitHp"] = new JsonArray(new JsonObject { ["id"] = hero, ["currentHp"] = health }),
                ["mapEnemyHp"] = new JsonObject { ["0"] = 40 },
                ["ultimate"] = gauge,
            }
        );
        // Without an offer the former cards stay. The run is overwritten by whatever came, so it
        // has to be compared before the next End.
        cards = answer["blessingsToChoose"] as JsonArray ?? cards;
        left = answer["castle"];
        return (string?)answer["error"];
    }

    Task<string?> Bless(int which) => Refusal("castle/selectBlessing", $$"""{ "castleId": {{castle}}, "blessingId": {{cards[which]}} }""");

    Task<string?> Drink() => Refusal("castle/usePotion", $$"""{ "castleId": {{castle}} }""");

    [Fact]
    public async Task A_player_moves_room_by_room_and_is_paid_once_for_each()
    {
        // A second hero of the player's own, for the steps in which somebody else fights.
        Change(p => p.unitInventory.content.Add(new() { id = 9 }));
        await Run();
        await Live(
            ("a fight before the first room", () => Begin(), "BATTLE_LOCKED"),
            ("a fire where there is none", () => To(CastleCellType.CAMP_FIRE, 2, 1), "CASTLE_MOVE_NOT_ALLOWED"),
            ("to the upper room", () => ToBattle(2, 1), null),
            ("past its battle", () => ToBattle(3, 1), "CASTLE_MOVE_NOT_ALLOWED"),
            ("with a stranger", () => Begin(8), "UNIT_NOT_OWNED"),
            (
                "with Dorabel and Dorabel",
                () => Refusal("castle/startBattle", """{ "castleId": 1, "listUnitHp": [{ "id": 7 }, { "id": 7 }] }"""),
                "BAD_TEAM"
            ),
            ("a fight", () => Begin(), null),
            ("that is lost", () => End(false, 0), null)
        );
        var battle = (await Run())["lastCastleBattle"]!;
        // What End reported of the lost battle is kept for the next try: the enemy's 40 health and
        // the energy of 6.
        Assert.Equal((40, 6), ((int)battle["mapEnemyHp"]!["0"]!, (int)battle["ultimate"]!));
        await Live(
            ("with the fallen", () => Begin(), "UNIT_DEAD"),
            ("tea", Drink, null),
            ("a second cup", Drink, "ERROR_NOT_ENOUGH_"),
            ("which fills the gauge", async () => $"{(await Run())["potionUsed"]}", "true"),
            ("once more", () => Begin(), null),
            ("with her again", async () => $"{(await Run())["team"]![0]!["id"]}", "7"),
            ("with somebody else", () => Begin(9), null),
            ("who is remembered, too", async () => $"{(await Run())["team"]![0]!["id"]}", "9"),
            ("and with her", () => Begin(), null),
            ("won with another number", () => End(true, 50, 1), "BATTLE_TOKEN_INVALID"),
            ("won by somebody else", () => End(true, 50, hero: 9), "BAD_TEAM"),
            ("won", () => End(true, 50), null),
            ("and told so", async () => $"{JsonNode.DeepEquals(left, await Run())}", "True"),
            ("won again", () => End(true, 50), "BATTLE_TOKEN_INVALID"),
            ("for one battle", async () => $"{(await Run())["potionUsed"]}", "false"),
            ("on without a blessing", () => ToBattle(3, 1), "CASTLE_MOVE_NOT_ALLOWED"),
            ("a blessing", () => Bless(0), null),
            ("another one", () => Bless(1), "BLESSING_NOT_OFFERED"),
            ("to the far room", () => ToBattle(3, 3), "CASTLE_MOVE_NOT_ALLOWED"),
            ("over a whole column", () => To(CastleCellType.ALCHEMIC_CIRCLE, 4, 1), "CASTLE_MOVE_NOT_ALLOWED"),
            ("to the next", () => ToBattle(3, 2), null),
            ("with the energy of the last battle", async () => $"{(await Run())["lastCastleBattle"]!["ultimate"]}", "6"),
            ("against healthy enemies", async () => $"{(await Run())["lastCastleBattle"]!["mapEnemyHp"]}", "{}"),
            ("a fight", () => Begin(), null),
            ("that nobody outlives is won", () => End(true, 0), null),
            ("a blessing", () => Bless(2), null),
            ("up before the end of the floor", () => To(CastleCellType.START_NODE, 1, 1, floor: 2), "CASTLE_MOVE_NOT_ALLOWED"),
            ("a chest", () => To(CastleCellType.CHEST, 4, 2), null),
            ("and one more", () => To(CastleCellType.CHEST, 5, 1), null),
            ("the end of the floor", () => To(CastleCellType.FLOOR_END_CHEST, 6, 1), null),
            ("past the stairs", () => To(CastleCellType.CHEST, 2, 1, floor: 2), "CASTLE_MOVE_NOT_ALLOWED"),
            ("upstairs", () => To(CastleCellType.START_NODE, 1, 1, floor: 2), null),
            ("where the player stays", async () => $"{(await Run())["currentPosition"]!["floor"]}", "2"),
            ("a chest", () => To(CastleCellType.CHEST, 2, 1, floor: 2), null),
            ("a last chest", () => To(CastleCellType.CHEST, 3, 1, floor: 2), null),
            ("under the roof", () => To(CastleCellType.FLOOR_END_CHEST, 4, 1, floor: 2), null),
            ("through the roof", () => To(CastleCellType.START_NODE, 1, 1, floor: 3), "CASTLE_MOVE_NOT_ALLOWED")
        );
        // 1688 in all: two victories at 30, four chests at 7 and the ends of both floors. The
        // second report of the same victory has not paid again.
        Assert.Equal(1000 + 2 * 30 + 4 * 7 + 100 + 500, await Purse(CurrencyEnum.GOLD));
        Assert.Equal(2, (await Run())["blessingList"]!.AsArray().Count);
        // Battles count when they begin: hero 7 has four accepted starts, one of them given up
        // when hero 9 took her place. Refused starts do not count.
        Assert.Equal(4, server.Services.LoadAccount(long.Parse(player.Account))!.player.unitInventory.content[0].battleCount);

        // The next Monday brings new rooms, but keeps the victories.
        await Later(24 * 7);
        // The old run cannot be used after its week, not even for a potion, until Run has begun a
        // new one.
        await Live(("on where the old run ended", Drink, "CASTLE_CLOSED"));
        var next = await Run();
        Assert.Equal(
            (1, 1, 2),
            ((int)next["currentPosition"]!["floor"]!, (int)next["currentPosition"]!["line"]!, (int)next["victoryCount"]!)
        );
        Assert.Empty(next["blessingList"]!.AsArray());
        // Tea is free once an hour.
        await Live(
            ("tea", Drink, null),
            ("an hour later", () => Later(1.01), null),
            ("more tea", Drink, null),
            ("five hours later", () => Later(5), null),
            ("still more", Drink, null),
            ("but only one cup", Drink, "ERROR_NOT_ENOUGH_")
        );
    }

    [Fact]
    public async Task Others_see_on_which_floor_a_player_is_until_the_week_is_over()
    {
        // The progress list follows the order of the enum's values, so the index is the mode's
        // position among them and not its number.
        async Task<int> Floor() =>
            (int)(await player.Profile())["progress"]![Array.IndexOf(Enum.GetValues<BattleModeEnum>(), BattleModeEnum.CASTLE)]!;
        Assert.Equal(0, await Floor());
        await Run();
        Assert.Equal(1, await Floor());
        await Later(24 * 7);
        Assert.Equal(0, await Floor());
    }

    [Fact]
    public async Task A_late_battle_counts_for_its_own_run_but_not_for_the_next()
    {
        // In the first round last week's run is still the current one, and its late victory pays
        // 30. In the second, Run has replaced it before the end is sent, so the battle's number is
        // no longer valid and the purse stays at 1030.
        foreach (var isNextRun in new[] { false, true })
        {
            await Run();
            await Live(
                ("to a battle", () => ToBattle(2, 1), null),
                ("it begins", () => Begin(), null),
                ("a week later", () => Later(24 * 7), null)
            );
            if (isNextRun)
                await Run();
            Assert.Equal(isNextRun ? "BATTLE_TOKEN_INVALID" : null, await End(true, 100));
        }
        Assert.Equal(1000 + 30, await Purse(CurrencyEnum.GOLD));
        // There was no battle left for a blessing.
        Assert.Empty(cards);
    }

    // A fire adds 30 up to 100, so 50 becomes 80 and 90 stops at 100. A circle lifts 0 to 50 and
    // leaves 30 as it is.
    [Theory]
    [InlineData(CastleCellType.CAMP_FIRE, 0, 0)] // a fire heals, but revives nobody
    [InlineData(CastleCellType.CAMP_FIRE, 50, 80)]
    [InlineData(CastleCellType.CAMP_FIRE, 90, 100)]
    [InlineData(CastleCellType.ALCHEMIC_CIRCLE, 0, 50)] // a circle revives, but heals nobody
    [InlineData(CastleCellType.ALCHEMIC_CIRCLE, 30, 30)]
    public async Task Camp_fires_heal_and_circles_revive(CastleCellType room, float before, float after)
    {
        castle = 2;
        await Run();
        await Live(
            ("to a battle", () => ToBattle(2, 1), null),
            ("a fight", () => Begin(), null),
            ("that costs something", () => End(true, before), null),
            ("to the room", () => To(room, 3, room == CastleCellType.CAMP_FIRE ? 1 : 2), null)
        );
        Assert.Equal(after, (float)Assert.Single((await Run())["unitList"]!.AsArray())!["currentHp"]!);
    }

    [Fact]
    public async Task Something_happens_in_every_kind_of_room()
    {
        castle = 4;
        await Run();
        foreach (var (place, type) in quiet.Index())
            await Live(
                ("to one of two", () => To(type, 2 * place + 2, 1), null),
                ("to the one behind", () => To(type, 2 * place + 3, 1), null)
            );
    }

    [Fact]
    public async Task Each_kind_of_guard_has_its_own_reward_and_nobody_becomes_healthier_than_healthy()
    {
        (castle, gauge) = (3, 600);
        var run = await Run();
        Assert.Equal(2, run["blessingList"]!.AsArray().Count);
        // A beginner meets enemies who are worth the climb.
        Assert.Equal(5000, (long)run["playerPowerAtStart"]!);
        // The camp does stand at this place on the map, so it is refused for its kind and not for
        // a wrong position.
        await Live(("to people who are not for hire", () => To(CastleCellType.MERCENARY_CAMP, 2, 2), "CASTLE_MOVE_NOT_ALLOWED"));
        // One blessing brings half as much again, the other one nothing without its hero.
        (CastleCellType Room, long Gold)[] guards =
        [
            (CastleCellType.STANDARD_BATTLE, 1003),
            (CastleCellType.ELITE_BATTLE, 1033),
            (CastleCellType.BOSS_BATTLE, 1333),
        ];
        foreach (var (place, (room, gold)) in guards.Index())
        {
            await Live(
                ("to the guard", () => To(room, place + 2, 1), null),
                ("a fight", () => Begin(), null),
                ("won", () => End(true, 500), null)
            );
            Assert.Equal((room, gold), (room, await Purse(CurrencyEnum.GOLD)));
        }
        // There is nobody left to fight with a blessing.
        Assert.Empty(cards);
        run = await Run();
        // End reported an energy of 600 and a health of 500; what is kept is cut to the size of
        // the gauge and to 100.
        Assert.Equal((3, GameConstants.ultimateSkillGaugeSize), ((int)run["victoryCount"]!, (float)run["lastCastleBattle"]!["ultimate"]!));
        Assert.Equal(100, (int)Assert.Single(run["unitList"]!.AsArray())!["currentHp"]!);
    }
}
