/*
 * Lets a player and the made-up readers take part in a weekly fair and a tower on a small server,
 * whose records are the JSON text given to the base class. The helpers return a refusal, a result
 * as text or null for success, so that Live can compare a whole list of steps with what is
 * expected. The steps share one clock and one account, and each hour and each victory builds on
 * those before. The numbers in the records are small enough to work out the expected points by
 * hand.
 */
using System.Text.Json.Nodes;
using Tarnwick.Records;
using Xunit;

namespace Tarnwick.Tests.Server;

/// A fair from Wednesday to Friday, at which each victory costs a drop of oil and brings fifteen sparks, and a tower that is open at the
/// same time. Its enemies are worth nothing, and each room has ten marks.
public sealed class FairTests()
    : SmallServer(
        """
        "event item spark": { "id": 50, "isScore": true }, "event item oil": { "id": 51 }, "event item mark": { "id": 52, "isScore": true },
        "refresh bottle": { "id": 53, "item": "oil", "limit": 10, "refresh": 1440, "costs": [["1 gold"]] },
        "special boost ad drum": { "id": 54, "ad": { "placementId": "drum", "androidAdId": "drum", "trackingName": "drum" }, "boosts": ["2 spark"] },
        "seasonal event fair": {
            "id": 60, "schedulerId": 2, "scoreItem": "spark", "energy": { "config": "bottle", "refillTime": 600 }, "blessings": ["lights"], "boostAd": { "ad": "drum" },
            "shared": { "leaderboard": "runners" }, "difficulties": [{ "region": "meadow" }],
        },
        "blessing lights": { "skill": "thick-skin", "lootBoosts": ["0.5 spark"] },
        "blessing glow": { "skill": "thick-skin", "lootBoosts": ["1.5 spark"] }, "blessing fog": { "skill": "thick-skin", "lootBoosts": ["9 spark"] },
        "leaderboard runners": { "id": 61, "eventInternalId": "seasonal event fair", "leaderboardType": "PERSONAL", "brackets": [[{ "id": 1, "enabled": true, "objectives": ["RANKING_RELATIVE 100"], "loots": ["1 milk"] }]] },
        "battle moths": { "id": 3, "mode": "SPECIAL", "enemy1": { "unit": "gnaw" }, "costs": ["1 oil"], "loots": ["10 spark"] },
        "region meadow": { "id": 2, "mode": "SPECIAL", "battles": ["battle moths"] },
        "hero event moon": { "id": 62, "schedulerId": 1, "castle": "tower", "unit": "dorabel", "difficulties": ["0 0 0"], "shared": { "leaderboard": "climbers" } },
        "leaderboard climbers": { "id": 63, "eventInternalId": "hero event moon", "leaderboardType": "PERSONAL" },
        "castle tower": { "id": 1, "castleType": "EVENT", "scoreResourceItem": "mark", "floors": ["stairs"], "powerCoefficients": { "startingPowerCoeff": 0 } },
        "castle floor stairs": {
            "mapString": "s b b b b b b b b b b b b b b b b b b b b b b b b b b b b b E", "lootEndChest": ["10 mark"],
            "battles": [{ "loots": ["10 mark"] }, { "loots": ["10 mark"] }, { "loots": ["10 mark"] }],
        },
        "currency paid": { "id": 4, "currencyType": "HARD_PAID", "txtSprite": "gem" },
        "store till": { "weekly": 6, "prices": { "flag": 1 } },
        "offer flag": { "id": 13, "event": "fair", "prefabs": [{}], "cost": { "kind": "money", "IAPId": "flag", "androidItemId": "flag" }, "loots": ["1 paid"] },
        "timetable year": {
            "opens": {
                "seasonal event fair": { "when": "every Wednesday for 2 days", "told": "1 day", "stays": "1 day" },
                "hero event moon": { "when": "every Wednesday for 2 days" },
                "blessing glow": { "when": "every Thursday for 1 day", "modes": ["SPECIAL"] }, "blessing fog": { "modes": ["CASTLE"] },
            },
        },
        """
    )
{
    Task<string?> Enter() => Refusal("startEvent", """{ "playerEventId": 60 }""");

    Task<string?> Watch() => Refusal("adsBoost", """{ "adsId": 54 }""");

    // Read from the stored account and not from an answer. A player who has no such item yet has
    // 0.
    long Sparks => server.Services.LoadAccount(long.Parse(player.Account))!.player.inventoryManager.Find(ItemType.EVENT, 50)?.quantity ?? 0;

    /// What a victory brings, in victories without a boost.
    async Task<string?> Win()
    {
        // The sparks are a running total, so they are read before the fight as well.
        var before = Sparks;
        // A refusal is passed on. Otherwise the gain is told in units of 15, which are the 10
        // sparks of the battle and half as many from the blessing lights: 30 sparks give 2.
        return await Fight(3) ?? $"{(Sparks - before) / 15}";
    }

    async Task<string?> BuyFlag()
    {
        // The same id has to appear in the purchase and in its validation.
        var id = Guid.NewGuid();
        var receipt = await Ask("/store/buy", $$"""{ "productId": "flag", "transactionId": "{{id}}" }""");
        // ToJsonString keeps the quotes and escapes of the payload, so it can be put into the
        // question as it is. Null means that the purchase was accepted.
        return await Refusal(
            "iap/validate",
            $$"""{ "data": { "productId": "flag", "receipt": { "payload": {{receipt["Payload"]!.ToJsonString()}}, "transactionId": "{{id}}" } } }"""
        );
    }

    [Fact]
    public async Task A_fair_keeps_its_hours_and_a_boost_ends_with_its_time_or_with_the_fair()
    {
        // The server starts at noon on Tuesday, and the fair opens 12 hours later. The adverts are
        // watched at 0:03 and 0:33: at 1:09 the second still counts, and at 1:39 it is over, so it
        // has not been added to the first. The flag lasts until the end of the fair. On Thursday
        // glow joins in: 10 * (1 + 0.5 + 1.5) = 30, doubled by the flag to 60, is 4 times 15. Fog
        // belongs to castles and adds nothing.
        await Live(
            ("on the eve", Enter, "EVENT_NOT_STARTED"),
            ("just before midnight", () => Later(11.95), null),
            ("too early", Enter, "EVENT_NOT_STARTED"),
            ("just after it", () => Later(0.1), null),
            ("a fight at the gate", Win, "EVENT_IS_ALREADY_ENDED"),
            ("an advert at the gate", Watch, "EVENT_IS_ALREADY_ENDED"),
            ("in", Enter, null),
            ("a victory", Win, "1"),
            ("an advert", Watch, null),
            ("a victory", Win, "2"),
            ("half an hour later", () => Later(0.5), null),
            ("another advert", Watch, null),
            ("an hour after the first one", () => Later(0.6), null),
            ("a victory", Win, "2"),
            ("an hour after the second one", () => Later(0.5), null),
            ("a victory", Win, "1"),
            ("a flag", BuyFlag, null),
            ("a victory", Win, "2"),
            ("Thursday, just before midnight", () => Later(46.2), null),
            ("a last victory, blessed on this day", Win, "4"),
            ("just after it", () => Later(0.2), null),
            ("too late", Win, "EVENT_IS_ALREADY_ENDED"),
            ("the next fair", () => Later(5 * 24), null),
            ("a fight at the gate", Win, "EVENT_IS_ALREADY_ENDED"),
            ("in", Enter, null),
            ("all sparks are gone", () => Task.FromResult<string?>($"{Sparks}"), "0"),
            ("and the flag is old", Win, "1")
        );
    }

    [Fact]
    public async Task The_calendar_also_tells_of_tomorrow()
    {
        var (_, answer) = await player.Send(HttpMethod.Get, "/api/scheduler/search?kinds=Castle", []);
        // It is still Tuesday, and the tower opens on Wednesday. Its entry in the timetable has no
        // time of announcement of its own, and yet it is found.
        Assert.Single(answer["events"]!["content"]!.AsArray());
    }

    [Fact]
    public async Task Who_comes_last_gets_what_everybody_gets()
    {
        await Later(12.1);
        // The key of the board is kept from the entry, because the standings are read with it
        // after the fair is over.
        var board = (string)(await Ask("startEvent", """{ "playerEventId": 60 }"""))["accountEvent"]!["leaderboardKey"]!;
        await Fight(3);
        // From 0:06 on Wednesday to 0:06 on Saturday, a day after the fair has closed.
        await Later(72);
        var letters = await player.Letters();
        var letter = Assert.Single(letters, l => (string?)l!["kind"] == "LEADERBOARD_REWARD")!;
        Assert.Equal(("EVENT_RESULT_TITLE", "EVENT_RESULT_PLACE_TEXT"), ((string)letter["title"]!, (string)letter["content"]!));
        var prize = JsonNode.Parse((string)letter["payload"]!)!;
        // One victory leaves the player at the end of the standings. The rank in the letter must
        // be the one on the board, and the bracket of 100 percent includes even the last.
        var last = server.Services.WithContent().Boards.Standings(board)[^1];
        Assert.Equal((player.User, last.Rank), (last.Player, (int)prize["top"]!));
    }

    [Fact]
    public async Task Made_up_players_have_no_more_energy_than_others_and_climb_only_when_they_are_there()
    {
        // Noon and 12 hours make midnight, when both events open, so the hours below count from
        // the opening.
        await Later(12);
        var (services, opening) = (server.Services, server.Services.Clock.Now);
        // All three lie within the 48 hours of the events. The clock is set from the opening each
        // time and not moved on from the last value.
        foreach (var hours in new[] { 1, 12, 47 })
        {
            services.Clock.Now = opening.AddHours(hours);
            foreach (var (name, isFair) in new[] { ("fair", true), ("moon", false) })
            {
                var board = services
                    .WithContent()
                    .Boards.Standings(services.Boards.PlayersKey(services.World.Catalogue.names.Find<EventData>(name)!)!);
                foreach (var reader in services.Company.Readers)
                {
                    var visits = reader.Visits(opening, services.Clock.Now).Count();
                    // The most victories that a reader can have. At the fair a visit can spend no
                    // more than 10 energy, and there are 10 at the start and one more every ten
                    // hours: after 47 hours 10 + 4 = 14. In the tower 2.5 rooms a visit are the
                    // limit. Without a visit it is 0 in both.
                    var most = isFair ? Math.Min(10 * visits, 10 + hours / 10) : 2.5 * visits;
                    var score = board.Find(s => s.Player == $"{reader.Id}").Score;
                    // Each victory or room counts 10 points, so 14 victories allow 140 and two
                    // visits to the tower 50.
                    Assert.True(score <= 10 * most, $"{reader} has {score} points after {hours} hours and {visits} visits to the {name}");
                }
                // After the first hour the board may still be almost empty; later more than ten
                // must be on it, or the limits above would prove little.
                Assert.True(board.Count > 10 || hours == 1, $"Nobody comes to the {name}");
            }
        }
    }
}
