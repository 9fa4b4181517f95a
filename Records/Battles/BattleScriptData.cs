using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

public enum BattleScriptConditionType
{
    StartBattle,
    EndBattle,
    Victory,
    Defeat,
    FlagValue,
    Turn,
    HasUltimate,
    HasEnoughAliveUnits,
    Unit,
    CanChooseAutoUltimate,
}

public enum BattleScriptActionType
{
    Dialog,
    SetFlag,
    Delay,
    AddUnit,
    PlaySkillFx,
    LaunchSkill,
    PlayBackgroundAnimation,
    SwapButtonEnabled,
    ShowTutorialArrow,
    ForceVictory,
    ForceDefeat,
    FillUltimateGauge,
    ForceButton,
    ForceAction,
    SwapAutoUltimateVisible,
    DisableAutomode,
    ForceNextSkill,
    SwapUnit,
    PreventAutoModeForBattle,
    NotifyUser,
}

/// The names by which scripts refer to parts of the battle's display.
public enum HudPart
{
    ActionA,
    ActionB,
    Passive,
    Ultimate,
    Swap,
    UltimateGauge,
    AutoUltimate,
    Auto,
    Speed,
    Pause,
}

public enum ArrowTargetType
{
    Button,
    Unit,
}

public enum UnitTeam
{
    Ally,
    Enemy,
}

public enum BattleScriptActionForceActionType
{
    SelectAutoUltimate,
    SelectAutoTarget,
    SelectManualTarget,
}

/// A scripted scene within a battle: once all conditions hold, its actions run one after another.
public sealed class BattleScriptData : DataAsset
{
    public List<BattleScriptConditionData> conditions = [];
    public List<BattleScriptActionData> actions = [];

    /// The script is skipped after the first victory. Only for talks and lessons: nothing that changes the battle may depend on earlier ones.
    public bool onlyOnFirstClear;

    /// Units that only a script summons are in no other list, so their power is computed here.
    public override void OnEnabled()
    {
        foreach (var action in actions)
            action.unitConfig?.Init();
    }
}

public sealed class BattleScriptConditionData
{
    [Key("type")]
    public BattleScriptConditionType conditionType;
    public int turn;
    public int player;
    public string flagName = "";
    public int flagValue;
}

/// Each type of action reads the fields that it needs.
public sealed class BattleScriptActionData
{
    [Key("type")]
    public BattleScriptActionType actionType;
    public DialogSequence? dialogSequence;
    public float delayTime;
    public string flagName = "";
    public int flagValue;
    public PlayableUnitConfig? unitConfig;
    public int player;
    public UnitAIData? ai;
    public int sourcePlayer;
    public int sourceUnit;
    public int targetPlayer;
    public int targetUnit;
    public SkillFxWithTarget? fx;
    public SkillData? skill;
    public SkillType skillType;
    public UnitCustomAnimation customAnimation;
    public bool canBeLaunchByEverybody;
    public ArrowTargetType tutorialArrowTargetType;
    public UnitTeam tutorialArrowUnitTeam;
    public string nodeName = "";
    public string animationName = "";
    public bool animationLoop;
    public bool visibility;
    public bool resetSelectedUnit;
    public TransformLite? transform;
    public float valueGaugeAdd = 10;
    public string buttonName = "";
    public BattleScriptActionForceActionType forceActionType;
    public BattleScriptForceActionConfig forceActionData = new();
    public bool preventAutoButtonDuringAction;
    public string messageToShow = "";
}

/// Leads the player to one action, and decides whether anything else can be pressed meanwhile.
public sealed class BattleScriptForceActionConfig : ForceActionData
{
    public bool preventPlayerAction;
}
