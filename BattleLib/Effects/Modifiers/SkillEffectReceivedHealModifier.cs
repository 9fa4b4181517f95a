namespace BattleLib;

/// Changes the heals its holder receives.
public sealed class SkillEffectReceivedHealModifier(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, true, baseSender)
{
    public override SkillEffectResult? Apply(UnitSlot target) => Report(Exact.Ceiling(finalValue), Data.secondaryValue);

    public override float ApplyReceivedHealModifiers(float currentValue, float originalValue, bool ignoreMitigation) =>
        ReceivedValue.IsUntouched(Data, currentValue, ignoreMitigation) || !IsTriggered
            ? currentValue
            : ReceivedValue.Change(currentValue, originalValue, finalValue, Exact.Widen(Data.secondaryValue));

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectReceivedHealModifier other
            ? Absorb(
                other,
                remainingTurn < other.remainingTurn || finalValue != other.finalValue || Data.secondaryValue != other.Data.secondaryValue
            )
            : null;
}
