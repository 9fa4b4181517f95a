using Tarnwick.Records;
using Xunit;

namespace Tarnwick.Tests.Server;

/// What is limited for a day or a week.
public sealed class RenewalTests() : SmallServer(Limited)
{
    internal const string Limited = """
        "calendar present": { "id": 1, "infinitScheduler": true, "days": [{ "loots": ["1 milk"] }] },
        "mirror mode glass": { "mode": "MIRROR", "numPlaysPerDay": 2, "numInstantFightPossible": [1] },
        "battle mirror": { "id": 3, "mode": "MIRROR", "battleModeConfig": "glass", "enemy1": { "unit": "gnaw" } },
        "region glassmere": { "id": 2, "mode": "MIRROR", "battles": ["battle mirror"] },
        "game mode mirror": { "mode": "MIRROR", "regions": ["glassmere"], "instantReplayConfig": { "instantReplayCostsLists": [["1 gold"]] } },
        "offer bun": { "id": 10, "prefabs": [{}], "maxPull": 2, "promoType": "SCHEDULED", "promo": { "kind": "scheduled", "schedulerId": 51 }, "cost": { "kind": "items", "free": true }, "loots": ["1 gold", { "first": true, "simple": "1 hard" }] },
        "store till": { "weekly": 6, "prices": { "gems": 2 } },
        "timetable year": { "opens": { "calendar present": "always", "offer bun": "every day" } },
        """;

    /// Uses everything until nothing is left, and counts how often that was possible.
    async Task<string> UseUp()
    {
        var milk = await Purse(CurrencyEnum.MILK);
        await Ask("updateAccount");
        return $"presents {await Purse(CurrencyEnum.MILK) - milk}, mirrors {await Count(Mirror, "NO_PLAYS_LEFT")}, buns {await Count(() => Refusal("gacha", """{ "shopId": 10, "listId": -1 }"""), "ERROR_SHOP_MAX_PULL")}, "
            + $"gems {await Count(BuyGems, "PAYMENT_DECLINED")}";
    }

    static async Task<int> Count(Func<Task<string?>> call, string end)
    {
        for (var count = 0; count < 100; count++)
            if (await call() is { } refusal)
                return refusal == end ? count : throw new InvalidOperationException(refusal);
        return 100;
    }

    /// Fights, or buys another round when none is left.
    async Task<string?> Mirror() =>
        await Fight(3) == "NO_PLAYS_LEFT" ? await Refusal("instantReplayRefresh", """{ "battleId": 3 }""") : null;

    async Task<string?> BuyGems()
    {
        var id = Guid.NewGuid();
        var refusal = await Refusal("/store/buy", $$"""{ "productId": "gems", "transactionId": "{{id}}" }""");
        return refusal ?? await Refusal("/store/confirm", $$"""{ "transactionId": "{{id}}" }""");
    }

    [Fact]
    public async Task A_day_begins_at_midnight_and_a_week_on_monday_and_nothing_is_saved_for_later()
    {
        const string nothing = "presents 0, mirrors 0, buns 0, gems 0";
        (string When, double Hours, string Use)[] week =
        [
            ("Tuesday noon", 0, "presents 1, mirrors 5, buns 2, gems 3"),
            ("just before midnight", 11.95, nothing),
            ("just after it", 0.1, "presents 1, mirrors 5, buns 2, gems 0"),
            ("Sunday, just before midnight", 5 * 24 - 0.1, "presents 1, mirrors 5, buns 2, gems 0"),
            ("Monday", 0.1, "presents 1, mirrors 5, buns 2, gems 3"),
        ];
        foreach (var (when, hours, use) in week)
        {
            await Later(hours);
            Assert.Equal((when, use), (when, await UseUp()));
        }
        // What comes with the first purchase does not come each day.
        Assert.Equal(1, await Purse(CurrencyEnum.HARD));
    }
}

/// Developers may shorten the day.
public sealed class ShortDayTests() : SmallServer(RenewalTests.Limited, minutes: 5)
{
    [Fact]
    public async Task Presents_and_daily_battles_come_back_together()
    {
        for (var day = 1; day <= 3; day++)
        {
            await Ask("updateAccount");
            await Live(("first", () => Fight(3), null), ("second", () => Fight(3), null), ("third", () => Fight(3), "NO_PLAYS_LEFT"));
            Assert.Equal(day, await Purse(CurrencyEnum.MILK));
            await Later(5 / 60.0);
        }
    }
}
