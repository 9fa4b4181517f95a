namespace BattleLib;

public delegate void SkillEffectEventHandler(SkillEffectResult result);

/// One effect of a skill on one slot. An instant effect is applied once; a lasting one is attached to the unit and implements the hooks in
/// SkillEffect.Hooks.cs. The unit of an attached effect is called its holder.
public abstract partial class SkillEffect : IComparable<SkillEffect>
{
    public SkillEffectData? skillEffectData;
    public UnitSlot? sender;
    public UnitSlot? target;
    public UnitSlot? baseSender;
    public float finalValue;
    public int remainingTurn;
    public readonly bool includeAdditionalStats;

    /// The hooks that its class overrides. Set when it is attached.
    internal Hooks hooks;

    /// Whether its holder has it in its list.
    internal bool isAttached;

    /// For the battle scene.
    public event SkillEffectEventHandler? OnSkillEffectEnd;
    public event SkillEffectEventHandler? OnSkillEffectOverride;

    protected SkillEffect(
        SkillEffectData? skillEffectData,
        UnitSlot? sender,
        UnitSlot? target,
        bool includeAdditionalStats,
        UnitSlot? baseSender
    )
    {
        this.includeAdditionalStats = includeAdditionalStats;
        Begin(skillEffectData, sender, target, baseSender);
    }

    /// Sets the values of a new effect, or of a hit or heal that is used again.
    internal void Begin(SkillEffectData? skillEffectData, UnitSlot? sender, UnitSlot? target, UnitSlot? baseSender)
    {
        this.skillEffectData = skillEffectData;
        this.sender = sender;
        this.target = target;
        this.baseSender = baseSender;
        if (skillEffectData == null)
            return;
        remainingTurn = skillEffectData.duration;
        if (target?.unit != null)
            finalValue = ComputeFinalValue();
    }

    /// The record. Only a <see cref="SkillFailureEffect"/> has none.
    protected SkillEffectData Data => skillEffectData!;

    protected Unit? Holder => target?.unit;

    /// The order among the effects of the holder; lower values come first.
    public int priority => target?.player.battle.GetEffectPriority(Data.type) ?? 0;

    /// The effect types that this effect prevents, with the chance in percent.
    public IReadOnlyDictionary<SkillEffectType, float>? incompatibleEffects => target?.player.battle.OppositionsOf(Data.type);

    public bool useElementalForFinalValue => ElementalModifierHelper.IsEffectTypeInfluencedByElements(Data.type);

    /// Whether the trigger conditions are met, with the sender as source and the holder as target.
    protected bool IsTriggered => Data.IsTriggerConditionValidated(sender?.unit, Holder);

    /// (fixed part + share of a stat) × elements.
    public float ComputeFinalValue()
    {
        var from = Data.dynamicSource == Source.Sender ? sender?.unit : Holder;
        var value = Exact.Widen(Data.hardValue) + Dynamic(from);
        if (useElementalForFinalValue && !Data.DoesNeutralDamage() && sender?.unit != null && Holder != null)
            value *= Exact.Widen(sender.unit.GetElementalModifier(Holder));
        return (float)value;
    }

    public float GetDynamicValue(Unit? unit) => (float)Dynamic(unit);

    double Dynamic(Unit? unit)
    {
        if (unit == null || Data.dynamicValue == 0)
            return 0;
        double stat = Data.dynamicStat switch
        {
            Stats.MaxHp => unit.GetBaseStats().hp + (includeAdditionalStats ? unit.GetAdditionalStats().hp : 0),
            Stats.Attack => unit.GetBaseStats().attack + (includeAdditionalStats ? unit.GetAdditionalStats().attack : 0),
            Stats.CurrentHpValue => unit.currentHp,
            Stats.CurrentHpRatio => (double)unit.currentHp / unit.GetTotalStats().hp,
            Stats.MissingHpValue => unit.GetTotalStats().hp - unit.currentHp,
            Stats.MissingHpRatio => 1 - (double)unit.currentHp / unit.GetTotalStats().hp,
            _ => 0,
        };
        return Exact.Widen(Data.dynamicValue) * stat;
    }

    public void SendSkillEffectEnd(SkillEffectResult result) => OnSkillEffectEnd?.Invoke(result);

    public void SkilllEffectRefresh() => OnSkillEffectOverride?.Invoke(new());

    public float AddHp(Unit unit, float adder, SkillEffectFlags flags = SkillEffectFlags.None) => unit.AddHp(adder, flags);

    /// Removes opposed effects from the target. Each one costs a roll, and the last attached one comes first.
    public IReadOnlyList<SkillEffect> RemoveEffectsIncompatible()
    {
        if (Holder is not { } unit || incompatibleEffects is not { } opposites)
            return [];
        List<SkillEffect>? removed = null;
        var attached = unit.attachedSkillEffects;
        for (var i = attached.Count - 1; i >= 0; i--)
        {
            if (i >= attached.Count || attached[i].skillEffectData is not { } data || !opposites.TryGetValue(data.type, out var percent))
                continue;
            if (percent <= RandomHelper.GetNextDeterministic(100))
                continue;
            var opposed = attached[i];
            (removed ??= []).Add(opposed);
            unit.RemoveSkillEffect(opposed);
        }
        return removed ?? (IReadOnlyList<SkillEffect>)[];
    }

    /// By how much this effect reduces the chance of an opposed effect.
    public float ResistanceCauseByIncompatibleEffect(SkillEffectData received, float originalValue) =>
        incompatibleEffects is { } opposites && opposites.TryGetValue(received.type, out var percent) && IsTriggered
            ? percent * originalValue / 100
            : 0;

    protected SkillEffectResult Report(double value = 0, double secondaryValue = 0)
    {
        var result = sender!.player.battle.reports.Of(this);
        result.value = (float)value;
        result.secondaryValue = (float)secondaryValue;
        result.remainingTurn = remainingTurn;
        return result;
    }

    /// The usual end of <see cref="TryToOverride"/>: adopts the values of the new effect if asked to, and applies this effect again in any
    /// case.
    protected SkillEffectResult? Absorb(SkillEffect newEffect, bool takeOver)
    {
        if (takeOver)
            Override(newEffect);
        return Apply(target!);
    }

    /// Reports to the battle scene that this effect has changed without a skill.
    protected LinkedUnitSkillResult Notice(Skill? sourceSkill)
    {
        var result = new SkillResult { skill = sourceSkill };
        result.EffectsOn(target!).skillEffectResults.Add(Apply(target!));
        return new()
        {
            unitSlot = sender,
            target = target,
            skillResult = result,
            linkedSkillType = LinkedSkillType.Counter,
        };
    }

    /// The skill to name in reports of this effect: that of its blessing, or the sender's first passive.
    protected Skill? FindSourceSkill() => Data.parentBlessing?.Skill ?? sender?.unit?.GetSkillFromType(SkillType.Passive1);
}
