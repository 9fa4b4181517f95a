namespace BattleLib;

/// A hit of which a share heals the attacker, even when a shield took it all.
[Effect(SkillEffectType.Drain, EffectKind.Drains, IsInstant = true, IsElemental = true)]
public sealed class SkillEffectDrain(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, true, baseSender)
{
    public override SkillEffectResult? Apply(UnitSlot target)
    {
        var attacker = sender!.unit!;
        var result = Report(DamageChain.Run(attacker, target.unit!, finalValue, Data.IsIgnoringMitigations()));
        var heal = (float)(Exact.Widen(Data.secondaryValue) * result.value);
        result.secondaryValue = MathF.Ceiling(attacker.ApplyReceivedHealModifiers(heal, Data.IsIgnoringMitigations()));
        result.targetHPChange = AddHp(target.unit!, -result.value, Data.flags);
        // An answer may have felled the attacker in the middle of its skill. Drinking does not bring it back.
        if (!attacker.IsDead())
            result.sourceHPChange = AddHp(attacker, result.secondaryValue);
        return result;
    }

    public override SkillEffectResult? ApplyEndTurn(UnitSlot target) => null;

    public override string Tell(SkillEffectResult result) => $"takes {LogText.Value(result.value)} damage";
}
