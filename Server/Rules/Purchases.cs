/*
 * Takes an offer from its reservation to its delivery. Reservations lie in the player's shop
 * manager under their own ids, and Validate turns one into loot once the store's receipt fits the
 * request and the account. The order in Validate matters: the purchase is noted in `deliveries`
 * first, then OfferFor picks the offer and uses up its reservation, then Market delivers, and
 * Reward comes last because its rules count this purchase too.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// Offers that are paid in the store: reserved here, paid there, and delivered for the store's receipt.
static class Purchases
{
    [Rules]
    static void AddTo(Routes routes)
    {
        routes.On(Calls.ReservePurchase, Access.Account, (call, request) =>
        {
            var offer = Market.Find(call, request.shopId, request.shopSectionId, ShopData.CurrencyMode.REAL);
            if (ChestnutStore.PriceOf(call, offer.GetIapId()) == null)
                throw new Refusal(ServerError.IAP_PRODUCT_NOT_FOUND);
            // A new reservation replaces an older one for the same offer.
            var reservations = call.Player.shopManager.iapReservations;
            // ToList completes the search before the loop removes entries from the same
            // collection.
            foreach (var old in reservations.Values.Where(r => r.shopId == offer.internalId).ToList())
                reservations.Remove(old.reservationId);
            var reservation = new IapReservationResponse
            {
                shopId = offer.internalId,
                iapId = offer.GetIapPackage(),
                shopSectionId = request.shopSectionId,
                reservationId = Guid.NewGuid().ToString(),
            };
            call.Player.shopManager.AddReservation(reservation);
            return reservation;
        });
        routes.On(Calls.CancelPurchase, Access.Account, (call, request) =>
        {
            // An id that is not there is no error, so a repeated cancellation gets the same
            // answer.
            call.Player.shopManager.iapReservations.Remove(request.reservationId);
            return new();
        });
        routes.On(Calls.ValidatePurchase, Access.Account, (call, request) => new() { iapChanges = Validate(call, request) });
    }

    /// Delivers a paid offer, even if it has closed since, and notes the delivery in the same transaction.
    static IapChanges Validate(Call call, IapTransactionRequest request)
    {
        // The receipt decides what was bought. The product and transaction that the request names
        // must agree with it, or nothing is delivered.
        var receipt = ChestnutStore.Read(call, request.data.receipt.payload);
        if (receipt == null || receipt.Product != request.data.productId || receipt.Purchase != request.data.receipt.transactionId)
            throw new Refusal(ServerError.IAP_RESERVATION_NOT_FOUND);
        // A receipt counts only for the account it was issued to, and this is checked before the
        // purchase is noted, so a wrong account cannot use it up.
        if (receipt.Account != call.AccountId)
            throw new Refusal(ServerError.IAP_DUPLICATE);
        // A purchase that is already noted inserts no row, and the 0 refuses it. So one receipt
        // delivers once, however often the game sends it.
        if (
            call.Store.Execute("INSERT OR IGNORE INTO deliveries VALUES ($1, $2, $3)", receipt.Purchase, call.AccountId, call.ServerTime)
            == 0
        )
            throw new Refusal(ServerError.IAP_CONSUMED_ERROR);
        var shop = call.Player.shopManager;
        var offer = OfferFor(call, receipt.Product, request.reservationId);
        var loot = Market.Deliver(call, offer);
        // Must come before Reward: with two earlier purchases this makes 3, and a reward for three
        // purchases is sent now and not after the next one.
        shop.totalIap++;
        // A purchase for an event gives advantages in it.
        if (
            offer.eventData is { } happening
            && call.Player.accountEventManager.enteredEvents.TryGetValue(happening.internalId, out var run)
        )
            run.madeAPurchase = true;
        Reward(call, shop);
        return new()
        {
            shopId = offer.internalId,
            shopRecord = loot.shopRecord,
            baseLoot = loot,
            unlockItemExpireList = call.Changes.Unlocked,
            totalIap = shop.totalIap,
            iapRewardsCount = shop.iapRewardsCount,
        };
    }

    /// The reserved offer. Without the right reservation any other one for the product counts, and else any offer of the product.
    static ShopData OfferFor(Call call, string product, string? reservationId)
    {
        // False sorts before true, so the descending order puts the reservation with the right id
        // first. The sort is stable, so without such an id the first one for the product is taken.
        var catalogue = call.Catalogue;
        var reservations = call.Player.shopManager.iapReservations;
        var agreed = reservations
            .Values.Where(r => r.iapId == product)
            .OrderByDescending(r => r.reservationId == reservationId)
            .FirstOrDefault();
        // Only the reservation that is used goes away; others for the same product stay for their
        // own receipts.
        if (agreed != null)
            reservations.Remove(agreed.reservationId);
        // A reserved offer that is no longer in the catalogue also falls back to the first offer
        // of the product, as the player has paid.
        return (agreed == null ? null : catalogue.GetShopDataList().GetValueOrDefault(agreed.shopId))
            ?? catalogue.GetShopDataList().Values.FirstOrDefault(o => o.GetIapId() == product)
            ?? throw new Refusal(ServerError.IAP_PRODUCT_NOT_FOUND);
    }

    /// Sends the rewards for purchases. Ids in `iapRewardsCount` have been sent.
    static void Reward(Call call, AccountShopManager shop)
    {
        // Marks set in this loop count at once, so a reward can follow its predecessor in the same
        // run if it stands later in the catalogue. If it stands earlier, it waits for the next
        // purchase.
        foreach (var reward in call.Catalogue.registryIapRewardData.Records.ToList())
        {
            if (
                shop.IsIapRewardCollected(reward.internalId)
                || !reward.IsUnlocked()
                || reward.previousTriggerId > 0 && !shop.IsIapRewardCollected(reward.previousTriggerId)
                || !reward.ruleCompletion.TrueForAll(r => IsMet(r, shop))
            )
                continue;
            // Set even when there is no letter to send, so that such a reward can still open the
            // ones that name it in `previousTriggerId`.
            shop.iapRewardsCount[reward.internalId] = 1;
            if (reward.notification != null)
                Letters.SendGift(call, reward.notification, reward.loots);
        }
    }

    /// <summary>
    /// The first parameter is the number needed. For a list, the others are offer ids whose counts
    /// are added: [3, 10, 11] is met by two purchases of offer 10 and one of 11. An offer without a
    /// record counts 0, and other kinds of rules count as met.
    /// </summary>
    static bool IsMet(IapRewardData.RuleCompletion rule, AccountShopManager shop) =>
        rule.rule switch
        {
            IapRewardData.IapTriggerRule.IAP_DROP_RULE_ANY_PURCHASE_COUNT => shop.totalIap >= rule.parameters[0],
            IapRewardData.IapTriggerRule.IAP_DROP_RULE_ANY_IN_LIST_PURCHASE_COUNT => rule.parameters.Skip(1)
                .Sum(id => shop.GetShopRecord(id)?.count ?? 0) >= rule.parameters[0],
            _ => true,
        };
}
