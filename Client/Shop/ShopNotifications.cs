using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The number of new offers.
public sealed class ShopCheckNotification() : Notification(Type.SHOP_CHECK)
{
    public int count;

    /// When the next offer becomes available, in server milliseconds; −1 for never.
    public long nextAvailableFreeShopTime = -1;

    public void ComesAt(long time)
    {
        if (nextAvailableFreeShopTime == -1 || time < nextAvailableFreeShopTime)
            nextAvailableFreeShopTime = time;
    }

    public override bool IsEquals(object? obj) => base.IsEquals(obj) && obj is ShopCheckNotification other && other.count == count;
}

/// An offer was bought.
public sealed class ShopDoneNotification(ShopData shopData, AccountShopRecord? shopRecord) : Notification(Type.SHOP_DONE)
{
    public readonly ShopData shopData = shopData;
    public readonly AccountShopRecord? shopRecord = shopRecord;

    public override bool IsEquals(object? obj) =>
        base.IsEquals(obj)
        && obj is ShopDoneNotification other
        && other.shopData.internalId == shopData.internalId
        && other.shopRecord?.count == shopRecord?.count
        && other.shopRecord?.lastBuyTimestamp == shopRecord?.lastBuyTimestamp;
}

/// A scheduled section or offer has opened or its time has changed. The id is that in the calendar.
public sealed class ShopUpdateNotification(int shopID) : Notification(Type.SHOP_UPDATE)
{
    public readonly int shopID = shopID;
}

/// A scheduled section or offer has closed.
public sealed class ShopRemoveNotification(int shopID) : Notification(Type.SHOP_REMOVE)
{
    public readonly int shopID = shopID;
}

/// A promotion was bought. The ids are those of <see cref="ShopItemSave"/>.
public sealed class PromoPurchasedNotification(ShopPromoType type, int shopId, int id, int subId)
    : Notification(Type.PROMO_PURCHASED_UPDATE)
{
    public readonly ShopPromoType type = type;
    public readonly int shopId = shopId;
    public readonly int id = id;
    public readonly int subId = subId;
}

/// A purchase in the store is completed. The offer is null if the catalogue no longer contains it.
public sealed class IAPPurchasedNotification(ShopData? shopData) : Notification(Type.IAP_PURCHASE_DONE)
{
    public readonly ShopData? shopData = shopData;

    public override bool IsEquals(object? obj) => false;
}
