/*
 * Carries a prevented effect as a result: Apply wraps this object and touches no unit, and Tell
 * words the escape, with the cause if there is one.
 */
namespace BattleLib;

/// Stands for an effect that was prevented, and names the cause.
public sealed class SkillFailureEffect(
    SkillEffect? failureCause,
    UnitSlot? failureSource,
    SkillEffectData data,
    UnitSlot sender,
    UnitSlot? target,
    bool causeByOpposedEffect
) : SkillEffect(null, sender, target, false, null)
{
    bool causeByOpposedEffect = causeByOpposedEffect;

    /// <summary>
    /// The base class gets null for the record, so the type comes from the captured constructor
    /// parameter.
    /// </summary>
    public SkillEffectType GetOriginalSkillType() => data.type;

    public SkillEffect? GetFailureCause() => failureCause;

    public UnitSlot? GetFailureSource() => failureSource;

    public bool IsCausedByOpposedEffect() => causeByOpposedEffect;

    public override SkillEffectResult? Apply(UnitSlot target) => new() { source = this };

    public override SkillEffectResult? ApplyEndTurn(UnitSlot target) => null;

    public override string Tell(SkillEffectResult result) =>
        $"escapes {data.type}" + (failureCause == null ? "" : $" thanks to {failureCause.Type} of {failureSource}");
}
