using Tarnwick.Engine;

namespace Tarnwick.Records;

public enum DailyLoginSkin
{
    DEFAULT,
    CHRISTMAS,
}

/// A present for each day.
public sealed class DailyLoginData : RegistryDataObject
{
    [Short(nameof(loots))]
    public sealed class DailyLoginDayData
    {
        public int id;
        public List<Loot> loots = [];
    }

    public string dailyLoginName = "",
        trackingName = "";

    [Key("popup")]
    public AssetReference? popupPrefabAsset;
    public DailyLoginSkin skin;

    /// Calendars stand in this order.
    public int popupPriority = 100;
    public List<DailyLoginDayData> days = [];
    public List<GlobalUnlockCondition> unlockConditions = [];
    public bool infinitScheduler;
    public AssetReference? icon;
    public PlayableUnitData? unit;
    public AssetReference? unitSprite;
    public float unitScale = 1,
        unitYOffset;

    public bool IsUnlocked() => !unlockConditions.IsLocked();

    public string GetName() => dailyLoginName;

    public string GetTrackingName() => trackingName;

    public AssetReference? GetPopupPrefabAsset() => popupPrefabAsset;

    public DailyLoginSkin Skin => skin;
    public int PopupPriority => popupPriority;
    public List<DailyLoginDayData> Days => days;
    public bool InfinitScheduler => infinitScheduler;
    public AssetReference? Icon => icon;
    public PlayableUnitData? Unit => unit;
    public AssetReference? UnitSprite => unitSprite;
    public float UnitScale => unitScale;
    public float UnitYOffset => unitYOffset;
}

/// A picture for the player's profile, earned by objectives that the player's state can answer.
public sealed class ProfilePictureData : RegistryDataObject
{
    public AssetReference? picture;
    public string unlockLoca = "";

    /// Not listed while it is locked.
    public bool hide;
    public List<MissionObjective> objectives = [];

    public AssetReference? Picture => picture;
    public string UnlockText => unlockLoca;
    public bool IsHidden => hide;
    public List<MissionObjective> Objectives => objectives;
}

/// The parts of which guilds make their emblems.
public sealed class GuildIconLibrary : DataAsset
{
    public List<AssetReference> backgrounds = [],
        fronts = [];
    public List<Color> colors = [];

    public AssetReference? GetBackground(int index) => backgrounds.ElementAtOrDefault(index);

    public AssetReference? GetFront(int index) => fronts.ElementAtOrDefault(index);

    public IReadOnlyList<AssetReference> Backgrounds => backgrounds;
    public IReadOnlyList<AssetReference> Fronts => fronts;
    public IReadOnlyList<Color> Colors => colors;
}

/// The places of the celestial temple, where heroes borrow a level.
public sealed class LinkedLvlData : DataSingleton<LinkedLvlData>
{
    public sealed class SlotCost
    {
        public int id;
        public List<Cost> costs = [];

        /// Offered instead when the player cannot pay the first price.
        public List<Cost> hardCosts = [];
    }

    public List<SlotCost> slots = [];
    public List<Cost> refreshCost = [];

    public IReadOnlyList<SlotCost> Slots => slots;
    public IReadOnlyList<Cost> RefreshCost => refreshCost;
}
