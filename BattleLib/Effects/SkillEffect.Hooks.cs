namespace Tarnwick.BattleLib;

/// The questions that a holder asks its effects. In a value chain each effect receives what the one before it answered
/// as `currentValue`, and what entered the chain as `originalValue`.
public abstract partial class SkillEffect
{
    public virtual int CompareTo(SkillEffect? other) => other == null ? 1 : priority.CompareTo(other.priority);

    /// Once, for an instant effect; right after attaching, for a lasting one.
    public abstract SkillEffectResult Apply(UnitSlot target);

    /// At the start of each turn of the holder's side.
    public virtual SkillEffectResult? ApplyStartTurn(UnitSlot target) => null;

    /// At the end of each turn of the holder's side. The effect is removed when it is finished afterwards.
    public virtual SkillEffectResult? ApplyEndTurn(UnitSlot target)
    {
        if (remainingTurn > 0) remainingTurn--;
        return null;
    }

    /// Adds this effect's share to the holder's bonus stats.
    public virtual void CalulateStats(UnitStats unitStats, UnitStats baseStats) { }

    /// An answer means that this attached effect absorbed the new one, which is then dropped.
    public abstract SkillEffectResult? TryToOverride(SkillEffect newEffect);

    /// Just before the effect leaves its holder, whatever the reason.
    public virtual void OnSkillRemoval() => SendSkillEffectEnd(new SkillEffectResult(this));

    /// Takes over what the new effect brings. The place in the holder's order stays.
    public virtual void Override(SkillEffect newEffect)
    {
        remainingTurn = newEffect.remainingTurn;
        skillEffectData = newEffect.skillEffectData;
        sender = newEffect.sender;
        target = newEffect.target;
        baseSender = newEffect.baseSender;
        finalValue = ComputeFinalValue();
    }

    /// The holder turned into another unit, or back.
    public virtual void OnUnitBaseStatChanged() { }

    public virtual bool IsFinished() => remainingTurn <= 0;

    /// Damage that the holder deals; positive.
    public virtual float ApplyInflictedDamageModifiers(float currentValue, float originalValue) => currentValue;

    /// Damage that the holder takes; positive.
    public virtual float ApplyReceivedDamageModifiers(float currentValue, float originalValue, bool ignoreMitigation) => currentValue;

    /// The same damage once more, for modifiers that no hit can ignore.
    public virtual float ApplyReceivedDamageModifiersBypassingIgnoreMitigation(float currentValue, float originalValue) => currentValue;

    /// A loss of hit points; negative.
    public virtual float ApplyDamageMitigations(float currentValue, float originalValue) => currentValue;

    public virtual float ApplyInflictedHealModifiers(float currentValue, float originalValue) => currentValue;

    public virtual float ApplyReceivedHealModifiers(float currentValue, float originalValue, bool ignoreMitigation) => currentValue;

    public virtual float ApplyHealMitigations(float currentValue, float originalValue) => currentValue;

    /// True when the holder may not use skills of this type and side.
    public virtual bool PreventSkills(SkillType skillType, UnitActionTargetSide skillSide) => false;

    /// Chance, in percent points, of a record that the holder launches.
    public virtual float ApplyInflictedEffectProcChanceModifier(SkillEffectData launched, float currentValue, float originalValue) => currentValue;

    /// Chance of a record that is launched at the holder.
    public virtual float ApplyReceivedEffectProcResistance(SkillEffectData received, float currentValue, float originalValue) =>
        currentValue - ResistanceCauseByIncompatibleEffect(received, originalValue);

    /// Every change of the holder's hit points, with its sign.
    public virtual float ApplyLifeProtection(float currentHpChangeValue) => currentHpChangeValue;

    /// Once for each skill that reaches the holder, before any roll for it.
    public virtual void OnUnitTargeted(UnitSlot sourceUnitSlot) { }

    /// At the start of every action of any unit.
    public virtual void ClearUnitSkillEffect() { }

    /// After another unit's skill resolved on the holder; the results are what the holder received.
    public virtual LinkedUnitSkillResult? CheckCounterOnSkillSide(
        UnitSlot sourceUnitSlot, UnitActionTargetSide targetSide, List<SkillEffectResult?> skillEffectResults) => null;

    /// After an effect of this type landed on the holder.
    public virtual LinkedUnitSkillResult? CheckCounterOnEffectType(UnitSlot sourceUnitSlot, SkillEffectType effectType) => null;

    /// After every action. Asked again and again until the answer is empty.
    public virtual LinkedUnitSkillResult? CheckSkillReactions(UnitSlot sourceUnitSlot, SkillType skillType) => null;

    /// True when skills of this side may not target the holder.
    public virtual bool PreventTargetingForSide(UnitActionTargetSide skillSide) => false;

    /// True when the holder's skill fails at its launch.
    public virtual bool IsSkillLaunchPrevented(Skill skill, Unit? baseTarget) => false;

    public virtual bool CanBeLaunchOnEmptySlot() => false;

    /// The effect is gone for good: it left its holder, was absorbed, was instant, or its battle starts again.
    /// Whoever listens to an event of the battle or of a unit stops here.
    public virtual void OnDropped() { }
}
