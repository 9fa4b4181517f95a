using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

public enum ShopPromoType
{
    NONE,
    SIMPLE,
    SCHEDULED,
    UNLOCK,
}

/// The look of a gacha: background, foreground, frog and flowers. Anything not set has the default look.
public sealed class GachaSkin
{
    public AssetReference? bg;
    public AssetReference? fg;
    public AssetReference? frog;

    /// A bud, such as "moonflower-closed". The names of its petals are derived from it.
    public AssetReference? flower;
}

/// An offer: its price, its contents, how often it can be bought, and how it looks in each place.
public sealed partial class ShopData : RegistryDataObject
{
    public enum CurrencyMode
    {
        VIRTUAL,
        REAL,
        ADS,
    }

    public enum Scope
    {
        None,
        GACHA,
        SHOP,
        FTUE,
    }

    /// One way to show the offer. Sections and popups refer to it by its index.
    public sealed class Prefabs
    {
        public AssetReference? available;
        public AssetReference? soldOut;
        public bool useIconInShopItem;
        public bool useIconInSoldOut;
        public AssetReference? backgroundRef;
        public AssetReference? skeletonAssetReference;
    }

    public string nameLoca = "";
    public string rewardDescriptionLoca = "";
    public List<Prefabs> prefabs = [];
    public List<int> displayedCount = [];
    public List<TextProvider.LocaInfo> displayedLoca = [];
    public bool outline;
    public Rarity rarity = Rarity.COMMON;

    [Key("icon")]
    public AssetReference? iconRef;

    [Key("banner")]
    public AssetReference? bannerRef;
    public Scope scope;
    public List<ShopLoot> loots = [];
    public List<ShopVisualLoot> visualLoots = [];
    public int numDrops = 1;

    /// The number of purchases allowed; 0 or less for any number.
    public int maxPull = -1;

    /// In minutes.
    public int activeRefreshTime;
    public int requiredBattleId;
    public int missionListShortcutId = -1;

    [Key("cost")]
    public CostConfig costConfig = new();
    public ShopPromoType promoType;

    [Key("promo")]
    public ShopDataSpecialParameters? shopDataSpecialParameters;
    public GachaSkin skin = new();

    [Key("event")]
    public EventData? eventData;
    public bool IsSpecial => promoType != ShopPromoType.NONE;
    public bool IsScheduled => promoType == ShopPromoType.SCHEDULED;
    public bool IsUnlock => promoType == ShopPromoType.UNLOCK;
    public int SchedulerId => IsScheduled ? ((ShopDataScheduledParameters)shopDataSpecialParameters!).schedulerId : -1;
    public int UnlockId => IsUnlock ? ((ShopDataUnlockParameters)shopDataSpecialParameters!).unlockId : -1;

    public CurrencyMode GetCurrencyMode() => costConfig.mode;

    public bool IsIAP => costConfig.mode == CurrencyMode.REAL;

    /// Paid for by watching an advert.
    public bool IsAdvert => costConfig.mode == CurrencyMode.ADS;

    public T? GetConfig<T>()
        where T : CostConfig => costConfig as T;

    public bool IsFree() => GetConfig<VirtualCurrencyConfig>()?.isFree == true;

    public string? GetIapId() => GetConfig<RealCurrencyConfig>()?.IAPId;

    public string GetIapPackage() => GetIapId() ?? "";

    public bool IsHidden => prefabs.Count == 0;

    public AssetReference? GetPrefab(int displayId, bool soldOut) =>
        displayId < 0 || displayId >= prefabs.Count ? null
        : soldOut ? prefabs[displayId].soldOut
        : prefabs[displayId].available;

    /// The look for one place: the background or the figure, and whether the icon is also shown.
    public Prefabs? GetLook(int displayId) => prefabs.ElementAtOrDefault(displayId);

    public bool IsNotLocked() => requiredBattleId <= 0 || PlayerFacts.Current.IsBattleFinished(requiredBattleId);

    public bool IsSimpleLoot() => loots.TrueForAll(l => l.dropCalculationType == LootDropEnum.SIMPLE);

    public MissionListData.ForceMission? GetMissionListShortcut() => missionListShortcutId == -1 ? null : new(-1, missionListShortcutId);

    /// The first section that currently shows the offer; −1 if there is none.
    public int FindSection() =>
        GameDataManager
            .Current?.registryShopSectionData.Records.FirstOrDefault(s =>
                s.Contains(this) && (!s.isScheduled || ShopFacts.Current.IsActive(s.internalId))
            )
            ?.internalId
        ?? -1;
}

/// A picture of an item that the offer contains.
[Short(nameof(quantity), nameof(item))]
public sealed class ShopVisualLoot
{
    public ItemData item = null!;
    public int quantity;
}
