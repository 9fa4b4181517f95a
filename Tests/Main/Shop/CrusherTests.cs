/*
 * Drives the crusher through its menu and popup against a test server, and checks hats, gems, gold
 * and what the screens show afterwards. Most of the work starts from EnterCrusher, which gives
 * twelve hats and waits until the menu is visible; the tests then set an amount on the popup's
 * slider and crush by button or lever. Others make the server's answers get lost, or leave the
 * menu early, to see whether a menu is kept, replaced or completed. Waiting matters throughout,
 * because crushing, loading and filling the grid go on over many frames.
 */
using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Crusher;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Core;
using Tarnwick.Tests.Main.Network;
using Xunit;

namespace Tarnwick.Tests.Main.Shop;

/// A hat can be crushed into five gems. Crushing costs 100 gold, however many are crushed at once.
public sealed class CrusherTests : OnlineGame
{
    /// So many that the grid takes some seconds to fill.
    const int buttons = 80;

    /// <summary>
    /// Makes one JSON entry per button, with ids from 3000 to 3079. Each entry ends in a comma,
    /// because More puts another entry behind them.
    /// </summary>
    static readonly string manyButtons = string.Concat(
        Enumerable
            .Range(0, buttons)
            .Select(i =>
                $$"""
                    "gear button-{{i}}": { "id": {{3000 + i}}, "conversion": { "type": "CRUSH", "item": "hard", "amount": 1 } },
                    """
            )
    );

    /// <summary>
    /// The rock has no conversion, unlike the hat and the buttons. The price list takes effect
    /// through "conversionCosts", which names it.
    /// </summary>
    protected override SmallWorld.More More =>
        new(
            $$"""
            {
                "gear hat": { "id": 30, "conversion": { "type": "CRUSH", "item": "hard", "amount": 5 } }, "gear rock": { "id": 31 },
                {{manyButtons}}
                "conversion costs prices": { "costsPerType": [["100 gold"], []] },
            }
            """,
            Game: """
            "conversionCosts": "prices", "rarityDatas": [{ "rarity": "RARE" }, { "rarity": "EPIC" }]
            """
        );

    /// <summary>
    /// Crushes 7 of 12 hats: 5 stay, 7 × 5 = 35 gems come in, and the price stays at 100 gold.
    /// </summary>
    [Fact]
    public void The_slider_sets_how_many_are_crushed()
    {
        EnterGame();
        Give(12, "hat");
        Give(1, "rock");
        Navigation.BasicMenuOpen(ScreenType.CRUSH_MACHINE_MENU);
        Arrive<MenuCrushMachine>();
        var hat = GameDataManager.Current!.names.Find<ItemData>("hat")!;
        var popup = Navigation.OpenPopup<CrushMachinePopup>(new CrushMachineNavigationData(hat))!;
        var price = popup.owner.GetBelow<CostButton>()!;
        popup.OnSliderChange(0);
        Assert.False(price.owner.Need<Button>().interactable);
        // With zero chosen, the call must neither open the question nor close the popup, so the
        // same popup is still on top.
        popup.OnCrushButton();
        Assert.Same(popup, Navigation.ActivePopup);
        popup.OnSliderChange(7);
        Assert.True(price.owner.Need<Button>().interactable);
        // The 35 is the yield of seven hats, and the 100 at the end would be the same for any
        // other amount.
        Assert.Equal("35 | 12 | 0 | 12 | CRUSH | 100", popup.owner.Words());
        var gold = Gold;
        popup.OnCrushButton();
        Popup<CrushMachineConfirmPopup>()?.OnOkButton();
        // The popup may be gone while calls still run, so the account is compared only when the
        // network is idle too.
        Until(() => !popup.IsAlive() && NetworkHelper.instance.IsIdle);
        var info = UserInfo.Get();
        Assert.Equal((5, 35), (hat.GetQuantity(), info.CurrencyManager.GetCurrency(CurrencyEnum.HARD)));
        Assert.Equal(gold - 100, Gold);
        UntilHeaderShowsGold();
        Until(() => Navigation.CurrentMenu!.owner.Words().EndsWith("| 5", StringComparison.Ordinal));
    }

    /// <summary>
    /// Crushes six hats twice, which uses up all twelve. The question appears in the first round,
    /// where its toggle is set, and must stay away in the second.
    /// </summary>
    [Fact]
    public void Whoever_does_not_want_to_be_asked_again_crushes_at_once()
    {
        EnterCrusher();
        var hat = GameDataManager.Current!.names.Find<ItemData>("hat")!;
        // Listening starts before the loop, so that the sounds of both rounds are caught.
        var heard = Ears.Open("crush", "dust");
        foreach (var asks in new[] { true, false })
        {
            var popup = Navigation.OpenPopup<CrushMachinePopup>(new CrushMachineNavigationData(hat))!;
            popup.OnSliderChange(6);
            popup.OnCrushButton();
            Assert.Equal(asks, Popup<CrushMachineConfirmPopup>() != null);
            if (Popup<CrushMachineConfirmPopup>() is { } question)
            {
                question.owner.GetBelow<Toggle>()!.isOn = true;
                question.OnOkButton();
            }
            // Meanwhile it can be neither closed nor started again.
            Until(() => !popup.CanClickToClose());
            // This extra press must send nothing. The two requests counted at the end, one for
            // each round, prove it.
            popup.OnCrushButton();
            Until(() => !popup.IsAlive());
            // The empty text must be missing after the first round, with six hats left, and
            // present after the second, with none.
            Until(() => Navigation.CurrentMenu!.owner.Words().Contains("CRUSH_EMPTY") != asks);
        }
        Assert.True(heard.Contains("crush") && heard.Contains("dust"));
        Assert.Equal(0, hat.GetQuantity());
        Assert.Equal(2, Requests(2, "/accounts/item/exchange").Length);
    }

    /// <summary>
    /// A pull of 0 begins and ends at the same point, so it is a plain press; 100 drags the lever
    /// along the vertical axis.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(100)]
    public void The_lever_crushes_but_not_by_the_second_press_of_a_double_click(int pull)
    {
        EnterCrusher();
        // No question is answered in this test, so with this setting the last use has to crush
        // without one.
        UserHelper.SetCrushConfirmPopupEnabled(true);
        var hat = GameDataManager.Current!.names.Find<ItemData>("hat")!;
        var popup = Navigation.OpenPopup<CrushMachinePopup>(new CrushMachineNavigationData(hat))!;
        var lever = World.Find("Lever")!.rect!;
        void Use()
        {
            var middle = lever.LocalToScreen(lever.Area.Center);
            robot.Wait(0.2f).Drag(middle, middle - new Vector2(0, pull)).Wait(1);
            // Without this, the check for twelve hats could pass merely because a call was still
            // under way.
            LetServerFinish();
        }
        // This use follows the opening of the popup by only 0.2 seconds, like the second press of
        // a double click, and must crush nothing.
        Use();
        Assert.Equal(12, hat.GetQuantity());
        var refusals = 0;
        // Added after the first use, so the count covers just the later ones. The use with zero
        // chosen must be refused once.
        popup.owner.GetBelow<CostButton>()!.owner.Need<Button>().onRefused.Add(() => refusals++);
        popup.OnSliderChange(0);
        Use();
        Assert.Equal(1, refusals);
        popup.OnSliderChange(12);
        robot.Wait(0.5f);
        Use();
        Until(() => hat.GetQuantity() == 0);
    }

    /// With twelve hats. Returns the curtain, which is open.
    FadingTransition EnterCrusher()
    {
        EnterGame();
        Give(12, "hat");
        Navigation.BasicMenuOpen(ScreenType.CRUSH_MACHINE_MENU);
        var curtain = SceneFieldManager.instance.fading!;
        // The menu can be current while the curtain still covers it, so both are awaited.
        Until(() => Navigation.CurrentMenu is MenuCrushMachine && curtain.IsInStandBy());
        return curtain;
    }

    /// <summary>
    /// The server crushes seven hats but its answer is lost, so the menu is replaced by a new one.
    /// That one must show 5 hats and keep the chosen filter and the scroll position.
    /// </summary>
    [Fact]
    public void After_a_lost_answer_a_new_screen_looks_as_the_player_left_the_old_one()
    {
        var curtain = EnterCrusher();
        var old = Navigation.CurrentMenu!;
        old.owner.GetAllBelow<FilterButton>()[1].ChangeValueToggle();
        // The filtered list must be in place before it is scrolled to its end.
        Until(() => old.owner.Words().EndsWith("12", StringComparison.Ordinal));
        old.owner.GetBelow<ScrollView>()!.verticalNormalizedPosition = 0;
        var popup = Navigation.OpenPopup<CrushMachinePopup>(
            new CrushMachineNavigationData(GameDataManager.Current!.names.Find<ItemData>("hat")!)
        )!;
        popup.OnSliderChange(7);
        Fault("DropAnswer", "/accounts/item/exchange", 2);
        popup.OnCrushButton();
        Popup<CrushMachineConfirmPopup>()?.OnOkButton();
        Question().OnCancel();
        Question().OnOk();
        Until(() =>
        {
            // Checked at every poll, so the test fails as soon as the curtain is seen during the
            // exchange of menus.
            Assert.Equal(0, curtain.image.color.A);
            return Navigation.CurrentMenu != old && curtain.IsInStandBy();
        });
        var now = Navigation.CurrentMenu!.owner;
        Until(() => now.Words().EndsWith("5", StringComparison.Ordinal));
        Assert.Equal([false, true, false], now.GetAllBelow<FilterButton>().Take(3).Select(b => b.IsOn));
        Assert.Equal(0, now.GetBelow<ScrollView>()!.verticalNormalizedPosition, 0.01f);
    }

    /// <summary>
    /// Here the load of the account fails as well, so the old menu is left while the game still
    /// counts twelve hats.
    /// </summary>
    [Fact]
    public void A_screen_that_was_left_before_the_account_could_be_read_is_new_when_the_player_returns()
    {
        var curtain = EnterCrusher();
        var (old, hat) = (Navigation.CurrentMenu, GameDataManager.Current!.names.Find<ItemData>("hat")!);
        Fault("DropAnswer", "/accounts/item/exchange", 2);
        Fault("Drop", "/accounts/load", 2);
        Calls.ExchangeItem.Send(new(hat.internalId, 7));
        Question().OnCancel();
        Navigation.BasicMenuOpen(ScreenType.UNIT_LIST);
        Until(() => Navigation.CurrentMenu is not MenuCrushMachine && curtain.IsInStandBy());
        // Shows that the account was not read before the player left. Once it is, 12 - 7 = 5 hats
        // remain, and going back must give another menu object.
        Assert.Equal(12, hat.GetQuantity());
        Until(() => hat.GetQuantity() == 5);
        Navigation.NavigationGoBack();
        Until(() => Navigation.CurrentMenu is MenuCrushMachine && curtain.IsInStandBy());
        Assert.NotSame(old, Navigation.CurrentMenu);
    }

    [Fact]
    public void A_grid_that_was_left_before_it_was_full_is_complete_when_the_player_returns()
    {
        EnterGame();
        InOneCall(c =>
        {
            for (var i = 0; i < buttons; i++)
                c.Give(Item($"button-{i}"), 1, (int)ReceivableSourceEnum.GIFT);
        });
        // Looks up the current menu at each call, so it also counts correctly after the return.
        // Cells without an item are left out.
        int Shown() => Navigation.CurrentMenu!.owner.GetAllBelow<ItemGridElement>().Count(e => e.Item != null);
        var curtain = SceneFieldManager.instance.fading!;
        Navigation.BasicMenuOpen(ScreenType.CRUSH_MACHINE_MENU);
        Until(() => Navigation.CurrentMenu is MenuCrushMachine && curtain.IsInStandBy());
        // Proves that the menu is left half filled. If the grid filled before the curtain opened,
        // this would fail, and the number of buttons would have to grow.
        Assert.InRange(Shown(), 1, buttons - 1);
        Navigation.BasicMenuOpen(ScreenType.UNIT_LIST);
        Until(() => Navigation.CurrentMenu is not MenuCrushMachine && curtain.IsInStandBy());
        Navigation.NavigationGoBack();
        Until(() => Navigation.CurrentMenu is MenuCrushMachine && Shown() == buttons);
    }
}
