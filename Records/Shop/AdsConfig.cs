using Tarnwick.Records.Core;

namespace Tarnwick.Records;

public enum AdsMediator
{
    ENGINE_ADS,
    MEDIATION_MAX,
}

/// The service that shows adverts.
public static class AdsMediation
{
    public static AdsMediator Current { get; set; } = AdsMediator.MEDIATION_MAX;

    internal static string Choose(string engine, string mediation) =>
        Current switch
        {
            AdsMediator.ENGINE_ADS => engine,
            AdsMediator.MEDIATION_MAX => mediation,
            _ => "",
        };
}

/// The names of an advert at the service.
public class MediationAdsConfig
{
    public string androidAdId = "";

    [Unread]
    public string iosAdId = "";
    public string trackingName = "";

    public virtual string GetIdForCurrentPlatform() => androidAdId;
}

public sealed class AdsConfig : MediationAdsConfig
{
    public string placementId = "";

    public override string GetIdForCurrentPlatform() => AdsMediation.Choose(placementId, androidAdId);

    public string GetTrackingName() => AdsMediation.Choose(placementId, trackingName);
}

/// An advert offered in an event.
public class AdsEvent : RegistryDataObject
{
    public AdsConfig ad = new();

    public string GetIdForCurrentPlatform() => ad.GetIdForCurrentPlatform();

    public string GetTrackingName() => ad.GetTrackingName();
}

/// Multiplies rewards: "2 frost-points" doubles them.
public class AdsEventBoost : AdsEvent
{
    /// In milliseconds, unless the boost lasts for some floors of a castle.
    public const long Lasts = TimeUnit.HOUR_IN_MS;

    public List<Cost> boosts = [];

    public float GetBoost(ItemData item) => boosts.Find(b => ReferenceEquals(b.item, item))?.quantity ?? 1;
}

public sealed class AdsHeroBoost : AdsEventBoost;

public sealed class AdsSpecialBoost : AdsEventBoost;

/// Refills an event's energy, with a minimum number of minutes between two refills.
public sealed class AdsRefill : AdsEvent
{
    public int cd = 1440;

    public long CD => cd * TimeUnit.MIN_IN_MS;
}

/// The advert that boosts an event, and the texts of its popup. Optional.
public sealed class AdsBoostConfig
{
    public AdsEventBoost? ad;
    public TextProvider.LocaInfo title = new();
    public TextProvider.LocaInfo desc = new();

    public int ID => ad?.internalId ?? -1;

    public string? GetIdForCurrentPlatform() => ad?.GetIdForCurrentPlatform();

    public string GetTrackingName() => ad!.GetTrackingName();

    public float GetBoost(ItemData item) => ad?.GetBoost(item) ?? 1;
}
