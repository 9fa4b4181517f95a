using System.Text.Json;
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records.Wire;

public sealed class AccountShopManager
{
    public Dictionary<int, AccountShopRecord> shopRecords = [];
    public List<UnlockExpireItems> shopUnlockRecordList = [];
    public Dictionary<string, Reservation> iapReservations = [];
    public int totalIap;
    public Dictionary<int, int> iapRewardsCount = [];

    public AccountShopRecord? GetShopRecord(int shopId) => shopRecords.GetValueOrDefault(shopId);

    public void Update(int shopId, AccountShopRecord record) => shopRecords[shopId] = record;

    public void Update(int shopId, IapChanges changes)
    {
        if (changes.shopRecord != null)
            Update(shopId, changes.shopRecord);
        (totalIap, iapRewardsCount) = (changes.totalIap, changes.iapRewardsCount);
    }

    public void AddReservation(IapReservationResponse reservation) => iapReservations[reservation.reservationId] = new(reservation);

    public void RemoveReservation(Reservation? reservation)
    {
        if (reservation != null)
            iapReservations.Remove(reservation.reservationId);
    }

    public bool IsIapRewardCollected(int id) => iapRewardsCount.ContainsKey(id);
}

/// A purchase in the store that was reserved.
public sealed class Reservation
{
    public int shopId;
    public int shopSectionId;
    public string iapId = "";
    public string reservationId = "";

    public Reservation() { }

    public Reservation(IapReservationResponse answer)
    {
        shopId = answer.shopId;
        iapId = answer.iapId;
        shopSectionId = answer.shopSectionId;
        reservationId = answer.reservationId;
    }
}

[ReadBy(typeof(AccountShopRecordConverter))]
public class AccountShopBaseRecord
{
    public int type = 1;
    public int count;
    public long lastBuyTimestamp;
}

public class AccountShopRecord : AccountShopBaseRecord
{
    public AccountShopAdsRecord? adsRecord;

    /// How many purchases count against the offer's limit at a moment in UTC date ticks.
    public virtual int CountAt(long now) => count;

    /// An offer without dates counts all purchases, also those from a time when it had dates.
    public bool IsBoughtOut(ShopData offer, long now) => offer.maxPull > 0 && (offer.IsScheduled ? CountAt(now) : count) >= offer.maxPull;

    /// When the offer can be bought again, in server milliseconds.
    public long RefreshEnd(ShopData offer) => lastBuyTimestamp + offer.activeRefreshTime * TimeUnit.MIN_IN_MS;

    /// When adverts for the offer are available again, in server milliseconds; 0 when they are.
    public long AdvertsEnd(ShopAdsConfig ads) =>
        adsRecord is { lastBuyTimestamp: > 0 } seen && seen.currentCount >= ads.useLimit
            ? seen.lastBuyTimestamp + TimeUnit.GetDurationInMilliseconds(ads.refreshTimeUnit, ads.refreshTime)
            : 0;
}

public sealed class AccountShopAdsRecord : AccountShopBaseRecord
{
    public int currentCount;
}

public sealed class AccountShopScheduledRecord : AccountShopRecord
{
    public int countDuringScheduler;

    /// UTC date ticks; 0 for no end.
    [NotOnWire]
    public long endTimeTick;

    [OnWire]
    string? endTime
    {
        get => TimeSyncManager.ToServerTimeString(endTimeTick);
        set => endTimeTick = TimeSyncManager.ParseServerTimeString(value).Ticks;
    }

    public bool IsRunningAt(long now) => endTimeTick == 0 || now < endTimeTick;

    public override int CountAt(long now) => IsRunningAt(now) ? countDuringScheduler : 0;
}

/// Opens offers for a while.
public sealed class UnlockExpireItems
{
    public int id;
    public int unlockId;
    public long endTimestamp;
    public bool used;

    public void CopyFrom(UnlockExpireItems other)
    {
        id = other.id;
        unlockId = other.unlockId;
        endTimestamp = other.endTimestamp;
        used = other.used;
    }
}

/// Chooses the class by the record's type.
public sealed class AccountShopRecordConverter : RecordReader<AccountShopBaseRecord>
{
    public override object Create(Type expected, JsonElement json, Reading reading) =>
        json.Int("type", 0) switch
        {
            0 => new AccountShopBaseRecord(),
            1 => new AccountShopRecord(),
            3 => new AccountShopScheduledRecord(),
            _ => new AccountShopAdsRecord(),
        };
}
