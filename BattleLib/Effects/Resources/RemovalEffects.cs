/*
 * Takes random effects off a unit, either for good or to give the sender copies of them. Remove
 * collects what IsCandidate accepts, draws from it and lists the removed effects in the result.
 * The dispels and the steal differ in their filters and in the fields of the record that hold the
 * limit and the category mask.
 */
namespace BattleLib;

/// Removes random effects from the target.
public abstract class SkillEffectRemoval(
    SkillEffectData data,
    UnitSlot sender,
    UnitSlot target,
    bool includeAdditionalStats,
    UnitSlot? baseSender
) : SkillEffect(data, sender, target, includeAdditionalStats, baseSender)
{
    protected abstract bool IsCandidate(SkillEffectData effect);

    protected void Remove(Unit unit, int most, SkillEffectResult result, Action<SkillEffect>? beforeRemoval = null)
    {
        // FindAll makes a list of its own, so the unit's list may change during the loop. Effects
        // without a record are passed over.
        var candidates = unit.attachedSkillEffects.FindAll(e => e.skillEffectData is { } data && IsCandidate(data));
        for (; most > 0 && candidates.Count > 0; most--)
        {
            // Each draw takes its candidate out, so none is picked twice. With five candidates and
            // a limit of 2, there are two rolls, the first among 5 and the second among 4.
            var index = RandomHelper.GetNextDeterministic(candidates.Count);
            var removed = candidates[index];
            candidates.RemoveAt(index);
            result.removedSkillEffects.Add(removed);
            // The callback runs while the effect is still attached to the unit.
            beforeRemoval?.Invoke(removed);
            unit.RemoveSkillEffect(removed);
        }
    }
}

public abstract class SkillEffectDispelBase(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender)
    : SkillEffectRemoval(data, sender, target, true, baseSender)
{
    protected SkillEffectCategory EffectCategory => (SkillEffectCategory)(int)Data.hardValue;

    public override SkillEffectResult? Apply(UnitSlot target)
    {
        // In a dispel finalValue is only reported. The limit is dynamicValue, and 0 removes
        // nothing.
        var result = Report(Exact.Ceiling(finalValue));
        Remove(target.unit!, (int)Data.dynamicValue, result);
        return result;
    }

    public override string Tell(SkillEffectResult result) => $"loses {LogText.Count(result.removedSkillEffects.Count, "effect")}";
}

[Effect(SkillEffectType.DispelCategory, IsInstant = true, IsCounted = true)]
public sealed class SkillEffectDispelCategory(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffectDispelBase(data, sender, target, baseSender)
{
    /// <summary>
    /// One shared category bit is enough: a mask of 6 matches a category of 2, but not one of 1.
    /// </summary>
    protected override bool IsCandidate(SkillEffectData effect) => !effect.CannotDispel() && (effect.category & EffectCategory) != 0;
}

[Effect(SkillEffectType.DispelType, IsInstant = true, IsCounted = true)]
public sealed class SkillEffectDispelType(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffectDispelBase(data, sender, target, baseSender)
{
    /// <summary>
    /// The mask is in hardValue here too, and the type must also equal secondaryValue.
    /// </summary>
    protected override bool IsCandidate(SkillEffectData effect) =>
        !effect.CannotDispel() && (effect.category & EffectCategory) != 0 && (int)effect.type == (int)Data.secondaryValue;
}

/// Removes effects from the target and gives the sender new ones of the same type.
[Effect(SkillEffectType.Steal, IsInstant = true, IsCounted = true)]
public sealed class SkillEffectSteal(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffectRemoval(data, sender, target, false, baseSender)
{
    /// The effects that the sender received.
    public List<SkillEffectResult> SkillEffects { get; } = [];

    /// <summary>
    /// Unlike in the dispels, the mask is in secondaryValue, because hardValue is the number of
    /// effects to steal.
    /// </summary>
    protected override bool IsCandidate(SkillEffectData effect) =>
        !effect.CannotSteal() && ((int)effect.category & (int)Data.secondaryValue) != 0;

    public override SkillEffectResult? Apply(UnitSlot target)
    {
        var result = new SkillEffectResult { source = this };
        // A unit does not rob itself; the result then lists no effects.
        if (target == sender)
            return result;
        Remove(target.unit!, (int)Data.hardValue, result, stolen =>
        {
            // The copy is built from the record, with the sender as its sender and target, so it
            // starts with the full duration and not with the turns that were left. If it cannot be
            // built or attached, the target loses its effect all the same.
            if (
                SkillEffectBuilder.Build(stolen.skillEffectData!, sender!, sender!) is { } copy
                && sender!.unit!.AttachSkillEffect(copy) is { } received
            )
                SkillEffects.Add(received);
        });
        return result;
    }

    public override SkillEffectResult? ApplyEndTurn(UnitSlot target) => null;

    public override string Tell(SkillEffectResult result) => $"is robbed of {LogText.Count(result.removedSkillEffects.Count, "effect")}";
}
