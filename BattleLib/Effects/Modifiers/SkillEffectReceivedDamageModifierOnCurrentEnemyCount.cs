namespace BattleLib;

/// Changes received damage once for each enemy that counts: the living, or with `boolValue` the dead. A new count holds from the
/// next reaction on.
public sealed class SkillEffectReceivedDamageModifierOnCurrentEnemyCount : SkillEffect
{
    readonly Skill? sourceSkill;
    readonly Battle battle;
    int currentStep,
        nextStep;

    public SkillEffectReceivedDamageModifierOnCurrentEnemyCount(
        SkillEffectData data,
        UnitSlot sender,
        UnitSlot target,
        UnitSlot? baseSender = null
    )
        : base(data, sender, target, true, baseSender)
    {
        battle = target.GetPlayer().GetBattle();
        battle.OnAnyUnitDeathEvent += OnAnyUnitDeath;
        sourceSkill = FindSourceSkill();
        Count(target.GetPlayer().GetOpponent());
        currentStep = nextStep;
    }

    public override void Release() => battle.OnAnyUnitDeathEvent -= OnAnyUnitDeath;

    void Count(Player? side)
    {
        nextStep = 0;
        foreach (var slot in side?.unitSlots ?? [])
            if (slot.unit is { } unit && unit.IsDead() == Data.boolValue && Data.IsTriggerConditionValidated(unit, Holder))
                nextStep++;
    }

    void OnAnyUnitDeath(UnitSlot dead)
    {
        if (Holder is { } holder && !holder.IsDead() && dead.GetPlayer() != holder.GetPlayer())
            Count(dead.GetPlayer());
    }

    public override SkillEffectResult? Apply(UnitSlot target) =>
        Report(Exact.Ceiling(Exact.Widen(finalValue) * currentStep), Data.secondaryValue);

    public override float ApplyReceivedDamageModifiers(float currentValue, float originalValue, bool ignoreMitigation) =>
        ReceivedValue.IsUntouched(Data, currentValue, ignoreMitigation) || !IsTriggered
            ? currentValue
            : ReceivedValue.Change(
                currentValue,
                originalValue,
                Exact.Widen(finalValue) * currentStep,
                Exact.Widen(Data.secondaryValue) * currentStep
            );

    public override LinkedUnitSkillResult? CheckSkillReactions(UnitSlot sourceUnitSlot, SkillType skillType)
    {
        if (Data.HasTriggerConditions())
            Count(target!.GetPlayer().GetOpponent());
        if (currentStep == nextStep)
            return null;
        currentStep = nextStep;
        return Notice(sourceSkill);
    }

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectReceivedDamageModifierOnCurrentEnemyCount other
            ? Absorb(
                other,
                remainingTurn < other.remainingTurn || finalValue != other.finalValue || Data.secondaryValue != other.Data.secondaryValue
            )
            : null;
}
