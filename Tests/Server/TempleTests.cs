/*
 * Plays the temple through the server's calls: niches are unlocked, heroes put in and taken out,
 * and resting niches woken. A world is put together from the texts of SmallWorld, and for each
 * test InitializeAsync publishes it in a folder of its own, starts a server on it and signs in a
 * player. Ask then sends one call and returns the code of its refusal, or null. Within a test the
 * order of the calls matters, since each finds the niches, gold and heroes as the earlier ones
 * left them.
 */
using Tarnwick.Server;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Server;

/// Dorabel has level 1; four others have the levels 9, 8, 7 and 6. The temple has two niches.
public sealed class TempleTests : IAsyncLifetime
{
    static readonly string[] others = ["ann", "bea", "cat", "dot"];

    /// Copies of Dorabel.
    static string Others()
    {
        // The slice runs from Dorabel's shard up to the first enemy. Replacing her name also
        // renames the keys of the records, so the copies stand beside her, and the ids go on from
        // her 7: ann is 8, bea 9, cat 10 and dot 11.
        var from = SmallWorld.Heroes.IndexOf("\"shard dorabel-shard\"", StringComparison.Ordinal);
        var like = SmallWorld.Heroes[from..SmallWorld.Heroes.IndexOf("\"enemy gnaw\"", StringComparison.Ordinal)];
        return $"{{ {string.Concat(others.Select((name, i) => like.Replace("dorabel", name).Replace("\"id\": 7", $"\"id\": {i + 8}")))} }}";
    }

    /// <summary>
    /// Replace leaves a text as it is when it finds nothing, so the sought pieces must match
    /// SmallWorld.Places to the letter. The levels come from 9 - i, so ann has 9 and dot 6. The
    /// first niche has a price in gold only, the second also one in gems.
    /// </summary>
    static readonly string places = SmallWorld
        .Places.Replace("\"starts\": [\"guest\", \"generous\"]", "\"starts\": [\"guest\"], \"linkedLvlData\": \"temple\"")
        .Replace(
            "\"start guest\": { \"heroes\": [{ \"unitData\": \"dorabel\" }]",
            """
            "temple temple": { "slots": [{ "id": 1, "costs": ["10 gold"] }, { "id": 2, "costs": ["5000 gold"], "hardCosts": ["5 hard"] }], "refreshCost": ["50 gold"], "restHours": 1 },
            "start guest": { "heroes": [
            """
                + string.Concat(others.Select((name, i) => $$"""{ "unitData": "{{name}}", "level": {{9 - i}} }, """))
                + "{ \"unitData\": \"dorabel\" }]"
        )
        .Replace("\"5 spoon\"", "\"5 hard\"")
        .Replace("\"blessingList\":", "\"powerCoefficients\": { \"numberOfAverageUnitLevel\": 5 }, \"blessingList\":");

    readonly string folder = Directory.CreateTempSubdirectory("tarnwick-temple").FullName;
    GameServer server = null!;
    Caller player = null!;

    public async Task InitializeAsync()
    {
        // Revisions are identified by their names, so a world with other records needs another
        // name than this one.
        SmallWorld.Publish(Path.Combine(folder, "published"), "7e4b1e7e4b1e", SmallWorld.Heroes, Others(), places);
        server = await TestServer.Start(folder);
        player = await Caller.SignIn(server.Address);
    }

    public async Task DisposeAsync()
    {
        player.Dispose();
        await server.DisposeAsync();
        Directory.Delete(folder, true);
    }

    async Task<string?> Ask(string what, int slot, int hero = 0, bool gems = false)
    {
        var (_, answer) = await player.Post(
            "/accounts/celestial/slot/" + what,
            new()
            {
                ["slotId"] = slot,
                ["unitId"] = hero,
                ["useGems"] = gems,
            }
        );
        return (string?)answer["error"];
    }

    [Fact]
    public async Task Niches_are_bought_in_order_and_wait_after_a_hero_has_left()
    {
        (string What, Func<Task<string?>> Call, string? Code)[] day =
        [
            ("the second before the first", () => Ask("unlock", 2), "SLOT_LOCKED"),
            ("into a closed one", () => Ask("use", 1, 7), "SLOT_LOCKED"),
            ("for gems that are no price", () => Ask("unlock", 1, gems: true), "BAD_REQUEST"),
            ("the first", () => Ask("unlock", 1), null),
            ("too dear", () => Ask("unlock", 2), "NOT_ENOUGH_RESOURCE_GOLD"),
            ("for gems", () => Ask("unlock", 2, gems: true), null),
            ("a stranger", () => Ask("use", 1, 99), "UNIT_NOT_OWNED"),
            ("Dorabel", () => Ask("use", 1, 7), null),
            ("a level of her own meanwhile", LevelUp, "BAD_LEVEL"),
            ("twice", () => Ask("use", 2, 7), "UNIT_NOT_ALLOWED"),
            ("one of the last four lenders", () => Ask("use", 2, 8), "UNIT_NOT_ALLOWED"),
            ("out", () => Ask("free", 1), null),
            ("out again", () => Ask("free", 1), "SLOT_NOT_READY"),
            ("in while it rests", () => Ask("use", 1, 7), "SLOT_NOT_READY"),
            ("woken", () => Ask("refresh", 1), null),
            ("woken while it is awake", () => Ask("refresh", 1), "SLOT_NOT_READY"),
            ("in again", () => Ask("use", 1, 7), null),
            ("and out", () => Ask("free", 1), null),
        ];
        async Task<string?> LevelUp() =>
            (string?)(await player.Post("/accounts/unitLevelUp", new() { ["unitId"] = 7, ["targetLevel"] = 2 })).Answer["error"];
        foreach (var (what, call, code) in day)
            Assert.Equal((what, code), (what, await call()));
        // Only the first niche for 10 and the waking for 50 took gold. The second niche was paid
        // in gems, and the refused calls, such as that for 5000 with 990 in the purse, cost
        // nothing.
        Assert.Equal(1000 - 10 - 50, await player.Gold());
        // Dorabel has just left, so the niche rests for the one hour of restHours. The offset is
        // set and not added to, so both 0.9 and 1.1 hours count from about the same moment, just
        // before and just after the rest ends.
        foreach (var (hours, code) in ((double, string?)[])[(0.9, "SLOT_NOT_READY"), (1.1, null)])
        {
            server.Services.Clock.Offset = TimeSpan.FromHours(hours);
            await player.Renew();
            Assert.Equal(code, await Ask("use", 1, 7));
        }
    }

    /// The strength of the guards in a castle depends on it.
    [Fact]
    public async Task Strength_includes_a_lent_level()
    {
        // Both accounts begin alike. The other one gets Dorabel with a level 6 of her own, the
        // player has her at 6 through the niche, so equal strength means that the lent level
        // counts in full.
        using var other = await Caller.SignIn(server.Address);
        Assert.Null(await Ask("unlock", 1));
        Assert.Null(await Ask("use", 1, 7));
        // The fourth of the others has level 6.
        var account = server.Services.LoadAccount(long.Parse(other.Account))!;
        account.player.unitInventory.content.Find(u => u.id == 7)!.level = 6;
        server.Services.SaveAccount(account);
        Assert.Equal(await Strength(other), await Strength(player));
        // Other players see it, too.
        Assert.Equal(6, (int)(await player.Profile())["units"]!.AsArray().Single(u => (int)u!["id"]! == 7)!["lvl"]!);

        static async Task<long> Strength(Caller who) =>
            (long)(await who.Post("/accounts/castle/startCastle", new() { ["castleId"] = 1 })).Answer["castle"]!["playerPowerAtStart"]!;
    }

    [Fact]
    public async Task A_hero_stands_in_one_niche_only()
    {
        var account = server.Services.LoadAccount(long.Parse(player.Account))!;
        // With only the four others left, hero 8 would be refused as a lender, as the test above
        // shows. Two more heroes leave five outside when both Dorabel and hero 8 stand in niches.
        account.player.unitInventory.content.AddRange([new() { id = 21 }, new() { id = 22 }]);
        server.Services.SaveAccount(account);
        Assert.Null(await Ask("unlock", 1));
        Assert.Null(await Ask("unlock", 2, gems: true));
        Assert.Null(await Ask("use", 1, 7));
        Assert.Equal("UNIT_NOT_ALLOWED", await Ask("use", 2, 7));
        // A taken niche refuses even a hero who is allowed; the next call shows that hero 8 is.
        Assert.Equal("SLOT_NOT_READY", await Ask("use", 1, 8));
        Assert.Null(await Ask("use", 2, 8));
    }
}
