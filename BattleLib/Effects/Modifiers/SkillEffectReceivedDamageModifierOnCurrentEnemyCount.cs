/*
 * Scales a change of received damage with the number of enemies that count. Count writes the
 * newest number to nextStep, while damage uses currentStep through Times. CheckSkillReactions
 * copies one to the other and gives notice, so a death during an action does not change the damage
 * until then.
 */
namespace BattleLib;

/// Changes received damage once for each living enemy, or for each dead one if `boolValue` is set. A new count takes effect from the next
/// reaction on.
[Effect(SkillEffectType.ReceivedDamageModifierOnCurrentEnemyCount)]
public sealed class SkillEffectReceivedDamageModifierOnCurrentEnemyCount : SkillEffectReceived
{
    readonly Skill? sourceSkill;
    /// <summary>
    /// The count in force. At 0 the effect changes nothing; with 3 enemies and a final value of 5,
    /// the fixed part is 15.
    /// </summary>
    int currentStep;
    int nextStep;

    public SkillEffectReceivedDamageModifierOnCurrentEnemyCount(
        SkillEffectData data,
        UnitSlot sender,
        UnitSlot target,
        UnitSlot? baseSender = null
    )
        : base(data, sender, target, baseSender)
    {
        sourceSkill = FindSourceSkill();
        Count(target.player.GetOpponent());
        // Puts the first count in force at once, without waiting for a reaction.
        currentStep = nextStep;
    }

    void Count(Player? side)
    {
        nextStep = 0;
        // A missing side counts as 0 and empty slots are skipped. Comparing with boolValue selects
        // the living if it is false and the dead if it is true.
        foreach (var slot in side?.unitSlots ?? [])
            if (slot.unit is { } unit && unit.IsDead() == Data.boolValue && Data.IsTriggerConditionValidated(unit, Holder))
                nextStep++;
    }

    public override void OnAnyUnitDeath(UnitSlot dead)
    {
        // Only deaths on the other side can change the count.
        if (Holder is { } holder && !holder.IsDead() && dead.player != holder.player)
            Count(dead.player);
    }

    protected override int Times => currentStep;

    public override float ApplyReceivedDamageModifiers(float currentValue, float originalValue, bool ignoreMitigation) =>
        Change(currentValue, originalValue, ignoreMitigation);

    public override LinkedUnitSkillResult? CheckSkillReactions(UnitSlot sourceUnitSlot, SkillType skillType)
    {
        // Conditions can change without a death, so they need a fresh count here. Without
        // conditions, the count from the last enemy death is enough.
        if (Data.HasTriggerConditions())
            Count(target!.player.GetOpponent());
        if (currentStep == nextStep)
            return null;
        currentStep = nextStep;
        return Notice(sourceSkill);
    }

    public override string Tell(SkillEffectResult result) => $"takes {Change(result)} damage for each enemy";
}
