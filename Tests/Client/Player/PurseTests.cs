/*
 * Checks the amounts of currencies and items, both those the player owns and those the screens
 * show. A gain is owned at once but can wait for its own screen, so the two amounts may differ
 * until OnForceReceivable names that screen or spending brings the gain forward. Fill sets all
 * currencies to a start, Change adds to one of them through SetCurrency, and the tests then
 * compare GetCurrency with GetVisualCurrency or read the notifications.
 */
using Tarnwick.Client;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Xunit;

namespace Tarnwick.Tests.Client.Player;

public sealed class PurseTests() : PlayerFixture("""{ "gear spoon": { "id": 420 } }""")
{
    /// <summary>
    /// The order matters: Fill passes one amount for each entry, and the amounts are matched to the
    /// currencies by their position.
    /// </summary>
    static readonly CurrencyEnum[] all = Enum.GetValues<CurrencyEnum>();

    static CurrencyManager Purse => Info.CurrencyManager;

    static void Fill(Func<int, AccountCurrency> amount) =>
        Purse.SetCurrencies([.. all.Select((_, i) => amount(i))], ReceivableSourceEnum.LOADING);

    /// <summary>
    /// SetCurrency expects the new total, so the difference is added to the currency's own stored
    /// amount. The shown amount would not do, as it can leave out waiting gains and counts both
    /// kinds of gems together.
    /// </summary>
    static void Change(CurrencyEnum currency, int by, ReceivableSourceEnum screen) =>
        Purse.SetCurrency(currency, Purse.GetAccountCurrency(currency).currentValue + by, ReceivableSourceEnum.GIFT, screen);

    /// Counters run from the first amount to the second. Gems that were given and those that were paid for are shown as one.
    [Fact]
    public void Each_change_is_announced_with_the_amounts_before_and_after()
    {
        // Each currency starts with another amount, so a mix-up between two of them would be
        // noticed. The listeners come after this, and so do not hear the filling.
        Fill(i => new() { currentValue = 10 + i });
        var owned = Hear<CurrencyUpdateNotification>(Notification.Type.CURRENCY_UPDATE);
        var shown = Hear<CurrencyUpdateNotification>(Notification.Type.CURRENCY_VISUAL_UPDATE);
        foreach (var currency in all)
        foreach (var by in (int[])[7, -3])
        {
            // Less experience means a new level.
            if (currency == CurrencyEnum.PLAYER_XP && by < 0)
                continue;
            // Taken anew for each step, because the gain of 7 is still there when the 3 are taken
            // away.
            var before = Purse.GetVisualCurrency(currency);
            Change(currency, by, ReceivableSourceEnum.GIFT);
            Assert.Equal(before + by, Purse.GetVisualCurrency(currency));
            foreach (var told in new[] { owned, shown })
            {
                var news = Assert.Single(told);
                Assert.Equal((currency, before, before + by), (news.currency, news.oldAmount, news.newAmount));
                // Emptied after each change, as Single accepts exactly one notification.
                told.Clear();
            }
        }
        Assert.Equal(Purse.GetVisualCurrency(CurrencyEnum.HARD), Purse.GetCurrency(CurrencyEnum.HARD));
    }

    [Theory]
    [InlineData(100, 50, 150)]
    [InlineData(100, -1, -1)]
    [InlineData(-1, 50, -1)]
    public void Gems_are_limited_if_both_kinds_are(long given, long paid, long limit)
    {
        // A limit of -1 means that there is none. Two limits add up, 100 and 50 to 150, but if
        // either kind is unlimited, the sum is too, and is not 99 or 49.
        Fill(i =>
            new()
            {
                currentMaxValue = all[i] switch
                {
                    CurrencyEnum.HARD => given,
                    CurrencyEnum.HARD_PAID => paid,
                    _ => 0,
                },
            }
        );
        Assert.Equal(limit, Purse.GetCurrencyMax(CurrencyEnum.HARD));
    }

    /// The size grows with the player's level, and with pockets that are bought.
    [Fact]
    public void A_larger_purse_holds_more_at_once()
    {
        Fill(_ => new());
        // The two parts are kept apart: a base of 100 and an extra 20 make 120, and a new base of
        // 200 replaces only the 100, which gives 220.
        foreach (var (isBase, size, sum) in new[] { (true, 100, 100), (false, 20, 120), (true, 200, 220) })
        {
            Info.UpdateChanges(
                [
                    new MaxCurrencyChangeTracer
                    {
                        currencyType = (int)CurrencyEnum.MILK,
                        newValue = size,
                        isBaseValue = isBase,
                    },
                ],
                default,
                false
            );
            Assert.Equal(sum, Purse.GetCurrencyMax(CurrencyEnum.MILK));
        }
    }

    /// Gains wait for their own screens. If the player has spent them already, the later ones are shown earlier.
    [Fact]
    public void Gains_that_wait_are_shown_when_they_were_already_spent()
    {
        Fill(_ => new());
        Change(CurrencyEnum.GOLD, 10, ReceivableSourceEnum.SHOP);
        Change(CurrencyEnum.GOLD, 20, ReceivableSourceEnum.BATTLE);
        Change(CurrencyEnum.GOLD, -28, ReceivableSourceEnum.GIFT);
        Change(CurrencyEnum.GOLD, -1, ReceivableSourceEnum.GIFT);
        // Owned are 10 + 20 - 28 - 1 = 1. The battle's 20 were brought forward by the spending,
        // but the shop's 10 still wait, and so 1 - 10 = -9 is shown.
        Assert.Equal((1, -9), (Purse.GetCurrency(CurrencyEnum.GOLD), Purse.GetVisualCurrency(CurrencyEnum.GOLD)));
        Purse.OnForceReceivable(ReceivableSourceEnum.SHOP);
        Assert.Equal(1, Purse.GetVisualCurrency(CurrencyEnum.GOLD));
    }

    [Fact]
    public void The_same_goes_for_items()
    {
        var items = Info.InventoryManager;
        void Change(int by, ReceivableSourceEnum screen) =>
            items.UpdateItem(
                ItemType.GEAR,
                420,
                items.GetQuantityOfItem(ItemType.GEAR, 420) + by,
                false,
                ReceivableSourceEnum.GIFT,
                screen
            );
        Change(10, ReceivableSourceEnum.SHOP);
        Change(20, ReceivableSourceEnum.BATTLE);
        var spoons = items.Find(ItemType.GEAR, 420)!;
        Assert.Equal((30, 0), (spoons.quantity, spoons.visualQuantity));
        Change(-15, ReceivableSourceEnum.GIFT);
        // Spending 15 while nothing is shown brings the battle's 20 forward: 20 - 15 = 5 are shown
        // and the shop's 10 still wait. The total counts what was gained, 10 + 20, and is not
        // lowered by spending.
        Assert.Equal((15, 5, 30), (spoons.quantity, spoons.visualQuantity, spoons.total));
        items.OnForceReceivable(ReceivableSourceEnum.SHOP);
        Assert.Equal(15, spoons.visualQuantity);
    }
}
