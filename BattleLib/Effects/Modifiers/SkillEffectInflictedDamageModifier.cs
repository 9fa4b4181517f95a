/*
 * Multiplies the damage that the holder deals and adds a fixed amount. It acts through one hook,
 * which DamageChain reaches by way of the attacker before the target's modifiers apply.
 */
namespace BattleLib;

/// Changes the damage that the holder deals. Its turns do not count down.
[Effect(SkillEffectType.InflictedDamageModifier)]
public sealed class SkillEffectInflictedDamageModifier(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, false, baseSender)
{
    public override SkillEffectResult? Apply(UnitSlot target) => Report(finalValue);

    /// <summary>
    /// Skips the base method, so the end of a turn leaves the remaining turns untouched.
    /// </summary>
    public override SkillEffectResult? ApplyEndTurn(UnitSlot target) => null;

    /// <summary>
    /// The dynamic value is a factor, not an added share: 1.5 with a hard value of 10 turns 100
    /// into 160. It multiplies the current value, so several such modifiers compound and their
    /// order matters.
    /// </summary>
    public override float ApplyInflictedDamageModifiers(float currentValue, float originalValue) =>
        IsTriggered ? (float)(Exact.Widen(Data.dynamicValue) * currentValue + Exact.Widen(Data.hardValue)) : currentValue;

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectInflictedDamageModifier other
            ? Absorb(
                other,
                remainingTurn < other.remainingTurn
                    || Data.hardValue != other.Data.hardValue
                    || Data.dynamicValue != other.Data.dynamicValue
            )
            : null;

    public override string Tell(SkillEffectResult result) =>
        $"deals {LogText.Value(Data.dynamicValue)} times its damage, {LogText.Change(Data.hardValue)}";
}
