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

/// What a skill, or the start or end of a turn, did to each unit. The battle scene shows the results in this order.
public sealed class SkillResult
{
    // Created on first use, because most results have no linked results.
    List<LinkedUnitSkillResult>? linked;

    internal bool HasLinkedResults => linked is { Count: > 0 };

    /// Null for the start and the end of a turn.
    public Skill? skill;
    public Few<UnitEffect> unitEffects;

    /// Counters, assists and reactions that this skill caused.
    public List<LinkedUnitSkillResult> linkedSkillResults => linked ??= [];

    /// The change of the acting side's gauge. For an ultimate this is the energy earned minus the energy spent.
    public float ultimateSkillEnergy;
    public float enemyUltimateSkillEnergy;
    public SkillResultStatus status;
    public SkillEffect? statusSourceEffect;
    public SkillEffect? forcedActionSourceEffect;

    /// Allows all units that assisted in this result, or in a linked one, to assist again.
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
        for (var i = 0; i < unitEffects.Count; i++)
            if (unitEffects[i].unitSlot == slot)
                return unitEffects[i];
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

    internal void Clear()
    {
        linked?.Clear();
        skill = null;
        unitEffects.Clear();
        ultimateSkillEnergy = enemyUltimateSkillEnergy = 0;
        status = SkillResultStatus.Success;
        statusSourceEffect = forcedActionSourceEffect = null;
    }
}

public sealed class UnitEffect(UnitSlot unitSlot)
{
    public UnitSlot unitSlot = unitSlot;

    /// At the start and end of a turn, an entry is null if the effect had nothing to report.
    public Few<SkillEffectResult?> skillEffectResults;
}

public sealed class SkillEffectResult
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

    internal void Clear()
    {
        linked?.Clear();
        removed?.Clear();
        source = null;
        value = secondaryValue = sourceHPChange = targetHPChange = 0;
        remainingTurn = 0;
    }
}

/// A counter, an assist or a reaction.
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
