/*
 * Buys offers for gold, for money in the test store, for adverts and for nothing, and disturbs the
 * requests on the way. Buy starts and confirms a purchase, the robot presses the buttons of the
 * store window, and HearOut closes what appears and returns its names in order. Fault makes the
 * next requests to a path fail, so it must be set before the step that sends them. Most checks
 * then compare the purse in the game with the account or the store on the server. Purchases in the
 * store have to wait for IsIAPDataLoaded first.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Profile;
using Tarnwick.Main.Menus.Shop;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Xunit;

namespace Tarnwick.Tests.Main.Shop;

public sealed class PurchaseTests : SmallMarket
{
    [Fact]
    public void Two_quick_taps_buy_once_and_the_limit_is_shown()
    {
        EnterGame();
        // Buy has confirmed already, so this call is the second tap. Gold falls from 1000 to 900,
        // not to 800.
        Buy(bread).OnPurchaseConfirmed();
        Assert.Equal(["PopupResultRewards"], HearOut());
        Assert.Equal((900, 10, 900), (Gold, Purse(CurrencyEnum.HARD), GoldOnServer));
        Buy(bread);
        HearOut();
        Buy(bread);
        Assert.Equal(["ERROR_SHOP_MAX_PULL"], HearOut());
        // The third attempt is refused without a request: three more purchases after the double
        // tap's first would otherwise show up as more than two calls.
        Assert.Equal((800, 2), (Gold, Requests(2, "/accounts/gacha").Length));
    }

    [Fact]
    public void Whoever_cancels_a_purchase_reads_why_it_has_failed()
    {
        EnterGame();
        Fault("Error", "/accounts/gacha", 1, ServerError.DISK_ERROR, 503);
        Buy(bread);
        Question().OnCancel();
        // The player cancels the question, but the message names the server's error and not the
        // cancelling.
        Assert.Equal([ServerError.DISK_ERROR], HearOut());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_wish_whose_answer_got_lost_is_not_paid_again(bool isAccountRead)
    {
        EnterGame();
        // DropAnswer lets the server do its work and loses the reply, while Drop loses the request
        // itself. Both the first attempt and its repetition are hit.
        Fault("DropAnswer", "/accounts/gacha", 2);
        // Nor can the account be read.
        Fault("Drop", "/accounts/load", 2);
        Buy(bread);
        Question().OnCancel();
        Assert.Equal([ServerError.NO_CONNECTION_ERROR], HearOut());
        // The server has taken the 100 gold and the game does not know it yet.
        Assert.Equal((1000, 900), (Gold, GoldOnServer));
        // The next purchase is tried both with the old purse and after the account has been read.
        // In either case the server must recognise the wish and hand out its result without taking
        // gold again.
        if (isAccountRead)
            Until(() => Gold == 900);
        Buy(bread);
        Assert.Equal(["PopupResultRewards"], HearOut());
        Assert.Equal((900, 900), (Gold, GoldOnServer));
    }

    [Fact]
    public void A_wish_whose_answer_got_lost_is_shown_all_the_same_and_the_next_one_is_new()
    {
        EnterGame();
        Fault("DropAnswer", "/accounts/gacha", 2);
        Buy(bread);
        Question().OnCancel();
        // Here the account can be read, so the lost result appears after cancelling. That settles
        // the wish, and the next purchase costs another 100.
        Assert.Equal(["PopupResultRewards"], HearOut());
        Assert.Equal((900, 900), (Gold, GoldOnServer));
        Buy(bread);
        Assert.Equal(["PopupResultRewards"], HearOut());
        Assert.Equal((800, 800), (Gold, GoldOnServer));
    }

    [Fact]
    public void A_free_wish_whose_answer_got_lost_is_not_offered_again()
    {
        EnterGame();
        Fault("DropAnswer", "/accounts/gacha", 2);
        Buy(wish);
        Question().OnCancel();
        HearOut();
        // A refresh time that is not in the past means the free wish was counted as used, although
        // its answer never came.
        Assert.InRange(Shop.GetActiveRefreshTime(Offer(wish)), Records.Core.TimeSyncManager.GetCurrentServerTime(), long.MaxValue);
    }

    [Fact]
    public void A_name_whose_answer_got_lost_is_paid_once()
    {
        EnterGame();
        Give(1000, "hard");
        void Rename(string name)
        {
            Navigation.OpenPopup<ProfileRenamePopup>(new ProfileRenameNavigationLayerData())!.RenameUser(name);
            // Waiting for the name makes sure that the answer, or its repetition, has been taken
            // in before the purse is compared.
            Until(() => UserInfo.Get().Name == name);
        }
        var before = Purse(CurrencyEnum.HARD);
        Rename("Wren");
        Fault("DropAnswer", "/accounts/changeName");
        Rename("Robin");
        // Both renames together cost 200, and the lost answer of the second must not raise that.
        // The next line asks the same of the stored account.
        Assert.Equal(before - 200, Purse(CurrencyEnum.HARD));
        Assert.Equal(before - 200, (long)Account["player"]!["currencies"]![(int)CurrencyEnum.HARD]!["currentValue"]!);
    }

    [Fact]
    public void A_free_offer_returns_and_the_market_counts_available_ones()
    {
        EnterGame();
        // The wish, and the daily offer at the fair.
        ShopCheckNotification Check() =>
            (ShopCheckNotification)NotificationManager.instance!.GetLastNotification(Notification.Type.SHOP_CHECK)!;
        int Waiting() => Check().count;
        Until(() => Waiting() == 2);
        Assert.True(Shop.HasNewBadge(Offer(fair)));
        Buy(wish);
        HearOut();
        // The production of one tower in two hours.
        Assert.Equal((1240, 1), (Gold, Waiting()));
        // The next count does not wait for the end of the fair.
        Assert.InRange(Check().nextAvailableFreeShopTime, 0, Shop.GetActiveRefreshTime(Offer(wish)));
        Assert.False(Shop.CanDoShop(Offer(wish)).IsAvailable);
        // The last second passes without other news.
        server.Services.Clock.Now = DateTime.UnixEpoch.AddMilliseconds(Shop.GetActiveRefreshTime(Offer(wish)) - 1000);
        Records.Core.TimeSyncManager.Update(Shop.GetActiveRefreshTime(Offer(wish)) - 1000);
        Assert.Equal(1, Waiting());
        Frames(150);
        Assert.Equal(2, Waiting());
        Assert.True(Shop.CanDoShop(Offer(wish)).IsOkToBuy);

        var window = Shop.GetShopScheduled(51)!;
        // Marking the fair as seen takes away its badge and also removes it from the count, which
        // leaves the wish.
        Shop.AddItemSaves([], [new(fair, 51, window.schedulerEventId)]);
        Assert.Equal((false, 1), (Shop.HasNewBadge(Offer(fair)), Waiting()));
    }

    [Fact]
    public void A_wish_opens_on_the_pond_that_its_offer_names()
    {
        EnterGame();
        Navigation.OpenMenu(
            new ItemOpeningMenuData(ScreenType.ITEM_OPENING, [], HeaderEnum.HARD_CURRENCY)
            {
                skin = new() { bg = new("shop/moonlit-pond") },
            }
        );
        Until(() => Navigation.CurrentMenu is MenuItemOpening);
        var pond = Navigation.CurrentMenu!.owner.Find("Background")!;
        Until(() => pond.Find("Moonlit pond") != null);
        // The named pond must take the place of the usual one, not lie on top of it.
        Assert.Null(pond.Find("Pond"));
    }

    [Fact]
    public void Of_two_wishes_on_top_of_each_other_both_come_to_an_end()
    {
        EnterGame();
        // The second menu opens before the first has run its course. Both have to close by
        // themselves, or the home page is never reached.
        for (var i = 0; i < 2; i++)
            Navigation.OpenMenu(new ItemOpeningMenuData(ScreenType.ITEM_OPENING, [], HeaderEnum.HARD_CURRENCY));
        Until(() => Navigation.CurrentMenu is MenuItemOpening);
        Until(() => Navigation.CurrentMenu is Tarnwick.Main.Menus.Home.Homepage);
    }

    [Fact]
    public void The_back_key_cancels_a_purchase()
    {
        EnterGame();
        Until(() => Shop.IsIAPDataLoaded);
        Buy(gems);
        robot.WaitFor("TEST_STORE_BUY").Wait(0.5f).Press(Key.Escape);
        Until(() => !robot.Sees("TEST_STORE_BUY"));
        HearOut();
        // Cancelling must also remove the reservation that was made before the store window
        // opened.
        Assert.Equal((0, 0), (Purse(CurrencyEnum.HARD_PAID), UserInfo.Get().AccountShopManager.iapReservations.Count));
    }

    /// The result in the store, the message to the player, and whether the reservation remains.
    [Theory]
    [InlineData("TEST_STORE_FAILURE_0", "IAP_CANNOT_OPEN_PAYMENT_ANDROID_TEXT", 0)]
    [InlineData("TEST_STORE_FAILURE_1", "POPUP_PURCHASE_VALIDATION_LATER_MESSAGE", 1)]
    [InlineData("TEST_STORE_FAILURE_4", null, 0)]
    [InlineData("TEST_STORE_FAILURE_5", "IAP_GENERIC_ERROR_TEXT", 0)]
    [InlineData("TEST_STORE_FAILURE_6", "POPUP_PURCHASE_VALIDATION_LATER_MESSAGE", 1)]
    public void A_failed_payment_shows_an_error_and_costs_nothing(string press, string? told, int agreements)
    {
        EnterGame();
        // This has to be set before the store window opens, as the buttons for later payment and
        // for failures are needed there.
        StoreWindow.IsForDevelopers = true;
        Until(() => Shop.IsIAPDataLoaded);
        Buy(gems);
        robot.WaitFor("TEST_STORE_MORE").Wait(0.5f).Press("TEST_STORE_MORE").Press(press);
        // For a null the failure must pass without a message, so an empty list is expected.
        Assert.Equal(told == null ? [] : [told], HearOut());
        Assert.Equal((0, agreements), (Purse(CurrencyEnum.HARD_PAID), UserInfo.Get().AccountShopManager.iapReservations.Count));
        // The server has to hold as many reservations as the game.
        Assert.Equal(agreements, Account["player"]!["shopManager"]!["iapReservations"]!.AsObject().Count);
    }

    [Fact]
    public void A_purchase_whose_answer_is_lost_arrives_all_the_same()
    {
        EnterGame();
        Until(() => Shop.IsIAPDataLoaded);
        // Two answers are lost, so the receipt must be sent again until one comes through. The 600
        // gems show one delivery, and the chest must be marked as bought.
        Fault("DropAnswer", "/iap/validate", 2);
        Buy(chest);
        robot.WaitFor("TEST_STORE_BUY").Wait(0.6f).Press("TEST_STORE_BUY");
        Assert.Equal(["PopupResultRewards"], HearOut());
        Assert.Equal(600, Purse(CurrencyEnum.HARD_PAID));
        Assert.False(Shop.CanBuyIAP(Offer(chest), UserInfo.Get().AccountShopManager));
    }

    [Theory]
    [InlineData("paid", "PopupResultRewards", 700)]
    [InlineData("cancelled", "", 100)]
    [InlineData("refused", "POPUP_PURCHASE_VALIDATION_DECLINED_MESSAGE", 100)]
    public void A_delayed_payment_is_delivered_later_whatever_becomes_of_another_purchase(string other, string told, int gemsAtLast)
    {
        EnterGame();
        StoreWindow.IsForDevelopers = true;
        Until(() => Shop.IsIAPDataLoaded);
        Buy(gems);
        robot.WaitFor("TEST_STORE_LATER").Wait(0.5f).Press("TEST_STORE_LATER");
        Assert.Equal(["POPUP_PURCHASE_VALIDATION_DELAY_MESSAGE"], HearOut());
        Assert.Equal(0, Purse(CurrencyEnum.HARD_PAID));
        // Another purchase ends meanwhile, so the player waits for nothing.
        Buy(chest);
        robot.WaitFor("TEST_STORE_BUY").Wait(0.5f);
        // The fault is set once the window is open and before the press, so it meets the receipt
        // of the chest and not that of the delayed gems.
        if (other == "refused")
            Fault("Error", "/iap/validate", 1, "RECEIPT_INVALID", 400);
        if (other == "cancelled")
            robot.Press(Key.Escape);
        else
            robot.Press("TEST_STORE_BUY");
        // Joining turns an empty list into an empty text, which lets one parameter cover the
        // cancelled case too.
        Assert.Equal(told, string.Join(' ', HearOut()));
        // The server's clock moves on so that the delayed payment goes through, and the long wait
        // gives the game time to hear of it. The chest brings 600 and the gems 100, hence 700 or
        // 100 in the end.
        server.Services.Clock.Offset += TimeSpan.FromMinutes(2);
        robot.Wait(65);
        Assert.Equal(["POPUP_PURCHASE_PENDING_VALIDATION_MESSAGE", "PopupResultRewards"], HearOut());
        Assert.Equal(gemsAtLast, Purse(CurrencyEnum.HARD_PAID));
    }

    [Fact]
    public void A_receipt_that_the_store_repeats_is_delivered_once()
    {
        EnterGame();
        StoreWindow.IsForDevelopers = true;
        Until(() => Shop.IsIAPDataLoaded);
        // The store does not hear that the chest has arrived, and sends its receipt again with that of the gems.
        Fault("Drop", "/store/confirm");
        Buy(chest);
        robot.WaitFor("TEST_STORE_BUY").Wait(0.5f).Press("TEST_STORE_BUY");
        Assert.Equal(["PopupResultRewards"], HearOut());
        Buy(gems);
        robot.WaitFor("TEST_STORE_LATER").Wait(0.5f).Press("TEST_STORE_LATER");
        Assert.Equal(["POPUP_PURCHASE_VALIDATION_DELAY_MESSAGE"], HearOut());
        server.Services.Clock.Offset += TimeSpan.FromMinutes(2);
        robot.Wait(65);
        Assert.Equal(["POPUP_PURCHASE_PENDING_VALIDATION_MESSAGE", "PopupResultRewards"], HearOut());
        // 600 for the chest and 100 for the gems make 700; delivering the repeated receipt as well
        // would make 1300.
        Assert.Equal((700, 2), (Purse(CurrencyEnum.HARD_PAID), Requests(2, "/iap/validate").Length));
    }

    [Fact]
    public void Who_has_spent_the_pocket_money_is_told_so_and_gets_more_on_Monday()
    {
        EnterGame();
        Until(() => Shop.IsIAPDataLoaded);
        // The purchase is written straight into the store to use up the allowance. It is already
        // confirmed, so the game does not receive it as an open one.
        server.Services.Store.Execute(
            "INSERT INTO purchases (id, account, product, paid, confirmed) VALUES ('dear', $1, 'castle', $2, 1)",
            long.Parse(UserHelper.GetAccountId()),
            server.Services.Clock.Milliseconds
        );
        Buy(gems);
        robot.WaitFor("PAYMENT_DECLINED").Wait(0.5f);
        // The refusal must take the place of the buttons, so that neither paying now nor paying
        // later is possible.
        Assert.Equal((false, false), (robot.Sees("TEST_STORE_BUY"), robot.Sees("TEST_STORE_LATER")));
        robot.Press("OK");
        Assert.Empty(HearOut());

        // Seven days contain a Monday whatever day the test begins on.
        server.Services.Clock.Offset += TimeSpan.FromDays(7);
        Buy(gems);
        robot.WaitFor("TEST_STORE_BUY").Wait(0.5f).Press("TEST_STORE_BUY");
        Assert.Equal(["PopupResultRewards"], HearOut());
    }

    [Fact]
    public void The_store_knows_the_player_on_the_next_day()
    {
        EnterGame();
        Until(() => Shop.IsIAPDataLoaded);
        Later(TimeSpan.FromHours(25));
        var isCounted = false;
        Shop.IapListener!.CountPurse(() => isCounted = true);
        // The callback is the sign that the store has answered; without it the wait fails the
        // test.
        Until(() => isCounted);
    }

    /// Payments after which the program ended immediately.
    void PaidBefore(params string[] products)
    {
        // Each payment gets an id of its own, so the same product can be given twice. The rows are
        // not marked as confirmed, which leaves them open for delivery.
        foreach (var product in products)
            server.Services.Store.Execute(
                "INSERT INTO purchases (id, account, product, paid) VALUES ($1, $2, $3, 0)",
                Guid.NewGuid().ToString(),
                long.Parse(UserHelper.GetAccountId()),
                product
            );
    }

    [Fact]
    public void Earlier_purchases_are_delivered_at_home_and_failed_ones_are_tried_again()
    {
        EnterGame();
        PaidBefore("gems", "chest", "gems");
        // Four lost requests are enough to make one of the three receipts give up, while the other
        // two still arrive.
        Fault("Drop", "/iap/validate", 4);
        Start();
        EnterGame();
        var told = HearOut();
        Assert.Equal("POPUP_PURCHASE_PENDING_VALIDATION_MESSAGE", told[0]);
        // The receipts may end in any order, so the messages are sorted. In ordinal order POPUP
        // comes before Popup, because capitals come first.
        Assert.Equal(
            ["POPUP_PURCHASE_NO_ANSWER_MESSAGE", "PopupResultRewards", "PopupResultRewards"],
            told.Skip(1).Order(StringComparer.Ordinal)
        );
        Assert.True(Shop.IapListener!.HasWaitingReceipts());
        // The failed receipt is kept but not tried again on the spot; coming home does that. Twice
        // 100 and once 600 then make 800.
        Assert.Empty(HearOut());

        ComeHomeFromHeroes();
        Assert.Equal(["POPUP_PURCHASE_PENDING_VALIDATION_MESSAGE", "PopupResultRewards"], HearOut());
        Assert.Equal(800, Purse(CurrencyEnum.HARD_PAID));
    }

    /// Ends the program at random moments of a purchase. TARNWICK_KILLS sets how often.
    [Fact]
    public void Each_purchase_is_delivered_exactly_once_when_the_program_is_killed()
    {
        EnterGame();
        // The fixed seed repeats the same moments on each run. Without a readable number in the
        // variable there are 8 rounds.
        var dice = new Random(7);
        var rounds = int.TryParse(Environment.GetEnvironmentVariable("TARNWICK_KILLS"), out var wanted) ? wanted : 8;
        long paid = 0;
        for (var round = 0; round < rounds; round++)
        {
            Until(() => Shop.IsIAPDataLoaded);
            Buy(gems);
            // The program ends after 0 to 59 frames, which may be before the window opens, while
            // it is open or after paying. The button is pressed as soon as it accepts a press.
            for (var frames = dice.Next(60); frames > 0; frames--)
            {
                Frames(1);
                if (World.First<StoreWindow>()?.owner.GetAllBelow<Button>()[0] is { IsTooEarly: false } buy)
                    robot.Press(buy.owner);
            }
            Start();
            EnterGame();
            HearOut();
            // The count covers all rounds so far, like the purse: after three payments both sides
            // must stand at 300. A lost delivery makes the purse too small, a double one too
            // large.
            paid = (long)server.Services.Store.Scalar("SELECT count(*) FROM purchases")!;
            Assert.Equal(100 * paid, Purse(CurrencyEnum.HARD_PAID));
            // The next round waits until the store has heard of all deliveries, so it starts
            // without open receipts.
            Until(() => server.Services.Store.Scalar("SELECT 1 FROM purchases WHERE confirmed = 0") == null);
        }
        // If no round had paid, 0 gems for 0 purchases would pass as well.
        Assert.True(paid > 0);
    }

    [Fact]
    public void An_advert_is_rewarded_up_to_its_limit_and_only_at_its_end()
    {
        EnterGame();
        for (var view = 0; view < 2; view++)
        {
            Buy(advert);
            Until(() => AdsManager.instance.IsAdPlaying && NetworkHelper.instance.IsIdle);
            // The advert runs to its end during this wait, and the reward follows without a press.
            robot.Wait(6);
            Assert.Equal(["PopupResultRewards"], HearOut());
        }
        // The next one is already there.
        Until(() => AdsManager.instance.IsAdsReady("ad"));

        // An advert that ends with an unknown result is rewarded, too.
        var broken = new ShopPurchase();
        broken.Init(Offer(advert), stall);
        // The advert is reported as finished as soon as it is allowed, without being played.
        broken.StartAd(isAllowed => broken.AdFinished(AdsShowCompletionState.UNKNOWN));
        Assert.Equal(["PopupResultRewards"], HearOut());
        Assert.Equal(1015, Gold);
        // Three views at 5 gold each lead from 1000 to 1015 and reach the limit. The next advert
        // is then due in an hour, less up to 100 seconds for the run of the test.
        Assert.InRange(Shop.GetActiveAdsRefreshTime(Offer(advert)) - server.Services.Clock.Milliseconds, 3_500_000, 3_600_000);
        Buy(advert);
        Assert.Equal(["ADS_ERROR_NOT_ALLOWED"], HearOut());
        Later(TimeSpan.FromHours(25));
        Buy(advert);
        // The second press of a double click comes too early to leave.
        robot.WaitFor("ADS_CARD_LEAVE").Press("ADS_CARD_LEAVE").Wait(0.5f);
        Assert.True(AdsManager.instance.IsAdPlaying);
        robot.Press("ADS_CARD_LEAVE");
        Assert.Equal(["ADS_ERROR_SKIPPED"], HearOut());
        Assert.Equal(1015, GoldOnServer);

        // The reward arrives although its answer is lost, and the player is not asked to watch again.
        Fault("DropAnswer", "adsRewarded", 2);
        Buy(advert);
        Until(() => AdsManager.instance.IsAdPlaying && NetworkHelper.instance.IsIdle);
        robot.Wait(6);
        Assert.Equal(["ANSWER_LOST"], HearOut());
        Assert.Equal(1020, Gold);
    }

    /// The store itself repeats an order, and the server knows it again.
    [Theory]
    [InlineData("Drop", 2)]
    [InlineData("DropAnswer", 1)]
    public void An_order_that_gets_lost_on_the_way_to_the_store_is_paid_once(string fault, int count)
    {
        EnterGame();
        Until(() => Shop.IsIAPDataLoaded);
        Buy(gems);
        robot.WaitFor("TEST_STORE_BUY").Wait(0.5f);
        // With Drop the order never reached the store, with DropAnswer it did. In the second case
        // the repeated order must find the first one, or two purchases are counted.
        Fault(fault, "/store/buy", count);
        robot.Press("TEST_STORE_BUY");
        Assert.Equal(["PopupResultRewards"], HearOut());
        // Scalar returns an object that holds a long, and a boxed int 1 would not equal it, hence
        // 1L.
        Assert.Equal((100, 1L), (Purse(CurrencyEnum.HARD_PAID), server.Services.Store.Scalar("SELECT count(*) FROM purchases")));
    }

    [Theory]
    [InlineData(ServerError.IAP_CONSUMED_ERROR, true)]
    [InlineData("BROKEN", false)]
    public void A_receipt_that_the_server_refuses_is_not_offered_again(string error, bool isDelivered)
    {
        isOneSided = true;
        EnterGame();
        Until(() => Shop.IsIAPDataLoaded);
        var read = UserInfo.Get().ReadCount;
        Fault("Error", "/iap/validate", 1, error, 400);
        Buy(gems);
        robot.WaitFor("TEST_STORE_BUY").Wait(0.5f).Press("TEST_STORE_BUY");
        // A consumed receipt counts as delivered and passes silently, while another refusal gives
        // one message. Neither may leave a receipt waiting.
        Assert.Equal(isDelivered ? 0 : 1, HearOut().Count);
        Assert.False(Shop.IapListener!.HasWaitingReceipts() || Shop.ValidationPending);
        // The answer with the goods may have been lost, so the account is read anew.
        Assert.Equal(isDelivered ? read + 1 : read, UserInfo.Get().ReadCount);
        // While the store has not heard that a purchase is delivered, the same thing cannot be bought again.
        Until(() => (long)server.Services.Store.Scalar("SELECT confirmed FROM purchases")! == (isDelivered ? 1 : 0));
    }

    [Fact]
    public void An_advert_that_cannot_be_shown_counts_as_watched()
    {
        EnterGame();
        var seen = 0;
        // The first callback means watched and must come once; the second means that the player
        // left, and fails the test.
        AdsManager.instance.Watch("an_ad", "", () => seen++, () => Assert.Fail("The player did not leave"));
        Until(() => seen == 1);
        // The server does not allow this one.
        AdsManager.instance.Show("an_ad", "ad", play => play(false), _ => Assert.Fail("It is not shown"));
        Assert.False(AdsManager.instance.IsAdPlaying);
    }

    [Fact]
    public void A_purchase_that_the_server_does_not_accept_is_told_before_it_is_paid()
    {
        EnterGame();
        Until(() => Shop.IsIAPDataLoaded);
        // The reservation comes before the store window, so its failure ends the purchase without
        // anything to pay.
        Fault("Error", "/iap/reserve", code: "BROKEN", status: 400);
        Buy(gems);
        Assert.Equal(["IAP_GENERIC_ERROR_TEXT"], HearOut());
        // What the store does not sell is not offered.
        Assert.True(Shop.CanBuyIAP(Offer(gems), UserInfo.Get().AccountShopManager));
        // Before this line the offer can still be bought, so the failed reservation does not block
        // it. Taking away the store's list of products does.
        Shop.OnIAPDataLoaded(null);
        Assert.False(Shop.CanBuyIAP(Offer(gems), UserInfo.Get().AccountShopManager));
    }

    [Fact]
    public void Nobody_pays_after_the_end_of_the_session()
    {
        EnterGame();
        Until(() => Shop.IsIAPDataLoaded);
        Buy(gems);
        robot.WaitFor("TEST_STORE_BUY");
        // The session ends while the store window is open and nothing is pressed. The question
        // that follows is left unanswered, and the window must close all the same.
        User.instance.OnMaitenance();
        Question();
        Frames(60);
        Assert.False(robot.Sees("TEST_STORE_BUY"));
    }
}
