/*
 * Tests the market, its free offer, the search for items and the opening of flowers. Purchases are
 * made without the screens, by setting up a ShopPurchase and confirming it, and the tests then
 * wait until the screen has caught up. The flowers skip the shop altogether: Draw opens their menu
 * with rewards chosen by the test, so nothing depends on chance. From there the tests tap, press
 * keys or go back until the popup with the results appears.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Find;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Client;
using Tarnwick.Tests.Main.Core;
using Xunit;

namespace Tarnwick.Tests.Main.Screens;

/// Offers for gold, adverts and money, and the search for things that they contain.
public sealed class MarketTests : ScreenGame
{
    /// <summary>
    /// The replacements give the market its popups, the look of its offers and a price text, and do
    /// nothing if their wording is missing from SmallWorld.Stalls. In the pond the weights are 2
    /// and 1, so pieces come up in two of three draws and a whole hero in one. Offer 30 draws from
    /// this pond.
    /// </summary>
    protected override void Publish(string revision) =>
        SmallWorld.Publish(
            Path.Combine(folder, "published"),
            "5a1e5a1e5a1f",
            SmallWorld.Heroes,
            SmallWorld
                .Stalls.Replace("\"starts\":", "\"shopPopups\": \"pages\", \"shopDataHomepageShortcut\": \"wish\", \"starts\":")
                .Replace("\"shop section stall\": {", "\"shop section stall\": { \"prefab\": \"shop/large\",")
                .Replace("\"weekly\": 1000", "\"weekly\": 1000, \"priceLoca\": \"{0} nuts\"")
                .Replace("\"prefabs\": [{}]", "\"prefabs\": [{ \"available\": \"shop/offer\", \"soldOut\": \"shop/offer-sold\" }]"),
            """
            {
                "loot pieces": { "item": "dorabel-shard", "quantity": 5 }, "loot whole": { "item": "dorabel-card", "quantity": 1 },
                "loot group pond": { "groups": [{ "group": "pieces", "weight": 2, "title": "PIECES" }, { "group": "whole", "weight": 1, "title": "HEROES" }] },
                "popups pages": { "limit": 1, "popups": [
                    { "kind": "offer popup", "id": "first", "screen": "CRUSH_MACHINE_MENU", "cd": 0, "offers": ["bread", "pearl"] },
                    { "kind": "offer popup", "id": "second", "screen": "CRUSH_MACHINE_MENU", "cd": 0, "offers": ["pearl"] },
                ] },
                "offer dip": { "id": 30, "nameLoca": "DIP", "scope": "GACHA", "loots": [{ "description": "POND", "nested": "pond" }] },
            }
            """
        );

    [Fact]
    public void The_market_and_its_offers_read_as_in_their_book()
    {
        Begin();
        var content = GameDataManager.Current!;
        ShopData Offer(int id) => content.GetShopDataList()[id];
        // The offers for money need the data of the store, so nothing is read before it has been
        // loaded.
        Until(() => ShopManager.instance.IsIAPDataLoaded);
        Read(
            () =>
                new FindShortcutData(
                    ScreenType.FIND_GEAR,
                    "GOLD",
                    null,
                    [new PurchaseShortcutData { menuShopId = 0, shopDatas = [Offer(10), Offer(19)] }],
                    [3]
                ),
            without: ["{gold}, 100"]
        );
        // Both popups are handed over directly, so both are read although the content sets a limit
        // of 1.
        Read(() => new PromoPopupNavigationData([.. content.shopPopups.popups], false), without: ["{gold}, 100"]);
        Read(() => new MenuShopLayerData(ShopManager.instance.GetMenuShop(0)!));
        Read(() => new ShopLayerData(Offer(30), SceneType.MENU, ScreenType.GACHA_RATES_DETAILS));
        // The free offer has been taken.
        Read(() => At(ScreenType.HOME));
        Compare("market");
    }

    [Fact]
    public void The_mark_of_the_market_counts_what_is_free_at_the_moment()
    {
        Begin();
        // The number stands beside the title, so the words of the title's parent are read, and the
        // mark is their last part.
        string Mark() => robot.Showing("SHOP_TITLE").Parent!.Words();
        Until(() => Mark().EndsWith("| 3"));
        var purchase = new ShopPurchase();
        purchase.Init(GameDataManager.Current!.GetShopDataList()[11], 1);
        // Confirms offer 11 without asking the player. It is one of the three free things, so two
        // must be left.
        purchase.OnPurchaseConfirmed();
        Until(() => Mark().EndsWith("| 2"));
    }

    [Fact]
    public void The_free_offer_at_home_leads_to_the_market_whenever_it_is_there()
    {
        Begin();
        // The piece is kept for the whole test, because the same icon has to fade and come back
        // without the home being built again.
        var icon = World.All<Piece>().Single(p => p.Name == "menus/FreeGift");
        Assert.Equal("SHOP", Press("[<menus/FreeGift>, SHOP_FREE]"));
        Leave();
        var purchase = new ShopPurchase();
        purchase.Init(GameDataManager.Current!.GetShopDataList()[11], 1);
        purchase.OnPurchaseConfirmed();
        // A faded icon means that the free offer has been taken.
        Until(() => icon.color.A < 1);
        Leave();
        // Offer 11 has to be free again after 31 minutes, and the icon has to return to full
        // opacity by itself.
        Later(TimeSpan.FromMinutes(31));
        Until(() => icon.color.A == 1);
        Assert.Equal("SHOP", Press("[<menus/FreeGift>, SHOP_FREE]"));
    }

    [Fact]
    public void The_search_for_an_item_tells_after_a_purchase_how_long_the_next_one_takes()
    {
        Begin();
        var wish = GameDataManager.Current!.GetShopDataList()[11];
        Navigation.OpenMenu(
            new FindShortcutData(ScreenType.FIND_GEAR, "GOLD", null, [new PurchaseShortcutData { menuShopId = 0, shopDatas = [wish] }], [])
        );
        Arrive<FindShortcutMenu>();
        // A colon stands for a time on this page. There must be none while the offer can be had,
        // and one as soon as it has been bought and the wait begins.
        Assert.DoesNotContain(':', Navigation.CurrentMenu!.owner.Words());
        var purchase = new ShopPurchase();
        purchase.Init(wish, 1);
        purchase.OnPurchaseConfirmed();
        Until(() => Navigation.CurrentMenu.owner.Words().Contains(':'));
    }

    /// <summary>
    /// Opens the flowers for the given rewards in the given order. Two or more go to the screen for
    /// many, a single one to the screen for one item. The rewards are marked as coming from the
    /// shop, although nothing is bought.
    /// </summary>
    void Draw(params (string Item, int Quantity)[] loots)
    {
        var screen = loots.Length > 1 ? ScreenType.MULTIPLE_GACHA_OPENING : ScreenType.ITEM_OPENING;
        List<Receivable> drawn =
        [
            .. loots.Select(l => new Receivable
            {
                type = (int)Item(l.Item).itemType,
                instanceId = Item(l.Item).internalId,
                quantity = l.Quantity,
                source = (int)ReceivableSourceEnum.SHOP,
            }),
        ];
        Navigation.OpenMenu(new ItemOpeningMenuData(screen, drawn, HeaderEnum.HARD_CURRENCY));
        Arrive<MenuGachaBase>();
    }

    [Fact]
    public void All_flowers_open_by_themselves_and_go_on_after_a_new_hero_was_introduced()
    {
        Begin();
        // The whole hero is in the middle, so the opening is interrupted with a flower still to
        // come.
        Draw(("dorabel-shard", 5), ("dorabel-card", 1), ("dorabel-shard", 7));
        var pond = Navigation.CurrentMenu!;
        robot.Wait(0.5f).Press("BUTTON_OPEN_ALL").Wait(0.5f);
        Assert.False(robot.Sees("BUTTON_OPEN_ALL"));
        Arrive<MenuNewUnit>();
        Navigation.NavigationGoBack();
        // Going back must lead to the same menu object, not a new one, and the last flower must
        // open without another press.
        Until(() => Navigation.CurrentMenu == pond && pond.owner.Read().Contains("[Continue]"));
        Navigation.NavigationGoBack();
        // All rewards are listed at the end.
        Until(() => Popup<PopupResultRewards>() != null);
    }

    [Fact]
    public void The_keys_lead_from_flower_to_flower_and_on()
    {
        Begin();
        Draw(("dorabel-shard", 5), ("dorabel-shard", 6), ("dorabel-shard", 7));
        var flowers = Navigation.CurrentMenu!.owner.GetAllBelow<UiFlowerItem>();
        // Only the first flower gets the focus from the test. Three presses of Enter open three
        // flowers only if the focus moves on after each one.
        Focus.Set(flowers[0].touch, true);
        robot.Press(Key.Enter).Press(Key.Enter).Press(Key.Enter);
        Assert.All(flowers, f => Assert.True(f.IsOpen));
        robot.WaitFor("Continue").Press(Key.Enter);
        Until(() => Popup<PopupResultRewards>() != null);
    }

    [Fact]
    public void The_words_about_a_hero_stay_for_a_while_or_until_a_tap()
    {
        Begin();
        // The words must still be there after 3 seconds. Then a tap ends them within half a
        // second, or they go by themselves within another 10.
        foreach (var isTapped in new[] { true, false })
        {
            Draw(("dorabel-shard", 5));
            // This tap is for the flower.
            robot.Press(Screen.Size / 2);
            Until(() => robot.Sees("DORABEL"));
            robot.Wait(3);
            Assert.Null(Navigation.ActivePopup);
            if (isTapped)
                robot.Press(Screen.Size / 2).Wait(0.5f);
            else
                robot.Wait(10);
            Assert.IsType<PopupResultRewards>(Navigation.ActivePopup);
            Leave();
        }
    }

    /// Whatever flower is touched first, the whole hero comes before the shards of the same hero.
    [Fact]
    public void Three_wishes_open_one_by_one_with_the_hero_first()
    {
        Begin();
        Draw(("dorabel-shard", 5), ("dorabel-shard", 7), ("dorabel-card", 1));
        var pond = Navigation.CurrentMenu!;
        // Keeps only the rewards and the two buttons of the page and sorts them, so the result
        // does not depend on which flower shows what.
        string Seen() =>
            string.Join(' ', pond.owner.Read().Split(" | ").Where(p => p[0] == '{' || p is "[BUTTON_OPEN_ALL]" or "[Continue]").Order());
        List<string> seen = [];
        // Flowers without the hero get 1 and come first, so the hero's own flower is touched last.
        // The sort is finished before the first flower opens, so a change of HoldsHero during the
        // loop does not alter the order.
        foreach (var flower in pond.owner.GetAllBelow<UiFlowerItem>().OrderByDescending(f => f.HoldsHero ? 0 : 1))
        {
            flower.OnPress();
            // Nobody leaves while the hero is about to appear.
            if (seen.Count == 0)
                SceneFieldManager.instance.OnReturnButton();
            Frames(150);
            // The page of the new hero has come up over the flowers. It is closed, and the flowers
            // get time to go on before they are read.
            if (Navigation.CurrentMenu != pond)
            {
                Navigation.NavigationGoBack();
                Until(() => Navigation.CurrentMenu == pond);
                Frames(150);
            }
            seen.Add(Seen());
        }
        // The first touch was on a flower for shards, yet the card is there first. Continue takes
        // the place of the other button only after the third flower.
        Assert.Equal(
            [
                "[BUTTON_OPEN_ALL] {dorabel-card}",
                "[BUTTON_OPEN_ALL] {dorabel-card} {dorabel-shard}",
                "[Continue] {dorabel-card} {dorabel-shard} {dorabel-shard}",
            ],
            seen
        );
    }
}
