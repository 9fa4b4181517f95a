namespace BattleLib;

/// A hit that heals the attacker by a share of the damage, even if a shield absorbed it.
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
        // The attacker may have been killed by a counter during its skill. The drain does not revive it.
        if (!attacker.IsDead())
            result.sourceHPChange = AddHp(attacker, result.secondaryValue);
        return result;
    }

    public override SkillEffectResult? ApplyEndTurn(UnitSlot target) => null;

    public override string Tell(SkillEffectResult result) => $"takes {LogText.Value(result.value)} damage";
}
