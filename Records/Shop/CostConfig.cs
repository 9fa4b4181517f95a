using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// How an offer is paid for. Its "kind" is "items", "money" or "ad".
public class CostConfig(ShopData.CurrencyMode mode = ShopData.CurrencyMode.VIRTUAL)
{
    [NotContent]
    public ShopData.CurrencyMode mode = mode;

    public CostConfig()
        : this(ShopData.CurrencyMode.VIRTUAL) { }
}

public sealed class VirtualCurrencyConfig() : CostConfig(ShopData.CurrencyMode.VIRTUAL)
{
    [Key("free")]
    public bool isFree;
    public string freeMessageNotAvailable = "";
    public List<Cost> costs = [];
}

public sealed class RealCurrencyConfig() : CostConfig(ShopData.CurrencyMode.REAL)
{
    /// The store's name for the product.
    public string IAPId = "";
    public string androidItemId = "";

    [Unread]
    public string iOSItemId = "";
}

public sealed class ShopAdsConfig() : CostConfig(ShopData.CurrencyMode.ADS)
{
    public string placementId = "";
    public MediationAdsConfig mediationAdIds = new();

    /// The number of views after which the player has to wait.
    public int useLimit = -1;
    public TimeUnit.Type refreshTimeUnit = TimeUnit.Type.PER_DAY;
    public int refreshTime = -1;

    public string PlacementId => AdsMediation.Choose(placementId, mediationAdIds.GetIdForCurrentPlatform());
    public string TrackingName => AdsMediation.Choose(placementId, mediationAdIds.trackingName);
}

/// What a promotion depends on.
public abstract class ShopDataSpecialParameters;

public sealed class ShopDataScheduledParameters : ShopDataSpecialParameters
{
    public int schedulerId = -1;
}

/// The first victory in a battle unlocks the offer for some hours.
public sealed class ShopDataUnlockParameters : ShopDataSpecialParameters
{
    public int unlockId = -1;
    public BattleData? battle;
    public int hours = 48;
}
