/*
 * Shows offers as pages of a PopupPromo and checks when they appear, pause, go on or vanish.
 * Publish adds three popup pages to the small market, HasOffer tells whether a visit brings one,
 * and HearOut then clears what is open, so that ComeHomeFromHeroes can start the next visit. Some
 * tests change the loaded data in memory, which has to happen after EnterGame and before the visit
 * that should notice it.
 */
using Tarnwick.Client;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Xunit;

namespace Tarnwick.Tests.Main.Shop;

/// A market with offers that pop up on each visit of the home screen and of the market.
public sealed class OfferPopupTests : SmallMarket
{
    /// <summary>
    /// Both replacements depend on the exact text of the stalls: Replace changes nothing, and
    /// reports nothing, when the text is not found. The second one also takes away a maxPull of 2.
    /// Of the pages, fresh comes on each visit, once a single time, and inside belongs to the SHOP
    /// screen.
    /// </summary>
    protected override void Publish(string revision) =>
        SmallWorld.Publish(
            Path.Combine(folder, "published"),
            "0ffe50ffe510",
            SmallWorld.Heroes,
            SmallWorld
                .Stalls.Replace("\"starts\":", "\"shopPopups\": \"popups\", \"starts\":")
                .Replace(
                    "\"prefabs\": [{}], \"maxPull\": 2",
                    "\"prefabs\": [{ \"available\": \"shop/popup-offer\", \"soldOut\": \"shop/popup-offer-sold\" }]"
                ),
            """
            {
                "popups popups": { "limit": 2, "popups": [{ "kind": "offer popup", "id": "fresh", "cd": 0, "offers": ["bread"] }, { "kind": "offer popup", "id": "once", "prio": 1, "cd": -1, "offers": ["bread"] }, { "kind": "offer popup", "id": "inside", "screen": "SHOP", "cd": 0, "offers": ["bread"] }] },
                "purchase reward thanks": { "ruleCompletion": [{ "rule": "IAP_DROP_RULE_ANY" }], "loots": ["7 gold"], "notification": { "title": "THANKS", "content": "THANKS" } },
            }
            """
        );

    bool HasOffer()
    {
        // The interruption needs some frames to begin; asked at once, IsRunning could still be
        // false and look like a visit without offers. A popup that is found stays open for the
        // caller.
        Frames(30);
        Until(() => !ScreenInterruptionManager.instance.IsRunning || Popup<PopupPromo>() != null);
        return Popup<PopupPromo>() != null;
    }

    [Fact]
    public void An_offer_that_was_seen_pauses_for_its_time()
    {
        EnterGame();
        // Page 0 is fresh. With 60 instead of 0 it pauses after being seen, and the page once is
        // used up by then, so the next visit is quiet. After 61 minutes fresh is due again.
        GameDataManager.Current!.shopPopups.popups[0].cd = 60;
        Assert.True(HasOffer());
        HearOut();
        ComeHomeFromHeroes();
        Assert.False(HasOffer());
        Later(TimeSpan.FromMinutes(61));
        ComeHomeFromHeroes();
        Assert.True(HasOffer());
    }

    /// As after a wish, which is shown on a screen of its own.
    [Fact]
    public void After_a_detour_the_offers_go_on_at_the_same_page()
    {
        EnterGame();
        Assert.True(HasOffer());
        HearOut();
        var page = GameDataManager.Current!.shopPopups.popups[0];
        // The same page is given twice, so Next moves from index 0 to 1. TemporaryClose must keep
        // that index for the next visit home.
        var popup = Navigation.OpenPopup<PopupPromo>(new PromoPopupNavigationData([page, page], true))!;
        popup.Next();
        popup.TemporaryClose();
        ComeHomeFromHeroes();
        Assert.True(HasOffer());
        Assert.Equal(1, ((PromoPopupNavigationData)Popup<PopupPromo>()!.Data!).current);
        HearOut();
        Assert.False(HasOffer());
    }

    [Fact]
    public void A_letter_of_thanks_is_there_right_after_the_purchase()
    {
        EnterGame();
        Assert.True(HasOffer());
        HearOut();
        Until(() => Shop.IsIAPDataLoaded);
        var before = User.instance.Inbox.total;
        Buy(gems);
        robot.WaitFor("TEST_STORE_BUY").Wait(0.5f).Press("TEST_STORE_BUY");
        Assert.Equal(["PopupResultRewards"], HearOut());
        // Nothing waits between the result and this count, so the letter has to be in the inbox by
        // the time the result is closed.
        Assert.Equal(before + 1, User.instance.Inbox.total);
    }

    [Fact]
    public void An_offer_for_a_single_time_does_not_come_back_even_after_a_restart()
    {
        int Pages()
        {
            Until(() => Popup<PopupPromo>() != null);
            return HearOut().Count(told => told == nameof(PopupPromo));
        }
        EnterGame();
        Until(() => Popup<PopupPromo>()?.Page != null);
        // The page once is listed second but has prio 1, so it comes first. The first visit
        // therefore has two pages, and later ones just fresh.
        Assert.Equal("once", Popup<PopupPromo>()!.Page!.id);
        Assert.Equal(2, Pages());
        ComeHomeFromHeroes();
        Assert.Equal(1, Pages());
        Later(TimeSpan.FromMinutes(5));
        Start();
        EnterGame();
        Assert.Equal(1, Pages());
    }

    [Fact]
    public void A_page_with_an_offer_goes_when_it_is_sold_out_and_the_header_is_as_before()
    {
        EnterGame();
        HasOffer();
        HearOut();
        var before = Header.instance!.owner.GetAllBelow<HeaderComponent>().ConvertAll(c => c.GetType());
        // Publish removed the limit from the stalls, so it is set here. The extra GOLD header
        // gives the popup something that must be gone from the header at the end.
        Offer(bread).maxPull = 2;
        GameDataManager.Current!.shopPopups.popups[0].headers.Add(new(HeaderEnum.GOLD, HeaderSide.RIGHT));
        ComeHomeFromHeroes();
        Assert.True(HasOffer());
        for (var left = 1; left >= 0; left--)
        {
            robot.Wait(0.5f).Press(Popup<PopupPromo>()!.owner.GetBelow<UiShopItemBase>()!.owner);
            Confirm();
            Until(() => Popup<PopupResultRewards>() != null);
            Frames(30);
            Popup<PopupResultRewards>()!.OnReturnButton();
            Until(() => Popup<PopupResultRewards>() == null && NetworkHelper.instance.IsIdle);
            Frames(30);
            // With one piece left the popup stays, with none it closes. Comparing left as well
            // makes a failure name its round.
            Assert.Equal((left, left > 0), (left, Popup<PopupPromo>() != null));
        }
        Assert.Equal(before, Header.instance.owner.GetAllBelow<HeaderComponent>().ConvertAll(c => c.GetType()));
        ComeHomeFromHeroes();
        Assert.False(HasOffer());
    }
}
