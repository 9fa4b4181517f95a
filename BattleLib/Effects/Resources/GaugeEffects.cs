namespace BattleLib;

/// Changes the ultimate gauge of the target's side.
[Effect(SkillEffectType.GaugeModifier, EffectKind.ChangesGauge, IsInstant = true, IsCounted = true)]
public sealed class SkillEffectGaugeModifier(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, true, baseSender)
{
    public override SkillEffectResult? Apply(UnitSlot target)
    {
        target.player.AddUltimateSkillEnergy(Data.hardValue);
        return Report(Data.hardValue);
    }

    public override SkillEffectResult? ApplyEndTurn(UnitSlot target) => null;

    public override string Tell(SkillEffectResult result) => $"changes the gauge by {LogText.Change(result.value)}";
}

/// Gives energy at once, and increases the energy that the holder's action skills earn while it lasts.
[Effect(SkillEffectType.GaugeBuff, EffectKind.ChangesGauge, IsCounted = true)]
public sealed class SkillEffectGaugeBuff(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, true, baseSender)
{
    /// The configuration whose skills earn more. The holder may be transformed when the effect ends.
    UnitConfig? shape;

    void AddGain(float amount) => shape!.AddGaugeBuffValue(amount, (UnitActionTargetSide)(int)Data.dynamicValue);

    public override SkillEffectResult? Apply(UnitSlot target)
    {
        shape = target.unit!.unitConfig;
        AddGain(Data.secondaryValue);
        target.player.AddUltimateSkillEnergy(Data.hardValue);
        return Report(Data.hardValue);
    }

    public override void Override(SkillEffect newEffect)
    {
        target!.player.AddUltimateSkillEnergy(newEffect.skillEffectData!.hardValue - Data.hardValue);
        base.Override(newEffect);
    }

    public override void OnSkillRemoval()
    {
        base.OnSkillRemoval();
        AddGain(-Data.secondaryValue);
    }

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect)
    {
        if (newEffect is not SkillEffectGaugeBuff other)
            return null;
        // The renewed effect is applied again, and its end takes back only one gain.
        AddGain(-Data.secondaryValue);
        return Absorb(other, remainingTurn < other.remainingTurn);
    }

    public override string Tell(SkillEffectResult result) =>
        $"changes the gauge by {LogText.Change(result.value)}, and by {LogText.Change(Data.secondaryValue)} more "
        + $"with each skill for {(UnitActionTargetSide)Data.dynamicValue}";
}
