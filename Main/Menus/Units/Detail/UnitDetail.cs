/*
 * Runs the page of one hero, held in unitData and unitConfig; a null config means that the player
 * does not have the hero. Init reads both from the menu record, builds the skill icons and calls
 * UpdateUI, which redraws the texts, the icons and the level, star and gear blocks. Notifications
 * and re-enabling call UpdateUI again. The arrows go through Turn, which picks a neighbour from
 * the custom list or, without one, from the sorted list of heroes, and OpenUnitDetail then swaps
 * the hero in place.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// The page of one hero, with skills, level, stars and gear. Heroes that the player does not have are grey.
public sealed partial class UnitDetail : BaseMenu
{
    static readonly List<UnitSortingOrders> sortingOrders =
    [
        UnitSortingOrders.ORDER_BY_POWER_DESCENDING,
        UnitSortingOrders.ORDER_BY_SHARDS_AVAILABLE_DESCENDING,
        UnitSortingOrders.ORDER_BY_INITIAL_STAR_DESCENDING,
    ];

    const int visibleClasses = 1;
    const int visibleTraits = 1;

    readonly List<UnitDetailSkill> detailSkills = [];
    PlayableUnitConfig? unitConfig;
    PlayableUnitData unitData = null!;
    List<PlayableUnitConfig>? customUnitList;
    /// <summary>
    /// OnEnable checks this, since UpdateUI needs the unitData that Init sets first.
    /// </summary>
    bool isInit;
    bool newUnitOpened;

    static GameDataManager Content => GameDataManager.Current!;
    static UnitManager Heroes => UserInfo.Get().UnitManager;

    UnitDetail()
    {
        headers =
        [
            new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT),
            new(HeaderEnum.TITLE, HeaderSide.LEFT),
            new(HeaderEnum.MILK, HeaderSide.RIGHT),
            new(HeaderEnum.GOLD, HeaderSide.RIGHT),
            new(HeaderEnum.MAGIC_DUST, HeaderSide.RIGHT),
        ];
        landscape.Load(new("stages/road"));
        levelBlock = UnitLevelUp.Create(this);
        evolutionBlock = UnitEvolution.Create(this);
    }

    /// The custom list must be sorted again.
    public bool CustomUnitListDirty { get; set; }

    public int StarLevel => unitConfig?.star ?? -1;
    public int UnitLevel => unitConfig?.GetLevel() ?? -1;
    public PlayableUnitData UnitData => unitData;
    public PlayableUnitConfig? Config => unitConfig;
    public bool HasPendingOrRunningLevelUp => levelBlock.HasPendingOrRunning;

    public void SetLevelUpCeil(int ceil) => levelBlock.LevelUpCeil = ceil;

    /// <summary>
    /// A prefab that Assets does not know would keep the page waiting, so its viewer is left out of
    /// the test.
    /// </summary>
    public override bool IsReadyForDisplay =>
        !Pieces.AreComing
        && landscape.IsLoaded
        && (unitViewer.Viewer?.IsVisualLoaded() == true || !Assets.IsKnown(unitData.prefabAssetReference));

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = (UnitDetailMenuData)navigationData;
        unitConfig = record.unitConfig;
        unitData = record.unitData ?? record.unitConfig!.unitData!;
        customUnitList = record.customUnitList;
        SetupSkillDetails();
        evolutionBlock.Init();
        // Reads the fields when a merge happens, so the text fits the hero shown then. The tier is
        // shown plus one and capped: with five entries in gearSet, tier 2 reads 3 and tier 5 reads
        // 5.
        gearsBlock.merged = () =>
            levelBlock.Celebrate(TextProvider.GetText("UNIT_TIER_REACHED", $"{Math.Min(unitConfig!.tier + 1, unitData.gearSet!.Count)}"));
        unitViewer.Init(unitData, unitConfig, 1, unitData.unitDetailScaleModifier, 0, false);
        UpdateUI();
        isInit = true;
    }

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText("UNIT_DETAIL_TITLE"));
    }

    /// Locked until the screen for a new hero has been closed.
    public override void OnReturnButton()
    {
        if (!newUnitOpened)
            base.OnReturnButton();
    }

    protected override void OnStart() =>
        this.ListenFromLast(OnNotification, Notification.Type.UNIT_CONFIG_UPDATE, Notification.Type.UNIT_INVENTORY_UPDATE);

    protected override void OnEnable()
    {
        if (isInit)
            UpdateUI();
        base.OnEnable();
    }

    void OnNotification(Notification notification)
    {
        // Picks up the config of a hero unlocked since the last look; one already held is kept.
        unitConfig ??= Heroes.GetUnitConfig(unitData);
        UpdateUI();
    }

    /// One icon for each skill, sorted by the level that unlocks it.
    void SetupSkillDetails()
    {
        // Turning to another hero runs this again, so the old icons go first.
        foreach (var old in detailSkills)
            old.owner.DestroyNow();
        detailSkills.Clear();
        // Each slot needs at least one level, or Levels[0] throws.
        var slots = SkillLook.SlotsOf(unitData).OrderBy(s => s.Levels[0]).ToList();
        // More than six scroll; the width lets the next one show partly.
        var width = slots.Count > 6 ? 118 : Math.Min(128, skillsWidth / Math.Max(1, slots.Count));
        foreach (var slot in slots)
        {
            var icon = UnitDetailSkill.Create(width, ShowUnitSkillDetails);
            skills.content.owner.Add(icon.owner);
            // Level -1 stands for a hero that the player does not have; the icon treats 0 and
            // below as locked. Init draws nothing, so UpdateUI has to follow.
            icon.Init(slot.Skills, unitConfig?.GetSkillLevel(slot.Type) ?? -1, slot.Type);
            detailSkills.Add(icon);
        }
    }

    public void UpdateUI()
    {
        foreach (var icon in detailSkills)
        {
            icon.Level = unitConfig?.GetSkillLevel(icon.SkillType) ?? -1;
            icon.UpdateUI();
        }
        unitPortrait.LoadIcon(unitData.icon);
        unitName.text = unitData.GetNameLoca();
        introduction.owner.Active = unitConfig == null;
        introduction.text = unitData.GetDescriptionLoca();
        classTraitList.Set(unitData, visibleTraits, visibleClasses);
        var stats = UnitStats.Of(unitData, unitConfig);
        unitPowerText.Set(TextProvider.BigNumbers(stats.power), unitConfig?.IsLinkedLvl == true);
        var utils = new UnitItemUtils(unitData, unitConfig);
        evolutionBlock.UpdateUI(utils);
        levelBlock.UpdateUI(stats.level, utils, unitConfig);
        gearsBlock.UpdateUI(unitData, unitConfig);
        unitViewer.Viewer?.ForceGreyout(unitConfig == null);
    }

    public void OnNextUnitButtonClick() => Turn(1);

    public void OnPreviousUnitButtonClick() => Turn(-1);

    void Turn(int way)
    {
        // The levels belong to this hero.
        if (levelBlock.HasPendingOrRunning)
            return;
        if (customUnitList is { Count: > 0 } list)
        {
            // Sorting waits until a turn and comes before the index is looked up, because it moves
            // the heroes.
            if (CustomUnitListDirty)
                ReorderCustomUnitList();
            // A hero outside the list gives -1, so next opens the first entry and previous the
            // last. With five entries, next from 4 is 5 % 5 = 0, and previous from 0 is 4.
            var at = unitConfig == null ? -1 : list.IndexOf(unitConfig);
            var next = list[
                way > 0 ? (at + 1) % list.Count
                : at <= 0 ? list.Count - 1
                : at - 1
            ];
            OpenUnitDetail(next, next.unitData!);
        }
        else
            NextUnit(way);
        // Effects that belong to the hero just left must not play on over the new one.
        levelBlock.DestroyFx();
        evolutionBlock.EndCelebration();
    }

    void ReorderCustomUnitList()
    {
        CustomUnitListDirty = false;
        customUnitList!.Sort((a, b) => b.GetPower().CompareTo(a.GetPower()));
    }

    /// In the order of the list of heroes. Skips hidden heroes that the player does not have.
    void NextUnit(int way)
    {
        var heroes = Content.GetSortedPlayableUnitDataList(sortingOrders);
        var (count, at) = (heroes.Count, heroes.IndexOf(unitData));
        for (var i = 0; i < count; i++)
        {
            // Adding count keeps the index from going below zero: with five heroes, a step back
            // from 0 gives (0 + 5 - 1) % 5 = 4. If no other hero may be shown, the last pass is
            // back at the start.
            at = (at + count + way) % count;
            if (!heroes[at].hideInUnitList || Heroes.GetUnitConfig(heroes[at]) != null)
                break;
        }
        if (count > 0)
            OpenUnitDetail(Heroes.GetUnitConfig(heroes[at]), heroes[at]);
    }

    void OpenUnitDetail(PlayableUnitConfig? config, PlayableUnitData data)
    {
        (unitConfig, unitData) = (config, data);
        // Keeps the menu record in step, as Init takes the hero from it.
        var record = (UnitDetailMenuData)Data!;
        (record.unitConfig, record.unitData) = (config, data);
        SetupSkillDetails();
        unitViewer.SetUnit(data, data.unitDetailScaleModifier);
        // Lifts the ceiling that was set for the hero before.
        levelBlock.LevelUpCeil = int.MaxValue;
        UpdateUI();
    }

    public void OnOpenSkillList() => Navigation.OpenPopup(new SkillListPopupData(unitData, unitConfig?.GetLevel() ?? 0));

    public void OnOpenMoreDetails() => Navigation.OpenPopup(new MoreDetailsPopupData(unitData, unitConfig));

    public void ShowUnitSkillDetails(UnitDetailSkill icon)
    {
        var (type, level) = (icon.SkillType, icon.Level);
        // A locked skill is looked up at level 1, so that its card has something to show.
        if (unitData.GetSkill(type, Math.Max(level, 1)) is not { } skill)
            return;
        // A locked skill gets level 0 and the level that unlocks it; a skill at level 3 gets 3 and
        // -1.
        var card = new SkillCardData(skill, Math.Max(level, 0), level <= 0 ? UnitStatsHelpers.GetSkillUnlockLevel(type) : -1, type);
        Navigation.OpenPopup(
            new SkillCardPopupData(
                SceneType.MENU,
                ScreenType.SKILL_CARD_POPUP,
                UnitStatsHelpers.GetTextOfSkill(UnitStatsHelpers.GetSkillModel(type, skill)),
                unitData,
                [card]
            )
        );
    }
}
