using System.Reflection;
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// A battle whose first victory is reported to the attribution service, and the event name for it.
public sealed class AttributionBattleTracker
{
    public string eventName = "";
    public int battleId;
}

/// One colour for each difficulty of an event.
[Short(nameof(colors))]
public sealed class EventDifficultySettings
{
    public List<Color> colors = [];

    public Color GetColor(int difficulty) => colors.ElementAtOrDefault(difficulty) is { A: > 0 } known ? known : Color.White;
}

/// The root of all content. `ContentLoader` builds it; the caller makes it <see cref="Current"/> and calls <see cref="Init"/>.
public sealed partial class GameDataManager : DataAsset
{
    [ThreadStatic]
    static GameDataManager? current;

    /// The catalogue in use. One per thread, because the local server runs in the same process with its own content.
    public static GameDataManager? Current
    {
        get => current;
        set => current = value;
    }

    [NotContent]
    public RegistryPlayableUnitData registryPlayableUnitData = new();

    [NotContent]
    public RegistryItemData registryItemData = new();

    [NotContent]
    public RegistryShopData registryShopData = new();

    [NotContent]
    public RegistryMinigameData registryMinigameData = new();

    [NotContent]
    public RegistryMissionListData registryMissionListData = new();

    [NotContent]
    public RegistryBattleData registryBattleData = new();

    [NotContent]
    public RegistryRegionData registryRegionData = new();

    [NotContent]
    public RegistryCastleData registryCastleData = new();

    [NotContent]
    public RegistryBlessingData registryBlessingData = new();

    [NotContent]
    public RegistryProfilePictureData registryProfilePicture = new();

    [NotContent]
    public RegistryDailyLoginData registryDailyLoginData = new();

    [NotContent]
    public RegistryGameModeConfigData registryGameModeConfig = new();

    [NotContent]
    public RegistryEventData registryEventData = new();

    [NotContent]
    public RegistryLeaderboardData registryLeaderboardData = new();

    [NotContent]
    public RegistryIapRewardData registryIapRewardData = new();

    [NotContent]
    public RegistryAdsEvent registryAds = new();

    [NotContent]
    public RegistryShopSectionData registryShopSectionData = new();

    public GuildIconLibrary guildIcons = new();
    public LinkedLvlData linkedLvlData = new();
    public ConversionCosts conversionCosts = new();
    public PromoPopupList shopPopups = new();
    public MinigameOrder? minigameOrder;
    public string textLocalizeUnlockMinigame = "";
    public string textLocalizeCompletedMinigame = "";
    public AttributionBattleTracker[] attributionBattleTrackers = [];

    /// The offer that the home screen links to, the shop screens, and the target of missions that need a hero.
    public ShopData? shopDataHomepageShortcut;
    public List<MenuShopData> shopMenuList = [];
    public MenuShopData? missionGetUnitShopToOpen;
    public TabShopData? missionGetUnitTabToOpen;

    /// In the order of `ClassEnum`; the recommendations for teams depend on it.
    public List<ClassData> classDatas = [];
    public List<TraitData> traitDatas = [];
    public List<RarityData> rarityDatas = [];
    public bool displayMaxLevel;
    public int lockedUnitDisplayLevel = 1;
    public BattleConfigData? defaultBattleConfig;

    /// The castle of castle mode, and its coin.
    public int castleId = 1;
    public EventItemData? castleItem;

    [RawJson]
    public string unitLevelingCostJson = "";

    [RawJson]
    public string unitUpgradingCostJson = "";

    [RawJson]
    public string idleModeJson = "";

    [RawJson]
    public string playerLevelJson = "";
    public string idleAdsPlacementId = "";
    public MediationAdsConfig idleMediationAdsPlacementId = new();
    public EventDifficultySettings eventDifficultySettings = new();

    /// The events that follow won battles.
    public PostBattleEventListData? postBattleEvents;

    /// The first steps of new players, and the tutorials that come later.
    public FtueStepListData? firstSteps;
    public TutorialSequenceListData? lessons;

    /// The templates of new accounts.
    public List<StartData> starts = [];

    /// Shown for players without known data.
    public FakeLeaderboardData.PlayerData defaultPlayerData = new();

    /// The light behind pieces of gear, by their rarity.
    public Color[] rarityHaloColors = new Color[Enum.GetValues<Rarity>().Length];

    /// The hours until a message without its own expiry date is removed.
    public int hourAutoExpire = 1;
    public int numberMessageMinToDisplay = 10;
    public LocaSettings loca = new();

    /// Finds records by their names in the content's files; for tools and commands.
    [NotContent]
    public ContentNames names = new();

    internal void Take(Dictionary<Type, RegistryBase> registries, ContentNames recordNames)
    {
        names = recordNames;
        foreach (var field in GetType().GetFields(BindingFlags.Instance | BindingFlags.Public))
            if (typeof(RegistryBase).IsAssignableFrom(field.FieldType))
                field.SetValue(this, registries[((RegistryBase)field.GetValue(this)!).RecordType]);
        // Regions list their battles; this sets the region of each battle.
        foreach (var region in registryRegionData.Records)
        foreach (var id in region.battleDataIds)
            if (registryBattleData.Find(id) is { regionDataId: -1 } battle)
                battle.regionDataId = region.internalId;
    }
}
