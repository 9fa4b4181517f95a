/*
 * Plays days on a small server whose records are the JSON text given to the base class. A test
 * asks as a player would, moves the clock with Later or edits the account with Change, and then
 * reads the purse. Clock, purse and levels carry over from step to step, so the order within a
 * test matters.
 */
using Tarnwick.Records;
using Xunit;

namespace Tarnwick.Tests.Server;

/// The daily present of the calendar, and errands that follow each other.
public sealed class DayTests()
    : SmallServer(
        """
        "calendar week": { "id": 1, "days": [{ "loots": ["5 milk"] }, { "loots": ["7 milk"] }] },
        "calendar endless": { "id": 2, "infinitScheduler": true, "days": [{ "loots": ["1 gold"] }, { "loots": ["2 gold"] }] },
        "calendar secret": { "id": 3, "unlockConditions": [{ "hero": "ansel" }], "days": [{ "loots": ["1 hard"] }] }, "hero ansel": { "id": 8 },
        "missions chain": { "id": 9, "missions": [
            { "id": 1, "enabled": true, "objectives": [{ "type": "LEVEL_UP_UNIT", "goal": 2 }], "loots": ["1 milk"] },
            { "id": 2, "enabled": true, "after": 1, "objectives": [{ "type": "UP_PLAYER_LEVEL", "goal": 1 }], "loots": ["10 milk"] },
            { "id": 3, "objectives": [{ "type": "UP_PLAYER_LEVEL", "goal": 1 }], "loots": ["100 milk"] },
            { "id": 4, "enabled": true, "objectives": [{ "type": "TOTAL_ITEM", "goal": 1, "parameters": [1] }], "loots": ["1000 milk"] },
        ] },
        "timetable year": { "opens": { "calendar week": "every Monday", "calendar endless": "always", "calendar secret": "always", "missions chain": "always" } },
        """,
        levels: "{ \"id\": 1, \"currenciesMax\": { \"CurrencyEnum.GOLD\": 1001 } }"
    )
{
    [Fact]
    public async Task Each_day_brings_one_present_until_the_calendar_is_over()
    {
        // 5 on the first day, 5 + 7 = 12 on the second. The calendar has two days, so the third
        // and the fourth add nothing.
        foreach (var milk in new[] { 5, 12, 12, 12 })
        {
            // The second request of the same day must not pay again.
            for (var start = 0; start < 2; start++)
                await Ask("updateAccount");
            Assert.Equal(milk, await Purse(CurrencyEnum.MILK));
            await Later(24);
        }
        // A new calendar begins the next Monday.
        await Later(3 * 24);
        // Four days in the loop and three more make a week, so one Monday has passed and the first
        // present is paid again.
        await Ask("updateAccount");
        Assert.Equal(12 + 5, await Purse(CurrencyEnum.MILK));
    }

    [Fact]
    public async Task An_endless_calendar_begins_again_and_gives_even_to_a_full_purse()
    {
        // The presents of 1 and 2 gold alternate: 1001 + 2 = 1003, then 1004, then 1006. The
        // level's limit of 1001 does not hold them back.
        foreach (var gold in new[] { 1001, 1003, 1004, 1006 })
        {
            await Ask("updateAccount");
            Assert.Equal(gold, await Purse(CurrencyEnum.GOLD));
            await Later(24);
        }
    }

    [Fact]
    public async Task A_locked_calendar_begins_when_it_is_unlocked()
    {
        await Ask("updateAccount");
        Assert.Equal(0, await Purse(CurrencyEnum.HARD));
        // Unit 8 is the hero ansel, whom the calendar asks for.
        Change(p => p.unitInventory.content.Add(new() { id = 8 }));
        await Ask("updateAccount");
        Assert.Equal(1, await Purse(CurrencyEnum.HARD));
    }

    [Fact]
    public async Task An_errand_is_paid_once_when_it_is_done_and_its_turn_has_come()
    {
        Task<string?> Claim(string errands) => Refusal("completeMission", $$"""{ "missionListId": 9, "missionIds": [{{errands}}] }""");
        const string open = "MISSION_NOT_COMPLETE";
        // Errand 2 comes after errand 1, yet one request may name both in reverse order.
        await Live(
            ("the second before the first", () => Claim("2"), open),
            ("one that is not asked for", () => Claim("3"), open),
            ("gold that was there from the beginning", () => Claim("4"), open),
            ("one level", () => Refusal("unitLevelUp", """{ "unitId": 7, "targetLevel": 2 }"""), null),
            ("the first, half done", () => Claim("1"), open),
            ("another level", () => Refusal("unitLevelUp", """{ "unitId": 7, "targetLevel": 3 }"""), null),
            ("both, in any order", () => Claim("2, 1"), null),
            ("the first again", () => Claim("1"), open)
        );
        // 1 + 10 milk. The amounts differ by powers of ten, so the sum tells which errands were
        // paid and how often.
        Assert.Equal(11, await Purse(CurrencyEnum.MILK));
    }

    [Fact]
    public async Task Several_levels_at_once_count_as_several()
    {
        var changes = (await Ask("unitLevelUp", """{ "unitId": 7, "targetLevel": 3 }"""))["changes"]!.AsArray();
        var errand = Assert.Single(changes, c => (int?)c!["missionListId"] == 9)!;
        // From level 1 to 3 are two steps, reported as one change that reaches the goal of 2.
        Assert.Equal((0, 2), ((int)errand["oldValue"]!, (int)errand["newValue"]!));
        Assert.Null(await Refusal("completeMission", """{ "missionListId": 9, "missionIds": [1] }"""));
    }
}
