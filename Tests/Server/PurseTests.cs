using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Xunit;

namespace Tarnwick.Tests.Server;

/// The limits of the purse, and payments from it. The first level has room for 1050 gold, the second for 5000.
public sealed class PurseTests()
    : SmallServer(
        """
        "currency paid": { "id": 4, "currencyType": "HARD_PAID", "txtSprite": "gem" },
        "currency experience": { "id": 5, "currencyType": "PLAYER_XP" },
        "minigame purse": { "id": 81, "loots": ["500 gold"] },
        "minigame lesson": { "id": 82, "loots": ["99 experience"] },
        "minigame word": { "id": 84, "loots": ["1 experience"] },
        "minigame last-word": { "id": 83, "loots": ["10 gold", "31 experience"] },
        """,
        levels: """
        { "id": 1, "currenciesMax": { "CurrencyEnum.GOLD": 1050 }, "upgrade": { "upgradePlayerXP": 100, "rewards": ["500 gold"] } },
        { "id": 2, "currenciesMax": { "CurrencyEnum.GOLD": 5000 }, "upgrade": {} }
        """
    )
{
    Task Play(int game) => Ask("endMinigame", $$"""{ "minigameId": {{game}} }""");

    async Task<int> Level() => (int)(await player.Load())["level"]!;

    [Fact]
    public async Task A_full_purse_takes_what_was_won_and_a_new_level_makes_it_larger()
    {
        await Play(81);
        Assert.Equal(1500, await Purse(CurrencyEnum.GOLD));
        await Play(82);
        Assert.Equal(1, await Level());
        // The game tells what comes with the level from what was won.
        var changes = (await Ask("endMinigame", """{ "minigameId": 83 }"""))["changes"]!.AsArray();
        Assert.Equal(
            [(-1, 10), ((int)ReceivableSourceEnum.PLAYER_LEVEL_REWARD, 500)],
            from change in changes
            where (int)change!["changeType"]! == (int)ChangeEnum.CURRENCY && (int)change["currencyType"]! == (int)CurrencyEnum.GOLD
            select ((int)change["source"]!, (int)change["newValue"]! - (int)change["oldValue"]!)
        );
        // What is left of the experience counts as earned in the new level.
        Assert.Equal(
            [(99, 100), (130, 30)],
            from change in changes
            where (int)change!["changeType"]! == (int)ChangeEnum.CURRENCY && (int)change["currencyType"]! == (int)CurrencyEnum.PLAYER_XP
            select ((int)change["oldValue"]!, (int)change["newValue"]!)
        );
        Assert.Equal((2, 2010), (await Level(), await Purse(CurrencyEnum.GOLD)));
        Assert.Equal(5000, (int)(await player.Load())["currencies"]![(int)CurrencyEnum.GOLD]!["currentMaxValue"]!);
        Assert.Equal(30, await Purse(CurrencyEnum.PLAYER_XP));
        Assert.Equal(130, (int)(await player.Load())["currencies"]![(int)CurrencyEnum.PLAYER_XP]!["totalCurrency"]!);
    }

    [Fact]
    public async Task The_last_point_of_experience_brings_the_new_level()
    {
        await Play(82);
        Assert.Equal((1, 99), (await Level(), await Purse(CurrencyEnum.PLAYER_XP)));
        await Play(84);
        Assert.Equal((2, 0), (await Level(), await Purse(CurrencyEnum.PLAYER_XP)));
    }

    /// A new name costs 200 gems. Free gems are spent before bought ones.
    [Theory]
    [InlineData(1, 600, null, 0, 401)]
    [InlineData(300, 600, null, 100, 600)]
    [InlineData(99, 100, "NOT_ENOUGH_RESOURCE_HARD", 99, 100)]
    public async Task Free_gems_are_spent_before_bought_ones(int given, int bought, string? refusal, int givenLeft, int boughtLeft)
    {
        await Ask("changeName", """{ "newName": "Wren" }""");
        Change(p =>
        {
            p.currencies[(int)CurrencyEnum.HARD].currentValue = given;
            p.currencies[(int)CurrencyEnum.HARD_PAID].currentValue = bought;
        });
        Assert.Equal(refusal, await Refusal("changeName", """{ "newName": "Robin" }"""));
        // To keep a name costs nothing.
        var name = refusal == null ? "Robin" : "Wren";
        Assert.Null(await Refusal("changeName", $$"""{ "newName": "{{name}}" }"""));
        Assert.Equal((givenLeft, boughtLeft), (await Purse(CurrencyEnum.HARD), await Purse(CurrencyEnum.HARD_PAID)));
    }

    /// Levels 2 to 5 cost 100 gold each.
    [Theory]
    [InlineData(4, 299, "NOT_ENOUGH_RESOURCE_GOLD", 299)]
    [InlineData(4, 300, null, 0)]
    public async Task Several_levels_cost_the_sum_of_their_prices(int level, int gold, string? refusal, int left)
    {
        // Gems pay for no level.
        Change(p =>
            (p.currencies[(int)CurrencyEnum.GOLD].currentValue, p.currencies[(int)CurrencyEnum.HARD_PAID].currentValue) = (gold, 9)
        );
        Assert.Equal(refusal, await Refusal("unitLevelUp", $$"""{ "unitId": 7, "targetLevel": {{level}} }"""));
        Assert.Equal(left, await Purse(CurrencyEnum.GOLD));
        // Achievements ask how much was earned in all.
        Assert.Equal(1000, (int)(await player.Load())["currencies"]![(int)CurrencyEnum.GOLD]!["totalCurrency"]!);
    }
}
