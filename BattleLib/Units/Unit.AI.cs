namespace Tarnwick.BattleLib;

public partial class Unit
{
    /// The first AI installed; it comes back when a temporary one ends.
    public UnitAI? baseUnitAI;
    public UnitAI? unitAI;
    /// Plays instead of the AI in force whenever the roll is below the chance.
    public UnitAI? forcedActionAI;
    public int forcedActionAITriggerProba;
    public int forcedActionAIRandVal;
    public SkillEffect? forcedActionAISource;

    SkillType aiLockedSkills;

    public UnitAI? GetUnitAI() => unitAI;
    public UnitAI? GetBaseUnitAI() => baseUnitAI;

    /// Without an AI the base one comes back.
    public void SetAI(UnitAI? ai)
    {
        if (ai != null)
        {
            baseUnitAI ??= ai;
            ai.StartBattle();
        }
        if (unitAI?.sharedSkills != null) RecordCooldowns(unitAI.sharedSkills);

        unitAI = ai ?? baseUnitAI;
        if (unitAI == null) return;
        unitAI.SetUnit(unitSlot);
        if (nbAllowedActionsThisTurn > 0) unitAI.StartTurn();
        if (unitAI != baseUnitAI && unitAI.sharedSkills != null) TakeRecordedCooldowns(unitAI.sharedSkills);
    }

    public void SetForcedAI(UnitAI? ai, float triggerChance, SkillEffect? source)
    {
        if (forcedActionAI?.sharedSkills != null) RecordCooldowns(forcedActionAI.sharedSkills);

        forcedActionAI = ai;
        if (ai != null)
        {
            ai.StartBattle();
            ai.SetUnit(unitSlot);
            if (nbAllowedActionsThisTurn > 0) ai.StartTurn();
            if (ai.sharedSkills != null) TakeRecordedCooldowns(ai.sharedSkills);
        }
        forcedActionAITriggerProba = (int)triggerChance;
        forcedActionAIRandVal = RandomHelper.GetNextDeterministic(100);
        forcedActionAISource = source;
    }

    public bool HasForcedAI() => forcedActionAI != null;
    public bool IsForcedAITriggered() => forcedActionAI != null && forcedActionAIRandVal < forcedActionAITriggerProba;

    public void LockSkillFromAI(SkillType types) => aiLockedSkills |= types;
    public void UnlockSkillFromAI(SkillType types) => aiLockedSkills &= ~types;
    public bool IsSkillLokedFromAI(SkillType types) => (aiLockedSkills & types) != 0;

    /// Lets the unit choose for itself. A unit that can use none of its three main skills lets the turn pass.
    public void PlayAI(out UnitAIResult? result, UnitSlot? defaultTarget = null)
    {
        result = null;
        if (CanUseSkill(SkillType.ActionA) || CanUseSkill(SkillType.ActionB) || CanUseSkill(SkillType.Ultimate))
        {
            if (IsForcedAITriggered())
            {
                forcedActionAI!.Execute(out result, null);
                if (result?.skillResult != null) result.skillResult.forcedActionSourceEffect = forcedActionAISource;
                return;
            }
            if (unitAI != null)
            {
                unitAI.Execute(out result, defaultTarget);
                return;
            }
        }
        DoNothingThisTurn();
    }

    public void ForceAIPlaySkill(SkillType type, out UnitAIResult? result, UnitSlot? defaultTarget = null)
    {
        result = null;
        if (unitAI != null) unitAI.ForcePlaySkill(type, out result, defaultTarget);
        else DoNothingThisTurn();
    }
}
