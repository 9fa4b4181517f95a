/*
 * These tests play a tiny game whose heroes, battles and region are given as JSON to the base
 * class, and check who may fight, what a fight costs and what it brings. A list of steps goes to
 * Live, each with a label, a request and the refusal it expects, or null where it must succeed.
 * The steps build on one another, as a victory in one opens a battle in a later one, so their
 * order is part of the test. Afterwards the saved player or the profile is read to see what has
 * been kept.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Xunit;

namespace Tarnwick.Tests.Server;

/// Battles on the map: their conditions, costs and rewards.
public sealed class FightTests()
    : SmallServer(
        """
        "hero ansel": { "id": 8 }, "hero tilda": { "id": 9 },
        "battle first": { "id": 3, "enemy1": { "unit": "gnaw" }, "costs": ["10 gold"], "loots": ["60 gold", { "first": true, "simple": "5 hard" }] },
        "battle second": { "id": 4, "enemy1": { "unit": "gnaw" }, "unlockConditions": ["first"] },
        "battle mastery": { "id": 5, "enemy1": { "unit": "gnaw" }, "unlockConditions": [{ "battle": "first", "require3Stars": true }] },
        "battle star": { "id": 6, "enemy1": { "unit": "gnaw" }, "nodeType": "SPOT_STAR", "numUnlockStars": 6 },
        "battle supporters-only": { "id": 7, "enemy1": { "unit": "gnaw" }, "restrictions": { "classes": "Support" } },
        "battle dear": { "id": 8, "enemy1": { "unit": "gnaw" }, "costs": ["5000 gold"] },
        "region kettledown": { "id": 2, "battles": ["battle first", "battle second", "battle mastery", "battle star", "battle supporters-only", "battle dear"] },
        "region list story": { "regions": ["kettledown"] }, "game mode normal": { "mode": "NORMAL", "regions": "story" },
        """
    )
{
    /// <summary>
    /// Battle 4 needs a victory in battle 3, battle 5 needs three stars there, and battle 6 needs
    /// six stars in total.
    /// </summary>
    [Fact]
    public async Task A_victory_opens_the_next_battle_and_stars_open_others()
    {
        // Two stars in battle 3 and three in battle 4 make five, so battle 6 stays locked. Three
        // stars in battle 3 then make six, and the weaker victory after that must not take one
        // away again.
        await Live(
            ("the second before the first", () => Fight(4), "BATTLE_LOCKED"),
            ("one that asks for others", () => Fight(7), "UNIT_NOT_ALLOWED"),
            ("one that is too dear", () => Fight(8), "NOT_ENOUGH_RESOURCE_GOLD"),
            ("the first, lost", () => Fight(3, wins: false), null),
            ("the second still", () => Fight(4), "BATTLE_LOCKED"),
            ("the first, won with two stars", () => Fight(3, stands: false), null),
            ("the second, with three", () => Fight(4), null),
            ("one for masters", () => Fight(5), "BATTLE_LOCKED"),
            ("one for six stars", () => Fight(6), "BATTLE_LOCKED"),
            ("the first, with three", () => Fight(3), null),
            ("the first, with two again", () => Fight(3, stands: false), null),
            ("the one for six stars, with six", () => Fight(6), null),
            ("and the one for masters", () => Fight(5), null)
        );
        // Lost battles cost, too. Only the first victory brings gems.
        Assert.Equal((1000 - 4 * 10 + 3 * 60, 5), (await Purse(CurrencyEnum.GOLD), await Purse(CurrencyEnum.HARD)));
        var region = (await player.Load())["accountBattleHistoryManager"]!["battleHistorySummaries"]!["2"]!;
        // Battles 3 to 6 count with their best result, so battle 3 still gives three stars
        // although its last victory had two.
        Assert.Equal(3 + 3 + 3 + 3, (int)region["totalStars"]!);
    }

    /// Heroes without a record of their own are enough for that.
    [Fact]
    public async Task A_team_has_up_to_four_heroes_and_those_who_fight_most_are_shown_first()
    {
        // The new heroes are put before hero 7, so the order of the inventory alone would not show
        // hero 7 first in the profile.
        Change(p =>
            p.unitInventory.content.InsertRange(0, from id in Enumerable.Range(21, 4) select new AccountPlayerUnit { id = id, level = 9 })
        );
        await Live(
            ("five in a team", () => Refusal("editTeam", """{ "teamConfig": { "teamUnitIds": [21, 22, 23, 24, 7] } }"""), "BAD_TEAM"),
            ("five in a battle", () => Refusal("startBattle", """{ "battleId": 3, "unitIds": [21, 22, 23, 24, 7] }"""), "BAD_TEAM"),
            ("four", () => Refusal("editTeam", """{ "teamConfig": { "teamUnitIds": [22, 23, 24, 7] } }"""), null),
            ("Dorabel alone", () => Fight(3), null),
            (
                "and remembered",
                () => Refusal("startBattle", """{ "battleId": 3, "unitIds": [7], "teamConfig": { "id": 5, "teamUnitIds": [7] } }"""),
                null
            )
        );
        // Team 5 was sent along with startBattle and not with editTeam, and must be saved all the
        // same.
        Assert.Equal(
            [7],
            (await player.Load())["teamManager"]!["teams"]!.AsArray().Single(t => (int)t!["id"]! == 5)!["teamUnitIds"]!
                .AsArray()
                .Select(u => (int)u!)
        );
        var profile = await player.Profile();
        // Being put into a team does not count as fighting: heroes 22 to 24 were in one with hero
        // 7, yet they follow in the order of the inventory.
        Assert.Equal([7, 21, 22, 23, 24], profile["units"]!.AsArray().Select(u => (int)u!["id"]!));
        Assert.Equal(3, (int)profile["progress"]![(int)BattleModeEnum.NORMAL]!);
    }

    /// <summary>
    /// Refused changes must leave no trace, while an empty team is a valid one and is saved.
    /// </summary>
    [Fact]
    public async Task A_team_stays_as_it_was_last_put_together()
    {
        Assert.Equal(7, (int)(await player.Load())["teamManager"]!["teams"]![0]!["teamUnitIds"]!.AsArray().Single()!);
        // The heroes are pasted between the brackets as they are, so an empty text gives an empty
        // list.
        static string Team(int id, string heroes) => $$"""{ "teamConfig": { "id": {{id}}, "teamUnitIds": [{{heroes}}] } }""";
        await Live(
            ("a stranger", () => Refusal("editTeam", Team(1, "8")), "BAD_TEAM"),
            ("five", () => Refusal("editTeam", Team(1, "7, 7, 7, 7, 7")), "BAD_TEAM"),
            ("Dorabel", () => Refusal("editTeam", Team(1, "7")), null),
            ("nobody", () => Refusal("editTeam", Team(0, "")), null)
        );
        var teams = (await player.Load())["teamManager"]!["teams"]!.AsArray();
        // The teams are sorted as texts, so the order in which they were saved does not matter
        // here.
        Assert.Equal(["0:", "1:7"], teams.Select(t => $"{t!["id"]}:{string.Join(' ', t["teamUnitIds"]!.AsArray())}").Order());
    }

    /// <summary>
    /// With three heroes in the fight, a victory brings three stars less one for each who fell, but
    /// at least one: nobody left alive still gives 1, not 0.
    /// </summary>
    [Theory]
    [InlineData("7, 8, 9", 3)]
    [InlineData("9, 7", 2)]
    [InlineData("8", 1)]
    [InlineData("", 1)]
    public async Task Each_fallen_hero_costs_a_star_except_for_the_last(string alive, int stars)
    {
        // The player must own heroes 8 and 9 before they can be sent into battle.
        Change(p => p.unitInventory.content.AddRange([new() { id = 8 }, new() { id = 9 }]));
        // The end of a battle has to name the token that its start has given out.
        var token = (await Ask("startBattle", """{ "battleId": 3, "unitIds": [7, 8, 9] }"""))["battleToken"];
        var won = await Ask(
            "endBattle",
            $$"""{ "isVictory": true, "battleId": 3, "battleToken": {{token}}, "unitIds": [7, 8, 9], "aliveUnitIds": [{{alive}}] }"""
        );
        Assert.Equal(stars, (int?)won["battleHistorySummary"]!["bestBattle"]!["star"]);
    }
}
