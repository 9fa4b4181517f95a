using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Rules;

/// Offers that are paid with an advert. It is reserved before it is shown, and counts once.
static class Adverts
{
    static readonly TimeSpan longest = TimeSpan.FromMinutes(30);

    [Rules]
    static void AddTo(Routes routes)
    {
        // The game does not report that an advert was left, so a new reservation replaces the last one.
        routes.On(Calls.ReserveAdvert, Access.Account, (call, request) =>
        {
            var offer = Find(call, request.shopId, request.listId);
            call.Account.server.advert = new()
            {
                token = Random.Shared.Next(1, int.MaxValue),
                shopId = offer.internalId,
                time = call.ServerTime,
            };
            return new() { reservedToken = call.Account.server.advert.token };
        });
        routes.On(Calls.RewardAdvert, Access.Account, (call, request) =>
        {
            if (
                call.Account.server.advert is not { } agreed
                || agreed.token != request.reservedToken
                || call.ServerTime - agreed.time > longest.TotalMilliseconds
            )
                throw new Refusal("ADS_ERROR_REWARDED");
            call.Account.server.advert = null;
            var offer = Find(call, agreed.shopId, -1);
            var answer = Market.Deliver(call, offer);
            Count(call, offer, answer.shopRecord!);
            return answer;
        });
    }

    static ShopData Find(Call call, int shopId, int sectionId)
    {
        var offer = Market.Find(call, shopId, sectionId, ShopData.CurrencyMode.ADS);
        return call.Player.shopManager.GetShopRecord(shopId)?.AdvertsEnd((ShopAdsConfig)offer.costConfig) > call.ServerTime
            ? throw new Refusal("ADS_ERROR_NOT_ALLOWED")
            : offer;
    }

    /// Views add up while each follows the last within the offer's refresh time.
    static void Count(Call call, ShopData offer, AccountShopRecord record)
    {
        var ads = (ShopAdsConfig)offer.costConfig;
        var seen = record.adsRecord ??= new() { type = 2 };
        var now = call.ServerTime;
        var length = Records.Core.TimeUnit.GetDurationInMilliseconds(ads.refreshTimeUnit, ads.refreshTime);
        seen.currentCount = now - seen.lastBuyTimestamp < length ? seen.currentCount + 1 : 1;
        seen.lastBuyTimestamp = now;
    }
}
