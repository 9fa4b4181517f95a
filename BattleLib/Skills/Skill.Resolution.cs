/*
 * Runs one use of a skill from its records to a finished SkillResult. CalculateEffect goes through
 * the records and their targets; CanReach decides whether a unit qualifies, and Land rolls,
 * applies the effect and adds its report. The units noted by CanReach are then handed to
 * AskForCounters, which relies on the reports that Land has added. Post-action effects come last,
 * so they receive a result that already holds the counters.
 */
namespace BattleLib;

/// Carries out a skill: for each effect record it selects the targets, rolls the dice, applies the effects that succeed, and collects the
/// counters. The number and order of random draws is part of a battle's result.
public sealed partial class Skill
{
    /// <summary>
    /// The sender's slot must hold a unit. forcedTargets only narrows the targets that a record
    /// selects; it adds none.
    /// </summary>
    public SkillResult CalculateEffect(
        UnitSlot senderSlot,
        UnitSlot? targetSlot,
        bool bypassSkillPrevention = false,
        IReadOnlyList<UnitSlot>? forcedTargets = null,
        bool ignoreCounters = false,
        bool allowPostActions = true,
        UnitSlot? baseSender = null
    )
    {
        var result = senderSlot.player.battle.reports.Of(this);
        var sender = senderSlot.unit!;
        // A prevented use ends here: it gains no energy, uses up no one-time record and makes no
        // roll in Land.
        if (!bypassSkillPrevention && sender.IsSkillLaunchPrevented(this, targetSlot?.unit) is { } prevention)
        {
            result.status = SkillResultStatus.Prevented;
            result.statusSourceEffect = prevention;
            return result;
        }

        result.ultimateSkillEnergy = ultimateSkillEnergyGain;
        // Shared by all records of this use, so that a unit hit by several of them is noted once.
        // The list goes back to the battle on every way out.
        using var reached = sender.player.battle.unitLists.Rent();
        // Records that are added during the use take effect in the next one.
        var count = skillEffectDatas.Count;
        // The second bound guards against records that are removed during the use.
        for (var i = 0; i < count && i < skillEffectDatas.Count; i++)
        {
            var data = skillEffectDatas[i];
            if (data.canBeUseOnlyOneTime)
            {
                if (data.isAlreadyUse)
                    continue;
                // Marked before the targets are known, so the record is spent even if it finds
                // none or its roll misses.
                data.isAlreadyUse = true;
            }
            var targets = data.GetTarget(senderSlot, targetSlot);
            for (var t = 0; t < targets.Count; t++)
            {
                var slot = targets[t];
                if (forcedTargets != null && !forcedTargets.Contains(slot))
                    continue;
                // An empty slot skips these checks; Land decides whether the effect can act there.
                if (slot.unit != null && !CanReach(data, senderSlot, sender, slot.unit, targetSlot, reached.List))
                    continue;
                Land(data, senderSlot, sender, slot, targetSlot, ignoreCounters, baseSender, result);
            }
        }

        // Without this condition a counter could call forth another counter in reply.
        if (skillType != SkillType.Counter)
            AskForCounters(senderSlot, sender, reached.List, result);
        if (allowPostActions)
            sender.player.battle.CheckPostActionEffects(result, senderSlot);
        return result;
    }

    bool CanReach(SkillEffectData data, UnitSlot senderSlot, Unit sender, Unit unit, UnitSlot? skillTarget, List<Unit> reached)
    {
        // Noted before the checks below, so a unit is told that it was targeted even if the record
        // then cannot affect it.
        if (!reached.Contains(unit))
        {
            reached.Add(unit);
            unit.OnUnitTargeted(senderSlot);
        }
        var isForDead = data.type.Kind() is EffectKind.Revives or EffectKind.Summons;
        // Reviving and summoning need a dead unit, all other kinds a living one.
        return unit.IsDead() == isForDead
            && !(unit.IsOwned() && IsFlagSet(SkillInfoFlags.CannotTargetOwnedUnit))
            && !(unit.IsMercenary() && IsFlagSet(SkillInfoFlags.CannotTargetMercenary))
            && data.IsStartConditionValidated(sender, unit, skillTarget?.unit);
    }

    void Land(
        SkillEffectData data,
        UnitSlot senderSlot,
        Unit sender,
        UnitSlot slot,
        UnitSlot? skillTarget,
        bool ignoreCounters,
        UnitSlot? baseSender,
        SkillResult result
    )
    {
        float baseChance = data.probabilty;
        var chance = data.BypassChanceModifier() ? baseChance : sender.ApplyInflictedEffectProcChanceModifier(data, baseChance);
        // Resistance works on the chance that the sender's modifiers have already changed.
        var final =
            data.BypassResistanceModifier() || slot.unit == null ? chance : slot.unit.ApplyReceivedEffectProcResistance(data, chance);
        // Drawn even if the chance is 0 or 100, which keeps the sequence of draws independent of
        // modifiers. With a base chance of 50 and a final one of 30, a roll of 20 succeeds, 40 is
        // reported as a failure and 70 leaves no trace.
        var roll = RandomHelper.GetNextDeterministic(100);

        SkillEffect? effect;
        SkillEffectResult? effectResult;
        if (final > roll)
        {
            effect = senderSlot.player.battle.reports.Build(data, senderSlot, slot, baseSender);
            if (effect == null)
                return;
            // An effect with a duration is attached to the unit; any other acts at once. An empty
            // slot gives no report unless the effect allows it.
            if (slot.unit != null && data.duration > 0)
                effectResult = slot.unit.AttachSkillEffect(effect);
            else
                effectResult = slot.unit != null || effect.CanBeLaunchOnEmptySlot() ? effect.Apply(slot) : null;
        }
        else if (baseChance > roll)
        {
            effect = Failure(data, senderSlot, sender, slot, skillTarget, baseChance, chance, roll);
            effectResult = effect.Apply(slot);
        }
        else
            return;
        if (effectResult == null)
            return;

        result.EffectsOn(slot).skillEffectResults.Add(effectResult);
        if (effect is SkillFailureEffect)
            return;

        // A unit does not counter itself.
        if (
            !ignoreCounters
            && !data.IgnoreCounter()
            && slot.unit != null
            && slot.unit != sender
            && skillType != SkillType.Counter
            && slot.unit.CheckCounterOnEffectType(senderSlot, data.type) is { } counters
        )
            effectResult.linkedSkillResults.AddRange(counters);
        // Also copied to the skill's own result, including those that applying the effect itself
        // has linked.
        if (effectResult.HasLinkedResults)
            result.linkedSkillResults.AddRange(effectResult.linkedSkillResults);
        if (effect.RemoveEffectsIncompatible() is { Count: > 0 } removed)
            effectResult.removedSkillEffects.AddRange(removed);
    }

    /// The roll alone would have been sufficient, but a modifier stopped the effect. Finds the modifier, for the report.
    static SkillFailureEffect Failure(
        SkillEffectData data,
        UnitSlot senderSlot,
        Unit sender,
        UnitSlot slot,
        UnitSlot? skillTarget,
        float baseChance,
        float chance,
        int roll
    )
    {
        SkillEffect? cause = null;
        UnitSlot? source = null;
        var opposed = false;
        // With a base chance of 50 and a roll of 40, a chance of 30 after the sender's modifiers
        // already fails, so the cause lies there. Had it been 45, only the target's resistance
        // could have stopped the effect.
        if (chance <= roll)
        {
            cause = sender.GetInflictedEffectCausingFailure(data, baseChance, roll);
            source = senderSlot;
        }
        else if (slot.unit != null)
        {
            cause = slot.unit.GetReceivedEffectCausingFailure(data, baseChance, roll);
            source = slot;
            opposed = slot.unit.FailureCausingByResistance(data, baseChance);
        }
        return new(cause, source, data, senderSlot, skillTarget, opposed);
    }

    void AskForCounters(UnitSlot senderSlot, Unit sender, List<Unit> reached, SkillResult result)
    {
        var side = GetSkillTargetSideNoDefault();
        for (var i = 0; i < reached.Count; i++)
        {
            var unit = reached[i];
            // Units without a report in this result, for instance because each roll missed
            // outright, are not asked.
            if (unit == sender || !unit.CanAnswer() || result.FindEffectsOn(unit.unitSlot) is not { } effects)
                continue;
            if (unit.CheckCounterOnSkillSide(senderSlot, side, effects.skillEffectResults) is { } counters)
                result.linkedSkillResults.AddRange(counters);
        }
    }
}
