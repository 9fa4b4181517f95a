/*
 * Declares the calls of the market, which follow three routes. An offer is bought with a single
 * call, an advert is reserved and then rewarded, and a purchase for money is reserved, paid in the
 * store and then validated or cancelled. All of them leave Part at its default, so the account is
 * read again after a lost answer.
 */
using static Tarnwick.Records.Wire.ApiEndpoint;
using static Tarnwick.Records.Wire.NetworkMethod;

namespace Tarnwick.Records.Wire;

/// The market: offers for currencies and items, for adverts and for money.
public static partial class Calls
{
    /// <summary>
    /// What the offer gave is told by the answer, and the account shows only the result.
    /// IsAnswerNeeded therefore lets the next equal request fetch an answer that got lost.
    /// </summary>
    public static readonly Call<ShopGachaRequest, ShopResponse> BuyOffer = new(POST, ACCOUNT_SHOP_GACHA, "/accounts/gacha")
    {
        IsAnswerNeeded = true,
    };
    public static readonly Call<ShopAdsPlayRequest, ShopAdsPlayResponse> ReserveAdvert = new(
        POST,
        ACCOUNT_SHOP_ADS_PLAY,
        "/accounts/adsReserve"
    );
    public static readonly Call<ShopAdsRewardedRequest, ShopResponse> RewardAdvert = new(
        POST,
        ACCOUNT_SHOP_ADS_REWARDED,
        "/accounts/adsRewarded"
    );

    // A purchase in the store: reserved, paid there, and delivered for the receipt.
    public static readonly Call<IapReservationRequest, IapReservationResponse> ReservePurchase = new(
        POST,
        ACCOUNT_SHOP_IAP_RESERVE,
        "/accounts/iap/reserve"
    );
    public static readonly Call<IapCancelRequest, BaseResponse> CancelPurchase = new(POST, ACCOUNT_SHOP_IAP_CANCEL, "/accounts/iap/cancel");
    /// <summary>
    /// Comes after the payment, so a lost answer must stay obtainable: repeating the same request
    /// gets it.
    /// </summary>
    public static readonly Call<IapTransactionRequest, IapChangesResponse> ValidatePurchase = new(
        POST,
        ACCOUNT_SHOP_IAP_VALIDATE,
        "/accounts/iap/validate"
    )
    {
        IsAnswerNeeded = true,
    };
}
