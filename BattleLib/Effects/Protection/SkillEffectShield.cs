/*
 * Keeps the remaining strength in finalValue, which starts as a whole number, shrinks with the
 * damage absorbed and ends the shield at 0, even with turns left.
 */
namespace BattleLib;

/// Absorbs damage until its strength is used up.
[Effect(SkillEffectType.Shield, EffectKind.Shields)]
public sealed class SkillEffectShield : SkillEffect
{
    public SkillEffectShield(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
        : base(data, sender, target, true, baseSender) => finalValue = MathF.Ceiling(finalValue);

    public float GetRemainingStrength() => finalValue;

    public override SkillEffectResult? Apply(UnitSlot target) => Report(finalValue);

    public override float ApplyDamageMitigations(float currentValue, float originalValue)
    {
        if (currentValue >= 0)
            return currentValue;
        // Damage is negative here. A shield of 100 turns −130 into −30 and is used up; it turns
        // −40 into 0 and keeps 60.
        var rest = finalValue + currentValue;
        finalValue = Math.Max(0, rest);
        return Math.Min(0, rest);
    }

    public override bool IsFinished() => remainingTurn <= 0 || finalValue <= 0;

    public override SkillEffectResult? ApplyEndTurn(UnitSlot target) => finalValue > 0 ? base.ApplyEndTurn(target) : null;

    public override void Override(SkillEffect newEffect)
    {
        base.Override(newEffect);
        // The base has computed finalValue anew, without rounding.
        finalValue = MathF.Ceiling(finalValue);
    }

    /// <summary>
    /// The strength compared is what remains, so an identical new shield refills a damaged one.
    /// </summary>
    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectShield other ? Absorb(other, remainingTurn < other.remainingTurn || finalValue != other.finalValue) : null;

    public override string Tell(SkillEffectResult result) => $"has a shield of {LogText.Value(result.value)}";
}
