using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// A group of offers.
public sealed class ShopSectionData : RegistryDataObject
{
    [Unread]
    public string sectionName = "";
    public string title = "";
    public string sectionOfferNameLoca = "";

    [Key("banner")]
    public AssetReference? bannerSectionRef;
    public bool isUsed = true;

    /// Only shown while its entry of the schedule runs.
    public bool isScheduled;

    [Unread]
    public int sectionTypeId;

    [Key("offers")]
    public List<ShopData> shopDatas = [];
    public int requiredBattleId;

    public AssetReference? prefab;

    /// The awning: one of `awnings` in `UiShopSection.Look.cs`. −1 is that of the shop.
    public int prefabState = -1;

    /// The index in the offers' `prefabs`.
    public int itemPrefabConfig;
    public List<HeaderParam> headers = [];

    public bool Contains(ShopData offer) => shopDatas.Contains(offer);

    public bool IsNotLocked() => isUsed && (requiredBattleId <= 0 || PlayerFacts.Current.IsBattleFinished(requiredBattleId));

    public bool IsAvailable() => IsNotLocked() && (!isScheduled || ShopFacts.Current.IsActive(internalId));

    public bool IsShopDataAvailable(ShopData offer) => Contains(offer) && IsAvailable();

    public string GetSectionOfferName() => TextProvider.GetText(sectionOfferNameLoca);

    /// Whether no offer can be shown at the moment.
    public bool IsEmpty() =>
        !shopDatas.Exists(o =>
            (!o.IsScheduled || ShopFacts.Current.IsScheduleRunning(o.SchedulerId))
            && (!o.IsUnlock || ShopFacts.Current.IsUnlockKnown(o.UnlockId))
            && o.IsNotLocked()
            && (!o.IsIAP || ShopFacts.Current.IsIAPActive(o))
        );
}
