/*
 * Counts matching deaths in nextStep as they happen and answers them later, when
 * CheckSkillReactions is called after an action. That check is repeated until it returns null, so
 * several deaths can bring several uses of the skill. The two sealed classes choose the side whose
 * deaths count and word the log.
 */
namespace BattleLib;

/// Uses its skill for each death on one side. A death during the skill's cooldown has no effect.
public abstract class SkillEffectLaunchSkillOnDeath(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender)
    : SkillEffectAnswering(data, sender, target, false, baseSender)
{
    int nextStep;

    protected abstract bool IsOfAllies { get; }

    public override void OnAnyUnitDeath(UnitSlot dead)
    {
        // The comparison reads from left to right: whether both units are on the same side must
        // equal IsOfAllies. A holder that is dead itself counts nothing, and the dead unit is the
        // source for the trigger condition.
        if (
            Holder is { } holder
            && !holder.IsDead()
            && dead.player == holder.player == IsOfAllies
            && Data.IsTriggerConditionValidated(dead.unit, holder)
        )
            nextStep++;
    }

    public override LinkedUnitSkillResult? CheckSkillReactions(UnitSlot sourceUnitSlot, SkillType skillType)
    {
        if (nextStep <= 0)
            return null;
        var pending = nextStep;
        // An ally that the skill calls may cause another check; this death has already been handled.
        nextStep = 0;
        // During the cooldown a death is used up without an answer. Of three pending deaths, two
        // are left after this call either way.
        var launched = IsCoolingDown ? null : Launch(sourceUnitSlot);
        // Deaths caused by the skill itself do not count.
        nextStep = pending - 1;
        return launched;
    }

    /// <summary>
    /// The exact type keeps the variants for allies and enemies apart. The configured durations are
    /// compared, not the turns that remain.
    /// </summary>
    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect.GetType() == GetType() && newEffect is SkillEffectLaunchSkillOnDeath other
            ? Absorb(other, Data.duration < other.Data.duration && Data.linkedSkill == other.Data.linkedSkill)
            : null;
}

[Effect(SkillEffectType.LaunchSkillOnAllyDeath, Needs = EffectNeeds.Skill, AnswersAnybody = true)]
public sealed class SkillEffectLaunchSkillOnAllyDeath(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffectLaunchSkillOnDeath(data, sender, target, baseSender)
{
    protected override bool IsOfAllies => true;

    public override string Tell(SkillEffectResult result) => $"will avenge fallen allies with {LinkedSkill}";
}

[Effect(SkillEffectType.LaunchSkillOnEnemyDeath, Needs = EffectNeeds.Skill, AnswersAnybody = true)]
public sealed class SkillEffectLaunchSkillOnEnemyDeath(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffectLaunchSkillOnDeath(data, sender, target, baseSender)
{
    protected override bool IsOfAllies => false;

    public override string Tell(SkillEffectResult result) => $"will follow the fall of enemies with {LinkedSkill}";
}
