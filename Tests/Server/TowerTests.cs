/*
 * Lets hours pass on the server's clock and checks what the towers have brought when the player
 * collects. The world given to SmallServer has two battles, and the first victory in each frees a
 * tower. One tower makes 60 gold, 60 milk and 1 experience an hour, two make 120 gold and nothing
 * else. Tests win a battle with Fight, move the clock with Later, collect, and then read the
 * purse.
 */
using Tarnwick.Records;
using Xunit;

namespace Tarnwick.Tests.Server;

/// What towers produce while nobody plays: one makes 60 gold an hour, two make 120.
public sealed class TowerTests()
    : SmallServer(
        """
        "currency experience": { "id": 5, "currencyType": "PLAYER_XP" },
        "battle gate": { "id": 3, "enemy1": { "unit": "gnaw" } }, "battle bridge": { "id": 4, "enemy1": { "unit": "gnaw" } },
        "region kettledown": { "id": 2, "battles": ["battle gate", "battle bridge"], "bossBattleSequenceIds": ["battle gate", "battle bridge"] },
        "region list story": { "regions": ["kettledown"] }, "game mode normal": { "mode": "NORMAL", "regions": "story" },
        """,
        levels: """
        { "id": 1, "currenciesMax": { "CurrencyEnum.MILK": 100 }, "upgrade": { "upgradePlayerXP": 1000 } },
        { "id": 2, "currenciesMax": { "CurrencyEnum.MILK": 1000 }, "upgrade": {} }
        """,
        idle: """
        { "id": 1, "loots": [{ "itemType": 1, "itemId": 1, "quantity": 60, "timeUnit": "PER_HOUR" }, { "itemType": 1, "itemId": 2, "quantity": 60, "timeUnit": "PER_HOUR" }, { "itemType": 1, "itemId": 5, "quantity": 1, "timeUnit": "PER_HOUR" }] },
        { "id": 2, "loots": [{ "itemType": 1, "itemId": 1, "quantity": 120, "timeUnit": "PER_HOUR" }] }
        """
    )
{
    /// <summary>
    /// The hours of a line pass before its call, and the gold is what the purse gains by it. A
    /// second tower won after an hour leaves that hour at the old rate, hence 60 + 120. Three
    /// adverts of four hours fill twelve; an hour later 11 are left, and four more would exceed
    /// twelve. After the second hour 10 are left, so of the last 11 hours 10 count twice: 21 * 120
    /// = 2520.
    /// </summary>
    [Fact]
    public async Task Towers_produce_for_twelve_hours_and_an_advert_doubles_it_for_a_while()
    {
        (double Hours, string What, Func<Task<string?>> Call, long Gold)[] days =
        [
            (5, "nothing is freed", Collect, 0),
            (0, "a tower", () => Fight(3), 0),
            (1, "its first hour", Collect, 60),
            (1, "an hour with one", () => Fight(4), 0),
            (1, "an hour with two", Collect, 60 + 120),
            (0, "the same battle again frees nothing", () => Fight(4), 0),
            (20, "half a day at most", Collect, 12 * 120),
            (0, "an advert for four hours", Boost, 0),
            (0, "a second one", Boost, 0),
            (0, "a third one", Boost, 0),
            (1, "more than half a day is too much", () => Refused(Boost, "BOOST_STILL_RUNNING"), 0),
            (1, "twice as much", Collect, 2 * 2 * 120),
            (11, "until it ends", Collect, (11 + 10) * 120),
        ];
        foreach (var (hours, what, call, gold) in days)
        {
            var before = await Purse(CurrencyEnum.GOLD);
            await Later(hours);
            Assert.Equal((what, null), (what, await call()));
            // Only whole minutes count, so one or two coins may be missing.
            Assert.Equal((what, gold), (what, (long)Math.Round((await Purse(CurrencyEnum.GOLD) - before) / 10.0) * 10));
        }

        Task<string?> Collect() => Refusal("collectIdleRewards");
        Task<string?> Boost() => Refusal("applyAdsBoost");
        // The table takes null for success, so the expected code becomes null, another code stays,
        // and a call that wrongly succeeds becomes "done".
        static async Task<string?> Refused(Func<Task<string?>> call, string code) =>
            await call() is var said && said == code ? null : said ?? "done";
    }

    /// The purse has room for 100 milk.
    [Fact]
    public async Task What_fits_neither_into_the_purse_nor_into_the_store_is_kept_or_never_made()
    {
        await Fight(3);
        await Later(3);
        await Ask("collectIdleRewards");
        Assert.Equal(100, await Purse(CurrencyEnum.MILK));
        Change(p => p.currencies[(int)CurrencyEnum.MILK].currentValue = 0);
        // Three hours made 180 milk and the purse took 100, so the other 80 must come now, though
        // no time has passed.
        await Ask("collectIdleRewards");
        Assert.InRange(await Purse(CurrencyEnum.MILK), 78, 80);

        var gold = await Purse(CurrencyEnum.GOLD);
        await Later(20);
        // The second tower comes after the 20 hours, so these still count at 60 an hour and for
        // twelve hours at most: 720 and not 1440.
        await Fight(4);
        Assert.Equal(2, (int)(await player.Load())["idleManager"]!["statusMap"]!["1"]!["towerCount"]!);
        await Ask("collectIdleRewards");
        Assert.InRange(await Purse(CurrencyEnum.GOLD) - gold, 718, 720);
    }

    [Fact]
    public async Task A_new_level_from_the_towers_makes_room_for_what_they_bring()
    {
        await Fight(3);
        // One point is missing for level 2, and three hours bring about three. The experience must
        // count before the milk, or the room of level 1 would stop it at 100 instead of 180.
        Change(p => p.currencies[(int)CurrencyEnum.PLAYER_XP].currentValue = 999);
        await Later(3);
        await Ask("collectIdleRewards");
        Assert.InRange(await Purse(CurrencyEnum.MILK), 178, 180);
    }

    [Fact]
    public async Task Who_looks_before_there_is_anything_does_not_stop_the_towers()
    {
        await Fight(3);
        // A look after 0.8 minutes finds no whole minute and must leave the time running. The
        // next, at 1.6, gets one coin and starts anew, so ten looks bring five. If empty looks
        // started anew too, there would be none.
        for (var look = 0; look < 10; look++)
        {
            await Later(0.8 / 60);
            await Ask("collectIdleRewards");
        }
        Assert.Equal(1000 + 5, await Purse(CurrencyEnum.GOLD));
    }

    [Fact]
    public async Task What_an_advert_has_doubled_waits_for_a_larger_purse_and_is_not_doubled_again()
    {
        await Fight(3);
        await Ask("applyAdsBoost");
        await Later(3);
        await Ask("collectIdleRewards");
        Assert.Equal(100, await Purse(CurrencyEnum.MILK));
        Change(p => p.currencies[(int)CurrencyEnum.MILK].currentMaxValue = 10_000);
        await Ask("collectIdleRewards");
        // Three doubled hours make 360 milk, of which 100 were taken before. Doubling the waiting
        // 260 again would give 620.
        Assert.InRange(await Purse(CurrencyEnum.MILK), 2 * 180 - 4, 2 * 180);
    }
}
