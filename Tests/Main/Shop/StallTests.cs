using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Shop;

/// The market as the player sees it.
public sealed class StallTests : SmallMarket
{
    protected override void Publish(string revision) =>
        SmallWorld.Publish(
            Path.Combine(folder, "published"),
            "57a1157a1158",
            SmallWorld.Heroes,
            SmallWorld
                .Stalls.Replace(
                    "\"shop section stall\": {",
                    "\"shop section stall\": { \"prefab\": \"shop/large\", \"headers\": [\"LEFT TITLE\"],"
                )
                .Replace("\"pearl\"]", "\"pearl\", \"dip\"]")
                .Replace("\"tabs\": [\"all\"]", "\"tabs\": [\"all\", \"sky\"]")
                .Replace("\"shop tab all\":", More + "\"shop tab all\":")
                .Replace("\"offer fair\": \"every day\"", "\"offer fair\": \"every day\", \"offer comet\": \"every day\"")
                .Replace("\"weekly\": 1000", "\"weekly\": 1000, \"priceLoca\": \"{0} nuts\"")
                .Replace("\"prefabs\": [{}]", "\"prefabs\": [{ \"available\": \"shop/offer\", \"soldOut\": \"shop/offer-sold\" }]")
        );

    const int comet = 30;

    /// A second tab with one offer of the day.
    new const string More = """
        "offer comet": { "id": 30, "prefabs": [{}], "maxPull": 1, "promoType": "SCHEDULED", "promo": { "kind": "scheduled", "schedulerId": 52 }, "cost": { "kind": "items", "costs": ["1 gold"] }, "loots": ["1 hard"] },
        "loot pieces": { "item": "dorabel-shard", "quantity": 5 }, "loot group pond": { "groups": [{ "group": "pieces", "weight": 1 }] },
        "offer dip": { "id": 31, "prefabs": [{}], "scope": "GACHA", "cost": { "kind": "items", "costs": ["100 gold"] }, "loots": [{ "nested": "pond" }] },
        "purchase reward first": { "ruleCompletion": [{ "rule": "IAP_DROP_RULE_ANY" }], "loots": ["7 gold"], "notification": { "title": "THANKS", "content": "THANKS" }, "popupTitleLoca": "FIRST_PRESENT", "button": "shop/reward-button", "popupReference": "shop/reward-popup" },
        "purchase reward second": { "ruleCompletion": [{ "rule": "IAP_DROP_RULE_ANY_PURCHASE_COUNT", "parameters": [2] }], "previousTriggerId": "purchase reward first", "loots": ["8 gold"], "notification": { "title": "THANKS", "content": "THANKS" }, "popupTitleLoca": "SECOND_PRESENT", "button": "shop/reward-button", "popupReference": "shop/reward-popup" },
        "shop section night": { "id": 3, "prefab": "shop/large", "offers": ["comet"] }, "shop tab sky": { "sections": ["night"] },
        """;

    void Open()
    {
        EnterGame();
        Until(() => Shop.IsIAPDataLoaded);
        Visit();
    }

    void Visit()
    {
        Navigation.OpenMenu(new MenuShopLayerData(Shop.GetMenuShop(0)!));
        Until(() => Navigation.CurrentMenu is MenuShop { IsReadyForDisplay: true } && IsCalm);
        Frames(60);
    }

    static UiShopItemBase Card(int offer) => World.All<UiShopItemBase>().Single(c => c.updater.ShopData.internalId == offer);

    [Fact]
    public void The_time_of_a_new_offer_stands_clear_of_its_mark_on_cards_of_any_width()
    {
        Open();
        var card = Card(comet);
        foreach (var width in new[] { 224, 350, 470 })
        {
            card.owner.rect!.sizeDelta = new(width, 476);
            ((UIShopPromoUpdater)card.updater).SecondInit(Shop.GetShopScheduled(52)!, true);
            Frames(2);
            Assert.False(On(card.mark).Overlaps(On(card.uiTimer.container!)));
        }

        static Area On(SceneObject part)
        {
            var min = part.rect!.LocalToScreen(part.rect.Area.Min);
            return new(min, part.rect.LocalToScreen(part.rect.Area.Max) - min);
        }
    }

    [Fact]
    public void A_card_opens_its_offer_and_is_marked_when_it_is_sold_out()
    {
        Open();
        Assert.Equal("100", Card(bread).priceText.text);
        for (var left = 2; left > 0; left--)
        {
            Card(bread).OnSelect();
            Confirm();
            HearOut();
            Assert.Equal(1000 - (3 - left) * 100, Gold);
        }
        Card(bread).OnSelect();
        Frames(30);
        Assert.Null(Popup<PopupShopConfirmation>());
        // An offer that is too expensive cannot be confirmed.
        Card(19).OnSelect();
        Confirm();
        Frames(30);
        Assert.Equal(2, Requests(2, "/accounts/gacha").Length);
    }

    [Fact]
    public void Tabs_tell_what_is_free_and_what_is_new_until_it_was_seen()
    {
        Open();
        List<ShopTab> tabs = [.. World.All<ShopTab>().OrderBy(t => t.owner.SiblingIndex)];
        string[] Marks() => [.. tabs.Select(t => t.owner.Words())];
        Assert.Equal(["BADGE_FREE", "BADGE_NEW"], Marks());
        foreach (var tab in new[] { tabs[1], tabs[0], tabs[1] })
        {
            robot.Press(tab.owner);
            Frames(60);
        }
        Assert.Equal(["BADGE_FREE", ""], Marks());
        // A wish and three adverts are free.
        Buy(wish);
        HearOut();
        for (var view = 0; view < 3; view++)
        {
            Assert.Equal(["BADGE_FREE", ""], Marks());
            Buy(advert);
            Until(() => AdsManager.instance.IsAdPlaying && NetworkHelper.instance.IsIdle);
            robot.Wait(6);
            HearOut();
        }
        Assert.Equal(["", ""], Marks());
    }

    [Fact]
    public void An_offer_that_was_bought_elsewhere_is_no_longer_new_after_a_visit()
    {
        EnterGame();
        Until(() => Shop.IsIAPDataLoaded);
        Buy(comet);
        HearOut();
        Assert.True(Shop.HasNewBadge(Offer(comet)));
        Visit();
        Navigation.CurrentMenu!.OnReturnButton();
        Until(() => Navigation.CurrentMenu is not MenuShop);
        Frames(60);
        Assert.False(Shop.HasNewBadge(Offer(comet)));
    }

    [Fact]
    public void Each_offer_tells_its_price_its_contents_and_when_it_is_there()
    {
        Open();
        int[] offers = [bread, wish, advert, gems, chest, fair];
        Assert.Equal(
            ["100", "SHOP_FREE | BADGE_FREE", "WATCH_ADS | BADGE_FREE", "1 nuts", "5 nuts", "SHOP_ONLY_ONCE | 1 | BADGE_NEW | 12:00"],
            offers.Select(o => Card(o).owner.Words())
        );
        foreach (var offer in offers)
            Offer(offer).visualLoots.Add(new() { item = Item("hard"), quantity = offer });
        string Question(int offer)
        {
            Card(offer).OnSelect();
            Frames(30);
            var words = Popup<PopupShopConfirmation>()!.owner.Words();
            Popup<PopupShopConfirmation>()!.Close();
            Frames(30);
            return words;
        }
        Assert.Equal(
            [
                "10 | 100",
                "11 | SHOP_FREE",
                "12 | WATCH_ADS",
                "13 | 1 nuts",
                "14 | SHOP_ONLY_ONCE | 5 nuts",
                "15 | SHOP_ONLY_ONCE | 12:00 | 1",
            ],
            offers.Select(Question)
        );
        // The wish is free again after half an hour.
        Buy(wish);
        HearOut();
        Assert.Equal(("SHOP_FREE | 00:30", "button-off"), (Card(wish).owner.Words(), Card(wish).priceFace.Name));
        Card(wish).OnSelect();
        var question = Popup<PopupShopConfirmation>()!;
        Later(TimeSpan.FromMinutes(29.9));
        Frames(5);
        Assert.Equal(("button-off", false), (Card(wish).priceFace.Name, question.cost.button.interactable));
        Until(() => Card(wish).owner.Words().Contains("BADGE_FREE"));
        Until(() => question.cost.button.interactable);
        Assert.Equal(("SHOP_FREE | BADGE_FREE", "button-green"), (Card(wish).owner.Words(), Card(wish).priceFace.Name));
    }

    [Fact]
    public void A_present_for_the_next_purchase_gives_way_to_the_following_one_and_the_purse_is_counted_anew()
    {
        Open();
        Write("SHOP_PURSE {0}");
        var purse = 1000;
        foreach (var present in new[] { "FIRST_PRESENT", "SECOND_PRESENT" })
        {
            Assert.Single(robot.Texts, "PURCHASE_REWARD_TITLE");
            robot.Wait(0.5f).Press("PURCHASE_REWARD_TITLE").Wait(0.5f);
            Assert.Contains(present, Popup<PopupIapReward>()!.owner.Words());
            robot.Press("SHOP_TITLE");
            Arrive<MenuShop>();
            Buy(gems);
            robot.WaitFor("TEST_STORE_BUY").Wait(0.5f).Press("TEST_STORE_BUY");
            HearOut();
            purse--;
            Until(() => robot.Sees($"SHOP_PURSE {purse}"));
        }
        Assert.DoesNotContain("PURCHASE_REWARD_TITLE", robot.Texts);
    }

    [Fact]
    public void An_offer_of_the_day_ends_before_the_eyes_of_the_player_and_comes_back()
    {
        Open();
        string Words() => Card(fair).owner.Words();
        Assert.Contains("BADGE_NEW", Words());
        Plan();
        Until(() => Words().Contains("SHOP_ITEM_EXPIRED"));
        Assert.Equal((false, "button-off"), (Words().Contains("BADGE_NEW"), Card(fair).priceFace.Name));
        Card(fair).OnSelect();
        Until(() => robot.Sees("SHOP_NOTIFICATION_EXPIRED"));
        Assert.False(Navigation.IsPopupActive);
        Plan(Window(501, -1, 2));
        Until(() => Words().Contains("02:00"));
        Assert.Equal("button-green", Card(fair).priceFace.Name);
    }

    [Fact]
    public void The_market_opens_where_a_thing_is_sold_and_moves_once_a_lesson_has_ended()
    {
        EnterGame();
        Until(() => Shop.IsIAPDataLoaded);
        Offer(comet).visualLoots.Add(new() { item = Item("milk"), quantity = 1 });
        var guidance = UserInfo.Get().Guidance;
        guidance.IsLessonRunning = true;
        MenuShop.Open(Item("milk"));
        void IsInSecondTab()
        {
            Until(() => Navigation.CurrentMenu is MenuShop { IsReadyForDisplay: true } && IsCalm);
            Assert.Equal(
                ["panel-dusk", "button-blue"],
                World.All<ShopTab>().OrderBy(t => t.owner.SiblingIndex).Select(t => t.owner.Need<Piece>().Name)
            );
        }
        IsInSecondTab();
        var row = Navigation.CurrentMenu!.owner.GetBelow<ScrollView>()!;
        Assert.False(row.horizontal);
        guidance.IsLessonRunning = false;
        Frames(2);
        Assert.True(row.horizontal);
    }

    [Fact]
    public void A_hero_whom_the_player_has_is_offered_with_a_word_about_it()
    {
        isOneSided = true;
        Open();
        Offer(bread).visualLoots.Add(new() { item = Item("dorabel-card"), quantity = 1 });
        var heroes = UserInfo.Get().UnitManager;
        foreach (var isKnown in new[] { true, false })
        {
            Card(bread).OnSelect();
            Frames(30);
            Assert.Equal(isKnown, Popup<PopupShopConfirmation>()!.owner.Words().Contains("SHOP_HERO_IS_KNOWN"));
            Popup<PopupShopConfirmation>()!.Close();
            Until(() => Popup<BasePopup>() == null);
            if (isKnown)
                heroes.RemoveUnitConfig(heroes.GetUnitList()[0]);
        }
    }

    [Fact]
    public void A_wish_is_opened_at_the_pond_before_its_reward_is_listed_and_leads_back_to_the_stall()
    {
        Open();
        for (var wish = 1; wish < 3; wish++)
        {
            Card(31).OnSelect();
            Confirm();
            Until(() => Navigation.CurrentMenu is MenuItemOpening && robot.Sees("DORABEL"));
            robot.Press(Screen.Size / 2);
            Until(() => Popup<PopupResultRewards>() != null);
            HearOut();
            Arrive<MenuShop>();
            Assert.Equal((1000 - 100 * wish, 5 * wish), (Gold, UserInfo.Get().InventoryManager.GetShardQuantityForUnit(7)));
        }
    }
}
