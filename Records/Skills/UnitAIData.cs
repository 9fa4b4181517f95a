using BattleLib;

namespace Tarnwick.Records;

public enum UnitAIConditionType
{
    HpAbove,
    HpBelow,
    AfterXTurns,
    EveryXTurns,
    Random,
    UltimateGaugeFull,
    Never,
}

public enum UnitAIActionTarget
{
    Random,
    Position1,
    Position2,
    Position3,
    Position4,
    Self,
    HighestMaxHp,
    LowestMaxHp,
    HighestCurrentHp,
    LowestCurrentHp,
    HighestAtk,
    LowestAtk,
    InOrder,
    FirstDeadUnit,
    FirstDeadOrFreeSlot,
}

/// The rules by which a unit plays automatically. The first one that is possible is used.
[Short(nameof(actionList))]
public sealed class UnitAIData : RegistryDataObject
{
    [Key("rules")]
    public List<UnitAIActionData> actionList = [];

    public void PreloadContent() => actionList.ForEach(a => a.skill?.PreloadFx());

    public bool IsContentPreloaded() => actionList.TrueForAll(a => a.skill?.IsFXPreloaded() != false);

    public void UnloadPreloadedContent() => actionList.ForEach(a => a.skill?.UnloadFx());
}

/// Written as "LaunchActionA LowestCurrentHp", or as an object with conditions and limits.
[Short(nameof(action), nameof(target), Least = 1)]
public sealed class UnitAIActionData
{
    public List<UnitAIConditionData> conditions = [];

    /// How often it can be used in a battle; −1 for any number.
    public int launchLimitations = -1;

    /// How often it can be used in a turn; −1 for any number.
    public int perTurnLimitations = -1;
    public UnitAIActionType action;

    /// A skill that only this rule can use.
    public SkillData? skill;
    public UnitActionTargetSide targetSide = UnitActionTargetSide.ActionDefault;
    public UnitAIActionTarget target;
    public UnitCustomAnimation customAnimation;
}

/// Written as "HpBelow 30".
[Short(nameof(conditionType), nameof(parameter), Least = 1)]
public sealed class UnitAIConditionData
{
    public UnitAIConditionType conditionType;
    public int parameter;
}
