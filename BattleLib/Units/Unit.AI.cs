/*
 * Chooses which AI plays the unit's action and carries skill cooldowns over when AIs change.
 * PlayAI prefers a forced AI whose stored roll succeeded, then the current AI, and otherwise does
 * nothing. SetAI and SetForcedAI save the outgoing AI's cooldowns before they bind the new one to
 * the unit's slot. Saved values are keyed by modelRefId, which copies of a skill share.
 */
namespace BattleLib;

/// The AI of the unit.
public partial class Unit
{
    public UnitAI? baseUnitAI;
    public UnitAI? unitAI;
    public UnitAI? forcedActionAI;
    public int forcedActionAITriggerProba;
    public int forcedActionAIRandVal;
    public SkillEffect? forcedActionAISource;
    public SkillType aiLockedSkills;

    /// Lets the current AI act, or the one that an effect forces on the unit for this action.
    public UnitAIResult PlayAI(UnitSlot? defaultTarget = null)
    {
        // A unit that can use none of these three skills does nothing, even if a forced AI would
        // trigger.
        if (!CanUseSkill(SkillType.ActionA) && !CanUseSkill(SkillType.ActionB) && !CanUseSkill(SkillType.Ultimate))
        {
            DoNothingThisTurn();
            return default;
        }
        if (IsForcedAITriggered())
        {
            var forced = forcedActionAI!.Execute();
            forced.skillResult?.forcedActionSourceEffect = forcedActionAISource;
            return forced;
        }
        if (unitAI != null)
            return unitAI.Execute(defaultTarget);
        DoNothingThisTurn();
        return default;
    }

    public UnitAIResult ForceAIPlaySkill(SkillType skillType, UnitSlot? defaultTarget = null)
    {
        if (unitAI != null)
            return unitAI.ForcePlaySkill(skillType, defaultTarget);
        DoNothingThisTurn();
        return default;
    }

    /// Sets the current AI. Null restores the unit's own AI, which is the first one that was ever set.
    public void SetAI(UnitAI? ai)
    {
        var next = ai ?? baseUnitAI;
        if (ai != null)
        {
            baseUnitAI ??= ai;
            ai.StartBattle();
        }
        RecordCooldowns(unitAI);
        unitAI = next;
        if (next == null)
            return;
        Bind(next);
        // The unit's own AI keeps the cooldowns its skills already hold. For another AI the load
        // follows Bind, so that saved values replace what StartBattle and StartTurn left.
        if (next != baseUnitAI)
            RecallCooldowns(next);
    }

    /// From now on the given AI acts with this chance instead of the unit's own.
    public void SetForcedAI(UnitAI? ai, float triggerChance, SkillEffect? source)
    {
        RecordCooldowns(forcedActionAI);
        forcedActionAI = ai;
        if (ai != null)
        {
            ai.StartBattle();
            Bind(ai);
            RecallCooldowns(ai);
        }
        // The chance loses its fraction: 30.9 becomes 30, so a roll of 29 triggers and a roll of
        // 30 does not. The roll is made once here and only compared later, so repeated checks
        // agree.
        forcedActionAITriggerProba = (int)triggerChance;
        forcedActionAIRandVal = RandomHelper.GetNextDeterministic(100);
        forcedActionAISource = source;
    }

    void Bind(UnitAI ai)
    {
        ai.SetUnit(unitSlot);
        // An AI bound while the unit still has actions this turn gets its StartTurn call here.
        if (nbAllowedActionsThisTurn > 0)
            ai.StartTurn();
    }

    void RecordCooldowns(UnitAI? ai)
    {
        if (ai?.sharedSkills is not { } skills)
            return;
        foreach (var skill in skills)
            recordedSkillsCD[skill.modelRefId] = skill.currentCooldownValue;
    }

    void RecallCooldowns(UnitAI ai)
    {
        if (ai.sharedSkills is not { } skills)
            return;
        // A skill without a saved value keeps its present cooldown.
        foreach (var skill in skills)
            skill.currentCooldownValue = recordedSkillsCD.GetValueOrDefault(skill.modelRefId, skill.currentCooldownValue);
    }

    public bool IsForcedAITriggered() => forcedActionAI != null && forcedActionAIRandVal < forcedActionAITriggerProba;

    public void LockSkillFromAI(SkillType types) => aiLockedSkills |= types;

    public void UnlockSkillFromAI(SkillType types) => aiLockedSkills &= ~types;

    public bool IsSkillLokedFromAI(SkillType types) => (aiLockedSkills & types) != 0;
}
