/*
 * Measures how far a player is with an objective and prepares the numbers and texts that show it.
 * CurrentValue lets IsSaveDependent choose between computing the amount from the player's state
 * and reading the counter kept for the mission list, and IsCompleted compares the result with the
 * goal. The visual methods form a separate path: what they return can differ from the compared
 * goal. Except where a player is passed in, the code reads PlayerFacts.Current, which belongs to
 * the thread, and lookups of records need GameDataManager.Current to be set.
 */
using System.Globalization;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

public enum MissionObjectiveType
{
    LEVEL_UP_UNIT,
    COLLECT_GACHA,
    SUMMON_UNIT,
    CLEAR_BATTLE_IN_MODE,
    COLLECT_NOT_EMPTY_IDLE_LOOT,
    EVOLVE_HERO,
    COLLECT_ITEM_IN_MODE,
    COMPLETE_MISSION_IN_LIST,
    COMPLETE_BATTLE_WITH_ID,
    GET_STARS_IN_MODE,
    UPGRADE_UNITS_TO_LEVEL,
    COLLECT_HEROES,
    TOTAL_CURRENCY,
    UP_PLAYER_LEVEL,
    BIND_SNS_ACCOUNT,
    COMPLETE_MINIGAMES,
    BUY_ITEM_FROM_SECTION,
    COMPLETE_CASTLE_TYPE,
    TOTAL_ITEM,
    HAS_ITEM,
    HAS_UNIT,
    /// <summary>
    /// The members above are numbered by position, up to 20 for HAS_UNIT, so inserting one among
    /// them would shift those after it, but not this one.
    /// </summary>
    WEBSITE = 50,
}

/// Something to do, and how often. Some types are computed from the player's state; the server counts the others.
public sealed class MissionObjective(MissionObjectiveType type, int goal)
{
    /// <summary>
    /// A type listed here also needs a case in GetSaveDependentCurrentValue, or its progress stays
    /// 0. COMPLETE_CASTLE_TYPE is decided by isAchievement before IsSaveDependent looks here.
    /// </summary>
    static readonly MissionObjectiveType[] playerSaveTypes =
    [
        MissionObjectiveType.COMPLETE_BATTLE_WITH_ID,
        MissionObjectiveType.GET_STARS_IN_MODE,
        MissionObjectiveType.UPGRADE_UNITS_TO_LEVEL,
        MissionObjectiveType.COLLECT_HEROES,
        MissionObjectiveType.TOTAL_CURRENCY,
        MissionObjectiveType.UP_PLAYER_LEVEL,
        MissionObjectiveType.BIND_SNS_ACCOUNT,
        MissionObjectiveType.COMPLETE_MINIGAMES,
        MissionObjectiveType.COMPLETE_CASTLE_TYPE,
        MissionObjectiveType.WEBSITE,
        MissionObjectiveType.HAS_UNIT,
        MissionObjectiveType.HAS_ITEM,
    ];

    public MissionObjectiveType type = type;
    public int goal = goal;

    /// Their meaning depends on the type: a battle, a level, a mode, an item …
    public List<int> parameters = [];
    public List<string> strParams = [];

    /// The displayed goal; empty to use that of <see cref="visualGoal"/>.
    public string textVisualGoal = "";

    /// Computed on first use if it is −1.
    public int visualGoal = -1;

    [NotContent]
    public bool isAchievement;

    public MissionObjective()
        : this(MissionObjectiveType.LEVEL_UP_UNIT, 1) { }

    /// <summary>
    /// Looked up on each use, because the current player can change between two calls on the same
    /// thread.
    /// </summary>
    static PlayerFacts Player => PlayerFacts.Current;
    static GameDataManager Catalogue => GameDataManager.Current!;

    /// <summary>
    /// Until this is called, a castle objective is read from the counter of its list instead of the
    /// player's total.
    /// </summary>
    public void SetMissionListIsAchievement() => isAchievement = true;

    /// For castles, achievements count all victories, and other lists only those of their own period.
    public bool IsSaveDependent() => type == MissionObjectiveType.COMPLETE_CASTLE_TYPE ? isAchievement : playerSaveTypes.Contains(type);

    public bool IsClientTrusted() => type is MissionObjectiveType.WEBSITE or MissionObjectiveType.BIND_SNS_ACCOUNT;

    /// <summary>
    /// The list's id matters only for counted types; computed ones give the same value in whichever
    /// list they stand.
    /// </summary>
    public long CurrentValue(int missionListId) =>
        IsSaveDependent() ? GetSaveDependentCurrentValue(Player) : Player.GetCriteriaCurrentValue(missionListId, this);

    public bool IsCompleted(int missionListId) => CurrentValue(missionListId) >= goal;

    /// <summary>
    /// Takes the player as an argument, so that ProfilePictureData can ask about a given one. It
    /// does not check IsSaveDependent: a type without a case gives 0, which leaves any goal above 0
    /// unreached.
    /// </summary>
    public long GetSaveDependentCurrentValue(PlayerFacts player)
    {
        switch (type)
        {
            case MissionObjectiveType.COMPLETE_BATTLE_WITH_ID:
                return player.GetBattleCount(parameters[0]);
            case MissionObjectiveType.GET_STARS_IN_MODE:
                return Catalogue.GetRegionList((BattleModeEnum)parameters[0])!.regionList.Sum(r => player.GetTotalStars(r.internalId));
            case MissionObjectiveType.UPGRADE_UNITS_TO_LEVEL:
                // The goal is a number of units, and the level is the parameter: with level 20 and
                // goal 3, units of levels 25, 20 and 12 give 2, so one is still missing.
                return player.GetUnitList().Count(u => u.level >= parameters[0]);
            case MissionObjectiveType.COLLECT_HEROES:
                return player.GetUnitList().Count;
            case MissionObjectiveType.TOTAL_CURRENCY:
                return player.GetCurrencyTotal((CurrencyEnum)parameters[0]);
            case MissionObjectiveType.UP_PLAYER_LEVEL:
                return player.Level;
            case MissionObjectiveType.BIND_SNS_ACCOUNT:
                // A yes or no is expressed as 1 or 0, so it fits a goal of 1.
                return player.SessionProvider != "guest" ? 1 : 0;
            case MissionObjectiveType.COMPLETE_MINIGAMES:
                return player.CompletedMinigames;
            case MissionObjectiveType.COMPLETE_CASTLE_TYPE:
                return player.GetCompletedCountFormissionTag((CastleData.CastleMissionTag)parameters[0]);
            case MissionObjectiveType.HAS_ITEM:
                var item = Catalogue.GetItemData(parameters[0]);
                // Gives 1 however many the player owns, and 0 for an item that the catalogue does
                // not have. The catalogue is needed because the quantity is asked by item type as
                // well as id.
                return item != null && player.GetQuantityOfItem(item.itemType, parameters[0]) > 0 ? 1 : 0;
            case MissionObjectiveType.HAS_UNIT:
                return player.GetUnitConfig(parameters[0]) != null ? 1 : 0;
            case MissionObjectiveType.WEBSITE:
                return player.GetGenericMissionDone(parameters[0]);
            default:
                return 0;
        }
    }

    /// <summary>
    /// The result is kept in visualGoal, so a later change of goal or parameters does not show once
    /// this has run.
    /// </summary>
    public int GetVisualGoal() =>
        visualGoal != -1
            ? visualGoal
            : visualGoal = type == MissionObjectiveType.COMPLETE_BATTLE_WITH_ID ? GetCompleteBattleGoalVisualValue() : goal;

    /// Written anew each time, because the player may change the language.
    public string GetTextVisualGoal() =>
        textVisualGoal != "" ? textVisualGoal
        : type == MissionObjectiveType.UPGRADE_UNITS_TO_LEVEL ? parameters[0].ToString(CultureInfo.InvariantCulture)
        : TextProvider.BigNumbers(GetVisualGoal());

    /// <summary>
    /// Owning a certain item or hero is shown by its name, since the number would say nothing; the
    /// id must therefore exist in its registry.
    /// </summary>
    public string GetGoalText() =>
        type switch
        {
            MissionObjectiveType.HAS_ITEM => TextProvider.GetText(Catalogue.registryItemData.Find(parameters[0])!.nameLoca),
            MissionObjectiveType.HAS_UNIT => Catalogue.registryPlayableUnitData.Find(parameters[0])!.GetNameLoca(),
            _ => GetVisualGoal().ToString(CultureInfo.InvariantCulture),
        };

    public ItemData? GetItemData() =>
        type is MissionObjectiveType.TOTAL_ITEM or MissionObjectiveType.HAS_ITEM ? Catalogue.registryItemData.Find(parameters[0]) : null;

    /// <summary>
    /// True for the type whose progress GetCompleteBattleCurrentVisualValue can show; that method
    /// reads two parameters, a battle and a selector.
    /// </summary>
    public bool IsSpecialVisualCurrent() => type == MissionObjectiveType.COMPLETE_BATTLE_WITH_ID;

    /// The second parameter selects how a battle's goal is shown: as the number of its region (0), of victories (1), or of the battle (2).
    public int GetCompleteBattleGoalVisualValue()
    {
        var battle = Catalogue.GetBattleDataList()[parameters[0]];
        return parameters[1] switch
        {
            0 => Catalogue.GetRegionList(battle.mode)!.GetRegionIndex(battle),
            1 => goal,
            2 => Catalogue.GetRegionList(battle.mode)!.GetBattleIndex(battle),
            _ => 0,
        };
    }

    /// <summary>
    /// Uses the same selector as GetCompleteBattleGoalVisualValue, so that both numbers have the
    /// same unit and the two switches must change together. With selector 1, goal 5 and two
    /// victories, the display has 2 and 5; with selector 0 it has completed regions and the number
    /// of the battle's region.
    /// </summary>
    public long GetCompleteBattleCurrentVisualValue()
    {
        var battle = Catalogue.GetBattleDataList()[parameters[0]];
        return parameters[1] switch
        {
            0 => Player.GetCompletedRegionCount(Catalogue.GetRegionList(battle.mode)!),
            1 => Player.GetBattleCount(parameters[0]),
            2 => Player.GetLastBeatenBattleIndex(Catalogue.GetRegionList(battle.mode)!),
            _ => 0,
        };
    }
}
