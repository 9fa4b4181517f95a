namespace Tarnwick.Records.Wire;

/// Buys an offer for currencies or items.
public sealed class ShopGachaRequest : PurchaseRequest
{
    public int shopId;

    /// The section of the offer; −1 for none.
    public int listId;
    public int scope;
}

/// The content of a bought offer, and the updated record of its purchases.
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

/// Reserves an advert for an offer.
public sealed class ShopAdsPlayRequest : BaseRequest
{
    public int shopId;
    public int listId;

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

/// Exchanges a receipt of the store for what was paid.
public sealed class IapTransactionRequest : BaseRequest
{
    /// Null when the reservation is unknown.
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

    /// By id of the `IapRewardData`.
    public Dictionary<int, int> iapRewardsCount = [];
    public int shopId;
}
