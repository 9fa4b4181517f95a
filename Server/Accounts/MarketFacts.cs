using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Server.Accounts;

/// Answers what records ask about the shop, from the calendar, the store and the account that calls.
sealed class MarketFacts(Call call) : ShopFacts
{
    public override bool IsActive(int sectionId) => call.Open(ScheduleKind.ShopRefresh, sectionId) != null;

    public override bool IsScheduleRunning(int schedulerId) => IsActive(schedulerId);

    public override bool IsUnlockKnown(int unlockId) => call.Player.shopManager.shopUnlockRecordList.Exists(e => e.unlockId == unlockId);

    public override bool IsIAPActive(ShopData offer) => ChestnutStore.PriceOf(call, offer.GetIapId()) != null;
}
