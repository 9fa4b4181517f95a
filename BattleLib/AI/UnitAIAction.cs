/*
 * Ties one choice of an AI to a skill, a target selector, conditions and usage limits.
 * CanBeLaunched tests the limits, lets the selector store a target, then tests the conditions and
 * the state of the skill. Execute reads that stored target, so it has to follow a successful check
 * or a direct call to the selector. StartBattle and StartTurn maintain the turn counters that the
 * limits and the conditions read.
 */
namespace BattleLib;

/// <summary>
/// The numbers 0 to 6 follow from the order, so moving a member changes them. LaunchActionA is 0
/// and therefore the type of a new action.
/// </summary>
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

/// An action of an AI: which skill it uses (possibly none), on which target, how often and under which conditions.
public sealed class UnitAIAction
{
    public readonly List<UnitAICondition> conditions = [];
    public UnitSlot? unitSlot;
    public Battle? battle;

    /// Uses in the whole battle; −1 for no limit.
    public int launchLimitations = -1;

    /// Uses in one turn; 0 or less for no limit.
    public int perTurnLimitations = -1;
    public UnitAITargetSelector? targetSelector;
    public UnitAIActionType actionType;

    /// A skill that only the AI has. Without one, the action uses the unit's own skill of its type.
    public Skill? skill;
    public object? clientRef;
    /// <summary>
    /// Is 0 until the first StartTurn, then 1 in the first turn.
    /// </summary>
    public int currentTurn;
    public int currentTurnAction;

    public void SetUnit(UnitSlot slot) => unitSlot = slot;

    public void SetBattle(Battle value) => battle = value;

    /// <summary>
    /// Set the unit first: the selector copies the action's slot when it gets its parent.
    /// </summary>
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

    public void StartBattle() => currentTurn = currentTurnAction = 0;

    public void StartTurn()
    {
        currentTurn++;
        currentTurnAction = 0;
    }

    /// <summary>
    /// SkipTurn also falls through to ActionA, so callers in this class rule it out before they use
    /// the result.
    /// </summary>
    public static SkillType GetSkillTypeFromActionType(UnitAIActionType type) =>
        type switch
        {
            UnitAIActionType.LaunchActionB => SkillType.ActionB,
            UnitAIActionType.LaunchUltimate => SkillType.Ultimate,
            UnitAIActionType.LaunchActionC => SkillType.ActionC,
            UnitAIActionType.LaunchActionD => SkillType.ActionD,
            UnitAIActionType.LaunchActionE => SkillType.ActionE,
            _ => SkillType.ActionA,
        };

    public SkillType GetSkillTypeFromActionType() => GetSkillTypeFromActionType(actionType);

    /// <summary>
    /// The AI's own skill wins over the unit's skill of the same type. Null for SkipTurn, or when
    /// there is neither skill.
    /// </summary>
    public Skill? GetSkillToUse() =>
        actionType == UnitAIActionType.SkipTurn ? null : skill ?? unitSlot?.unit?.GetSkillFromType(GetSkillTypeFromActionType());

    public UnitActionTargetSide GetActionTargetSide()
    {
        // A skill with a definite side decides. ActionDefault, or no skill at all, leaves it to
        // the action type below.
        if (GetSkillToUse() is { } used && used.targetSide != UnitActionTargetSide.ActionDefault)
            return used.targetSide;
        return actionType is UnitAIActionType.LaunchActionB or UnitAIActionType.SkipTurn
            ? UnitActionTargetSide.Self
            : UnitActionTargetSide.Opponent;
    }

    /// Selecting the target and checking the conditions may draw random numbers, so their order must not change.
    public bool CanBeLaunched(UnitSlot? defaultSlot = null)
    {
        // Tested before the selector runs, so a used-up action draws no random numbers. With
        // perTurnLimitations 2, the third try in a turn finds currentTurnAction at 2 and is
        // refused.
        if (launchLimitations == 0 || perTurnLimitations > 0 && currentTurnAction >= perTurnLimitations)
            return false;
        // Stores the target in the selector as a side effect. An action without a selector can
        // never be launched this way.
        if (targetSelector?.SelectTarget(defaultSlot) is not { } target)
            return false;
        // Stops at the first condition that fails, so a random condition behind it draws nothing.
        foreach (var condition in conditions)
            if (!condition.IsConditionValid(target.unit))
                return false;
        if (actionType == UnitAIActionType.SkipTurn)
            return true;
        var unit = unitSlot!.unit!;
        var type = GetSkillTypeFromActionType();
        if (unit.IsSkillLokedFromAI(type))
            return false;
        // An AI skill is judged by its own cooldown and the lock on its type; otherwise the unit
        // decides about its own skill.
        return skill != null ? skill.currentCooldownValue <= 0 && !unit.IsSkillLocked(type) : unit.CanUseSkill(type);
    }

    public UnitAIResult Execute()
    {
        var result = default(UnitAIResult);
        var unit = unitSlot!.unit!;
        if (actionType == UnitAIActionType.SkipTurn)
            unit.DoNothingThisTurn();
        else if (targetSelector?.selectedTarget is { } target)
        {
            // The result names a target only in this branch; skipping a turn returns the default
            // value.
            result = new() { target = target, aiAction = this };
            if (GetSkillToUse() is { } used)
            {
                // Has to come before UseSkill, because it tells both sides that a new chosen
                // action begins.
                battle!.StartAction();
                unit.UseSkill(used, target, out result.skillResult);
            }
            else
                unit.DoNothingThisTurn();
        }
        // Counts down to 0, where CanBeLaunched refuses; −1 is left alone and stays unlimited.
        // Skipped turns count as uses too.
        if (launchLimitations > 0)
            launchLimitations--;
        currentTurnAction++;
        return result;
    }

    public UnitAIAction Clone()
    {
        // The copy keeps the remaining battle uses, but its turn counters start at 0. The slot is
        // set here so that SetTargetSelector below can pass it on.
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
        if (targetSelector != null)
            clone.SetTargetSelector(targetSelector.Clone());
        foreach (var condition in conditions)
            clone.AddCondition(condition.Clone());
        return clone;
    }
}
