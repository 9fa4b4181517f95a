namespace BattleLib;

/// Changes the damage its holder takes. In the chain that nothing skips its share counts as a percentage, and there a hit never
/// falls below 1.
public sealed class SkillEffectReceivedDamageModifier(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, true, baseSender)
{
    public override SkillEffectResult? Apply(UnitSlot target) => Report(Exact.Ceiling(finalValue), Data.secondaryValue);

    public override float ApplyReceivedDamageModifiers(float currentValue, float originalValue, bool ignoreMitigation) =>
        ReceivedValue.IsUntouched(Data, currentValue, ignoreMitigation) || !IsTriggered
            ? currentValue
            : ReceivedValue.Change(currentValue, originalValue, finalValue, Exact.Widen(Data.secondaryValue));

    public override float ApplyReceivedDamageModifiersBypassingIgnoreMitigation(float currentValue, float originalValue) =>
        currentValue < 0 || !IsTriggered ? currentValue : ReceivedValue.AddPercent(currentValue, originalValue, Data.secondaryValue);

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectReceivedDamageModifier other
            ? Absorb(
                other,
                remainingTurn < other.remainingTurn || finalValue != other.finalValue || Data.secondaryValue != other.Data.secondaryValue
            )
            : null;
}

/// What the modifiers of received damage and heals have in common.
static class ReceivedValue
{
    public static bool IsUntouched(SkillEffectData data, float currentValue, bool ignoreMitigation) =>
        currentValue < 0 || ignoreMitigation && (data.flags & SkillEffectFlags.CannotByPass) == 0;

    /// A flat part, and a share of what the chain began with.
    public static float Change(float currentValue, float originalValue, double flat, double share) =>
        (float)Math.Max(0, Exact.Ceiling(flat) + currentValue + Exact.Ceiling(originalValue * share));

    public static float AddPercent(float currentValue, float originalValue, float percent)
    {
        var changed = (float)(Exact.Ceiling(originalValue * Exact.Widen(percent) / 100) + currentValue);
        return changed <= 0 ? 1 : changed;
    }
}
