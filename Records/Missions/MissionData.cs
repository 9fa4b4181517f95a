using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// The target of a mission's button.
public enum MissionGoScreenType
{
    NOTHING,
    HOMEPAGE,
    MIRROR,
    MAGIC_BEAN,
    SHOP,
    SETTINGS,
    UNIT_LIST,
    MINIGAME_LIST,
    CASTLE,
    WEBSITE,
}

/// One or more objectives with a reward. The first objective is shown.
public sealed class MissionData
{
    public int id;
    public List<MissionObjective> objectives = [];
    public List<Loot> loots = [];

    /// The mission that must be claimed first; −1 for none.
    [Key("after")]
    public int previousMissionId = -1;

    /// Whether the reward can be claimed.
    [Key("enabled")]
    public bool missionEnabled;

    /// The text contains a place for the goal.
    public string loca = "";
    public bool clientTrusted;

    [Key("go")]
    public MissionGoScreenType missionGoType;
    public bool resultScreen;

    MissionObjective Headline => objectives[0];

    public bool IsCompleted(int missionListId) => objectives.TrueForAll(o => o.IsCompleted(missionListId));

    /// Whether it can be worked on: the mission before it has been claimed.
    public bool IsOpen(int missionListId) =>
        missionEnabled && (previousMissionId == -1 || PlayerFacts.Current.IsMissionClaimed(missionListId, previousMissionId));

    public bool IsSaveDependent() => objectives.Exists(o => o.IsSaveDependent());

    public void SetMissionListIsAchievement() => objectives.ForEach(o => o.SetMissionListIsAchievement());

    public int Goal => Headline.goal;

    public long CurrentValue(int missionListId) => Headline.CurrentValue(missionListId);

    public int VisualGoal => Headline.GetVisualGoal();

    public string GetTextVisualGoal() => Headline.GetTextVisualGoal();

    public ItemData? GetItemData() => Headline.GetItemData();

    public long GetSpecialVisualCurrentValue(int missionListId) =>
        Headline.IsSpecialVisualCurrent() ? Headline.GetCompleteBattleCurrentVisualValue() : CurrentValue(missionListId);

    public string GetDescriptionText() => TextProvider.GetText(loca, GetTextVisualGoal());

    public MenuShopData? GetShopGo() =>
        Headline.type switch
        {
            MissionObjectiveType.COLLECT_GACHA => ShopFacts.Current.GetMenuShopByItemId(Headline.parameters[0]),
            MissionObjectiveType.SUMMON_UNIT or MissionObjectiveType.COLLECT_HEROES => GameDataManager.Current?.missionGetUnitShopToOpen,
            MissionObjectiveType.BUY_ITEM_FROM_SECTION => ShopFacts.Current.GetMenuShopBySectionId(Headline.parameters[0]),
            _ => null,
        };

    public MenuShopData.ForceSection GetShopSectionGo() =>
        Headline.type switch
        {
            MissionObjectiveType.COLLECT_GACHA => ShopFacts.Current.GetForceSectionByItemId(Headline.parameters[0]),
            MissionObjectiveType.SUMMON_UNIT or MissionObjectiveType.COLLECT_HEROES =>
                GameDataManager.Current?.MissionGetUnitGetForceSection() ?? new(),
            _ => new(),
        };

    /// The form's address and number.
    public (string, int) GetWebsiteGo() => (Headline.strParams[0], Headline.parameters[0]);

    /// Whether the paid version of a mission has more objectives than the free one, and whether those are done.
    public static (bool hasPremium, bool premiumDone) HasPremium(MissionData free, MissionData premium, int missionListId) =>
        (
            premium.objectives.Count > free.objectives.Count,
            PlayerFacts.Current.IsMissionClaimed(missionListId, premium.id)
                || premium.objectives.Skip(free.objectives.Count).All(o => o.IsCompleted(missionListId))
        );

    public static int Compare(MissionData a, MissionData b) =>
        a.Goal != b.Goal ? a.Goal.CompareTo(b.Goal) : a.objectives.Count.CompareTo(b.objectives.Count);
}
