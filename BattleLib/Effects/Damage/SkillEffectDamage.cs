/*
 * Deals damage once, on application. DamageChain computes the amount from both units' modifiers,
 * and Apply then subtracts it from the target's health and reports both numbers.
 */
namespace BattleLib;

/// A direct hit.
[Effect(SkillEffectType.Damage, EffectKind.Hurts, IsInstant = true, IsElemental = true)]
public sealed class SkillEffectDamage(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, true, baseSender)
{
    public override SkillEffectResult? Apply(UnitSlot target)
    {
        var result = Report(DamageChain.Run(sender!.unit!, target.unit!, finalValue, Data.IsIgnoringMitigations()));
        result.targetHPChange = AddHp(target.unit!, -result.value, Data.flags);
        return result;
    }

    public override SkillEffectResult? ApplyEndTurn(UnitSlot target) => null;

    public override string Tell(SkillEffectResult result) => $"takes {LogText.Value(result.value)} damage";
}

/// Applies the modifiers of the attacker and of the target to a hit.
static class DamageChain
{
    /// <summary>
    /// The order matters, because each step works on the result of the one before. The flag only
    /// reaches the second step, so the third also changes hits that ignore mitigation. Rounding up
    /// comes last, so fractions survive between the steps.
    /// </summary>
    public static double Run(Unit attacker, Unit target, float damage, bool ignoreMitigation)
    {
        damage = attacker.ApplyInflictedDamageModifiers(damage);
        damage = target.ApplyReceivedDamageModifiers(damage, ignoreMitigation);
        return Exact.Ceiling(target.ApplyReceivedDamageModifiersBypassingIgnoreMitigation(damage));
    }
}
