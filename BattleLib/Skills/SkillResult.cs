namespace BattleLib;

public enum SkillResultStatus
{
    Success,
    Prevented,
}

public enum LinkedSkillType
{
    Assist,
    Counter,
    ActionPrevented,
}

/// What one skill use, turn start or turn end did to whom. The battle scene plays these records back in the order in which they stand here.
public sealed class SkillResult : IReport
{
    // Most results link to nothing, so the list is made when somebody asks for it.
    List<LinkedUnitSkillResult>? linked;

    internal bool HasLinkedResults => linked is { Count: > 0 };

    /// None for the start and the end of a turn.
    public Skill? skill;
    public Few<UnitEffect> unitEffects;

    /// Skills launched in answer to this one or beside it.
    public List<LinkedUnitSkillResult> linkedSkillResults => linked ??= [];

    /// Change of the acting side's gauge. An ultimate reports what it earned less what it spent.
    public float ultimateSkillEnergy;
    public float enemyUltimateSkillEnergy;
    public SkillResultStatus status;
    public SkillEffect? statusSourceEffect;
    public SkillEffect? forcedActionSourceEffect;

    /// Lets everybody who assisted here, at any depth, assist again.
    public void ResetLinkedAssists()
    {
        if (linked == null)
            return;
        foreach (var result in linked)
        {
            result.unitSlot?.unit?.ResetAssist();
            result.skillResult?.ResetLinkedAssists();
        }
    }

    internal UnitEffect? FindEffectsOn(UnitSlot slot)
    {
        foreach (var effects in unitEffects)
            if (effects.unitSlot == slot)
                return effects;
        return null;
    }

    internal UnitEffect EffectsOn(UnitSlot slot)
    {
        if (FindEffectsOn(slot) is { } found)
            return found;
        var effects = slot.player.battle.reports.Of(slot);
        unitEffects.Add(effects);
        return effects;
    }

    void IReport.Clear()
    {
        linked?.Clear();
        skill = null;
        unitEffects.Clear();
        ultimateSkillEnergy = enemyUltimateSkillEnergy = 0;
        status = SkillResultStatus.Success;
        statusSourceEffect = forcedActionSourceEffect = null;
    }
}

public sealed class UnitEffect(UnitSlot unitSlot) : IReport
{
    public UnitSlot unitSlot = unitSlot;

    /// At the start and end of a turn an entry is empty where an attached effect had nothing to report.
    public Few<SkillEffectResult?> skillEffectResults;

    void IReport.Clear() => skillEffectResults.Clear();
}

public sealed class SkillEffectResult : IReport
{
    List<LinkedUnitSkillResult>? linked;
    List<SkillEffect>? removed;

    internal bool HasLinkedResults => linked is { Count: > 0 };

    public SkillEffect? source;
    public float value;
    public float secondaryValue;
    public int remainingTurn;
    public List<SkillEffect> removedSkillEffects => removed ??= [];
    public List<LinkedUnitSkillResult> linkedSkillResults => linked ??= [];
    public float sourceHPChange;
    public float targetHPChange;

    void IReport.Clear()
    {
        linked?.Clear();
        removed?.Clear();
        source = null;
        value = secondaryValue = sourceHPChange = targetHPChange = 0;
        remainingTurn = 0;
    }
}

/// A skill that answered or accompanied another one.
public sealed class LinkedUnitSkillResult
{
    public UnitSlot? unitSlot;
    public UnitSlot? target;
    public SkillResult? skillResult;
    public LinkedSkillType linkedSkillType;
}

public struct UnitAIResult
{
    public UnitSlot? target;
    public SkillResult? skillResult;
    public UnitAIAction? aiAction;
}
