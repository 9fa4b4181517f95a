/*
 * Holds effects that stop a unit from using skills or from being chosen as a target. They act only
 * by answering questions: whether a skill type is blocked, whether a side may aim here, or whether
 * a launch fails. Stun, freeze and fear apply whatever side a skill is for, while the two effects
 * based on SkillEffectOnSide compare it with the side in their data. When a newer effect of the
 * same kind arrives, TryToOverride hands it to Absorb with a flag that says whether it should win.
 */
namespace BattleLib;

/// The holder cannot use any skill.
[Effect(SkillEffectType.Stun)]
public sealed class SkillEffectStun(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, true, baseSender)
{
    public override SkillEffectResult? Apply(UnitSlot target) => Report(Exact.Ceiling(finalValue));

    public override bool PreventsAnswers => true;

    /// <summary>
    /// Both arguments are ignored, so ultimates and passives are blocked as well.
    /// </summary>
    public override bool PreventSkills(SkillType skillType, UnitActionTargetSide skillSide) => !IsFinished() && IsTriggered;

    /// <summary>
    /// Another stun is absorbed in either case. The flag is true only if the new one lasts longer,
    /// so equal durations give false.
    /// </summary>
    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectStun other ? Absorb(other, remainingTurn < other.remainingTurn) : null;

    public override string Tell(SkillEffectResult result) => "is stunned";
}

/// A stun that also increases received damage.
[Effect(SkillEffectType.Freeze, EffectKind.Freezes)]
public sealed class SkillEffectFreeze(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, false, baseSender)
{
    public override SkillEffectResult? Apply(UnitSlot target) => Report();

    public override bool PreventsAnswers => true;

    public override bool PreventSkills(SkillType skillType, UnitActionTargetSide skillSide) => !IsFinished() && IsTriggered;

    /// <summary>
    /// Negative values pass through unchanged. The percentage comes from secondaryValue, and both
    /// the current and the original value go into the sum.
    /// </summary>
    public override float ApplyReceivedDamageModifiersBypassingIgnoreMitigation(float currentValue, float originalValue) =>
        currentValue < 0 || !IsTriggered ? currentValue : SkillEffectReceived.AddPercent(currentValue, originalValue, Data.secondaryValue);

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectFreeze other ? Absorb(other, remainingTurn < other.remainingTurn) : null;

    public override string Tell(SkillEffectResult result) => $"is frozen and takes {LogText.Change(Data.secondaryValue)} % damage";
}

/// An effect on the skills for one side, or for both.
public abstract class SkillEffectOnSide(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender)
    : SkillEffect(data, sender, target, true, baseSender)
{
    protected UnitActionTargetSide PreventedActionSide => (UnitActionTargetSide)(int)Data.hardValue;

    /// <summary>
    /// A lock on Both covers skills for any side. Otherwise the sides must be equal, so a lock on
    /// Opponent does not stop a skill whose side is Both.
    /// </summary>
    protected bool Concerns(UnitActionTargetSide skillSide) =>
        !IsFinished() && (PreventedActionSide == UnitActionTargetSide.Both || PreventedActionSide == skillSide) && IsTriggered;

    public override SkillEffectResult? Apply(UnitSlot target) => Report(Exact.Ceiling(finalValue));

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect.GetType() == GetType() && newEffect is SkillEffectOnSide other
            ? Absorb(other, remainingTurn < other.remainingTurn || PreventedActionSide != other.PreventedActionSide)
            : null;
}

/// The holder cannot use action skills for a certain side. Ultimates, passives and counters are still possible.
[Effect(SkillEffectType.LockActions)]
public sealed class SkillEffectLockActions(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffectOnSide(data, sender, target, baseSender)
{
    /// <summary>
    /// These types are flags in a mask. A skill type that is not listed here can be locked.
    /// </summary>
    const SkillType NeverLocked =
        SkillType.Ultimate | SkillType.Passive1 | SkillType.Counter | SkillType.Passive2 | SkillType.PassiveFamily;

    /// <summary>
    /// A single shared flag is enough to exempt a skill, and the side is then not examined.
    /// </summary>
    public override bool PreventSkills(SkillType skillType, UnitActionTargetSide skillSide) =>
        (skillType & NeverLocked) == 0 && Concerns(skillSide);

    public override string Tell(SkillEffectResult result) => $"cannot use skills for {PreventedActionSide}";
}

/// Skills for a certain side cannot target the holder.
[Effect(SkillEffectType.PreventTargeting)]
public sealed class SkillEffectPreventTargeting(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffectOnSide(data, sender, target, baseSender)
{
    /// <summary>
    /// Here the side belongs to a skill aimed at the holder, not to one that the holder uses.
    /// </summary>
    public override bool PreventTargetingForSide(UnitActionTargetSide skillSide) => Concerns(skillSide);

    public override string Tell(SkillEffectResult result) => $"cannot be aimed at by skills for {PreventedActionSide}";
}

/// The skills of the holder fail with a certain chance.
[Effect(SkillEffectType.Fear)]
public sealed class SkillEffectFear(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, true, baseSender)
{
    public override SkillEffectResult? Apply(UnitSlot target) => Report(Data.secondaryValue);

    /// <summary>
    /// The chance is rolled anew at each call, so asking twice for one launch would raise the risk
    /// of failure. Without a trigger there is no roll. Neither the skill nor its target matters.
    /// </summary>
    public override bool IsSkillLaunchPrevented(Skill skill, Unit? baseTarget) => IsTriggered && Dice.RawRollBelow(Data.secondaryValue);

    /// <summary>
    /// As with a stun, another fear is absorbed in either case, and only a longer one sets the
    /// flag.
    /// </summary>
    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectFear other ? Absorb(other, remainingTurn < other.remainingTurn) : null;

    public override string Tell(SkillEffectResult result) => $"is afraid and fails {LogText.Percent(result.value)} of its skills";
}
