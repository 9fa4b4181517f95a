namespace Tarnwick.BattleLib;

public enum UnitAIActionType
{
    LaunchActionA,
    LaunchActionB,
    LaunchUltimate,
    SkipTurn,
    LaunchActionC,
    LaunchActionD,
    LaunchActionE,
}

/// One line of an AI: a skill, whom to aim at, how often, and when.
public sealed class UnitAIAction
{
    public UnitSlot? unitSlot;
    public Battle? battle;
    /// Launches left in this battle; -1 for no limit.
    public int launchLimitations = -1;
    /// Launches in one turn; 0 or less for no limit.
    public int perTurnLimitations = -1;
    public UnitAITargetSelector? targetSelector;
    public UnitAIActionType actionType;
    /// Without one the unit uses its own skill of the action's type.
    public Skill? skill;
    public object? clientRef;
    public readonly List<UnitAICondition> conditions = [];
    public int currentTurn;
    public int currentTurnAction;

    public void SetTargetSelector(UnitAITargetSelector selector)
    {
        targetSelector = selector;
        selector.SetParentUnitAIAction(this);
    }

    public void AddCondition(UnitAICondition condition)
    {
        conditions.Add(condition);
        condition.SetParentUnitAIAction(this);
    }

    public void SetUnit(UnitSlot? slot) => unitSlot = slot;
    public UnitSlot? GetUnitSlot() => unitSlot;
    public void SetBattle(Battle? value) => battle = value;
    public Battle? GetBattle() => battle;
    public void SetLaunchLimitation(int value) => launchLimitations = value;
    public void SetPerTurnLaunchLimitation(int value) => perTurnLimitations = value;
    public void SetActionType(UnitAIActionType value) => actionType = value;
    public UnitAIActionType GetActionType() => actionType;
    public void SetSkill(Skill? value) => skill = value;
    public int GetCurrentTurn() => currentTurn;
    public void SetClientReference(object? value) => clientRef = value;
    public object? GetClientReference() => clientRef;

    public void StartBattle() => currentTurn = currentTurnAction = 0;

    public void StartTurn()
    {
        currentTurn++;
        currentTurnAction = 0;
    }

    public static SkillType GetSkillTypeFromActionType(UnitAIActionType type) => type switch
    {
        UnitAIActionType.LaunchActionB => SkillType.ActionB,
        UnitAIActionType.LaunchUltimate => SkillType.Ultimate,
        UnitAIActionType.LaunchActionC => SkillType.ActionC,
        UnitAIActionType.LaunchActionD => SkillType.ActionD,
        UnitAIActionType.LaunchActionE => SkillType.ActionE,
        _ => SkillType.ActionA,
    };

    public SkillType GetSkillTypeFromActionType() => GetSkillTypeFromActionType(actionType);

    public static UnitAIActionType GetActionTypeFromSkillType(SkillType type) => type switch
    {
        SkillType.ActionB => UnitAIActionType.LaunchActionB,
        SkillType.Ultimate => UnitAIActionType.LaunchUltimate,
        SkillType.ActionC => UnitAIActionType.LaunchActionC,
        SkillType.ActionD => UnitAIActionType.LaunchActionD,
        SkillType.ActionE => UnitAIActionType.LaunchActionE,
        _ => UnitAIActionType.LaunchActionA,
    };

    public Skill? GetSkillToUse() =>
        actionType == UnitAIActionType.SkipTurn ? null : skill ?? unitSlot?.unit?.GetSkillFromType(GetSkillTypeFromActionType());

    public UnitActionTargetSide GetActionTargetSide()
    {
        if (GetSkillToUse() is { targetSide: not UnitActionTargetSide.ActionDefault } used) return used.targetSide;
        return actionType is UnitAIActionType.LaunchActionB or UnitAIActionType.SkipTurn ? UnitActionTargetSide.Self : UnitActionTargetSide.Opponent;
    }

    /// Picks the target on the way, which may roll. A full gauge is not looked at: a condition must ask for it.
    public bool CanBeLaunched(UnitSlot? defaultSlot = null)
    {
        if (launchLimitations == 0) return false;
        if (perTurnLimitations > 0 && currentTurnAction >= perTurnLimitations) return false;
        if (targetSelector?.SelectTarget(defaultSlot) is not { } target) return false;
        foreach (var condition in conditions) if (!condition.IsConditionValid(target.unit)) return false;
        if (actionType == UnitAIActionType.SkipTurn) return true;

        if (unitSlot?.unit is not { } unit) return false;
        var type = GetSkillTypeFromActionType();
        if (unit.IsSkillLokedFromAI(type)) return false;
        return skill != null ? skill.currentCooldownValue <= 0 && !unit.IsSkillLocked(type) : unit.CanUseSkill(type);
    }

    public void Execute(out UnitAIResult? result)
    {
        result = null;
        var unit = unitSlot!.unit!;
        if (actionType == UnitAIActionType.SkipTurn)
        {
            unit.DoNothingThisTurn();
        }
        else if (targetSelector?.GetLastSelectedTarget() is { } target)
        {
            result = new UnitAIResult { target = target, aiAction = this };
            if (GetSkillToUse() is { } used)
            {
                battle!.StartAction();
                unit.UseSkill(used, target, out result.skillResult);
            }
            else
            {
                unit.DoNothingThisTurn();
            }
        }
        if (launchLimitations > 0) launchLimitations--;
        currentTurnAction++;
    }

    /// The copy counts its own turns.
    public UnitAIAction Clone()
    {
        var clone = new UnitAIAction
        {
            unitSlot = unitSlot,
            battle = battle,
            launchLimitations = launchLimitations,
            perTurnLimitations = perTurnLimitations,
            actionType = actionType,
            skill = skill?.Clone(),
            clientRef = clientRef,
        };
        if (targetSelector != null) clone.SetTargetSelector(targetSelector.Clone());
        foreach (var condition in conditions) clone.AddCondition(condition.Clone());
        return clone;
    }
}
