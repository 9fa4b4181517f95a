/*
 * Runs the screen on which a team is put together. Init finds the stored team or the castle run,
 * and InitUI prepares allUnits, hands them to teamViewer and has Display create the cards. Presses
 * on cards and figures meet in SelectUnit, which changes the team and the card, then calls
 * ShowTeam to refresh power, count and buttons. The team being edited lives in teamViewer and is
 * read from there each time.
 */
using System.Collections;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Units;

/// Lets the player choose up to four heroes for a battle, compare their power with the enemies', and start.
public sealed partial class EditTeam : BaseMenu, IUnitList
{
    /// <summary>
    /// The values serve as indexes into `backgrounds`: FARMING is 3 and gives "stages/mine". A new
    /// value needs a string at the same position.
    /// </summary>
    public enum EditTeamBG
    {
        NORMAL,
        CASTLE,
        HERO_EVENT,
        FARMING,
        SPECIAL,
    }

    static readonly List<UnitSortingOrders> defaultSortingOrder =
    [
        UnitSortingOrders.ORDER_BY_POWER_DESCENDING,
        UnitSortingOrders.ORDER_BY_INITIAL_STAR_DESCENDING,
    ];

    /// By `EditTeamBG`. Some events have a background of their own.
    static readonly string[] backgrounds = ["stages/meadow", "stages/courtyard", "stages/courtyard", "stages/mine", "stages/road"];

    const float timeToWaitBetweenFadeIn = 0.05f;
    const float timeToWaitBetweenFilter = 0.03f;

    readonly FilterList filters = new();

    /// The player's heroes as they are in this battle.
    List<PlayableUnitConfig> allUnits = [];
    /// <summary>
    /// Null in a castle battle, where castleTeam is set instead. InitUI chooses by castleTeam.
    /// </summary>
    TeamConfig? team;
    List<AccountCastlePlayerUnit>? castleTeam;
    CastleData? castleData;
    int currentCastleId;
    int enemyPowerValue;
    /// <summary>
    /// The running reveal of the cards, kept so that Display can stop it.
    /// </summary>
    Routine? showing;

    EditTeamMenuData editData => (EditTeamMenuData)data!;
    static UnitManager Heroes => UserInfo.Get().UnitManager;
    static CastleHistoryManager Castles => UserInfo.Get().CastleHistoryManager;
    /// <summary>
    /// Only for castle battles, and only after Init has set currentCastleId.
    /// </summary>
    AccountCastle Run => Castles.GetAccountCastle(currentCastleId)!;
    static EventData? CurrentEvent => UserInfo.Get().EventHistoryManager.GetCurrentEventData();

    bool isCastleBattle => editData.battleData.mode == BattleModeEnum.CASTLE;
    EventData? EventOfBattle => editData.battleData.IsEventMode() || IsHeroEventEditTeam() ? CurrentEvent : null;

    /// <summary>
    /// False without castleData, so it gives a true answer only after Init has looked up the
    /// castle.
    /// </summary>
    public bool IsHeroEventEditTeam() => castleData?.castleType == CastleType.EVENT;

    public static TeamType GetEventTeamType(BattleModeEnum mode) =>
        mode switch
        {
            BattleModeEnum.FARMING => TeamType.MINING,
            BattleModeEnum.SPECIAL => TeamType.SPECIAL,
            _ => TeamType.DEFAULT,
        };

    public EditTeamBG GetBackground(BattleModeEnum mode) =>
        mode switch
        {
            BattleModeEnum.CASTLE => IsHeroEventEditTeam() ? EditTeamBG.HERO_EVENT : EditTeamBG.CASTLE,
            BattleModeEnum.FARMING => EditTeamBG.FARMING,
            BattleModeEnum.SPECIAL => EditTeamBG.SPECIAL,
            _ => EditTeamBG.NORMAL,
        };

    /// <summary>
    /// The castle fields come first, because the choice of the background reads castleData through
    /// EventOfBattle and GetBackground.
    /// </summary>
    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        unitList.BoostConfig = editData.boostConfig;
        if (isCastleBattle)
        {
            currentCastleId = Castles.currentCastleId;
            castleTeam = Run.GetTeam();
            castleData = GameDataManager.Current!.registryCastleData.Find(currentCastleId);
        }
        else
            team = FindTeam(editData.battleData);
        // An event's own background counts only if the asset is known. Otherwise the battle mode
        // decides.
        bg.Load(
            EventOfBattle?.teamBg is { } own && Assets.IsKnown(own) ? own : new(backgrounds[(int)GetBackground(editData.battleData.mode)])
        );
        headers = [new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT), new(HeaderEnum.TEAM_NUMBER, HeaderSide.RIGHT)];
        // Index 1 puts the classes between the back button and the team number.
        if (Advice.Count > 0)
            headers.Insert(1, new(HeaderEnum.CLASS_DISPLAYER, HeaderSide.LEFT));
        InitUI();
    }

    public override bool IsReadyForDisplay => bg.IsLoaded && !Pieces.AreComing;

    /// The classes that are allowed, or else recommended.
    List<FilterData> Advice => editData.restriction?.GetRestrictionsFilter() ?? editData.recommended ?? [];

    /// Events have teams of their own. All other battles share one.
    TeamConfig FindTeam(BattleData battle)
    {
        var teams = UserInfo.Get().TeamManager;
        if (!battle.IsEventMode())
            return teams.GetDefaultActiveTeam() ?? teams.CreateTeamConfig(TeamType.DEFAULT);
        var type = GetEventTeamType(battle.mode);
        // An event slot without a team gets a new one.
        var found = teams.GetTeamWithSlot(editData.teamSlotId, type) ?? teams.CreateTeamConfig(type, editData.teamSlotId);
        // The last winners take precedence over the stored team. The ids are copied, so the
        // history does not share its list with the team.
        if (battle.mode == BattleModeEnum.SPECIAL && FindLastWinners(battle) is { } winners)
            found.teamUnitIds = [.. winners];
        return found;
    }

    /// The team that won this battle, or the nearest one before it.
    static List<int>? FindLastWinners(BattleData battle)
    {
        if (UserInfo.Get().BattleHistoryManager.battleHistorySummaries.GetValueOrDefault(battle.regionDataId) is not { } region)
            return null;
        // Add returns false for a battle already visited, which ends the walk if unlock conditions
        // form a circle.
        var seen = new HashSet<int>();
        // Follows the first unlock condition backwards. If battle 7 needs 6 and 6 needs 5, and
        // only 5 has a winning team, that team is returned. All are looked up in the region of the
        // starting battle.
        for (BattleData? at = battle; at != null && seen.Add(at.internalId); at = at.unlockConditions.FirstOrDefault()?.GetBattle())
            if (region.GetBattleHistoryIfExists(at.internalId) is SpecialBattleHistorySummary { team.Count: > 0 } won)
                return won.team;
        return null;
    }

    void InitUI()
    {
        // Sorted twice, because all locked heroes are equal.
        var strongestFirst = UnitManager.Sort(defaultSortingOrder, Heroes.GetUnitListCopy());
        allUnits = UnitManager.Sort(defaultSortingOrder, strongestFirst.ConvertAll(ForThisBattle));
        // Must precede the viewer's Init, which looks up the stored ids among these heroes and
        // would find none in an empty list.
        teamViewer.heroes = allUnits;
        unitFilter.callback = UpdateMask;
        unitFilter.owner.Active = allUnits.Count >= minUnitsForFilter;
        if (castleTeam != null)
            teamViewer.InitCastle(castleTeam, PressFigure, editData.boostConfig);
        else
            teamViewer.Init(team, PressFigure, editData.boostConfig);
        // Comes after the viewer's Init, because each card asks whether its hero is in the team.
        Display(true, false);
        // Computed once, since choosing heroes does not change the enemies. UpdateTeamPower
        // compares with it each time.
        enemyPowerValue = UnitStatsHelpers.ComputeEnemyTeamPower(editData.battleData.GetEnemyList());
        fightButton.interactable = teamViewer.GetTeamUnitConfigs().Count > 0;
    }

    PlayableUnitConfig ForThisBattle(PlayableUnitConfig hero)
    {
        var data = hero.unitData!;
        // Outside castles each hero starts with 100 percent health. Without a boost config the
        // second argument is false, and without a restriction the third is, because null equals
        // neither true nor false.
        return hero.ForBattle(
            isCastleBattle ? Run.GetUnitHp(data.internalId) : 100,
            editData.boostConfig?.IsUnitBoosted(data) == true,
            editData.restriction?.Validate(data.classMask, data.raceMask, data.unitNameReference) == false
        );
    }

    /// The header is refilled each time that the screen is shown.
    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetUnitTypeDisplayer(
            editData.restriction != null ? ClassDisplayerComponent.Type.RESTRICTED : ClassDisplayerComponent.Type.RECOMMENDED,
            Advice
        );
        // Until a header exists, the calls through `headerInstance?` do nothing, so power and
        // count have to be written now.
        ShowTeam();
    }

    void ShowTeam()
    {
        UpdateTeamPower();
        // An empty team cannot fight.
        fightButton.interactable = teamViewer.GetTeamUnitConfigs().Count > 0;
        headerInstance?.SetTeamNumber(teamViewer.GetTeamUnitConfigs().Count);
        SetAutoUpgradeButton();
    }

    /// <summary>
    /// Rebuilds all cards that pass the filter. The team is not filtered: a member whose card is
    /// missing stays in it.
    /// </summary>
    public void Display(bool firstDisplay, bool maskChange)
    {
        unitList.Clear();
        foreach (var hero in allUnits.FindAll(h => filters.ValidateFilter(h.unitData!.classMask, h.unitData.raceMask)))
        {
            var card = unitList.Create(isCastleBattle ? castleTemplate : null);
            card.Init(hero, teamViewer.TeamContains(hero), () => SelectUnit(hero));
            // Hidden until ShowCards reveals the cards one after another.
            card.Hide();
        }
        // An older reveal would go on alongside the new one after a quick change of filter.
        StopRoutine(showing);
        var wait = firstDisplay ? timeToWaitBetweenFadeIn : 0;
        // The first display waits 0.05 per card. A change of filter gives max(0, 0.03) = 0.03, and
        // with neither flag the wait is 0.
        showing = StartRoutine(ShowCards(maskChange ? Math.Max(wait, timeToWaitBetweenFilter) : wait));
    }

    IEnumerator ShowCards(float wait)
    {
        yield return unitList.ShowUnitItems(true, wait);
        yield return null;
        unitList.SetScrollIfStickOut(100);
    }

    public void UpdateMask(Enum? value)
    {
        filters.UpdateFilter(value);
        Display(false, true);
    }

    public Button? GetUnitButton(PlayableUnitData unitData) => unitList.GetUnitButton(unitData);

    /// Adds the hero to the team or removes it. In a full team it replaces the member who is last in the list.
    public void SelectUnit(PlayableUnitConfig hero)
    {
        // A hero without health is neither added nor removed.
        if (hero.startingHpPercentage == 0)
            return;
        if (teamViewer.TeamContains(hero))
            SendHome(hero);
        else
        {
            var members = teamViewer.GetTeamUnitConfigs();
            // allUnits is sorted by descending power, so FindLast gives the member furthest down:
            // with A, B, C, D in the team, a fifth hero replaces D. The removal must come before
            // AddUnit, because the viewer has no free layer for a hero beyond the limit.
            if (members.Count >= GameConstants.maxUnitsPerTeam)
                SendHome(allUnits.FindLast(members.Contains) ?? members[0]);
            teamViewer.AddUnit(hero);
            // The card is missing when the filter hides this hero.
            unitList.GetUnitItem(hero)?.ChangeState(UnitMiniItem.State.SELECTED);
        }
        ShowTeam();
    }

    /// The figure vanishes, and the keys go on at the hero's card. The next figure moves into its place, where a double click would
    /// hit it, too.
    void PressFigure(PlayableUnitConfig hero)
    {
        if (Pointer.IsSecondPress)
            return;
        // Has to happen before SelectUnit, which deactivates the figure. If the filter hides the
        // card, the focus is not lent.
        if (Focus.IsVisible && GetUnitButton(hero.unitData!) is { } card)
            Focus.Lend(card, returns: false);
        SelectUnit(hero);
    }

    /// <summary>
    /// Does not refresh power, count or buttons. SelectUnit calls ShowTeam once at the end, also
    /// when one hero replaces another.
    /// </summary>
    void SendHome(PlayableUnitConfig hero)
    {
        teamViewer.RemoveUnit(hero);
        unitList.GetUnitItem(hero)?.ChangeState(UnitMiniItem.State.BASIC);
    }

    void UpdateTeamPower() => headerInstance?.SetPowerTeamComponent(editData.PowerOf(teamViewer.GetTeamUnitConfigs()), enemyPowerValue);

    /// <summary>
    /// Carries unsaved changes from the former screen, which must be an EditTeam, into this one. An
    /// unedited team is left as Init loaded it.
    /// </summary>
    public override void TakeOver(BaseMenu former)
    {
        var old = (EditTeam)former;
        if (old.teamViewer.IsTeamEdited())
        {
            // ToList is needed because SendHome removes from the very list that is being walked,
            // which would throw.
            foreach (var hero in teamViewer.GetTeamUnitConfigs().ToList())
                SendHome(hero);
            // Matches by id, because each screen holds its own list of heroes. SelectUnit toggles,
            // so it adds here only because the team was emptied before. Ids without a hero are
            // skipped.
            foreach (var id in old.teamViewer.GetUnitIds())
                if (allUnits.Find(h => h.unitData!.internalId == id) is { } hero)
                    SelectUnit(hero);
        }
        base.TakeOver(former);
    }

    protected override void OnDisable() => Header.instance?.DeactivateTeamComponent();
}
