namespace BattleLib;

/// Poison and burn: damage at the end of each turn of the holder's side. A new effect replaces an old one of the same type, even a stronger
/// one.
[Effect(SkillEffectType.Poison, EffectKind.HurtsInTurns, IsElemental = true)]
[Effect(SkillEffectType.Burn, EffectKind.HurtsInTurns)]
public sealed class SkillEffectPoison(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, true, baseSender)
{
    public override SkillEffectResult? Apply(UnitSlot target) => Report();

    public override SkillEffectResult? ApplyEndTurn(UnitSlot target)
    {
        remainingTurn--;
        if (Holder is not { } holder || holder.IsDead() || !IsTriggered)
            return null;
        var result = Report(holder.ApplyReceivedDamageModifiersBypassingIgnoreMitigation(finalValue));
        result.targetHPChange = AddHp(holder, -result.value, Data.flags);
        return result;
    }

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectPoison other && other.Data.type == Data.type
            ? Absorb(other, remainingTurn < other.remainingTurn || finalValue != other.finalValue)
            : null;

    public override string Tell(SkillEffectResult result) =>
        result.value > 0
            ? $"loses {LogText.Value(result.value)} to {Data.type}"
            : $"suffers {Data.type}, {LogText.Value(finalValue)} a turn";
}
