/*
 * Notes possible targets when the holder is targeted, and strikes back once the results are known.
 * OnUnitTargeted fills validCounterTargets, a check of the side or of the effect type decides
 * whether the action calls for a counter, and StrikeBack takes the attacker off the list and uses
 * the linked skill. ClearUnitSkillEffect empties the list when a new action begins. The subclass
 * keeps this path and replaces the event that starts it.
 */
namespace BattleLib;

/// Counters attackers that took hit points from the holder with a skill for a certain side, once per attacker and action.
[Effect(SkillEffectType.Counter, Needs = EffectNeeds.Skill)]
public class SkillEffectCounter(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffectAnswering(data, sender, target, true, baseSender)
{
    readonly List<Unit> validCounterTargets = [];

    public override void OnUnitTargeted(UnitSlot sourceUnitSlot)
    {
        // The condition is judged before the skill has done anything, so hit points lost to it do
        // not count yet.
        if (sourceUnitSlot.unit is { } source && Data.IsTriggerConditionValidated(source, Holder))
            validCounterTargets.Add(source);
    }

    public override void ClearUnitSkillEffect() => validCounterTargets.Clear();

    public override LinkedUnitSkillResult? CheckCounterOnSkillSide(
        UnitSlot sourceUnitSlot,
        UnitActionTargetSide targetSide,
        Few<SkillEffectResult?> skillEffectResults
    )
    {
        var side = (UnitActionTargetSide)(int)Data.hardValue;
        if (side != UnitActionTargetSide.Both && side != targetSide)
            return null;
        // One loss among the results is enough. A missing result compares as false.
        return skillEffectResults.Any(static r => r?.targetHPChange < 0) ? StrikeBack(sourceUnitSlot) : null;
    }

    protected LinkedUnitSkillResult? StrikeBack(UnitSlot attacker)
    {
        // The order matters: during a cooldown the attacker stays on the list, but once Remove has
        // succeeded the entry is used up, even if the lock or the roll below prevents the counter.
        if (IsCoolingDown || attacker.unit is not { } unit || !validCounterTargets.Remove(unit))
            return null;
        // A locked ActionA does not stop skills with the Distance flag.
        if (
            !LinkedSkill.IsFlagSet(SkillInfoFlags.Distance)
            && Data.FollowIncapacitatedRules()
            && Holder?.IsSkillLocked(SkillType.ActionA) == true
        )
            return null;
        // A roll equal to the chance still succeeds.
        return Exact.Percent(Data.secondaryValue) < RandomHelper.GetNextDeterministic(100) ? null : Launch(attacker);
    }

    /// <summary>
    /// The check of the type leaves out the subclass, which is a SkillEffectCounter too.
    /// </summary>
    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectCounter other && other.Data.type == SkillEffectType.Counter ? AbsorbCounter(other) : null;

    /// Counters with different skills exist side by side.
    protected SkillEffectResult? AbsorbCounter(SkillEffectCounter other)
    {
        // An id of −1 on either side skips the comparison: skills 12 and 15 stay side by side, but
        // −1 and 15 merge.
        var bothKnown = LinkedSkill.skillId != -1 && other.LinkedSkill.skillId != -1;
        if (bothKnown && (LinkedSkill.skillId != other.LinkedSkill.skillId || Data.hardValue != other.Data.hardValue))
            return null;
        return Absorb(other, remainingTurn < other.remainingTurn);
    }

    public override string Tell(SkillEffectResult result) => $"will counter with {LinkedSkill}";
}

/// Counters attackers that apply an effect of a certain type to the holder.
[Effect(SkillEffectType.CounterEffectType, Needs = EffectNeeds.Skill)]
public sealed class SkillEffectCounterEffectType(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffectCounter(data, sender, target, baseSender)
{
    /// <summary>
    /// Switches off the answer to lost hit points.
    /// </summary>
    public override LinkedUnitSkillResult? CheckCounterOnSkillSide(
        UnitSlot sourceUnitSlot,
        UnitActionTargetSide targetSide,
        Few<SkillEffectResult?> skillEffectResults
    ) => null;

    /// <summary>
    /// Here hardValue holds an effect type instead of a side, so AbsorbCounter keeps counters to
    /// different types apart.
    /// </summary>
    public override LinkedUnitSkillResult? CheckCounterOnEffectType(UnitSlot sourceUnitSlot, SkillEffectType effectType) =>
        (int)effectType == (int)Data.hardValue ? StrikeBack(sourceUnitSlot) : null;

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectCounterEffectType other ? AbsorbCounter(other) : null;

    public override string Tell(SkillEffectResult result) => $"will counter {(SkillEffectType)Data.hardValue} with {LinkedSkill}";
}
