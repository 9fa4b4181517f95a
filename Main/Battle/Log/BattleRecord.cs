using Tarnwick.Records;

namespace Tarnwick.Main.Battle;

public enum BattleRecordStatus
{
    Started,
    Victory,
    Defeat,
    Forfeit,
}

public enum BattleRecordPlayerType
{
    Human,
    Bot,
}

/// The log of one battle: both teams at the start, the decisions of each turn, and the hit points after it. Positions and units are named
/// by the ids of their scene objects.
public sealed partial class BattleRecord
{
    public List<BattleRecordPlayer> players = [];

    /// By side.
    public List<List<int>> blessingList = [];

    /// Both lists have one entry per turn.
    public List<BattleTurnActionList> actionList = [];
    public List<BattleTurnInfo> turnInfoList = [];
    public float startUltimateGauge = -1;
    public int battleId;
    public int battleToken;

    /// In game time. All other times are relative to it.
    public float StartTime;
    public BattleRecordStatus battleStatus;
    public List<BattleRecordEvent> battleRecordEvents = [];
    public BattleRecordGameInfo gameInfo = new();

    public void Restart(int token)
    {
        (battleToken, battleStatus) = (token, BattleRecordStatus.Started);
        actionList.Clear();
        turnInfoList.Clear();
        battleRecordEvents.Clear();
    }

    public void StartTurn(int player, float timestamp)
    {
        actionList.Add(new() { player = player, startTimestamp = timestamp });
        turnInfoList.Add(new());
    }
}

public sealed class BattleRecordGameInfo
{
    public string platform = "";
    public string gameVersion = "";
    public string branch = "";
    public string clientVersion = "";
    public string assetVersion = "";
    public string device = "";
    public string userId = "";
}

public sealed class BattleRecordPlayer
{
    public BattleRecordPlayerType playerType;

    /// By position; empty positions have an entry as well.
    public List<BattleRecordUnit> unitList = [];

    /// Units that joined during the battle.
    public List<BattleRecordUnit> additionalUnitList = [];
    public List<BattleRecordPlayerTeamUnit>? humanPlayerTeam;
}

public sealed class BattleRecordPlayerTeamUnit
{
    public int unitId;
    public int level;
    public int starLevel;
    public int tier;
    public List<SlotType> gear = [];
    public float startingHpPercentage;
    public int unitTypeFlags = 1;

    public BattleRecordPlayerTeamUnit() { }

    public BattleRecordPlayerTeamUnit(PlayableUnitConfig? hero)
    {
        if (hero?.unitData == null)
            return;
        unitId = hero.unitData.internalId;
        level = hero.GetLevel();
        starLevel = hero.star;
        (tier, gear) = (hero.tier, [.. hero.equippedSlots]);
        (startingHpPercentage, unitTypeFlags) = (hero.startingHpPercentage, (int)hero.unitType);
    }

    /// Null for an empty position.
    public PlayableUnitConfig? ToUnitConfig()
    {
        if (GameDataManager.Current?.GetPlayableUnitDataList().GetValueOrDefault(unitId) is not { } data)
            return null;
        var hero = new PlayableUnitConfig
        {
            startingHpPercentage = startingHpPercentage,
            castleUnitType = unitTypeFlags == (int)UnitTypeFlags.MERCENARY ? CastleUnitType.MERCENARY : CastleUnitType.OWNED,
        };
        hero.Init(data, starLevel, level, tier, gear, 0);
        return hero;
    }
}

public sealed class BattleRecordUnit
{
    public int uniqueId;
    public int unitDataId = -1;
    public BattleLib.UnitStats? stats;

    /// The ids of the unit's skills in the content; 0 for none.
    public List<int> actionSkills = [];
    public int ultimateSkill;
    public int passiveSkill;
    public uint classMask;
    public uint raceMask;
    public int ai;
    public bool isOwned;

    public BattleRecordUnit() { }

    public BattleRecordUnit(int id, Unit? unit)
    {
        uniqueId = id;
        if (unit == null)
            return;
        unitDataId = unit.UnitConfig.GetUnitData()?.internalId ?? -1;
        var own = unit.BattleLibUnit;
        stats = own.GetBaseStats();
        actionSkills = own.GetAllActionSkills().ConvertAll(s => s?.skillId ?? 0);
        ultimateSkill = own.GetSkillFromType(BattleLib.SkillType.Ultimate)?.skillId ?? 0;
        passiveSkill = own.GetSkillFromType(BattleLib.SkillType.Passive1)?.skillId ?? 0;
        classMask = own.baseUnitConfig.classMask;
        raceMask = own.baseUnitConfig.raceMask;
        isOwned = own.IsOwned();
    }
}

public sealed class BattleTurnActionList
{
    public int player;
    public float startTimestamp;
    public List<BattleTurnAction> actionList = [];
}

/// One decision. The action is a `SkillType` or one of the codes below.
public sealed class BattleTurnAction
{
    public const int SPECIAL_ACION_CODE_USE_AI = -1;
    public const int SPECIAL_ACION_CODE_SET_AUTO_ULTI_UNIT = -10;
    public const int SPECIAL_ACION_CODE_SET_AUTO_TARGET_UNIT = -11;

    public float timestamp;
    public int unit;
    public int action;
    public int target;
}

public sealed class BattleTurnInfo
{
    /// By position. Empty for the last turn.
    public Dictionary<int, float> unitHpAtEndTurn = [];
}

public sealed class BattleRecordEvent
{
    public float timestamp;
    public int turn;
    public string eventMessage = "";
}
