/*
 * Checks how rewards are added up, filtered and shown, from a single cell to the window that lists
 * them. The first tests work on a cell, on the data or on RewardUtils alone, while the later ones
 * call OpenRewards, which builds the screens and opens a window with a given number of coins.
 * Cells appear one after another, so Pass moves the time on and the assertions depend on how much
 * of it has gone by.
 */
using Tarnwick.Engine;
using Tarnwick.Main;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.UI;

/// How rewards are collected and shown.
public sealed class RewardTests : WidgetFixture
{
    readonly EventItemData coin = new() { internalId = 2, nameLoca = "COIN" };

    public override void Dispose()
    {
        // The game data is static, so the registry that one test fills must not be left for the
        // next.
        GameDataManager.Current = null;
        base.Dispose();
    }

    /// <summary>
    /// A cell is reused, so every Init has to undo what the last one left behind: the frame, the
    /// transparency and an animation that is still running.
    /// </summary>
    [Fact]
    public void An_emptied_cell_shows_nothing_of_its_last_reward()
    {
        var cell = UIReward.Create();
        root.Add(cell.owner);
        cell.Init(coin, 3);
        Assert.Equal((1, UIRarity.FrameOf(coin.Rarity)), (cell.canvasGroup!.alpha, cell.rarity!.frame.Name));
        cell.Init(null, 0);
        Assert.Equal((0.4f, "cell-empty"), (cell.canvasGroup.alpha, cell.rarity.frame.Name));

        // It is used again before its first reward has appeared.
        cell.Init(coin, 3, popupAnim: true);
        Assert.False(cell.visualItemDataHolder!.Active);
        Pass(0.6f);
        Assert.True(cell.visualItemDataHolder.Active && cell.frontFX!.owner.Active);
        cell.Init(coin, 3, popupAnim: true);
        // The second call comes without an animation while the first is still waiting to appear.
        // After a second the item is visible and the effect is off, so the pending animation must
        // have been dropped.
        cell.Init(coin, 4);
        Pass(1);
        Assert.Equal((true, false), (cell.visualItemDataHolder.Active, cell.frontFX!.owner.Active));
    }

    /// <summary>
    /// Five entries go in. The gift of 100 has another source and is left out, and 5 + 7 + 0 gives
    /// 12 coins. The hidden item is missing from what is shown but stays in the full list.
    /// </summary>
    [Fact]
    public void Rewards_of_one_kind_are_added_up_and_those_of_another_source_left_out()
    {
        var hidden = new EventItemData { internalId = 3, hide = true };
        GameDataManager.Current = new();
        GameDataManager.Current.registryItemData.pairList.AddRange([new(2, coin, true), new(3, hidden, true)]);
        static Receivable Loot(int id, long quantity, ReceivableSourceEnum source = ReceivableSourceEnum.SHOP) =>
            new()
            {
                instanceId = id,
                quantity = quantity,
                source = (int)source,
            };
        var rewards = new ResultRewardsData(
            ScreenType.SHOP_RESULT_POPUP,
            [Loot(2, 5), Loot(3, 1), Loot(2, 7), Loot(2, 100, ReceivableSourceEnum.GIFT), Loot(2, 0)],
            ReceivableSourceEnum.SHOP
        );
        Assert.Equal([(2, 12L)], rewards.shownLoots.Select(r => (r.ID, r.quantity)));
        Assert.Equal([(2, 12L), (3, 1L)], rewards.allLoots.Select(r => (r.ID, r.quantity)));
    }

    /// <summary>
    /// The first argument decides: with true a hidden item gives null, with false it gets a cell.
    /// An ordinary item is created even with true.
    /// </summary>
    [Fact]
    public void Some_lists_leave_out_what_is_hidden()
    {
        var hidden = new EventItemData { internalId = 3, hide = true };
        Assert.Null(RewardUtils.Create(true, hidden, 1, root, null, true, false));
        Assert.NotNull(RewardUtils.Create(false, hidden, 1, root, null, true, false));
        Assert.NotNull(RewardUtils.Create(true, coin, 1, root, null, true, false));
    }

    [Theory]
    [InlineData(1, "IDLE_HOURS_INDICATOR_SINGLE")]
    [InlineData(2, "IDLE_HOURS_INDICATOR_PLURIAL")]
    public void One_hour_is_no_plural(long hours, string key) => Assert.Equal(key, RewardUtils.GetIdleHoursKey(hours));

    /// <summary>
    /// A single reward gets a larger cell than twelve do. Scrolling stays locked while the cells
    /// are still appearing, and six seconds are enough for all twelve.
    /// </summary>
    [Theory]
    [InlineData(1, 234)]
    [InlineData(12, 156)]
    public void A_list_of_rewards_can_be_scrolled_when_all_have_appeared(int count, float size)
    {
        var list = OpenRewards(count).owner.GetBelow<ScrollView>()!;
        Pass(0.3f);
        Assert.False(list.vertical);
        Pass(6);
        Assert.Equal((true, count), (list.vertical, list.content.owner.GetAllBelow<UIReward>().Count));
        Assert.Equal(size, list.content.owner.Need<GridLayout>().cellSize.X);
    }

    [Fact]
    public void The_last_of_many_rewards_is_in_view()
    {
        // It begins a row.
        const int count = 11;
        var list = OpenRewards(count).owner.GetBelow<ScrollView>()!;
        // The loop ends within a tenth of a second after the last cell was made, so the list has
        // to follow the cells as they come.
        while (list.content.owner.GetAllBelow<UIReward>().Count < count)
            Pass(0.1f);
        var last = list.content.owner.GetAllBelow<UIReward>()[^1].owner;
        // The corner of the cell goes through world coordinates into those of the view, as the two
        // areas could not be compared otherwise.
        Assert.InRange(list.View.owner.ToLocal(last.ToWorld(last.rect!.Area.Min)).Y, list.View.Area.Min.Y, list.View.Area.Max.Y);
    }

    /// <summary>
    /// Dismiss is ignored at first, so that a press meant for something earlier cannot skip the
    /// rewards. After 0.6 seconds it closes the window.
    /// </summary>
    [Fact]
    public void Rewards_can_be_closed_while_they_appear_but_not_before_the_first_is_seen()
    {
        var popup = OpenRewards(3);
        popup.Dismiss();
        Assert.Same(popup, Navigation.ActivePopup);
        Pass(0.6f);
        popup.Dismiss();
        Assert.Null(Navigation.ActivePopup);
    }

    /// <summary>
    /// Fills the shown list directly, so nothing is merged: although all are coins, the quantities
    /// 1, 2, 3 and so on stay separate and give one cell each.
    /// </summary>
    BasePopup OpenRewards(int count)
    {
        Template.AddAll(typeof(Game).Assembly);
        root.Add(SceneParts.Screens(out _));
        Pass(0.05f);
        var rewards = new ResultRewardsData(ScreenType.SHOP_RESULT_POPUP);
        for (var i = 0; i < count; i++)
            rewards.shownLoots.Add(new(coin, i + 1));
        return Navigation.OpenPopup(rewards)!;
    }
}
