using Tarnwick.Client;
using Tarnwick.Records;
using Tarnwick.Server;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Shop;

/// The accounts in the game and on the server remain equal.
public sealed class SameAccountTests : SmallMarket
{
    [Fact]
    public void Game_and_server_agree_after_gains_costs_and_reloading()
    {
        isOneSided = true;
        EnterGame();
        Give(100, "gold");
        Give(3, "dorabel-shard");
        Give(2, "dorabel-shard");
        Buy(bread);
        HearOut();
        Assert.Equal([], BookDifferences);

        // The account changes on the server without an answer to the game.
        var account = server.Services.LoadAccount(long.Parse(UserHelper.GetAccountId()))!;
        account.player.currencies[(int)CurrencyEnum.GOLD].currentValue += 5;
        account.player.level = 2;
        (account.player.refreshItemManager ??= new()).stateMap[3] = new() { startTime = 7, count = 2 };
        server.Services.SaveAccount(account);
        User.instance.CatchUp();
        Until(() => NetworkHelper.instance.IsIdle);
        Assert.Equal([], BookDifferences);

        // Rewards that a screen shows later are added there, and only once.
        var purse = UserInfo.Get().CurrencyManager;
        purse.SetCurrency(CurrencyEnum.GOLD, Gold + 100, ReceivableSourceEnum.GIFT, ReceivableSourceEnum.CASTLE_CHEST);
        Assert.Equal(Gold - 100, purse.GetVisualCurrency(CurrencyEnum.GOLD));
        purse.OnForceReceivable(ReceivableSourceEnum.CASTLE_CHEST);
        Assert.Equal(Gold, purse.GetVisualCurrency(CurrencyEnum.GOLD));
        purse.SetCurrency(CurrencyEnum.GOLD, Gold + 100, ReceivableSourceEnum.GIFT, ReceivableSourceEnum.CASTLE_CHEST);
        purse.SetCurrencies([.. Enum.GetValues<CurrencyEnum>().Select(purse.GetAccountCurrency)], ReceivableSourceEnum.LOADING);
        purse.OnForceReceivable(ReceivableSourceEnum.CASTLE_CHEST);
        Assert.Equal(Gold, purse.GetVisualCurrency(CurrencyEnum.GOLD));
    }
}

/// The total earnings count for errands, so other changes within the same call must not affect them.
public sealed class TotalEarningsTests : OnlineGame
{
    protected override void Publish(string revision) =>
        SmallWorld.Publish(
            Path.Combine(folder, "published"),
            "ea12ed0a11ed",
            SmallWorld.Heroes,
            SmallWorld.Places.Replace(
                "{ \"id\": 2, \"upgrade\": {} }",
                "{ \"id\": 2, \"upgrade\": { \"upgradePlayerXP\": 120 } }, { \"id\": 3, \"upgrade\": { \"upgradePlayerXP\": 900 } }, { \"id\": 4, \"upgrade\": {} }"
            )
        );

    [Fact]
    public void Game_and_server_agree_on_total_earnings()
    {
        EnterGame();
        void Gain(Changes changes, string item, int amount) => changes.Give(Item(item), amount, (int)ReceivableSourceEnum.BATTLE);
        (string What, Action<Changes> Deed)[] evening =
        [
            ("experience", c => Gain(c, "experience", 90)),
            ("a new level between two rewards", c =>
            {
                Gain(c, "experience", 5);
                Gain(c, "experience", 30);
                Gain(c, "experience", 10);
            }),
            ("more left after a new level than before it", c => Gain(c, "experience", 500)),
            ("two levels at once, the last one among them", c => Gain(c, "experience", 5000)),
            ("fights that cost what they bring", c =>
            {
                for (var i = 0; i < 3; i++)
                {
                    c.Pay([(Item("gold"), 10), (Item("spoon"), 1)]);
                    Gain(c, "gold", 50);
                    Gain(c, "spoon", 2);
                }
            }),
        ];
        foreach (var (what, deed) in evening)
        {
            InOneCall(deed);
            Assert.Equal((what, ""), (what, string.Join('\n', BookDifferences)));
        }
        Assert.Equal((4, 5635), (UserInfo.Get().Level, UserInfo.Get().CurrencyManager.GetCurrencyTotal(CurrencyEnum.PLAYER_XP)));
    }
}
