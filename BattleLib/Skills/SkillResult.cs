namespace Tarnwick.BattleLib;

public enum SkillResultStatus
{
    Success,
    /// An effect stopped the launch. A launch whose every roll missed is still a success.
    Prevented,
}

public enum LinkedSkillType
{
    Assist,
    Counter,
    ActionPrevented,
}

/// What one skill use, turn start or turn end did, in the order in which a scene should show it.
public sealed class SkillResult
{
    /// None for a turn start or end.
    public Skill? skill;
    /// One for each slot that received something.
    public List<UnitEffect> unitEffects = [];
    /// Skills launched alongside or in answer to this one.
    public List<LinkedUnitSkillResult> linkedSkillResults = [];
    /// Change of the acting side's gauge.
    public float ultimateSkillEnergy;
    public float enemyUltimateSkillEnergy;
    public SkillResultStatus status;
    /// The effect that prevented the launch.
    public SkillEffect? statusSourceEffect;
    /// The effect that made the unit act by another AI.
    public SkillEffect? forcedActionSourceEffect;

    public SkillResult(Skill? skill = null) => this.skill = skill;

    /// Every unit that assisted, at any depth, may assist again.
    public void ResetLinkedAssists()
    {
        foreach (var linked in linkedSkillResults)
        {
            linked.unitSlot.unit?.ResetAssist();
            linked.skillResult?.ResetLinkedAssists();
        }
    }
}

/// What one slot received. In the results of a turn start or end an entry is empty where an effect had nothing to report.
public sealed class UnitEffect(UnitSlot unitSlot)
{
    public UnitSlot unitSlot = unitSlot;
    public List<SkillEffectResult?> skillEffectResults = [];
}

/// What one effect did. Each effect type says what it puts into the two values.
public sealed class SkillEffectResult
{
    public SkillEffect source;
    public float value;
    public float secondaryValue;
    public int remainingTurn;
    /// Effects taken off units as a consequence.
    public List<SkillEffect> removedSkillEffects = [];
    /// Skills that this effect launched or provoked.
    public List<LinkedUnitSkillResult> linkedSkillResults = [];
    /// Hit-point changes really made to the sender and to the target.
    public float sourceHPChange;
    public float targetHPChange;

    public SkillEffectResult(SkillEffect source) => this.source = source;
}

/// A skill used in answer to, or alongside, another one.
public sealed class LinkedUnitSkillResult
{
    public UnitSlot unitSlot;
    public UnitSlot? target;
    /// None when the unit could not act.
    public SkillResult? skillResult;
    public LinkedSkillType linkedSkillType;

    public LinkedUnitSkillResult(UnitSlot unitSlot, UnitSlot? target, SkillResult? skillResult, LinkedSkillType linkedSkillType)
    {
        this.unitSlot = unitSlot;
        this.target = target;
        this.skillResult = skillResult;
        this.linkedSkillType = linkedSkillType;
    }
}

/// What an AI chose, and what came of it.
public sealed class UnitAIResult
{
    public UnitSlot? target;
    public SkillResult? skillResult;
    public UnitAIAction? aiAction;
}
