namespace Tarnwick.Records.Wire;

/// Draws from an offer, or buys it for what can be earned in the game.
public sealed class ShopGachaRequest : PurchaseRequest
{
    /// The section in which the offer stood; −1 for an offer without one.
    public int shopId,
        listId,
        scope;
}

/// What was bought, and how often the offer has been bought now.
public sealed class ShopResponse : BaseLootResponse
{
    public AccountShopRecord? shopRecord;

    public ShopResponse() => baseSource = ReceivableSourceEnum.SHOP;
}

public enum ShopReservationAction
{
    INIT,
    CANCEL,
    OVERWRITE,
}

/// Asks whether an advert may be seen for an offer.
public sealed class ShopAdsPlayRequest : BaseRequest
{
    public int shopId;
    public int listId;

    /// The name under which the advert is counted.
    public string placementId = "";
    public int action;
}

public sealed class ShopAdsPlayResponse : BaseResponse
{
    public int reservedToken;
}

public sealed class ShopAdsRewardedRequest : BaseRequest
{
    public int reservedToken;
}

public sealed class IapReservationRequest : BaseRequest
{
    public int shopId;
    public int shopSectionId;
}

public sealed class IapReservationResponse : BaseResponse
{
    public int shopId;
    public string iapId = "";
    public int shopSectionId;
    public string reservationId = "";
}

public sealed class IapCancelRequest : BaseRequest
{
    public string reservationId = "";
}

/// Brings a receipt of the store, and gets what was paid for.
public sealed class IapTransactionRequest : BaseRequest
{
    /// None when nobody remembers one.
    public string? reservationId;
    public IapTransactionRequestData data = new();
}

public sealed class IapTransactionRequestData : BaseRequest
{
    public string productId = "";
    public int platform = 1;
    public IapTransactionRequestReceipt receipt = new();
}

public sealed class IapTransactionRequestReceipt : BaseRequest
{
    public string payload = "";
    public string store = "";
    public string transactionId = "";
}

public sealed class IapChangesResponse : BaseResponse
{
    public IapChanges? iapChanges;
}

public sealed class IapChanges
{
    /// The entries that the purchase used up.
    public List<UnlockExpireItems>? unlockItemExpireList;
    public AccountShopRecord? shopRecord;
    public ShopResponse? baseLoot;
    public int totalIap;

    /// By purchase reward.
    public Dictionary<int, int> iapRewardsCount = [];
    public int shopId;
}
