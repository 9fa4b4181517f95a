/*
 * Turns a unit's play rules into a UnitAI for battle. CreateUnitAI walks the rules in order and
 * hands each to CreateUnitAIAction, which gets its target selector and conditions from the two
 * methods below it. One dictionary of skills, new for each CreateUnitAI call, passes through these
 * steps, and its values end up in ai.sharedSkills. Enum values without a case are logged instead
 * of thrown, so the AI is still built.
 */
using BattleLib;
using Tarnwick.Engine;

namespace Tarnwick.Records;

/// Creates the battle library's AI from the content's rules.
public static class UnitAIFactory
{
    /// Without rules, the unit uses action A on any target.
    public static UnitAI CreateUnitAI(UnitAIData? unitAIData)
    {
        var ai = new UnitAI();
        if (unitAIData == null)
        {
            var action = new UnitAIAction();
            action.actionType = UnitAIActionType.LaunchActionA;
            action.SetTargetSelector(new UnitAITargetSelectorRandom());
            ai.AddAction(action);
            return ai;
        }
        ai.referenceId = unitAIData.internalId;
        // Rules that name the same skill share it with its cooldown. Skills that are written in place have no id, so they are compared by
        // reference.
        var skills = new OrderedDictionary<SkillData, Skill>(ReferenceEqualityComparer.Instance);
        // Keeps the list order, because the first rule that is possible is the one used.
        foreach (var rule in unitAIData.actionList)
            ai.AddAction(CreateUnitAIAction(rule, skills));
        if (skills.Count > 0)
            ai.sharedSkills = [.. skills.Values];
        return ai;
    }

    /// <summary>
    /// Reads and fills sharedSkills, so rules of one unit must get the same dictionary; with a new
    /// one for each rule, a skill named twice would become two skills with separate cooldowns.
    /// </summary>
    public static UnitAIAction CreateUnitAIAction(UnitAIActionData data, IDictionary<SkillData, Skill> sharedSkills)
    {
        var action = new UnitAIAction();
        // Gives access to the rule's other values, such as customAnimation, which is not copied
        // here.
        action.clientRef = data;
        action.launchLimitations = data.launchLimitations;
        action.perTurnLimitations = data.perTurnLimitations;
        action.actionType = data.action;
        var selector = CreateUnitAIActionTargetSelector(data.target);
        selector.defaultSideForAction = data.targetSide;
        action.SetTargetSelector(selector);
        if (data.skill != null)
        {
            // Only the first rule that names a skill sets its type and energy. If a LaunchActionA
            // rule comes first, a later rule with another action gets the skill with the type for
            // action A.
            if (!sharedSkills.TryGetValue(data.skill, out var skill))
            {
                // Not null here, as CreateSkill returns null only for null data.
                sharedSkills[data.skill] = skill = SkillFactory.CreateSkill(data.skill, false)!;
                if (data.action != UnitAIActionType.SkipTurn)
                    skill.skillType = UnitAIAction.GetSkillTypeFromActionType(data.action);
                // Must follow the type, from which the energy is computed. For SkipTurn that is
                // the type the new skill already had.
                skill.ultimateSkillEnergyGain = SkillFactory.GetDefaultUltimateSkillGaugeFillValueForType(skill.skillType);
            }
            action.skill = skill;
        }
        // A condition without an implementation comes back as null and is left out.
        foreach (var condition in data.conditions)
            if (CreateUnitAICondition(condition) is { } made)
                action.AddCondition(made);
        return action;
    }

    /// <summary>
    /// Returns a new selector each time, so the caller can set its side for one rule alone.
    /// Positions count from 1 in the content but from 0 in the library: Position1 becomes
    /// FixedPosition0.
    /// </summary>
    public static UnitAITargetSelector CreateUnitAIActionTargetSelector(UnitAIActionTarget target)
    {
        switch (target)
        {
            case UnitAIActionTarget.Random:
                return new UnitAITargetSelectorRandom();
            case UnitAIActionTarget.Position1:
                return new UnitAITargetSelectorFixedPosition0();
            case UnitAIActionTarget.Position2:
                return new UnitAITargetSelectorFixedPosition1();
            case UnitAIActionTarget.Position3:
                return new UnitAITargetSelectorFixedPosition2();
            case UnitAIActionTarget.Position4:
                return new UnitAITargetSelectorFixedPosition3();
            case UnitAIActionTarget.Self:
                return new UnitAITargetSelectorSelf();
            case UnitAIActionTarget.HighestMaxHp:
                return new UnitAITargetSelectorHighestMaxHp();
            case UnitAIActionTarget.LowestMaxHp:
                return new UnitAITargetSelectorLowestMaxHp();
            case UnitAIActionTarget.HighestCurrentHp:
                return new UnitAITargetSelectorHighestCurrentHp();
            case UnitAIActionTarget.LowestCurrentHp:
                return new UnitAITargetSelectorLowestCurrentHp();
            case UnitAIActionTarget.HighestAtk:
                return new UnitAITargetSelectorHighestAtk();
            case UnitAIActionTarget.LowestAtk:
                return new UnitAITargetSelectorLowestAtk();
            case UnitAIActionTarget.InOrder:
                return new UnitAITargetSelectorInOrder();
            case UnitAIActionTarget.FirstDeadUnit:
                return new UnitAITargetSelectorDeadUnit();
            case UnitAIActionTarget.FirstDeadOrFreeSlot:
                return new UnitAITargetSelectorFreeSlot();
            default:
                Log.Error($"AI Target type {target} has no implementation yet. Switching to random");
                return new UnitAITargetSelectorRandom();
        }
    }

    /// <summary>
    /// "HpBelow 30" becomes a UnitAIConditionHpBelow with Init(30); a parameter that is left out is
    /// passed as 0. An unknown type gives null.
    /// </summary>
    public static UnitAICondition? CreateUnitAICondition(UnitAIConditionData data)
    {
        UnitAICondition? condition = data.conditionType switch
        {
            UnitAIConditionType.HpAbove => new UnitAIConditionHpAbove(),
            UnitAIConditionType.HpBelow => new UnitAIConditionHpBelow(),
            UnitAIConditionType.AfterXTurns => new UnitAIConditionAfterXTurns(),
            UnitAIConditionType.EveryXTurns => new UnitAIConditionEveryXTurns(),
            UnitAIConditionType.Random => new UnitAIConditionRandom(),
            UnitAIConditionType.UltimateGaugeFull => new UnitAIConditionUltimateGaugeFull(),
            UnitAIConditionType.Never => new UnitAIConditionNever(),
            _ => null,
        };
        if (condition == null)
            Log.Error($"AI Condition type {data.conditionType} has no implementation yet.");
        condition?.Init(data.parameter);
        return condition;
    }
}
