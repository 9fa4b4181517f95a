namespace Tarnwick.BattleLib;

public sealed partial class Skill
{
    /// Turns one use of the skill into effects on units. The number and order of the rolls made here is part of a battle's
    /// result: one for each slot that could receive an effect, none for a slot that is skipped.
    public SkillResult CalculateEffect(
        UnitSlot sender, UnitSlot? target, bool bypassSkillPrevention = false, IReadOnlyList<UnitSlot>? forcedTargets = null,
        bool ignoreCounters = false, bool allowPostActions = true, UnitSlot? baseSender = null)
    {
        var result = new SkillResult(this);
        if (!bypassSkillPrevention && sender.unit!.IsSkillLaunchPrevented(this, target?.unit) is { } preventing)
        {
            result.status = SkillResultStatus.Prevented;
            result.statusSourceEffect = preventing;
            return result;
        }
        result.ultimateSkillEnergy = ultimateSkillEnergyGain;

        var reached = new List<Unit>();
        // Records that this use grafts onto the skill wait for the next use.
        int count = skillEffectDatas.Count;
        for (int i = 0; i < count && i < skillEffectDatas.Count; i++)
        {
            var data = skillEffectDatas[i];
            if (data.canBeUseOnlyOneTime)
            {
                if (data.isAlreadyUse) continue;
                data.isAlreadyUse = true;
            }
            var slots = data.GetTarget(sender, target);
            for (int s = 0; s < slots.Count; s++)
            {
                if (forcedTargets != null && !forcedTargets.Contains(slots[s])) continue;
                if (!CanReach(data, sender, slots[s], target, reached)) continue;
                Land(data, sender, slots[s], target, baseSender, ignoreCounters, result);
            }
        }

        if (skillType != SkillType.Counter) AskForCounters(sender, reached, result);
        if (allowPostActions) sender.player.battle.CheckPostActionEffects(result, sender);
        return result;
    }

    bool CanReach(SkillEffectData data, UnitSlot sender, UnitSlot slot, UnitSlot? target, List<Unit> reached)
    {
        if (slot.unit is not { } unit) return true;
        if (!reached.Contains(unit))
        {
            reached.Add(unit);
            unit.OnUnitTargeted(sender);
        }
        bool actsOnDead = data.type is SkillEffectType.Resurrect or SkillEffectType.Invocation;
        return unit.IsDead() == actsOnDead
            && !(unit.IsOwned() && IsFlagSet(SkillInfoFlags.CannotTargetOwnedUnit))
            && !(unit.IsMercenary() && IsFlagSet(SkillInfoFlags.CannotTargetMercenary))
            && data.IsStartConditionValidated(sender.unit, unit, target?.unit);
    }

    /// Rolls for one effect on one slot and carries it out.
    void Land(
        SkillEffectData data, UnitSlot sender, UnitSlot slot, UnitSlot? target, UnitSlot? baseSender, bool ignoreCounters, SkillResult result)
    {
        float authored = data.probabilty;
        float chance = data.BypassChanceModifier() ? authored : sender.unit!.ApplyInflictedEffectProcChanceModifier(data, authored);
        float final = data.BypassResistanceModifier() || slot.unit == null ? chance : slot.unit.ApplyReceivedEffectProcResistance(data, chance);
        int roll = RandomHelper.GetNextDeterministic(100);

        if (final <= roll)
        {
            if (authored > roll) ResultsOf(slot, result).Add(Failure(data, sender, slot, target, authored, chance, roll).Apply(slot));
            return;
        }

        if (SkillEffectBuilder.Build(data, sender, slot, baseSender) is not { } effect)
        {
            Battle.Warn($"Skill {skillId} holds an effect of type {data.type}, which does nothing");
            return;
        }
        if (slot.unit == null && !effect.CanBeLaunchOnEmptySlot())
        {
            effect.OnDropped();
            return;
        }

        bool lasts = slot.unit != null && data.duration > 0;
        var effectResult = lasts ? slot.unit!.AttachSkillEffect(effect) : effect.Apply(slot);
        ResultsOf(slot, result).Add(effectResult);

        if (!ignoreCounters && !data.IgnoreCounter() && slot.unit != null && slot != sender && skillType != SkillType.Counter
            && slot.unit.CheckCounterOnEffectType(sender, data.type) is { } counters)
        {
            effectResult.linkedSkillResults.AddRange(counters);
        }
        result.linkedSkillResults.AddRange(effectResult.linkedSkillResults);
        effectResult.removedSkillEffects.AddRange(effect.RemoveEffectsIncompatible());
        if (!lasts) effect.OnDropped();
    }

    /// The roll would have passed without modifiers: names the one that stopped it.
    static SkillFailureEffect Failure(
        SkillEffectData data, UnitSlot sender, UnitSlot slot, UnitSlot? target, float authored, float chance, int roll)
    {
        var aim = target ?? slot;
        if (chance <= roll)
        {
            return new(sender.unit!.GetInflictedEffectCausingFailure(data, authored, roll), sender, data, sender, aim, false);
        }
        if (slot.unit is not { } unit) return new(null, null, data, sender, aim, false);
        return new(unit.GetReceivedEffectCausingFailure(data, authored, roll), slot, data, sender, aim, unit.FailureCausingByResistance(data, authored));
    }

    void AskForCounters(UnitSlot sender, List<Unit> reached, SkillResult result)
    {
        foreach (var unit in reached)
        {
            if (unit.unitSlot == sender || IsAfflicted(unit)) continue;
            var received = result.unitEffects.Find(effect => effect.unitSlot == unit.unitSlot);
            if (received == null) continue;
            var counters = unit.CheckCounterOnSkillSide(sender, GetSkillTargetSideNoDefault(), received.skillEffectResults);
            if (counters != null) result.linkedSkillResults.AddRange(counters);
        }
    }

    static List<SkillEffectResult?> ResultsOf(UnitSlot slot, SkillResult result)
    {
        foreach (var effect in result.unitEffects) if (effect.unitSlot == slot) return effect.skillEffectResults;
        var added = new UnitEffect(slot);
        result.unitEffects.Add(added);
        return added.skillEffectResults;
    }
}
