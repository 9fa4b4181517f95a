/*
 * Plays timed events on a server that the tests share through a fixture: entering, battles,
 * energy, adverts, castles and the letter with the prize. A test sets the clock to a date, signs
 * in a caller and enters the event, because battles, refills and castles are refused before that.
 * Questions go through Ask, and Error and Now read a refusal or a new quantity from the answer.
 * Change goes past the requests and edits the stored account. Wait moves the clock of the
 * services, and after a long jump a caller calls Renew before asking again.
 */
using System.Text.Json.Nodes;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;
using Tarnwick.Server;
using Xunit;

namespace Tarnwick.Tests.Server;

/// Timed events from their announcement to the letter with the rewards.
public sealed class EventTests(CompanyTests.Everything everything) : IClassFixture<CompanyTests.Everything>
{
    /// <summary>
    /// xUnit builds the class anew for each test, so Begin runs before each of them, while the
    /// fixture stays the same.
    /// </summary>
    readonly Services services = everything.Begin();

    T Find<T>(string name)
        where T : DataAsset => services.World.Catalogue.names.Find<T>(name)!;

    void Wait(double minutes) => services.Clock.Offset += TimeSpan.FromMinutes(minutes);

    /// <summary>
    /// Loads the account, edits it and stores it, so it belongs between two requests and not beside
    /// one that is still running. An assertion in the action looks at the stored state instead of
    /// an answer.
    /// </summary>
    void Change(Caller player, Action<AccountPlayer> change)
    {
        var account = services.LoadAccount(long.Parse(player.Account))!;
        change(account.player);
        services.SaveAccount(account);
    }

    /// Schedules an event: announced immediately, open from the first to the fourth minute, and visible for one more.
    async Task<Caller> Announce(string name)
    {
        // The tests step over the borders with a tenth of a minute to spare: 1.1 is open, 1.1 + 3
        // = 4.1 is closed but still visible, and 5.1 is gone. The test that gets the player has to
        // dispose of it.
        var player = await Caller.SignIn(everything.Server.Address, "demo");
        await player.Post(
            "/developer/event",
            new()
            {
                ["item"] = name,
                ["before"] = 1,
                ["minutes"] = 3,
                ["after"] = 1,
            }
        );
        return player;
    }

    static async Task<JsonObject> Ask(Caller player, string path, JsonObject question) => (await player.Post(path, question)).Answer;

    /// <summary>
    /// Null means that the request was accepted, and many assertions below rest on that.
    /// </summary>
    static string? Error(JsonObject answer) => (string?)answer["error"];

    static Task<JsonObject> Enter(Caller player, EventData record) =>
        Ask(player, "/accounts/startEvent", new() { ["playerEventId"] = record.internalId });

    /// The new quantity of an item in an answer; null if it has not changed.
    static long? Now(JsonObject answer, ItemData item) =>
        (long?)answer["changes"]?.AsArray().LastOrDefault(c => (int?)c!["itemId"] == item.internalId)?["newValue"];

    /// <summary>
    /// Builds new nodes with each call, because a JsonNode can have only one parent and End puts
    /// the same team into two properties.
    /// </summary>
    JsonArray Team(params string[] heroes) => [.. heroes.Select(h => JsonValue.Create(Find<PlayableUnitData>(h).internalId))];

    Task<JsonObject> Begin(Caller player, string battle, params string[] heroes) =>
        Ask(player, "/accounts/startBattle", new() { ["battleId"] = Find<BattleData>(battle).internalId, ["unitIds"] = Team(heroes) });

    /// All heroes survive.
    async Task<JsonObject> Win(Caller player, string battle, params string[] heroes)
    {
        // A refused start brings no token, so its answer is returned as it is. A test can thus
        // read the error of either step from the result.
        var begun = await Begin(player, battle, heroes);
        return Error(begun) != null ? begun : await End(player, battle, (int)begun["battleToken"]!, heroes);
    }

    /// <summary>
    /// The token is a parameter so that a battle can also be ended long after it began, as the test
    /// of the fair does with an old one.
    /// </summary>
    Task<JsonObject> End(Caller player, string battle, int token, params string[] heroes) =>
        Ask(
            player,
            "/accounts/endBattle",
            new()
            {
                ["isVictory"] = true,
                ["battleId"] = Find<BattleData>(battle).internalId,
                ["battleToken"] = token,
                ["unitIds"] = Team(heroes),
                ["aliveUnitIds"] = Team(heroes),
            }
        );

    [Fact]
    public async Task A_fair_is_announced_played_on_two_paths_ranked_closed_and_paid()
    {
        services.Clock.Now = new DateTime(2027, 3, 3, 12, 0, 0, DateTimeKind.Utc);
        var fair = Find<SeasonalEventData>("lantern-fair");
        using var player = await Announce("lantern-fair");
        Assert.Equal("EVENT_NOT_STARTED", Error(await Enter(player, fair)));

        Wait(1.1);
        // The fair is open by now, but a battle needs an entry first. The refusal has the same
        // code as the one after the end.
        Assert.Equal("EVENT_IS_ALREADY_ENDED", Error(await Win(player, "lantern-fair-easy-1", "wren")));
        var entered = await Enter(player, fair);
        var board = (string)entered["accountEvent"]!["leaderboardKey"]!;
        // The first entry hands out 10 energy and reports it as a change, so Now can read it.
        Assert.Equal(10, Now(entered, fair.Energy.Item!));
        Assert.NotNull(entered["accountMissionsManager"]!["missions"]![$"{fair.MissionList!.internalId}"]);

        // The score grows with the strength of the enemies, and by a fifth with Supports.
        var strength = UnitStatsHelpers.ComputeEnemyTeamPower(Find<BattleData>("lantern-fair-easy-1").GetEnemyList());
        var plain = await Win(player, "lantern-fair-easy-1", "wren");
        // A strength of 2000, for example, gives 10 + 2000 / 100 = 30 points. With wren alone
        // nothing is added for the team.
        Assert.Equal(10 + strength / 100, Now(plain, fair.ScoreItem!));
        // Battles of a path open one after the other, and none of this path has been won yet.
        Assert.Equal("BATTLE_LOCKED", Error(await Win(player, "lantern-fair-fair-3", "wren")));
        // The third path requires progress in the story.
        Change(player, p =>
        {
            // Takes the story battle out of the history of each region, whichever holds it, so
            // that the account counts as one that has not won it.
            foreach (var region in p.accountBattleHistoryManager.battleHistorySummaries.Values)
                region.regionBattleHistories.Remove(Find<BattleData>("inkspill-3").internalId);
        });
        Assert.Equal("BATTLE_LOCKED", Error(await Begin(player, "lantern-fair-brave-1", "wren")));
        var alone = Now(await Win(player, "lantern-fair-fair-1", "wren"), fair.ScoreItem!)!.Value;
        var score = Now(await Win(player, "lantern-fair-fair-1", "wren", "tuft"), fair.ScoreItem!)!.Value;
        // Now gives the running total, so the gain of a battle is a difference. If the totals are
        // 30, 60 and 96, wren alone won 30 and the same battle with tuft brought 36.
        Assert.True(score - alone > alone - Now(plain, fair.ScoreItem!));
        // Won at once, it brings the points of the last team.
        var atOnce = new JsonObject { ["battleId"] = Find<BattleData>("lantern-fair-fair-1").internalId, ["countReplayId"] = 0 };
        var twice = Now(await Ask(player, "/accounts/instantReplay", atOnce), fair.ScoreItem!)!.Value;
        // With the totals of 60 and 96 from above, the replay has to lead to 96 + 36 = 132.
        Assert.Equal(score - alone, twice - score);
        score = twice;

        // There are other players on the board, and entering again changes nothing.
        var again = await Enter(player, fair);
        Assert.Equal((int)entered["accountEvent"]!["schedulerEventId"]!, (int)again["accountEvent"]!["schedulerEventId"]!);
        // Null and not 0: the second entry must leave the score out of its changes altogether.
        Assert.Null(Now(again, fair.ScoreItem!));
        // Battles are counted here and not victories: easy-1 and fair-1 make two, although fair-1
        // was won twice and then replayed.
        Assert.Equal(2, Won(again));
        Assert.Equal(score, (long)again["leaderboardData"]!["score"]!);
        // The upper bound is the largest long, so no score is too high for the range.
        var range = new JsonObject
        {
            ["leaderboard"] = new JsonObject { ["name"] = board },
            ["range"] = new JsonObject { ["maxValue"] = long.MaxValue },
        };
        Assert.Contains((await Ask(player, "/api/leaderboards/rooms/scores/range", range))["entries"]!.AsArray(), e =>
            (string?)e!["player"] == player.User
        );

        Assert.Null(Error(await Ask(player, "/accounts/adsBoost", new() { ["adsId"] = fair.boostAd.ID })));
        // This battle is begun while the fair is open and left unfinished. Its token is tried
        // again in the next fair.
        var late = (int)(await Begin(player, "lantern-fair-easy-1", "wren"))["battleToken"]!;
        Wait(3);
        Assert.Equal("EVENT_IS_ALREADY_ENDED", Error(await Win(player, "lantern-fair-easy-1", "wren")));
        Assert.Equal("EVENT_IS_ALREADY_ENDED", Error(await Ask(player, "/accounts/instantReplay", (JsonObject)atOnce.DeepClone())));
        var prize = (await player.Letters()).Single(l => (string?)l!["kind"] == "LEADERBOARD_REWARD")!;
        // The gems are read before the letter is collected, since only the comparison with the
        // later value shows that the prize has reached the purse.
        var gems = (await player.Load())["currencies"]![(int)CurrencyEnum.HARD]!["currentValue"]!;
        var collected = await Ask(player, "/accounts/inbox/collectGift", new() { ["notificationId"] = new JsonArray((int)prize["id"]!) });
        Assert.NotEmpty(collected["changes"]!.AsArray());
        Assert.True((long)(await player.Load())["currencies"]![(int)CurrencyEnum.HARD]!["currentValue"]! > (long)gems);
        // A collected letter stays in the list, so it is still found here.
        Assert.Single(await player.Letters(), l => (string?)l!["kind"] == "LEADERBOARD_REWARD");

        Wait(1);
        Assert.Null(services.World.Timetable.Open(services.Clock.Now, ScheduleKind.PlayerEvent, fair.internalId));

        // The next fair begins at 0 for all players. Only energy that was bought is kept.
        Change(player, p => p.inventoryManager.Get(fair.Energy.Item!).quantity = 25);
        // The 25 energy set just before is more than the 10 that an entry hands out, so it would
        // show if the next entry set it back to 10.
        Wait(24 * 60);
        using var other = await Announce("lantern-fair");
        Wait(1.1);
        await player.Renew();
        var anew = await Enter(player, fair);
        // The reset has to be reported as a change. For an untouched score Now would give null,
        // and 0 == null is false. The whole answer is shown when this fails.
        Assert.True(0 == Now(anew, fair.ScoreItem!), anew.ToJsonString());
        Assert.Equal(0, Won(anew));
        // The victories of the first fair no longer count, so the path has to be opened again from
        // its first battle.
        Assert.Equal("BATTLE_LOCKED", Error(await Begin(player, "lantern-fair-easy-2", "wren")));
        Change(player, p =>
        {
            Assert.Equal(25, p.inventoryManager.Get(fair.Energy.Item!).quantity);
            Assert.Empty(p.accountBoostManager.boosts);
        });
        // A battle that was begun in the first fair brings nothing in the second, even though the
        // same fair is open again and the player has entered it.
        Assert.Equal("BATTLE_TOKEN_INVALID", Error(await End(player, "lantern-fair-easy-1", late, "wren")));

        int Won(JsonObject answer) =>
            fair.difficulties.Sum(d =>
                answer["battleHistorySummaries"]![$"{d.region.internalId}"]!["regionBattleHistories"]!.AsObject().Count
            );
    }

    [Fact]
    public async Task Energy_is_refilled_over_time_and_for_a_rising_price()
    {
        services.Clock.Now = new DateTime(2027, 1, 18, 12, 0, 0, DateTimeKind.Utc);
        var fair = Find<RegionalEventData>("goblin-market");
        var (shoes, refill) = (fair.Energy.Item!, new JsonObject { ["configId"] = fair.Energy.RefreshID });
        using var player = await Caller.SignIn(everything.Server.Address, "demo");
        // Without an entry there is no energy to refill, and right after the entry it is full, so
        // a refill is refused both times.
        Assert.NotNull(Error(await Ask(player, "/accounts/item/refresh", refill)));
        Assert.NotNull((await Enter(player, fair))["energyMap"]![$"{fair.internalId}"]);
        Assert.Equal("ENERGY_FULL", Error(await Ask(player, "/accounts/item/refresh", refill)));
        // The energy is taken when a battle begins, so these need not be ended: 10 - 3 = 7.
        for (var i = 0; i < 3; i++)
            await Begin(player, "goblin-market-easy-1", "wren");

        // After 2.4 periods two have been refilled, and the rest counts for the next one.
        var period = fair.Energy.refillTime;
        Wait(2.4 * period);
        await player.Renew();
        var fought = await Begin(player, "goblin-market-easy-1", "wren");
        // 7 left, 2 refilled and 1 spent on this battle: 7 + 2 - 1 = 8.
        Assert.Equal(8, Now(fought, shoes));
        var since = (long)fought["energyMap"]![$"{fair.internalId}"]![$"{shoes.internalId}"]!["startTime"]!;
        // The start has moved on by the two whole periods that were paid out, so about 0.4 of a
        // period has run since. The bounds leave room for the time between the requests. Dividing
        // by 60,000 turns milliseconds into the minutes in which the period is given.
        Assert.InRange((services.Clock.Milliseconds - since) / 60_000.0, 0.35 * period, 0.45 * period);

        async Task<(long Gems, JsonObject Answer)> Refill()
        {
            var answer = await Ask(player, "/accounts/item/refresh", refill);
            // The price is read from the change of the gems, as the old value minus the new one.
            // Single also makes sure that they are charged just once.
            var paid = answer["changes"]!.AsArray().Single(c => (int?)c!["currencyType"] == (int)CurrencyEnum.HARD)!;
            return ((long)paid["oldValue"]! - (long)paid["newValue"]!, answer);
        }
        var first = await Refill();
        // 20 gems fill the 8 up to 10. The next refill, after one more battle, costs 40 although
        // only one is missing: the price depends on the number of refills and not on the amount.
        Assert.Equal((20, 10L), (first.Gems, Now(first.Answer, shoes)));
        await Begin(player, "goblin-market-easy-1", "wren");
        Assert.Equal(40, (await Refill()).Gems);
        // What has come back by itself need not be bought.
        await Begin(player, "goblin-market-easy-1", "wren");
        Wait(period + 1);
        await player.Renew();
        Assert.Equal("ENERGY_FULL", Error(await Ask(player, "/accounts/item/refresh", refill)));
        // RefreshTime is in milliseconds and Wait takes minutes. Once this time is over, the price
        // starts at 20 again.
        Wait(fair.Energy.RefreshTime / 60_000 + 1);
        await player.Renew();
        await Begin(player, "goblin-market-easy-1", "wren");
        Assert.Equal(20, (await Refill()).Gems);

        // A battle can be begun with what has just come back.
        Change(player, p => p.inventoryManager.Get(shoes).quantity = 0);
        Assert.NotNull(Error(await Begin(player, "goblin-market-easy-1", "wren")));
        Wait(period + 1);
        await player.Renew();
        // What has come back must be added before the cost is taken: 0 + 1 - 1 = 0. In the other
        // order the battle would be refused as it was a period ago.
        Assert.Null(Error(await Begin(player, "goblin-market-easy-1", "wren")));
        // From 0 to 10 takes ten periods, so the energy is full after eleven.
        Wait(11 * period);
        await player.Renew();

        // An advert refills the energy, too, but only once a day.
        var advert = new JsonObject { ["adsId"] = fair.refillAd!.internalId };
        // A refusal because of full energy does not use up the advert of the day, for it is
        // accepted after the next battle.
        Assert.Equal("ENERGY_FULL", Error(await Ask(player, "/accounts/adsBoost", advert)));
        await Begin(player, "goblin-market-easy-1", "wren");
        Assert.Equal(10, Now(await Ask(player, "/accounts/adsBoost", advert), shoes));
        await Begin(player, "goblin-market-easy-1", "wren");
        // One energy is missing here, so the refusal comes from the daily limit and not from a
        // full store.
        Assert.Equal("ADS_ERROR_NOT_ALLOWED", Error(await Ask(player, "/accounts/adsBoost", advert)));
        Wait(24 * 60 + 1);
        await player.Renew();
        // Energy also comes back during the day of waiting. This battle makes sure that some is
        // missing, or else the advert could be refused with ENERGY_FULL.
        await Begin(player, "goblin-market-easy-1", "wren");
        Assert.Null(Error(await Ask(player, "/accounts/adsBoost", advert)));
    }

    [Fact]
    public async Task A_harder_path_through_a_heros_castle_has_stronger_enemies_and_more_rewards()
    {
        services.Clock.Now = new DateTime(2027, 1, 12, 12, 0, 0, DateTimeKind.Utc);
        var moonrise = Find<HeroEventData>("moonrise");
        using var player = await Caller.SignIn(everything.Server.Address, "demo");
        var castle = moonrise.castleData.internalId;
        // The castle of an event cannot be started on its own; the entry into the event does that
        // and returns the run.
        Assert.Equal("EVENT_IS_ALREADY_ENDED", Error(await Ask(player, "/accounts/castle/startCastle", new() { ["castleId"] = castle })));
        var begun = await Enter(player, moonrise);
        Assert.Equal(castle, (int)begun["accountEvent"]!["castleId"]!);
        var run = begun["accountCastle"]!;
        // The event itself has blessings from the start.
        Assert.Empty(run["blessingList"]!.AsArray());
        Task<JsonObject> Choose(int path) =>
            Ask(player, "/accounts/castle/difficulty", new() { ["castleId"] = castle, ["difficulty"] = path });

        var hard = (await Choose(2))["castle"]!;
        Assert.True((long)hard["playerPowerAtStart"]! > (long)run["playerPowerAtStart"]! * 1.2);
        // Another path changes the strength but keeps the seed of the castle. Back on path 0 the
        // first value returns, so the strength is worked out from the chosen path and does not add
        // up from choice to choice.
        Assert.Equal((long)run["castleSeed"]!, (long)hard["castleSeed"]!);
        Assert.Equal((long)run["playerPowerAtStart"]!, (long)(await Choose(0))["castle"]!["playerPowerAtStart"]!);
        // The paths are counted from 0, so 2 is the last one and 3 does not exist.
        Assert.Equal("DIFFICULTY_NOT_FOUND", Error(await Choose(3)));
        // On the last path they are as strong as if all heroes had so many more levels.
        using var strong = await Caller.SignIn(everything.Server.Address, "demo");
        // The levels are raised before the entry, because the strength is taken then. This caller
        // stays on path 0, and the higher levels alone must lead to the strength of path 2.
        Change(strong, p => p.unitInventory.content.ForEach(u => u.level += moonrise.difficulties[2].lvlDelta));
        Assert.Equal((long)hard["playerPowerAtStart"]!, (long)(await Enter(strong, moonrise))["accountCastle"]!["playerPowerAtStart"]!);

        // The same room, with its points and coins.
        async Task<(long Points, long Coins)> Climb(Caller who, int path, int turns)
        {
            // Now gives totals after the battle, and they equal the gain only for a caller who had
            // no points or coins before. Each caller therefore climbs just once.
            var entered = await Enter(who, moonrise);
            await Ask(who, "/accounts/castle/difficulty", new() { ["castleId"] = castle, ["difficulty"] = path });
            await Ask(
                who,
                "/accounts/castle/moveToCell",
                new()
                {
                    ["castleId"] = castle,
                    ["castlePosition"] = new JsonObject
                    {
                        ["floor"] = 1,
                        ["line"] = 2,
                        ["cell"] = 1,
                    },
                    ["actionData"] = new JsonObject { ["actionId"] = (int)CastleCellType.STANDARD_BATTLE },
                }
            );
            // A function and not a variable, since both requests need nodes of their own, as with
            // Team.
            JsonArray Health() => [new JsonObject { ["id"] = Find<PlayableUnitData>("wren").internalId, ["currentHp"] = 100 }];
            var begun = await Ask(who, "/accounts/castle/startBattle", new() { ["castleId"] = castle, ["listUnitHp"] = Health() });
            // Who takes another path during the battle is paid for the one on which it began.
            await Ask(who, "/accounts/castle/difficulty", new() { ["castleId"] = castle, ["difficulty"] = 1 });
            var won = await Ask(
                who,
                "/accounts/castle/endBattle",
                new()
                {
                    ["castleId"] = castle,
                    ["isVictory"] = true,
                    ["battleToken"] = (int)begun["battleToken"]!,
                    ["listUnitHp"] = Health(),
                    ["turns"] = turns,
                }
            );
            Assert.Equal((string?)entered["accountEvent"]!["leaderboardKey"], (string?)won["leaderboards"]![0]!["leaderboardKey"]);
            return (Now(won, moonrise.ScoreItem!)!.Value, Now(won, moonrise.GachaItem!)!.Value);
        }
        using Caller quick = await Caller.SignIn(everything.Server.Address, "demo"),
            brave = await Caller.SignIn(everything.Server.Address, "demo");
        // Path 0 in 20 turns is the measure for the other two: quick differs from it only in the
        // turns, and brave only in the path.
        var easy = await Climb(player, 0, 20);
        Assert.True((await Climb(quick, 0, 1)).Points > easy.Points);
        var (points, coins) = await Climb(brave, 2, 20);
        Assert.True(points > easy.Points);
        // With 200 coins and a boost of 50 this is 200 * 150 / 100 = 300. It also shows that the
        // change to path 1 during the battle has no effect on the pay.
        Assert.Equal(easy.Coins * (100 + moonrise.difficulties[2].currencyBoost) / 100, coins);

        // The letter with the prize tells that it was a hero's event.
        JsonObject marks = new()
        {
            ["account"] = int.Parse(brave.Account),
            ["item"] = moonrise.ScoreItem!.name,
            ["amount"] = 10_000_000,
        };
        await Ask(brave, "/developer/give", marks);
        Wait(14 * 24 * 60);
        await brave.Renew();
        var letters = await brave.Letters();
        // The payload is JSON written into a string, so it has to be parsed a second time before
        // the number of the event can be read.
        Assert.Equal(
            moonrise.internalId,
            (int)JsonNode.Parse((string)letters.Single(l => (string?)l!["kind"] == "HERO_EVENT")!["payload"]!)!["eventId"]!
        );
    }

    [Fact]
    public async Task A_mine_has_limited_tries_and_admits_only_some_heroes()
    {
        services.Clock.Now = new DateTime(2026, 1, 8, 12, 0, 0, DateTimeKind.Utc);
        var mine = Find<MiningEventData>("party-mine");
        using var player = await Caller.SignIn(everything.Server.Address, "demo");
        using var newcomer = await Caller.SignIn(everything.Server.Address);
        // This player is signed in without the demo account and does not meet the conditions of
        // the event.
        Assert.Equal("EVENT_LOCKED", Error(await Enter(newcomer, mine)));
        Assert.Equal(mine.tryCount, Now(await Enter(player, mine), mine.tryResource));
        Assert.Equal("UNIT_NOT_ALLOWED", Error(await Win(player, "party-mine-1", "dorabel")));
        // The refused hero above has cost no try, or the last victory of this loop would fail.
        for (var i = 0; i < mine.tryCount; i++)
            Assert.Null(Error(await Win(player, "party-mine-1", "quill")));
        Assert.Equal("ERROR_NOT_ENOUGH_ITEM_PARTY_LAMP", Error(await Win(player, "party-mine-1", "quill")));
        // Entering once more on the same day does not hand out new tries.
        await Enter(player, mine);
        Assert.Equal("ERROR_NOT_ENOUGH_ITEM_PARTY_LAMP", Error(await Win(player, "party-mine-1", "quill")));

        // Four days later the tries are refilled, and the progress is kept. Tries that are left are not.
        Change(player, p => p.inventoryManager.Get(mine.tryResource).quantity = 1);
        Wait(4 * 24 * 60);
        await player.Renew();
        // One try was left, and the entry brings the number to tryCount and not to tryCount + 1.
        Assert.Equal(mine.tryCount, Now(await Enter(player, mine), mine.tryResource));
        // The second battle is open only because the victory in the first one is still remembered
        // after four days.
        Assert.Null(Error(await Win(player, "party-mine-2", "quill")));
    }

    [Fact]
    public async Task An_advert_boosts_a_floor_or_an_hour()
    {
        services.Clock.Now = new DateTime(2027, 1, 12, 12, 0, 0, DateTimeKind.Utc);
        using var player = await Caller.SignIn(everything.Server.Address, "demo");
        async Task<JsonObject> Watch(int advert) =>
            (await Ask(player, "/accounts/adsBoost", new() { ["adsId"] = advert }))["boost"]!.AsObject();
        var moonrise = Find<HeroEventData>("moonrise");
        // The levels of the paths are told from the average of the strongest heroes.
        Change(player, p => p.unitInventory.content.ForEach(u => u.level = u.id == Find<PlayableUnitData>("wren").internalId ? 90 : 40));
        // With one hero at 90 and the others at 40, the average of the n strongest is 40 + 50 / n;
        // for n = 5 it is 50. The levels are set before the entry because baseLvl is taken from
        // them there.
        var strongest = moonrise.castleData.powerCoefficients.numberOfAverageUnitLevel;
        Assert.Equal(40 + (int)Math.Round(50.0 / strongest), (int)(await Enter(player, moonrise))["accountCastle"]!["baseLvl"]!);
        // In a castle the current floor is boosted. Floors count from 1.
        Assert.Equal([1], (await Watch(moonrise.boostAd.ID))["boostedFloors"]!.AsArray().Select(f => (int)f!));
        // Sets the floor directly, which saves the climb. The second advert must add floor 2 and
        // keep floor 1.
        Change(player, p => p.accountCastleManager.accountCastleMap[moonrise.castleData.internalId].currentPosition.floor = 2);
        var boost = await Watch(moonrise.boostAd.ID);
        Assert.Equal([1, 2], boost["boostedFloors"]!.AsArray().Select(f => (int)f!));
        // In a castle the boost is bound to floors, and -1 stands in the place of a time.
        Assert.Equal(-1, (int)boost["endTime"]!);

        services.Clock.Now = new DateTime(2027, 1, 18, 12, 0, 0, DateTimeKind.Utc);
        await player.Renew();
        var market = Find<RegionalEventData>("goblin-market");
        await Enter(player, market);
        var minutes = ((long)(await Watch(market.boostAd.ID))["endTime"]! - services.Clock.Milliseconds) / 60_000.0;
        // An hour at most. The lower bound leaves room for time that passes between the advert and
        // this reading of the clock.
        Assert.InRange(minutes, 55, 60);
    }

    [Fact]
    public async Task Defenders_dig_more_gold()
    {
        services.Clock.Now = new DateTime(2026, 1, 5, 12, 0, 0, DateTimeKind.Utc);
        using var player = await Caller.SignIn(everything.Server.Address, "demo");
        await Enter(player, Find<MiningEventData>("gold-mine"));
        // Sums up the gold of one victory, since it may be spread over several loots, and leaves
        // other items out.
        async Task<int> Dig(params string[] heroes) =>
            (await Win(player, "gold-mine-1", heroes))["loots"]!
                .AsArray()
                .Where(l => (int)l!["instanceId"]! == Find<ItemData>("gold").internalId)
                .Sum(l => (int)l!["quantity"]!);
        var usual = await Dig("quill", "wren");
        // Both teams win the same battle, so the difference comes from the heroes alone: 2000 *
        // 1.2 = 2400.
        Assert.Equal((2000, 2400), (usual, await Dig("dorabel", "tilda")));
    }

    [Fact]
    public async Task A_newcomers_event_stays_until_its_castle_is_completed()
    {
        services.Clock.Now = new DateTime(2027, 5, 4, 12, 0, 0, DateTimeKind.Utc);
        var (first, other) = (Find<HeroEventData>("first-moon"), Find<HeroEventData>("moonrise"));
        using var player = await Caller.SignIn(everything.Server.Address, "demo");
        // Without finished sequences of the tutorial, the demo account passes for a newcomer.
        Change(player, p => p.tutorialState.finishedSequences.Clear());
        // Within this test the name hides the method that ends a battle; Win still uses that one.
        async Task<string?> End(EventData record) =>
            Error(await Ask(player, "/accounts/endEvent", new() { ["playerEventId"] = record.internalId }));
        Assert.Equal("EVENT_NOT_FOUND", await End(first));
        Assert.Null(Error(await Enter(player, first)));
        // The first event is entered but its castle is not completed; the other was not entered,
        // so there is nothing to end.
        Assert.Equal(("EVENT_GOES_ON", "EVENT_NOT_FOUND"), (await End(first), await End(other)));
        Change(player, p =>
        {
            var run = p.accountCastleManager.accountCastleMap[first.castleData.internalId];
            var code = CastleCode.Read(run.castleCode)!;
            // Puts the player at the end of the last floor. Positions count floors from 1 and
            // ColumnsOf counts them from 0: with 3 floors, the position has floor 3 and the
            // columns are those of index 2.
            run.currentPosition = new(code.FloorCount, 1, code.ColumnsOf(code.FloorCount - 1));
        });
        Assert.Null(await End(first));
        // Once ended, the event cannot be entered a second time.
        Assert.Equal("EVENT_IS_ALREADY_ENDED", Error(await Enter(player, first)));
    }
}
