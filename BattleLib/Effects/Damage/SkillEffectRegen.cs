/*
 * Heals over several turns. Apply only announces the amount; ApplyStartTurn counts down, computes
 * the value afresh and heals. The end of the turn does nothing, so a turn is counted once.
 */
namespace BattleLib;

/// Heals the holder at the start of each turn of its side.
[Effect(SkillEffectType.Regen, EffectKind.HealsInTurns)]
public sealed class SkillEffectRegen(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, true, baseSender)
{
    /// <summary>
    /// The amount goes into the secondary value and the main value stays 0, which makes Tell choose
    /// the text about future turns.
    /// </summary>
    public override SkillEffectResult? Apply(UnitSlot target) => Report(0, Exact.Ceiling(finalValue));

    public override SkillEffectResult? ApplyStartTurn(UnitSlot target)
    {
        // Counts down before the checks, so a turn is used up even if the holder is dead or the
        // condition fails.
        remainingTurn--;
        if (Holder is not { } holder || holder.IsDead() || !IsTriggered)
            return null;
        finalValue = ComputeFinalValue();
        var result = Report(Exact.Ceiling(holder.ApplyReceivedHealModifiers(finalValue, Data.IsIgnoringMitigations())));
        result.targetHPChange = AddHp(holder, result.value);
        return result;
    }

    public override SkillEffectResult? ApplyEndTurn(UnitSlot target) => null;

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectRegen other ? Absorb(other, remainingTurn < other.remainingTurn || finalValue != other.finalValue) : null;

    public override string Tell(SkillEffectResult result) =>
        result.value > 0 ? $"regains {LogText.Value(result.value)}" : $"will regain {LogText.Value(result.secondaryValue)} a turn";
}
