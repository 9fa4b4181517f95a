/*
 * Hands a heal that the holder receives, as a positive value, to the inherited Change, which does
 * the arithmetic; the base also words the change for the log.
 */
namespace BattleLib;

/// Changes the heals that the holder receives.
[Effect(SkillEffectType.ReceivedHealModifier)]
public sealed class SkillEffectReceivedHealModifier(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffectReceived(data, sender, target, baseSender)
{
    public override float ApplyReceivedHealModifiers(float currentValue, float originalValue, bool ignoreMitigation) =>
        Change(currentValue, originalValue, ignoreMitigation);

    public override string Tell(SkillEffectResult result) => $"receives {Change(result)} from heals";
}
