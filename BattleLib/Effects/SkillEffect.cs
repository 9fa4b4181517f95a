namespace Tarnwick.BattleLib;

public delegate void SkillEffectEventHandler(SkillEffectResult result);

/// One effect record at work: launched by a sender, acting on a target slot.
/// An instant effect is applied once and dropped; a lasting one is attached to the target's unit, its holder,
/// which from then on asks it through the hooks below. A subclass overrides only the hooks that it needs.
public abstract partial class SkillEffect : IComparable<SkillEffect>
{
    /// Raised when the effect leaves its holder.
    public event SkillEffectEventHandler? OnSkillEffectEnd;
    /// Raised when this effect absorbs a newly attached one.
    public event SkillEffectEventHandler? OnSkillEffectOverride;

    /// Shared with the skill. Only a failure marker has none.
    public SkillEffectData skillEffectData;
    public UnitSlot sender;
    public UnitSlot target;
    /// On whose behalf a reaction launched the effect.
    public UnitSlot? baseSender;
    public float finalValue;
    public int remainingTurn;
    /// The dynamic part of the final value counts what other effects add to the stats.
    public bool includeAdditionalStats;
    public bool useElementalForFinalValue;
    /// Place in the holder's effect order; lower comes first.
    public int priority;
    /// Percent chance to prevent or remove effects of each type that this one opposes.
    public IReadOnlyDictionary<SkillEffectType, float> incompatibleEffects = Battle.NothingOpposed;

    protected SkillEffect(SkillEffectData? data, UnitSlot sender, UnitSlot target, bool includeAdditionalStats = false, UnitSlot? baseSender = null)
    {
        skillEffectData = data!;
        this.sender = sender;
        this.target = target;
        this.includeAdditionalStats = includeAdditionalStats;
        this.baseSender = baseSender;
        if (data == null) return;

        remainingTurn = data.duration;
        useElementalForFinalValue = ElementalModifierHelper.IsEffectTypeInfluencedByElements(data.type);
        if (target.unit == null) return;

        finalValue = ComputeFinalValue();
        var battle = target.player.battle;
        priority = battle.GetEffectPriority(data.type);
        incompatibleEffects = battle.GetOpposedTypes(data.type);
    }

    public SkillEffectData GetSkillEffectData() => skillEffectData;
    public int GetRemainingTurn() => remainingTurn;
    public UnitSlot GetSender() => sender;
    public UnitSlot GetTarget() => target;

    public float ComputeFinalValue()
    {
        var source = skillEffectData.dynamicSource == Source.Sender ? sender.unit : target.unit;
        double value = skillEffectData.hardValue.Exact() + DynamicPart(source);
        if (useElementalForFinalValue && !skillEffectData.DoesNeutralDamage() && sender.unit != null && target.unit != null)
        {
            value *= sender.unit.GetElementalModifier(target.unit).Exact();
        }
        return (float)value;
    }

    public float GetDynamicValue(Unit? unit) => (float)DynamicPart(unit);

    double DynamicPart(Unit? unit)
    {
        if (unit == null || skillEffectData.dynamicValue == 0) return 0;
        double stat = skillEffectData.dynamicStat switch
        {
            Stats.MaxHp => unit.GetBaseStats().hp + (includeAdditionalStats ? unit.GetAdditionalStats().hp : 0),
            Stats.Attack => unit.GetBaseStats().attack + (includeAdditionalStats ? unit.GetAdditionalStats().attack : 0),
            Stats.CurrentHpValue => unit.currentHp,
            Stats.CurrentHpRatio => (double)unit.currentHp / unit.GetTotalStats().hp,
            Stats.MissingHpValue => unit.GetTotalStats().hp - unit.currentHp,
            Stats.MissingHpRatio => 1 - (double)unit.currentHp / unit.GetTotalStats().hp,
            _ => 0,
        };
        return stat * skillEffectData.dynamicValue.Exact();
    }

    public void SendSkillEffectEnd(SkillEffectResult result) => OnSkillEffectEnd?.Invoke(result);

    public void SkilllEffectRefresh() => OnSkillEffectOverride?.Invoke(new SkillEffectResult(this));

    /// Changes a unit's hit points through its shields and life protection; answers the change really made.
    public float AddHp(Unit unit, float adder, SkillEffectFlags flags = SkillEffectFlags.None) => unit.AddHp(adder, flags);

    /// The record's trigger conditions, seen from the sender towards the holder.
    protected bool TriggerConditionsHold() => skillEffectData.IsTriggerConditionValidated(sender.unit, target.unit);

    /// A result of this effect with its remaining turns.
    protected SkillEffectResult Report(float value = 0, float secondaryValue = 0) =>
        new(this) { value = value, secondaryValue = secondaryValue, remainingTurn = remainingTurn };

    /// Takes opposed effects off the target, the last one first. Each of them is rolled for, whatever its chance.
    public List<SkillEffect> RemoveEffectsIncompatible()
    {
        var removed = new List<SkillEffect>();
        if (target.unit is not { } unit || incompatibleEffects.Count == 0) return removed;

        var attached = unit.GetSkillEffects();
        for (int i = attached.Count - 1; i >= 0; i--)
        {
            if (i >= attached.Count || !incompatibleEffects.TryGetValue(attached[i].skillEffectData.type, out float percent)) continue;
            if (percent <= RandomHelper.GetNextDeterministic(100)) continue;
            removed.Add(attached[i]);
            unit.RemoveSkillEffect(attached[i]);
        }
        return removed;
    }

    /// The part of a received effect's chance that this effect takes away because it opposes it.
    public float ResistanceCauseByIncompatibleEffect(SkillEffectData received, float originalValue) =>
        incompatibleEffects.TryGetValue(received.type, out float percent) && TriggerConditionsHold() ? percent * originalValue / 100 : 0;

    /// After a death only the killing blow, failures and effects that bring units onto the field remain worth showing.
    public void RemoveIncompatibleEffectResultsOnDeath(SkillEffect currentEffect, List<SkillEffectResult?> effectResults) =>
        effectResults.RemoveAll(result => result != null && result.source != currentEffect && result.source is not SkillFailureEffect
            && result.source.skillEffectData.type is not (SkillEffectType.Resurrect or SkillEffectType.Invocation));
}
