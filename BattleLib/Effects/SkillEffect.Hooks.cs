namespace BattleLib;

/// The moments at which an effect may have its say. An effect overrides only those that it needs.
public abstract partial class SkillEffect
{
    public virtual int CompareTo(SkillEffect? other) => priority - (other?.priority ?? 0);

    /// Once, when an instant effect lands or a lasting one has been attached.
    public abstract SkillEffectResult? Apply(UnitSlot target);

    public virtual SkillEffectResult? ApplyStartTurn(UnitSlot target) => null;

    /// Effects count down here. One that is finished afterwards leaves its holder.
    public virtual SkillEffectResult? ApplyEndTurn(UnitSlot target)
    {
        if (remainingTurn > 0)
            remainingTurn--;
        return null;
    }

    /// Adds the effect's share to the holder's stats.
    public virtual void CalulateStats(ref UnitStats unitStats, UnitStats baseStats) { }

    /// Whether this attached effect absorbs a new one: then the answer is what the player sees, and the new one is dropped.
    public virtual SkillEffectResult? TryToOverride(SkillEffect newEffect) => null;

    public virtual void OnSkillRemoval() => OnSkillEffectEnd?.Invoke(new() { source = this });

    /// The effect is out of play for good: gone from its holder, absorbed or used. Whoever listens to others stops here.
    public virtual void Release() { }

    public virtual void Override(SkillEffect newEffect)
    {
        remainingTurn = newEffect.remainingTurn;
        skillEffectData = newEffect.skillEffectData;
        sender = newEffect.sender;
        target = newEffect.target;
        baseSender = newEffect.baseSender;
        finalValue = ComputeFinalValue();
    }

    public virtual void OnUnitBaseStatChanged() { }

    public virtual bool IsFinished() => remainingTurn <= 0;

    // Damage and heals on their way; positive amounts, in the order in which they are asked.

    public virtual float ApplyInflictedDamageModifiers(float currentValue, float originalValue) => currentValue;

    public virtual float ApplyReceivedDamageModifiers(float currentValue, float originalValue, bool ignoreMitigation) => currentValue;

    public virtual float ApplyReceivedDamageModifiersBypassingIgnoreMitigation(float currentValue, float originalValue) => currentValue;

    public virtual float ApplyInflictedHealModifiers(float currentValue, float originalValue) => currentValue;

    public virtual float ApplyReceivedHealModifiers(float currentValue, float originalValue, bool ignoreMitigation) => currentValue;

    // Changes of hit points, signed.

    public virtual float ApplyDamageMitigations(float currentValue, float originalValue) => currentValue;

    public virtual float ApplyHealMitigations(float currentValue, float originalValue) => currentValue;

    public virtual float ApplyLifeProtection(float currentHpChangeValue) => currentHpChangeValue;

    // Chances in percent.

    public virtual float ApplyInflictedEffectProcChanceModifier(SkillEffectData launched, float currentValue, float originalValue) =>
        currentValue;

    public virtual float ApplyReceivedEffectProcResistance(SkillEffectData received, float currentValue, float originalValue) =>
        currentValue - ResistanceCauseByIncompatibleEffect(received, originalValue);

    // What the holder may do, and who may aim at it.

    public virtual bool PreventSkills(SkillType skillType, UnitActionTargetSide skillSide) => false;

    /// The holder cannot strike back at skills.
    public virtual bool PreventsAnswers => false;

    public virtual bool IsSkillLaunchPrevented(Skill skill, Unit? baseTarget) => false;

    public virtual bool PreventTargetingForSide(UnitActionTargetSide skillSide) => false;

    public virtual bool CanBeLaunchOnEmptySlot() => false;

    // Actions around the holder, and its answers to them.

    /// Whether the holder may answer though it has fallen.
    public virtual bool AnswersFromTheGround => false;

    /// A skill has reached the holder, before any die was thrown for it.
    public virtual void OnUnitTargeted(UnitSlot sourceUnitSlot) { }

    /// A new action begins.
    public virtual void ClearUnitSkillEffect() { }

    public virtual LinkedUnitSkillResult? CheckCounterOnSkillSide(
        UnitSlot sourceUnitSlot,
        UnitActionTargetSide targetSide,
        Few<SkillEffectResult?> skillEffectResults
    ) => null;

    public virtual LinkedUnitSkillResult? CheckCounterOnEffectType(UnitSlot sourceUnitSlot, SkillEffectType effectType) => null;

    /// After every action of anybody. Asked again until the answer is none.
    public virtual LinkedUnitSkillResult? CheckSkillReactions(UnitSlot sourceUnitSlot, SkillType skillType) => null;
}
