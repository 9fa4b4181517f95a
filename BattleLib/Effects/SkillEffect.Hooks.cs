namespace BattleLib;

/// The hooks of an effect. Each class overrides only those that it needs. Most are called during an action only, because they may roll dice
/// or use up the effect, as a shield does; the interface may ask the questions below at any time.
public abstract partial class SkillEffect
{
    public virtual int CompareTo(SkillEffect? other) => priority - (other?.priority ?? 0);

    /// Called once, when an instant effect is applied or a lasting one has been attached.
    public abstract SkillEffectResult? Apply(UnitSlot target);

    public virtual SkillEffectResult? ApplyStartTurn(UnitSlot target) => null;

    /// Counts down the turns. Finished effects are removed afterwards.
    public virtual SkillEffectResult? ApplyEndTurn(UnitSlot target)
    {
        if (remainingTurn > 0)
            remainingTurn--;
        return null;
    }

    /// Adds the changes by this effect to the holder's stats.
    public virtual void CalulateStats(ref UnitStats unitStats, UnitStats baseStats) { }

    /// Lets this attached effect absorb a new one. If the result is not null, it is shown to the player and the new effect is dropped.
    public virtual SkillEffectResult? TryToOverride(SkillEffect newEffect) => null;

    public virtual void OnSkillRemoval() => OnSkillEffectEnd?.Invoke(new() { source = this });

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

    // Damage and heals as positive values. The hooks are called in this order.

    public virtual float ApplyInflictedDamageModifiers(float currentValue, float originalValue) => currentValue;

    public virtual float ApplyReceivedDamageModifiers(float currentValue, float originalValue, bool ignoreMitigation) => currentValue;

    public virtual float ApplyReceivedDamageModifiersBypassingIgnoreMitigation(float currentValue, float originalValue) => currentValue;

    public virtual float ApplyInflictedHealModifiers(float currentValue, float originalValue) => currentValue;

    public virtual float ApplyReceivedHealModifiers(float currentValue, float originalValue, bool ignoreMitigation) => currentValue;

    // Changes of hit points; negative for damage.

    public virtual float ApplyDamageMitigations(float currentValue, float originalValue) => currentValue;

    public virtual float ApplyHealMitigations(float currentValue, float originalValue) => currentValue;

    public virtual float ApplyLifeProtection(float currentHpChangeValue) => currentHpChangeValue;

    public virtual float ApplyInflictedEffectProcChanceModifier(SkillEffectData launched, float currentValue, float originalValue) =>
        currentValue;

    public virtual float ApplyReceivedEffectProcResistance(SkillEffectData received, float currentValue, float originalValue) =>
        currentValue - ResistanceCauseByIncompatibleEffect(received, originalValue);

    // Questions, which change nothing.

    public virtual bool PreventSkills(SkillType skillType, UnitActionTargetSide skillSide) => false;

    /// The holder cannot counter skills.
    public virtual bool PreventsAnswers => false;

    public virtual bool PreventTargetingForSide(UnitActionTargetSide skillSide) => false;

    /// The slot that the holder must target when it aims at this side.
    public virtual UnitSlot? GetForcedTarget(Player team) => null;

    public virtual bool CanBeLaunchOnEmptySlot() => false;

    /// Whether the holder can react although it is dead.
    public virtual bool AnswersFromTheGround => false;

    // Reactions to actions.

    /// Called when the holder uses a skill. It may roll for it.
    public virtual bool IsSkillLaunchPrevented(Skill skill, Unit? baseTarget) => false;

    /// Called when a skill targets the holder, before the first roll.
    public virtual void OnUnitTargeted(UnitSlot sourceUnitSlot) { }

    /// Called when a unit of either side has died.
    public virtual void OnAnyUnitDeath(UnitSlot dead) { }

    /// Called when a new action begins.
    public virtual void ClearUnitSkillEffect() { }

    public virtual LinkedUnitSkillResult? CheckCounterOnSkillSide(
        UnitSlot sourceUnitSlot,
        UnitActionTargetSide targetSide,
        Few<SkillEffectResult?> skillEffectResults
    ) => null;

    public virtual LinkedUnitSkillResult? CheckCounterOnEffectType(UnitSlot sourceUnitSlot, SkillEffectType effectType) => null;

    /// Called after every action of any unit, repeatedly until the result is null.
    public virtual LinkedUnitSkillResult? CheckSkillReactions(UnitSlot sourceUnitSlot, SkillType skillType) => null;
}
