/*
 * Answers an action with the linked skill as long as nblaunchAllowed is above 0. Apply fills that
 * count and CheckSkillReactions spends it. At 0 the effect is finished, whatever turns remain.
 */
namespace BattleLib;

/// Uses its skill after actions that meet its conditions, for a limited number of times.
[Effect(SkillEffectType.ReactionOnCondition, Needs = EffectNeeds.Skill, AnswersAnybody = true)]
public sealed class SkillEffectConditionalReaction(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffectAnswering(data, sender, target, false, baseSender)
{
    int nblaunchAllowed;

    public override SkillEffectResult? Apply(UnitSlot target)
    {
        nblaunchAllowed = (int)Data.hardValue;
        return Report();
    }

    public override bool IsFinished() => remainingTurn <= 0 || nblaunchAllowed <= 0;

    public override LinkedUnitSkillResult? CheckSkillReactions(UnitSlot sourceUnitSlot, SkillType skillType)
    {
        if (nblaunchAllowed <= 0 || !Data.IsTriggerConditionValidated(sourceUnitSlot.unit, Holder) || IsCoolingDown)
            return null;
        // Counted before the launch, so that a check caused by the skill itself already sees the
        // lower number.
        nblaunchAllowed--;
        var launched = Launch(sourceUnitSlot);
        // The launched skill may have led to the removal of this effect already.
        if (nblaunchAllowed == 0 && Holder?.attachedSkillEffects.Contains(this) == true)
            Holder.RemoveSkillEffect(this);
        return launched;
    }

    /// <summary>
    /// Absorb applies this effect again, so even a new one with no more uses refills the count.
    /// </summary>
    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectConditionalReaction other && other.LinkedSkill.skillId == LinkedSkill.skillId
            ? Absorb(other, other.Data.hardValue > Data.hardValue)
            : null;

    public override string Tell(SkillEffectResult result) => $"will react with {LinkedSkill}";
}
