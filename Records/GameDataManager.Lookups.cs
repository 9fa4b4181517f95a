/*
 * Answers questions about the loaded content: records by number, classes and traits by enum value,
 * and a few settings that need a choice or a fallback. The list getters pass a registry to its
 * GameDataDictionary, and the item lookups build on GetItemDataList, so they see published items
 * only. Take must have put the loaded registries in place first. Most lookups answer null when
 * nothing matches, which callers have to handle.
 */
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// Finds records. The lists hold published records only, by number and in the order of the registries.
public sealed partial class GameDataManager
{
    /// <summary>
    /// These get their registry at each call and not when they are created, because Take replaces
    /// the registry fields later.
    /// </summary>
    readonly GameDataDictionary<PlayableUnitData> unitDataDict = new();
    readonly GameDataDictionary<ItemData> itemDataDict = new();
    readonly GameDataDictionary<ShopData> shopDataDict = new();
    readonly GameDataDictionary<MinigameData> minigameDict = new();
    readonly GameDataDictionary<MissionListData> missionListDict = new();
    readonly GameDataDictionary<BattleData> battleListDict = new();
    readonly GameDataDictionary<DailyLoginData> dailyLoginDict = new();
    readonly GameDataDictionary<LeaderboardData> leaderboardListDict = new();

    public IReadOnlyDictionary<int, PlayableUnitData> GetPlayableUnitDataList() => unitDataDict.GetData(registryPlayableUnitData);

    public IReadOnlyDictionary<int, ItemData> GetItemDataList() => itemDataDict.GetData(registryItemData);

    public IReadOnlyDictionary<int, ShopData> GetShopDataList() => shopDataDict.GetData(registryShopData);

    public IReadOnlyDictionary<int, MinigameData> GetMinigameDataList() => minigameDict.GetData(registryMinigameData);

    public IReadOnlyDictionary<int, MissionListData> GetMissionListDataList() => missionListDict.GetData(registryMissionListData);

    public IReadOnlyDictionary<int, BattleData> GetBattleDataList() => battleListDict.GetData(registryBattleData);

    public IReadOnlyDictionary<int, DailyLoginData> GetDailyLoginList() => dailyLoginDict.GetData(registryDailyLoginData);

    public IReadOnlyDictionary<int, LeaderboardData> GetLeaderboardDataList() => leaderboardListDict.GetData(registryLeaderboardData);

    /// <summary>
    /// An item that exists but is not published also counts as missing: it is logged and the result
    /// is null.
    /// </summary>
    public ItemData? GetItemData(int id)
    {
        if (GetItemDataList().TryGetValue(id, out var item))
            return item;
        Log.Warning($"Item missing {id}");
        return null;
    }

    public CurrencyItemData? GetCurrencyItemData(CurrencyEnum currency) => Currency(ItemType.CURRENCY, currency);

    /// <summary>
    /// Both the item type and the currency must match. Walks the items in their order and takes the
    /// first match, or null.
    /// </summary>
    CurrencyItemData? Currency(ItemType type, CurrencyEnum currency) =>
        GetItemDataList().Values.OfType<CurrencyItemData>().FirstOrDefault(i => i.itemType == type && i.currencyType == currency);

    /// Including those that are not published.
    public IReadOnlyList<ShopSectionData> GetShopSectionDatas() => [.. registryShopSectionData.Records];

    /// <summary>
    /// Searches by value and not by position, so a gap in the list gives null and not the wrong
    /// class.
    /// </summary>
    ClassData? Class(ClassEnum value) => classDatas.Find(c => c.unitClass == value);

    TraitData? Trait(RaceEnum value) => traitDatas.Find(t => t.unitTrait == value);

    /// <summary>
    /// Lets a missing class or trait pass through as null, so that no text is looked up for it.
    /// </summary>
    static string? Text(string? key) => key == null ? null : TextProvider.GetText(key);

    public AssetReference? GetClassIcon(ClassEnum classEnum) => Class(classEnum)?.icon;

    /// <summary>
    /// Returned as stored, while the description goes through the text lookup. GetTraitName does
    /// the same.
    /// </summary>
    public string? GetClassName(ClassEnum classEnum) => Class(classEnum)?.className;

    public string? GetClassDescriptionLoca(ClassEnum classEnum) => Text(Class(classEnum)?.classDescription);

    public AssetReference? GetTraitIcon(RaceEnum trait) => Trait(trait)?.icon;

    public string? GetTraitName(RaceEnum trait) => Trait(trait)?.traitName;

    public string? GetTraitDescriptionLoca(RaceEnum trait) => Text(Trait(trait)?.traitDescription);

    /// <summary>
    /// The switch displayMaxLevel wins over the configured level.
    /// </summary>
    public int GetLockedUnitDisplayLevel() => displayMaxLevel ? GameConstants.maxUnitLevel : lockedUnitDisplayLevel;

    public RegionListData? GetRegionList(BattleModeEnum mode) => registryGameModeConfig.GetGameModeConfigData(mode)?.regionListData;

    /// Messages can require a newer version.
    public int GetCurrentDataVersion() => registryPlayableUnitData?.version ?? -1;

    /// <summary>
    /// The placement and its tracking name make their choice with the same first argument; change
    /// both together.
    /// </summary>
    public string IdleAdsPlacementId => AdsMediation.Choose(idleAdsPlacementId, idleMediationAdsPlacementId.GetIdForCurrentPlatform());
    public string IdleAdsTrackingName => AdsMediation.Choose(idleAdsPlacementId, idleMediationAdsPlacementId.trackingName);

    /// <summary>
    /// Finds the tab by instance. If it is the third of the shop, the result is section (2, 0).
    /// Without a shop the index is null, and for a tab that is not in it -1; both fail the test and
    /// give the default section.
    /// </summary>
    public MenuShopData.ForceSection MissionGetUnitGetForceSection() =>
        missionGetUnitShopToOpen?.tabs.FindIndex(t => ReferenceEquals(t, missionGetUnitTabToOpen)) is >= 0 and var tab
            ? new(tab, 0)
            : new();
}
