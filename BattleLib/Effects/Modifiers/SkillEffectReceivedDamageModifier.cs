namespace BattleLib;

/// Changes the damage that the holder receives. Its secondary value also applies as a percentage to poison, bombs and hits that ignore
/// mitigation. At least 1 damage remains.
[Effect(SkillEffectType.ReceivedDamageModifier)]
public sealed class SkillEffectReceivedDamageModifier(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffectReceived(data, sender, target, baseSender)
{
    public override float ApplyReceivedDamageModifiers(float currentValue, float originalValue, bool ignoreMitigation) =>
        Change(currentValue, originalValue, ignoreMitigation);

    public override float ApplyReceivedDamageModifiersBypassingIgnoreMitigation(float currentValue, float originalValue) =>
        currentValue < 0 || !IsTriggered ? currentValue : AddPercent(currentValue, originalValue, Data.secondaryValue);

    public override string Tell(SkillEffectResult result) => $"takes {Change(result)} damage";
}
