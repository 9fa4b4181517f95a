using Tarnwick.Engine;

namespace Tarnwick.Records;

/// The points of a mission list, and the rewards that they unlock.
public sealed class MissionChestData
{
    [Key("item")]
    public MissionChestItemData? chestItem;
    public bool autoCollect = true;

    [Key("steps")]
    public List<MissionChestStep> chestSteps = [];
}

public sealed class MissionChestStep
{
    [Key("at")]
    public int currencyValueNeeded;

    [Key("loots")]
    public List<Loot> stepRewards = [];
}

/// A group of missions: daily, weekly, achievements, side quests, or a season pass.
public sealed class MissionListData : RegistryDataObject
{
    public enum Type
    {
        CLASSIC,
        ACHIEVEMENT,
        SIDE_QUEST,
        SEASON_PASS,
    }

    public enum ResultType
    {
        NONE,
        SCREEN,
        SCREEN_BY_MISSION,
    }

    /// The mission or list that the mission screen opens with.
    public sealed record ForceMission(int missionId = -1, int missionListId = -1);

    public string listName = "";
    public string trackingName = "";
    public Type type;

    [Unread]
    public bool isSaveDependent;
    public bool infinitScheduler;
    public ResultType resultType;
    public bool autoCollect = true;
    public List<MissionData> missions = [];

    [Key("chest")]
    public MissionChestData chestData = new();

    [Key("icon")]
    public AssetReference? activeIconSprite;
    public AssetReference? inactiveIconSprite;
    public List<GlobalUnlockCondition> unlockConditions = [];

    /// The offer that unlocks the list, for passes. Their missions are sorted by goal.
    public ShopData? shopUnlockShortcut;
    public string unlockHeaderDescription = "";
    public string unlockHeaderCatchText = "";

    /// How many minutes before the end the player is reminded; −1 for never.
    public int minuteBeforeNotification = -1;
    public string titleLocalNotification = "";
    public string descriptionLocalNotification = "";
    public AssetReference? customBg;
    public AssetReference? customButtonBg;

    bool sorted;

    public override void OnEnabled()
    {
        if (type == Type.ACHIEVEMENT)
            missions.ForEach(m => m.SetMissionListIsAchievement());
    }

    public List<MissionData> GetMissions()
    {
        if (!sorted && shopUnlockShortcut != null)
            missions.Sort(MissionData.Compare);
        sorted = true;
        return missions;
    }

    public MissionData? GetMission(int missionId) => missions.Find(m => m.id == missionId);

    public bool IsSaveDependent() => missions.Exists(m => m.IsSaveDependent());

    /// True for a pass: each step has a reward for everybody and another one for owners of the ticket.
    public bool HasTicket => missions.Exists(m => m.objectives.Count > 1);

    public bool IsUnlocked() => !unlockConditions.IsLocked();

    public bool NeedToBeNotify() => minuteBeforeNotification != -1;

    /// Items that expire with the list's current period: the points of the chest, and the ticket.
    public IEnumerable<ItemData> WindowItems
    {
        get
        {
            if (chestData?.chestItem is { } points)
                yield return points;
            foreach (var loot in shopUnlockShortcut?.loots ?? [])
                if (loot.GetLootData() is SimpleLootData { itemData: FeatureUnlockItemData ticket })
                    yield return ticket;
        }
    }

    /// Removes the items of the last period.
    public void ResetCurrencies()
    {
        foreach (var item in WindowItems)
            PlayerFacts.Current.ClearMissionItem(item.itemType, item.internalId);
    }
}
