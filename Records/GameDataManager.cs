using System.Reflection;
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// Which battle's first victory is told to the attribution service, and under which name.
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

/// The root of all content. `ContentLoader` builds it; whoever loads it makes it <see cref="Current"/> and calls <see cref="Init"/>.
public sealed partial class GameDataManager : DataAsset
{
    [ThreadStatic]
    static GameDataManager? current;

    /// The catalogue in force. Each thread has its own, for the local server lives in the same process and keeps its own content.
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

    /// The offer that the home screen leads to, the shop screens, and where missions lead that ask for a hero.
    public ShopData? shopDataHomepageShortcut;
    public List<MenuShopData> shopMenuList = [];
    public MenuShopData? missionGetUnitShopToOpen;
    public TabShopData? missionGetUnitTabToOpen;

    /// In the order of `ClassEnum`: the advice for a team counts on it.
    public List<ClassData> classDatas = [];
    public List<TraitData> traitDatas = [];
    public List<RarityData> rarityDatas = [];
    public bool displayMaxLevel;
    public int lockedUnitDisplayLevel = 1;
    public BattleConfigData? defaultBattleConfig;

    /// The castle that castle mode plays, and its coin.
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

    /// What follows won battles.
    public PostBattleEventListData? postBattleEvents;

    /// What a new player is led through, and what is taught later.
    public FtueStepListData? firstSteps;
    public TutorialSequenceListData? lessons;

    /// How accounts begin.
    public List<StartData> starts = [];

    /// Shown for players of whom nothing is known.
    public FakeLeaderboardData.PlayerData defaultPlayerData = new();
    public Color[] rarityHaloColors = new Color[Enum.GetValues<Rarity>().Length];

    /// Hours after which a message without an end of its own goes.
    public int hourAutoExpire = 1;
    public int numberMessageMinToDisplay = 10;
    public LocaSettings loca = new();

    /// Finds records by the names of their authors: for tools and commands, not for the game.
    [NotContent]
    public ContentNames names = new();

    internal void Take(Dictionary<Type, RegistryBase> registries, ContentNames recordNames)
    {
        names = recordNames;
        foreach (var field in GetType().GetFields(BindingFlags.Instance | BindingFlags.Public))
            if (typeof(RegistryBase).IsAssignableFrom(field.FieldType))
                field.SetValue(this, registries[((RegistryBase)field.GetValue(this)!).RecordType]);
        // A region names its battles; so a battle need not name its region.
        foreach (var region in registryRegionData.Records)
        foreach (var id in region.battleDataIds)
            if (registryBattleData.Find(id) is { regionDataId: -1 } battle)
                battle.regionDataId = region.internalId;
    }

    public RegistryProfilePictureData ProfilePictureRegistry => registryProfilePicture;
    public GuildIconLibrary GuildIcons => guildIcons;
    public LocaSettings Loca => loca;
}
