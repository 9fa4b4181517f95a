/*
 * Tests lists of missions that open and close by a timetable, in a small world given to
 * SmallServer as text. A little game gives the step that the missions count, an offer sells the
 * ticket or card that some of them also ask for, and Later moves the clock past the end of the
 * week. The first test claims by hand over two weeks; the other two leave rewards lying, load the
 * account and collect what the letters bring.
 */
using Xunit;

namespace Tarnwick.Tests.Server;

/// A road on which everybody finds something, and more with a ticket. It begins anew each Monday. The errands of a fair and those of a week
/// need no ticket.
public sealed class PassTests()
    : SmallServer(
        """
        "event item step": { "id": 70 }, "feature ticket": { "id": 71 },
        "offer card": { "id": 21, "prefabs": [{}], "cost": { "kind": "items", "costs": ["100 gold"] }, "loots": ["1 card"] }, "feature card": { "id": 72 },
        "missions path": {
            "id": 10, "shopUnlockShortcut": "card",
            "missions": [{ "id": 1, "enabled": true, "objectives": [{ "type": "TOTAL_ITEM", "parameters": [70], "goal": 1 }, { "type": "HAS_ITEM", "parameters": [72], "goal": 1 }], "loots": ["1 hard"] }],
        },
        "missions fair": { "id": 11, "missions": [{ "id": 1, "enabled": true, "objectives": [{ "type": "TOTAL_ITEM", "parameters": [70], "goal": 1 }], "loots": ["10 hard"] }] },
        "mission chest star": { "id": 90 }, "missions week": {
            "id": 12, "chest": { "item": "star", "steps": [{ "at": 20, "loots": ["1 hard"] }] },
            "missions": [{ "id": 1, "enabled": true, "objectives": [{ "type": "TOTAL_ITEM", "parameters": [70], "goal": 1 }], "loots": ["100 hard"] }],
        },
        "minigame walk": { "id": 80, "loots": ["1 step"] }, "minigame run": { "id": 81, "loots": ["1 step"] },
        "offer ticket": { "id": 20, "prefabs": [{}], "maxPull": 1, "promoType": "SCHEDULED", "promo": { "kind": "scheduled", "schedulerId": 51 }, "cost": { "kind": "items", "costs": ["100 gold"] }, "loots": ["1 ticket"] },
        "missions road": {
            "id": 9, "shopUnlockShortcut": "ticket",
            "missions": [
                { "id": 1, "enabled": true, "objectives": [{ "type": "TOTAL_ITEM", "parameters": [70], "goal": 1 }], "loots": ["1 milk"] },
                { "id": 2, "enabled": true, "objectives": [{ "type": "TOTAL_ITEM", "parameters": [70], "goal": 1 }, { "type": "HAS_ITEM", "parameters": [71], "goal": 1 }], "loots": ["1 milk"] },
                { "id": 3, "objectives": [{ "type": "TOTAL_ITEM", "parameters": [70], "goal": 1 }], "loots": ["100 milk"] },
            ],
        },
        "timetable year": { "opens": { "missions road": "every Monday", "missions path": "every 4 weeks from 4 January 2027 for 1 week", "missions fair": "every 4 weeks from 4 January 2027 for 1 week", "missions week": "every Monday", "offer ticket": "every Monday" } },
        """
    )
{
    [Fact]
    public async Task A_ticket_is_good_for_one_week()
    {
        // Both helpers give the refusal code, or null if the request went through, which is what
        // Live compares with the third value of each step.
        Task<string?> Claim(int mission) => Refusal("completeMission", $$"""{ "missionListId": 9, "missionIds": [{{mission}}] }""");
        Task<string?> BuyTicket() => Refusal("gacha", """{ "shopId": 20, "listId": -1 }""");
        // Two rounds, each with a game that gives one step. In the second, the first claim must be
        // refused again, the ticket must be for sale again and the second mission must ask for it
        // again, so step, claims, ticket and purchase limit all ended with the first week.
        foreach (var game in new[] { 80, 81 })
        {
            await Live(
                ("before the first step", () => Claim(1), "MISSION_NOT_COMPLETE"),
                ("a step", () => Refusal("endMinigame", $$"""{ "minigameId": {{game}} }"""), null),
                ("what everybody finds", () => Claim(1), null),
                ("more without a ticket", () => Claim(2), "MISSION_NOT_COMPLETE"),
                ("a ticket", BuyTicket, null),
                ("another one", BuyTicket, "ERROR_SHOP_MAX_PULL"),
                ("more", () => Claim(2), null),
                ("and again", () => Claim(2), "MISSION_NOT_COMPLETE"),
                ("a week later", () => Later(7 * 24), null)
            );
            // The game clears the last week by itself.
            await player.Load();
        }
    }

    [Fact]
    public async Task What_was_reached_and_not_collected_comes_by_letter()
    {
        await Ask("endMinigame", """{ "minigameId": 80 }""");
        await Ask("gacha", """{ "shopId": 20, "listId": -1 }""");
        // Mission 1 is collected by hand and mission 2, reached through the ticket, is left for
        // the letter.
        await Ask("completeMission", """{ "missionListId": 9, "missionIds": [1] }""");
        await Later(7 * 24);
        await player.Load();
        // Loading twice shows that the reward isn't sent twice.
        await player.Load();
        var letters = await player.Letters();
        await Ask("inbox/collectGift", $$"""{ "notificationId": [{{string.Join(',', letters.Select(l => $"{l!["id"]}"))}}] }""");
        // One milk was claimed and one came by letter. Mission 3 has the same objective and 100
        // milk, but isn't enabled, so it would show at once if it were paid.
        Assert.Equal(2, await Purse(Records.CurrencyEnum.MILK));
    }

    [Fact]
    public async Task The_letter_does_not_wait_until_the_next_road_or_fair_opens()
    {
        await Ask("endMinigame", """{ "minigameId": 80 }""");
        // Offer 21 sells the card that the mission of list 10 asks for beside the step.
        await Ask("gacha", """{ "shopId": 21, "listId": -1 }""");
        // Lists 10 and 11 open for one week in four, so after seven days they are closed and their
        // next opening is three weeks away.
        await Later(7 * 24);
        await player.Load();
        var letters = (await player.Letters()).Select(l => $"{l!["id"]}");
        await Ask("inbox/collectGift", $$"""{ "notificationId": [{{string.Join(',', letters)}}] }""");
        // 1 comes from list 10, for which the card was bought, and 10 from the fair. The week's
        // errands, list 12, were reached too, but their 100 and their chest must not come by
        // letter.
        Assert.Equal(1 + 10, await Purse(Records.CurrencyEnum.HARD));
    }
}
