/*
 * Raises or lowers the chance that effects land. Two classes act on effects that the holder
 * launches and two on those it receives; in each pair one selects by effect type and the other by
 * category. Concerns makes that selection, Share turns it into an amount, and the overridden hook
 * adds the amount to the launched chance or subtracts it from the received one.
 */
namespace BattleLib;

/// Changes the chance of effects that the holder uses or receives, by a share of the original chance. A second effect of the same class is
/// dropped, even if it concerns another type or category.
public abstract class SkillEffectChance(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender)
    : SkillEffect(data, sender, target, true, baseSender)
{
    /// The effect type, or the categories as bits.
    protected int Subject => (int)Data.hardValue;

    /// <summary>
    /// Decides whether an effect is of the type or category that Subject names. Share gives 0 for
    /// the others, so their chance stays as it was.
    /// </summary>
    protected abstract bool Concerns(SkillEffectData effect);

    /// <summary>
    /// The share is taken from the original chance, so several modifiers add up instead of
    /// multiplying. With a secondary value of 0.5 and an original chance of 40, the result is 20,
    /// whatever the current chance is.
    /// </summary>
    protected float Share(SkillEffectData effect, float originalValue) =>
        Concerns(effect) && IsTriggered ? (float)(Exact.Widen(Data.secondaryValue) * originalValue) : 0;

    public override SkillEffectResult? Apply(UnitSlot target) => Report(Exact.Ceiling(finalValue));

    /// <summary>
    /// The types must match exactly, so a chance modifier never absorbs a resistance modifier. The
    /// new effect takes over only with the same subject and more turns left: 3 turns replace 2, but
    /// an equal duration does not, even with a different strength.
    /// </summary>
    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect.GetType() == GetType() && newEffect is SkillEffectChance other
            ? Absorb(other, Subject == other.Subject && remainingTurn < other.remainingTurn)
            : null;
}

[Effect(SkillEffectType.EffectTypeChanceModifier)]
public sealed class SkillEffectTypeChanceModifier(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffectChance(data, sender, target, baseSender)
{
    protected override bool Concerns(SkillEffectData effect) => (int)effect.type == Subject;

    /// <summary>
    /// The current value already holds the changes of earlier modifiers, so the share is added to
    /// it and not to the original.
    /// </summary>
    public override float ApplyInflictedEffectProcChanceModifier(SkillEffectData launched, float currentValue, float originalValue) =>
        currentValue + Share(launched, originalValue);

    public override string Tell(SkillEffectResult result) =>
        $"lands {(SkillEffectType)Subject} {LogText.PercentChange(Data.secondaryValue)}";
}

[Effect(SkillEffectType.CategoryChanceModifier)]
public sealed class SkillEffectCategoryChanceModifier(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffectChance(data, sender, target, baseSender)
{
    /// <summary>
    /// One common bit is enough. A subject of 6 concerns a Debuff (4), but not a Passive (8).
    /// </summary>
    protected override bool Concerns(SkillEffectData effect) => ((int)effect.category & Subject) != 0;

    public override float ApplyInflictedEffectProcChanceModifier(SkillEffectData launched, float currentValue, float originalValue) =>
        currentValue + Share(launched, originalValue);

    public override string Tell(SkillEffectResult result) =>
        $"lands {(SkillEffectCategory)Subject} effects {LogText.PercentChange(Data.secondaryValue)}";
}

[Effect(SkillEffectType.EffectTypeResistanceModifier)]
public sealed class SkillEffectTypeResistanceModifier(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffectChance(data, sender, target, baseSender)
{
    protected override bool Concerns(SkillEffectData effect) => (int)effect.type == Subject;

    /// <summary>
    /// The base method must run first, because it handles the types that this effect's own type
    /// prevents. The share is then subtracted: resistance lowers the chance to land. With a
    /// secondary value of 0.25 and an original chance of 80, 20 is taken off; a negative value
    /// makes the holder easier to hit.
    /// </summary>
    public override float ApplyReceivedEffectProcResistance(SkillEffectData received, float currentValue, float originalValue) =>
        base.ApplyReceivedEffectProcResistance(received, currentValue, originalValue) - Share(received, originalValue);

    public override bool ShowsWhenItResists => true;

    public override string Tell(SkillEffectResult result) =>
        $"resists {(SkillEffectType)Subject} {LogText.PercentChange(Data.secondaryValue)}";
}

[Effect(SkillEffectType.CategoryResistanceModifier)]
public sealed class SkillEffectCategoryResistanceModifier(
    SkillEffectData data,
    UnitSlot sender,
    UnitSlot target,
    UnitSlot? baseSender = null
) : SkillEffectChance(data, sender, target, baseSender)
{
    protected override bool Concerns(SkillEffectData effect) => ((int)effect.category & Subject) != 0;

    /// <summary>
    /// Works like the resistance to a type, including the call to the base method, but the
    /// categories select the effects.
    /// </summary>
    public override float ApplyReceivedEffectProcResistance(SkillEffectData received, float currentValue, float originalValue) =>
        base.ApplyReceivedEffectProcResistance(received, currentValue, originalValue) - Share(received, originalValue);

    public override string Tell(SkillEffectResult result) =>
        $"resists {(SkillEffectCategory)Subject} effects {LogText.PercentChange(Data.secondaryValue)}";
}
