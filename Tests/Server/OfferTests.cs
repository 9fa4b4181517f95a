/*
 * Tests offers paid with gold, adverts or money on a server whose small world is the JSON given to
 * the base constructor. The numbers in the tests are ids from that JSON, and the expected sums
 * follow from its costs, loots and limits, so both must change together. Live takes named steps,
 * each with a call and the answer expected from it, where null means no error; later steps build
 * on earlier ones. Later moves the time by hours. A money purchase goes from an optional
 * reservation to the store's receipt, its validation by the game and the confirmation.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;
using Xunit;

namespace Tarnwick.Tests.Server;

/// Offers that depend on time, adverts and money. The purse has room for 1100 gold.
public sealed class OfferTests()
    : SmallServer(
        """
        "currency paid": { "id": 4, "currencyType": "HARD_PAID", "txtSprite": "gem" },
        "store till": { "weekly": 1000, "prices": { "gems": 1, "chest": 5 } },
        "offer wish": { "id": 11, "prefabs": [{}], "activeRefreshTime": 30, "cost": { "kind": "items", "free": true }, "loots": ["1 gold"] },
        "offer advert": {
            "id": 12, "prefabs": [{}], "loots": ["5 gold"],
            "cost": { "kind": "ad", "placementId": "ad", "mediationAdIds": { "androidAdId": "ad", "trackingName": "an_ad" }, "useLimit": 3, "refreshTimeUnit": "PER_HOUR", "refreshTime": 1 },
        },
        "offer gems": { "id": 13, "prefabs": [{}], "cost": { "kind": "money", "IAPId": "gems", "androidItemId": "gems" }, "loots": ["100 paid"] },
        "offer chest": { "id": 14, "prefabs": [{}], "maxPull": 1, "cost": { "kind": "money", "IAPId": "chest", "androidItemId": "chest" }, "loots": ["500 paid"] },
        "offer purse": { "id": 15, "prefabs": [{}], "cost": { "kind": "money", "IAPId": "gems", "androidItemId": "gems" }, "loots": ["10 paid"] },
        "offer crown": { "id": 20, "prefabs": [{}], "cost": { "kind": "money", "IAPId": "crown", "androidItemId": "crown" }, "loots": ["10 paid"] },
        "offer sequel": { "id": 16, "prefabs": [{}], "requiredBattleId": 4, "cost": { "kind": "items", "free": true }, "loots": ["1 hard"] },
        "offer thanks": { "id": 17, "prefabs": [{}], "promoType": "UNLOCK", "promo": { "kind": "unlock", "unlockId": 1, "battle": "first" }, "cost": { "kind": "items", "costs": ["1 gold"] }, "loots": ["1 hard"] },
        "offer cheers": { "id": 18, "prefabs": [{}], "promoType": "UNLOCK", "promo": { "kind": "unlock", "unlockId": 2, "battle": "first" }, "cost": { "kind": "items", "costs": ["1 gold"] }, "loots": ["1 hard"] },
        "offer bag": { "id": 19, "prefabs": [{}], "cost": { "kind": "items", "free": true }, "loots": [{ "numDrops": 60, "average": { "item": "milk", "numSamples": 1, "min": 2, "max": 4 } }] },
        "offer sack": { "id": 21, "prefabs": [{}], "cost": { "kind": "items", "costs": ["1 gold"] }, "loots": ["300 gold", { "first": true, "simple": "50 gold" }] },
        "shop section stall": { "id": 1, "offers": ["wish", "advert", "gems", "chest", "purse", "sequel", "thanks", "cheers", "bag", "sack", "crown"] },
        "shop tab all": { "sections": ["stall"] }, "shop market": { "tabs": ["all"] },
        "purchase reward one": { "id": 31, "ruleCompletion": [{ "rule": "IAP_DROP_RULE_ANY" }], "loots": ["1 hard"], "notification": { "title": "ONE" } },
        "purchase reward three": { "id": 32, "ruleCompletion": [{ "rule": "IAP_DROP_RULE_ANY_PURCHASE_COUNT", "parameters": [3] }], "previousTriggerId": 31, "loots": ["1 hard"], "notification": { "title": "THREE" } },
        "purchase reward after": { "id": 33, "ruleCompletion": [{ "rule": "IAP_DROP_RULE_ANY" }], "previousTriggerId": 32, "loots": ["1 hard"], "notification": { "title": "AFTER" } },
        "purchase reward two chests": { "id": 34, "ruleCompletion": [{ "rule": "IAP_DROP_RULE_ANY_IN_LIST_PURCHASE_COUNT", "parameters": [2, 14] }], "loots": ["1 hard"], "notification": { "title": "CHESTS" } },
        "battle first": { "id": 3, "enemy1": { "unit": "gnaw" } }, "battle other": { "id": 4, "enemy1": { "unit": "gnaw" } },
        "region kettledown": { "id": 2, "battles": ["battle first", "battle other"] },
        "region list story": { "regions": ["kettledown"] }, "game mode normal": { "mode": "NORMAL", "regions": "story" },
        """,
        levels: "{ \"id\": 1, \"currenciesMax\": { \"CurrencyEnum.GOLD\": 1100 } }",
        game: "\"shopMenuList\": [\"market\"],"
    )
{
    // Returns the error code, or null if the purchase went through. In $$ strings doubled braces
    // insert a value, so the single ones remain part of the JSON.
    Task<string?> Buy(int offer) => Refusal("gacha", $$"""{ "shopId": {{offer}}, "listId": 1 }""");

    [Fact]
    public async Task Limited_offers_open_and_close_on_time()
    {
        // Token of the latest advert. Reward reads it when its step runs, so it refers to the Look
        // before it.
        var seen = 0;
        async Task<string?> Look()
        {
            var (_, answer) = await player.Post("/accounts/adsReserve", new() { ["shopId"] = 12, ["listId"] = 1 });
            // A refused advert brings no token and sets this back to 0.
            seen = (int?)answer["reservedToken"] ?? 0;
            return (string?)answer["error"];
        }
        // Adding 1 makes a token other than the one just issued. Before the first Look the call
        // sends 0, a reward for which there was no advert.
        Task<string?> Reward(int number = 0) => Refusal("adsRewarded", $$"""{ "reservedToken": {{seen + number}} }""");
        // The wish returns after 30 minutes: 0.4 hours are 24 minutes, too early, and another 0.2
        // make 36. For adverts the rewards count, so one that expired or was left unrewarded uses
        // up nothing. The last three rewards are 0.9 hours apart, and the next advert is refused
        // although the first of them is 1.8 hours old: the count starts anew after an hour without
        // a reward, not an hour after the first.
        await Live(
            ("a wish", () => Buy(11), null),
            ("soon after", () => Later(0.4), null),
            ("the next wish, too early", () => Buy(11), "ERROR_SHOP_NOT_REFRESHED"),
            ("a little later", () => Later(0.2), null),
            ("the next wish", () => Buy(11), null),
            ("a reward for nothing", () => Reward(), "ADS_ERROR_REWARDED"),
            ("an advert", Look, null),
            ("the reward of another one", () => Reward(1), "ADS_ERROR_REWARDED"),
            ("its reward", () => Reward(), null),
            ("the same reward", () => Reward(), "ADS_ERROR_REWARDED"),
            ("another advert", Look, null),
            ("that takes half an hour", () => Later(0.6), null),
            ("its reward", () => Reward(), "ADS_ERROR_REWARDED"),
            ("a second one in time", Look, null),
            ("its reward", () => Reward(), null),
            ("a third one", Look, null),
            ("its reward", () => Reward(), null),
            ("a fourth one within the hour", Look, "ADS_ERROR_NOT_ALLOWED"),
            ("an hour later", () => Later(1.01), null),
            ("the fourth one", Look, null),
            ("its reward", () => Reward(), null),
            ("another one, the second within this hour", Look, null),
            ("most of an hour later", () => Later(0.9), null),
            ("one more", Look, null),
            ("its reward", () => Reward(), null),
            ("and again", () => Later(0.9), null),
            ("one more", Look, null),
            ("its reward", () => Reward(), null),
            ("a fourth one, each within an hour of the last", Look, "ADS_ERROR_NOT_ALLOWED"),
            ("what a victory offers, before it", () => Buy(17), "SHOP_NOTIFICATION_EXPIRED"),
            ("what is sold after the other battle", () => Buy(16), "ERROR_SHOP_CLOSED"),
            ("another victory", () => Fight(4), null),
            ("what is sold after it", () => Buy(16), null),
            ("its offer", () => Buy(17), "SHOP_NOTIFICATION_EXPIRED"),
            ("the victory", () => Fight(3), null),
            ("two days later", () => Later(49), null),
            ("the same victory again", () => Fight(3), null),
            ("its offer", () => Buy(17), "SHOP_NOTIFICATION_EXPIRED")
        );
        // Two wishes bring 1 gold each and six rewarded adverts 5 each. The sum of 1032 stays
        // below the limit of 1100, so the limit does not blur the count. Offer 17 was refused
        // three times and cost nothing.
        Assert.Equal(1000 + 2 + 6 * 5, await Purse(CurrencyEnum.GOLD));
    }

    [Fact]
    public async Task A_victory_can_open_two_offers_and_each_is_bought_once()
    {
        await Fight(3);
        // After 23 hours the offers of a victory are still open. The test above finds one expired
        // after 49, and repeating the victory does not bring it back.
        await Later(23);
        // The second number is how many unlocked offers remain unused: buying 17 leaves 18, and
        // buying 18 leaves none.
        foreach (var (offer, left) in new[] { (17, 1), (18, 0) })
        {
            // The game closes the offer at once.
            var bought = await Ask("gacha", $$"""{ "shopId": {{offer}}, "listId": 1 }""");
            // Single also checks that the answer reports the bought offer alone, although the
            // victory opened two.
            Assert.True((bool)Assert.Single(bought["shopUnlockRecordList"]!.AsArray())!["used"]!);
            Assert.Equal("SHOP_NOTIFICATION_EXPIRED", await Buy(offer));
            // Loads the account again to see what was stored. Both ids must still be listed,
            // because a bought offer is marked as used and not removed.
            var entries = (await player.Load())["shopManager"]!["shopUnlockRecordList"]!.AsArray();
            Assert.Equal((2, left), (entries.DistinctBy(e => (int)e!["id"]!).Count(), entries.Count(e => !(bool)e!["used"]!)));
        }
    }

    [Fact]
    public async Task Any_number_from_the_smallest_to_the_largest_may_be_in_a_bag()
    {
        // The bag holds 60 drops of 2 to 4 milk, both ends included. The draw is random, but if
        // the three amounts are equally likely, one of them is missing in fewer than one of a
        // billion runs. The comparison also fails on any amount outside the range.
        var bag = await Ask("gacha", """{ "shopId": 19, "listId": 1 }""");
        Assert.Equal([2, 3, 4], bag["loots"]!.AsArray().Select(l => (int)l!["quantity"]!).Distinct().Order());
    }

    [Fact]
    public async Task Purchases_exceed_the_limit_of_the_purse_and_the_first_one_has_a_bonus()
    {
        // The first purchase ends at 1349, above the limit of 1100, so the loot is not cut. The
        // second adds 300 without the 50 marked as first and ends at 1648.
        await Buy(21);
        Assert.Equal(1000 - 1 + 300 + 50, await Purse(CurrencyEnum.GOLD));
        await Buy(21);
        Assert.Equal(1349 - 1 + 300, await Purse(CurrencyEnum.GOLD));
    }

    /// Pays in the test store and sends the receipt.
    async Task<string?> Pay(string product, string? reservation = null)
    {
        // One id ties order, receipt and confirmation together. A new one for each call makes
        // repeated payments separate purchases.
        var id = Guid.NewGuid().ToString();
        var receipt = await Ask("/store/buy", $$"""{ "productId": "{{product}}", "transactionId": "{{id}}" }""");
        // The payload is inserted as JSON text that already has its quotes and escapes, so the
        // template puts none around it.
        var refusal = await Refusal(
            "iap/validate",
            $$"""{ "reservationId": "{{reservation}}", "data": { "productId": "{{product}}", "receipt": { "payload": {{receipt["Payload"]!.ToJsonString()}}, "transactionId": "{{id}}" } } }"""
        );
        // Sent whatever the game has answered, because the store keeps a paid purchase in its list
        // until it is confirmed. The caller gets the answer of the game, not that of the store.
        await Ask("/store/confirm", $$"""{ "transactionId": "{{id}}" }""");
        return refusal;
    }

    [Fact]
    public async Task Each_purchase_brings_one_letter_of_thanks()
    {
        // Letters in total after each purchase. The first brings ONE, the second nothing. The
        // third reaches the count for THREE, and AFTER, which waits for THREE, comes with it. The
        // fourth adds nothing, and CHESTS counts offer 14, which is not bought here.
        foreach (var parcels in new[] { 1, 1, 3, 3 })
        {
            await Pay("gems");
            Assert.Equal(parcels, (await player.Letters()).Count);
        }
        // Both calls below use this one letter. Its gift must be collected before it can be thrown
        // away. Unpacking it twice gives no error, so the purse has to show that it paid once.
        var parcel = (int)(await player.Letters())[0]!["id"]!;
        Task<string?> Throw() => Refusal("/api/notification/inbox/delete", $$"""{ "ids": [{{parcel}}] }""");
        Task<string?> Unpack() => Refusal("inbox/collectGift", $$"""{ "notificationId": [{{parcel}}] }""");
        await Live(
            ("thrown away unopened", Throw, "GIFT_NOT_COLLECTED"),
            ("unpacked", Unpack, null),
            ("unpacked again", Unpack, null),
            ("thrown away", Throw, null)
        );
        // One gem from the single parcel that was unpacked, and four purchases of 100 paid ones.
        Assert.Equal((1, 400), (await Purse(CurrencyEnum.HARD), await Purse(CurrencyEnum.HARD_PAID)));
        Assert.Equal(2, (await player.Letters()).Count);
    }

    [Fact]
    public async Task An_offer_for_one_purchase_is_not_reserved_again_but_a_paid_one_is_delivered()
    {
        Task<string?> Agree(string offer) => Refusal("iap/reserve", $$"""{ "shopId": {{offer}}, "shopSectionId": 1 }""");
        // Puts a record of one purchase, whose end time is long past, straight into the account.
        // The expired period must not open the offer again: the count of 1 still reaches its
        // maxPull of 1.
        Task<string?> BuyInOldSeason()
        {
            var record = new AccountShopScheduledRecord
            {
                type = 3,
                count = 1,
                countDuringScheduler = 1,
                endTimeTick = 1,
            };
            Change(p => p.shopManager.Update(14, record));
            return Task.FromResult<string?>(null);
        }
        // Offer 20 asks for the product crown, which has no price in the store till, so it cannot
        // be reserved. The limit is enforced when reserving: a payment without a reservation is
        // delivered even beyond it, as the player has already paid.
        await Live(
            ("for gold", () => Buy(14), "ERROR_SHOP_CLOSED"),
            ("what the store does not sell", () => Agree("20"), "ERROR_SHOP_IAP_PRODUCT_NOT_FOUND"),
            ("agreed", () => Agree("14"), null),
            ("paid", () => Pay("chest"), null),
            ("agreed once more", () => Agree("14"), "ERROR_SHOP_MAX_PULL"),
            ("bought when it still came anew each season", BuyInOldSeason, null),
            ("and agreed now", () => Agree("14"), "ERROR_SHOP_MAX_PULL"),
            ("paid by a program that never asked", () => Pay("chest"), null)
        );
        // Two chests of 500, so the one beyond the limit was delivered in full.
        Assert.Equal(1000, await Purse(CurrencyEnum.HARD_PAID));
        // Thanks for the first purchase, and for the second chest.
        var letters = await player.Letters();
        // CHESTS needs two purchases of offer 14, which the second payment reaches. THREE needs
        // three purchases and must be absent.
        Assert.Equal(["ONE", "CHESTS"], letters.Select(l => (string)l!["title"]!));
    }

    [Fact]
    public async Task The_store_keeps_a_purchase_from_its_payment_until_the_game_has_confirmed_it()
    {
        // A second player on the same server, to show that purchases are neither visible to others
        // nor confirmed by them.
        using var other = await Caller.SignIn(server.Address);
        var id = Guid.NewGuid();
        // Names the paid but unconfirmed purchases in the order the store lists them. With none
        // the text is empty, not null, which is why one step expects empty text.
        async Task<string?> Waiting() =>
            string.Join(", ", (await Ask("/store/products"))["purchases"]!.AsArray().Select(p => (string)p!["IAPId"]!));
        // The caller chooses the id, so that a step can repeat an order or reuse its id for
        // another product. With later set, the payment stays open for a while.
        Task<string?> Order(Guid order, string product) =>
            Refusal("/store/buy", $$"""{ "productId": "{{product}}", "transactionId": "{{order}}", "later": true }""");
        // The price of 1 leaves the weekly 1000 at once, though the purchase is listed only when
        // paid. Repeating an order with its id is accepted, but the id cannot move to another
        // product, nor can a new id order a product that is still pending. The 0.02 hours are 72
        // seconds, just over the minute. A stranger's confirmation gets no error and changes
        // nothing, as the next step shows.
        await Live(
            ("a payment that takes a minute", () => Order(id, "gems"), null),
            ("meanwhile", Waiting, ""),
            ("it is taken from the pocket money", async () => $"{(await Ask("/store/products"))["purse"]}", "999"),
            ("the same order", () => Order(id, "gems"), null),
            ("the same for something else", () => Order(id, "chest"), "DUPLICATE_TRANSACTION"),
            ("another order", () => Order(Guid.NewGuid(), "gems"), "EXISTING_PURCHASE_PENDING"),
            ("one for something else", () => Order(Guid.NewGuid(), "chest"), null),
            ("a minute later", () => Later(0.02), null),
            ("paid", Waiting, "gems, chest"),
            ("and nobody else's", async () => $"{(await other.Post("/store/products", [])).Answer["purchases"]!.AsArray().Count}", "0"),
            (
                "confirmed by somebody else",
                async () => (string?)(await other.Post("/store/confirm", new() { ["transactionId"] = $"{id}" })).Answer["error"],
                null
            ),
            ("and still there", Waiting, "gems, chest"),
            ("confirmed", () => Refusal("/store/confirm", $$"""{ "transactionId": "{{id}}" }"""), null),
            ("and gone", Waiting, "chest")
        );
    }

    /// A purse with 10 gems and one with 100 have the same price.
    [Fact]
    public async Task A_payment_brings_the_offer_that_was_agreed()
    {
        // Goes through Ask, since the reservation has to succeed here, and returns its id for Pay
        // or for the cancellation.
        async Task<string> Agree(int offer) =>
            (string)(await Ask("iap/reserve", $$"""{ "shopId": {{offer}}, "shopSectionId": 1 }"""))["reservationId"]!;
        // The small purse is reserved first and the large one last, so the payment below must
        // follow the id it is given and not the latest reservation.
        var (small, _) = (await Agree(15), await Agree(13));
        Assert.Null(await Pay("gems", small));
        Assert.Equal(10, await Purse(CurrencyEnum.HARD_PAID));
        // Without an id the agreement for offer 13, still unused, decides: 100 more, not 10.
        Assert.Null(await Pay("gems"));
        Assert.Equal(110, await Purse(CurrencyEnum.HARD_PAID));
        // Only the last agreement for an offer counts.
        await Agree(15);
        // Offer 15 is reserved twice and the second reservation is cancelled. If the first one
        // still counted, the next payment would bring 10 and end at 120 instead of 210.
        await Ask("iap/cancel", $$"""{ "reservationId": "{{await Agree(15)}}" }""");
        Assert.Null(await Pay("gems"));
        Assert.Equal(210, await Purse(CurrencyEnum.HARD_PAID));
        // An older agreement for the other one does not matter.
        await Agree(13);
        // The id passed along belongs to offer 15 and wins over the open reservation of offer 13,
        // so 10 are added and not 100.
        Assert.Null(await Pay("gems", await Agree(15)));
        Assert.Equal(220, await Purse(CurrencyEnum.HARD_PAID));
    }
}
