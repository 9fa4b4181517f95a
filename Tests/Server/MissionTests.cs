/*
 * Checks, by posting to a running server, that missions are refused until enough has been done and
 * are then paid once. xUnit builds a new instance for each test, so each test gets its own folder,
 * server and player from InitializeAsync. Calls that must succeed go through Ask, which fails the
 * test on a refusal, while Claim and Open hand the refusal back to be compared. Check alternates
 * claims and deeds for a table of missions. The rows of a table share one player and one server
 * clock, so their order matters.
 */
using System.Text;
using System.Text.Json.Nodes;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Tarnwick.Server;
using Tarnwick.Tests.Client;
using Xunit;
using static Tarnwick.Records.MissionObjectiveType;

namespace Tarnwick.Tests.Server;

/// All missions of the published world, completed by real calls.
public sealed class MissionTests : IAsyncLifetime
{
    readonly string folder = Directory.CreateTempSubdirectory("tarnwick-missions").FullName;
    GameServer server = null!;
    Caller player = null!;

    /// <summary>
    /// The world is published into the folder before the server starts on it, and the sign-in needs
    /// the address of the running server, so the three steps must keep this order.
    /// </summary>
    public async Task InitializeAsync()
    {
        RealWorld.Publish(Path.Combine(folder, "published"));
        server = await TestServer.Start(folder, isDeveloper: true);
        player = await Caller.SignIn(server.Address, "demo");
    }

    /// <summary>
    /// Undoes the setup backwards. The folder goes last because the server was started on it.
    /// </summary>
    public async Task DisposeAsync()
    {
        player.Dispose();
        await server.DisposeAsync();
        Directory.Delete(folder, true);
    }

    /// <summary>
    /// The ! just silences the compiler: a null from Find passes through and fails where the caller
    /// reads internalId.
    /// </summary>
    T Get<T>(string name)
        where T : RegistryDataObject => server.Services.World.Catalogue.names.Find<T>(name)!;

    /// <summary>
    /// For calls that must succeed. A refusal stops the test here with path, body and error,
    /// instead of showing up later as a mission that stays open.
    /// </summary>
    async Task<JsonObject> Ask(string path, JsonObject body)
    {
        var (_, answer) = await player.Post(path, body);
        Assert.True(answer["error"] == null, $"{path} {body.ToJsonString()}: {answer["error"]}");
        return answer;
    }

    Task Give(string item, int amount = 1) =>
        Ask(
            "/developer/give",
            new()
            {
                ["account"] = int.Parse(player.Account),
                ["item"] = item,
                ["amount"] = amount,
            }
        );

    /// The hero who fights.
    string hero = "dorabel";

    Task Win(string name) => Win(Get<BattleData>(name).internalId);

    /// <summary>
    /// Starts a battle and reports it as won, handing the token of the first answer back in the
    /// second call. The hero is read from the field at each call, so a test can switch it
    /// beforehand.
    /// </summary>
    async Task Win(int battle)
    {
        // A function and not a variable, because a JsonNode can have one parent: putting the same
        // array into a second object would throw.
        JsonArray Team() => [Get<PlayableUnitData>(hero).internalId];
        var begun = await Ask("/accounts/startBattle", new() { ["battleId"] = battle, ["unitIds"] = Team() });
        var end = new JsonObject
        {
            ["isVictory"] = true,
            ["battleId"] = battle,
            ["battleToken"] = (int)begun["battleToken"]!,
            ["unitIds"] = Team(),
            ["aliveUnitIds"] = Team(),
        };
        await Ask("/accounts/endBattle", end);
    }

    /// Moves to the next battle of the castle and wins it.
    async Task WinInCastle()
    {
        var castle = Get<CastleData>("moonwatch").internalId;
        JsonObject About(params (string, JsonNode)[] more) =>
            new([new("castleId", castle), .. more.Select(m => KeyValuePair.Create(m.Item1, (JsonNode?)m.Item2))]);

        var begunRun = await Ask("/accounts/castle/startCastle", About());
        var run = Engine.Json.Read<CastleStartResponse>(Encoding.UTF8.GetBytes(begunRun.ToJsonString()))!.castle!;
        // Positions count floor, line and cell from 1, while the calls on the code take them from
        // 0, hence the - 1 and + 1 below.
        var (code, at) = (CastleCode.Read(run.castleCode)!, run.currentPosition);
        // Takes the first blessing on offer. A null or empty list does not match the pattern, and
        // the choice is skipped.
        if (run.chooseOneBlessingList is [var blessing, ..])
            await Ask("/accounts/castle/selectBlessing", About(("blessingId", blessing)));
        // Walks on until it reaches a cell whose room has a battle. The type starts as START_NODE
        // wherever the run stands, so a battle cell it already stands on is not taken for the next
        // one.
        for (var type = CastleCellType.START_NODE; type.Room.Battle == null; )
        {
            if (at.line == code.ColumnsOf(at.floor - 1))
                (at, type) = (new(at.floor + 1, 1, 1), CastleCellType.START_NODE);
            else
            {
                var cell = Enumerable.Range(0, 6).First(c => code.IsNext(at.floor - 1, at.line - 1, at.cell - 1, c));
                // Counted from 1, at.line is also the index from 0 of the next column, so it needs
                // no - 1. It must be read before the position is replaced.
                type = code.CellAt(at.floor - 1, at.line, cell)!.Value;
                at = new(at.floor, cell + 1, at.line + 1);
            }
            var position = new JsonObject
            {
                ["floor"] = at.floor,
                ["line"] = at.line,
                ["cell"] = at.cell,
            };
            await Ask(
                "/accounts/castle/moveToCell",
                About(("castlePosition", position), ("actionData", new JsonObject { ["actionId"] = (int)type }))
            );
        }
        JsonArray Health() => [new JsonObject { ["id"] = Get<PlayableUnitData>(hero).internalId, ["currentHp"] = 100 }];
        var begun = await Ask("/accounts/castle/startBattle", About(("listUnitHp", Health())));
        await Ask(
            "/accounts/castle/endBattle",
            About(("isVictory", true), ("battleToken", (int)begun["battleToken"]!), ("listUnitHp", Health()))
        );
    }

    Task Buy(string offer) => Ask("/accounts/gacha", new() { ["shopId"] = Get<ShopData>(offer).internalId, ["listId"] = -1 });

    /// <summary>
    /// The parameter hero hides the field, so raising somebody does not change who fights. The
    /// number is the level to reach, not the levels to add.
    /// </summary>
    Task Raise(string path, string hero, string what, int to) =>
        Ask(path, new() { ["unitId"] = Get<PlayableUnitData>(hero).internalId, [what] = to });

    async Task<string?> Claim(string list, params int[] missions)
    {
        var (_, answer) = await player.Post(
            "/accounts/completeMission",
            new()
            {
                ["missionListId"] = Get<MissionListData>(list).internalId,
                ["missionIds"] = new JsonArray([.. missions.Select(m => (JsonNode)m)]),
            }
        );
        return (string?)answer["error"];
    }

    /// <summary>
    /// The server gives the same answer for a mission that is not yet complete and for one already
    /// paid, so Check expects it before and after the payment.
    /// </summary>
    const string open = "MISSION_NOT_COMPLETE";

    /// Each mission is open until the last of its actions, and is then paid once.
    async Task Check(params (MissionObjectiveType Kind, string List, int Mission, int Times, Func<Task> Deed)[] cases)
    {
        foreach (var (kind, list, mission, times, deed) in cases)
        {
            // With Times = 3 the claim is refused after 0, 1 and 2 deeds and accepted after the
            // third. With Times = 0 the loop is skipped and the first claim must succeed.
            for (var i = 0; i < times; i++)
            {
                // The kind and i stand on both sides so that a failure names the row and the
                // round.
                Assert.Equal((kind, i, open), (kind, i, await Claim(list, mission)));
                await deed();
            }
            Assert.Equal((kind, null), (kind, await Claim(list, mission)));
            Assert.Equal((kind, open), (kind, await Claim(list, mission)));
        }
    }

    [Fact]
    public async Task Missions_that_the_server_counts_are_completed_and_paid_once()
    {
        // Both are raised before use: the deeds ask for level 51 and for the minigames 1201, 1202
        // and 1203.
        var (level, minigame) = (50, 1200);
        await Give("meg-shard", 1000);
        // Times is what is still missing when the row is reached, since earlier deeds can count
        // for later rows. Check it again when moving or adding a row.
        await Check(
            (CLEAR_BATTLE_IN_MODE, "daily", 1, 3, () => Win("kettledown-2")),
            (CLEAR_BATTLE_IN_MODE, "daily", 5, 2, () => Win("glassmere-1")),
            (LEVEL_UP_UNIT, "daily", 2, 1, () => Raise("/accounts/unitLevelUp", "tilda", "targetLevel", ++level)),
            (COLLECT_NOT_EMPTY_IDLE_LOOT, "daily", 3, 1, EmptyTowers),
            (COLLECT_GACHA, "daily", 4, 1, () => Buy("free-dip")),
            (BUY_ITEM_FROM_SECTION, "daily", 6, 1, () => Buy("sack-of-gold")),
            // The free wish already counted.
            (SUMMON_UNIT, "weekly", 3, 4, () => Buy("dip")),
            (EVOLVE_HERO, "weekly", 4, 1, () => Raise("/accounts/unitUpgrade", "meg", "targetStarLevel", 3)),
            // The first victory brings gems in addition to gold and experience.
            (COLLECT_ITEM_IN_MODE, "achievements", 30, 10, () => Win("beanstalk-1")),
            (COMPLETE_CASTLE_TYPE, "weekly", 2, 10, WinInCastle),
            (COMPLETE_MINIGAMES, "achievements", 16, 3, () => Ask("/accounts/endMinigame", new() { ["minigameId"] = ++minigame })),
            (TOTAL_ITEM, "odd-jobs", 2, 1, () => Give("brackle-button", 10))
        );

        // Towers that were just emptied contain nothing.
        async Task EmptyTowers()
        {
            // This moves the clock of the whole server, so the rows that follow also run half an
            // hour later. The second collection comes with no time in between and must still be
            // accepted without an error.
            server.Services.Clock.Offset += TimeSpan.FromMinutes(30);
            await Ask("/accounts/collectIdleRewards", []);
            await Ask("/accounts/collectIdleRewards", []);
        }
    }

    [Fact]
    public async Task Missions_about_the_players_state_are_completed_immediately()
    {
        // The old caller is disposed here because DisposeAsync reaches just the one that is in the
        // field at the end.
        player.Dispose();
        player = await Caller.SignIn(server.Address);
        hero = "tilda";
        // A stack gives out the last name first, so Grow raises meg, then tansy, then tilda, one
        // in each of its three rounds. A fourth Pop would throw.
        var growing = new Stack<string>(["tilda", "tansy", "meg"]);
        foreach (var shard in new[] { "tilda-shard", "tansy-shard", "meg-shard" })
            await Give(shard, 1000);
        // One enumerator is shared by all calls of Advance, so ten calls win ten successive
        // battles and not the first one ten times.
        var story = server
            .Services.World.Catalogue.GetRegionList(BattleModeEnum.NORMAL)!
            .regionList.SelectMany(r => r.battleDataIds)
            .GetEnumerator();
        // The list is locked now, but the second Check below expects the ordinary refusal from it,
        // so that one has to stay behind the first, during which the list opens.
        Assert.Equal("MISSION_LIST_LOCKED", await Claim("odd-jobs", 1));
        await Check(
            (GET_STARS_IN_MODE, "achievements", 7, 10, Advance),
            (COMPLETE_BATTLE_WITH_ID, "achievements", 5, 9, () => Win("kettledown-1")),
            (HAS_UNIT, "achievements", 18, 1, () => Give("dimity-card")),
            (TOTAL_CURRENCY, "achievements", 12, 1, () => Give("gold", 12_500)),
            (UP_PLAYER_LEVEL, "achievements", 14, 1, () => Give("experience", 10_000)),
            (COLLECT_HEROES, "achievements", 10, 1, () => GiveAll("ansel-card", "wren-card", "wick-card", "moira-card", "jamb-card")),
            (UPGRADE_UNITS_TO_LEVEL, "achievements", 9, 3, Grow),
            // Fifty victories in the castle of an event do not count.
            (COMPLETE_CASTLE_TYPE, "achievements", 17, 2, Climb),
            // The server cannot check this one.
            (BIND_SNS_ACCOUNT, "achievements", 15, 0, () => Task.CompletedTask)
        );
        await Check((HAS_ITEM, "odd-jobs", 1, 1, () => Give("cog")), (WEBSITE, "odd-jobs", 3, 0, () => Task.CompletedTask));

        Task Climb()
        {
            // Writes the victories straight into the stored account instead of playing fifty runs.
            var account = server.Services.LoadAccount(long.Parse(player.Account))!;
            var runs = account.player.accountCastleManager.accountCastleMap;
            // In the first round the map is empty, so moonrise-tower gets its victories and the
            // next claim must still be refused. The second round finds that entry, picks moonwatch
            // and completes the mission.
            var castle = Get<CastleData>(runs.Count == 0 ? "moonrise-tower" : "moonwatch").internalId;
            runs[castle] = new() { castleId = castle, victoryCount = 50 };
            server.Services.SaveAccount(account);
            return Task.CompletedTask;
        }

        Task Advance()
        {
            story.MoveNext();
            return Win(story.Current);
        }

        async Task GiveAll(params string[] items)
        {
            foreach (var item in items)
                await Give(item);
        }

        // Gold and milk are given anew in each round, so no hero depends on what the one before
        // has left over.
        async Task Grow()
        {
            var name = growing.Pop();
            await Give("gold", 1_000_000);
            await Give("milk", 1_000_000);
            await Raise("/accounts/unitUpgrade", name, "targetStarLevel", 2);
            await Raise("/accounts/unitLevelUp", name, "targetLevel", 30);
        }
    }

    async Task<string?> Open(params int[] chests)
    {
        var (_, answer) = await player.Post(
            "/accounts/collectChest",
            new()
            {
                ["missionListId"] = Get<MissionListData>("daily").internalId,
                ["chestIds"] = new JsonArray([.. chests.Select(c => (JsonNode)c)]),
            }
        );
        return (string?)answer["error"];
    }

    [Fact]
    public async Task A_new_day_resets_daily_missions_but_not_weekly_ones()
    {
        var errands = 0;
        // Thirteen errands are four days of three and one more on the fifth. RunErrand claims a
        // daily mission each time, and these claims are what the weekly mission counts.
        await Check((COMPLETE_MISSION_IN_LIST, "weekly", 1, 13, RunErrand));
        // The fifth day has a single paid mission, which is enough for chest 0 but not for chest
        // 1. A chest that was already opened is refused as closed too.
        Assert.Equal("MISSION_CHEST_CLOSED", await Open(1));
        Assert.Null(await Open(0));
        Assert.Equal("MISSION_CHEST_CLOSED", await Open(0));

        // Three a day, from Wednesday to Sunday. A mission that was paid yesterday can be completed again, but not claimed.
        async Task RunErrand()
        {
            // The old number makes the choice: 0, 1 and 2 give the missions 1, 4 and 6, and 3
            // starts again with mission 1.
            var (mission, deed) = (errands++ % 3) switch
            {
                0 => (1, (Func<Task>)WinThree),
                1 => (4, () => Buy("free-dip")),
                _ => (6, () => Buy("sack-of-gold")),
            };
            // The counter is already raised here, so > 1 leaves out the very first errand. The day
            // changes before errands 4, 7, 10 and 13, when three paid missions allow all three
            // chests to be opened.
            if (errands > 1 && mission == 1)
            {
                Assert.Null(await Open(0, 1, 2));
                server.Services.Clock.Offset += TimeSpan.FromDays(1);
                await player.Renew();
                Assert.Equal("MISSION_CHEST_CLOSED", await Open(0));
            }
            // The claims around the deed prove the reset: progress left from yesterday would let
            // this one succeed, and a payment left from yesterday would make the one after the
            // deed fail.
            Assert.Equal(open, await Claim("daily", mission));
            await deed();
            Assert.Null(await Claim("daily", mission));
        }

        async Task WinThree()
        {
            for (var i = 0; i < 3; i++)
                await Win("kettledown-2");
        }
    }

    [Fact]
    public async Task Ten_wishes_at_once_count_ten_times()
    {
        await Give("gems", 10_000);
        Assert.Equal(open, await Claim("weekly", 3));
        // In the first test a free wish and four single ones complete this mission, so five are
        // enough. Ten in one purchase must complete it, and would leave it open if they counted as
        // one.
        await Buy("ten-dips");
        Assert.Null(await Claim("weekly", 3));
    }
}
