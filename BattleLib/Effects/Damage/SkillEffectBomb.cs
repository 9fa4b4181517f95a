/*
 * Counts down at the end of turns and deals its damage once, on the last one. Apply only announces
 * the expected damage and leaves health alone; ApplyEndTurn computes the value again before it
 * explodes.
 */
namespace BattleLib;

/// Explodes at the end of its last turn. The damage depends on the sender's stats at that time.
[Effect(SkillEffectType.Bomb, EffectKind.HurtsInTurns, IsElemental = true)]
public sealed class SkillEffectBomb(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, true, baseSender)
{
    public override SkillEffectResult? Apply(UnitSlot target) => Report(Exact.Ceiling(finalValue));

    public override SkillEffectResult? ApplyEndTurn(UnitSlot target)
    {
        // The old value is compared, then lowered. From 2, the first call leaves 1 and does
        // nothing; the second sees 1, leaves 0 and explodes. The countdown goes on even if the
        // trigger condition fails, so a bomb whose condition fails on its last turn does no
        // damage.
        if (remainingTurn-- != 1 || Holder is not { } holder || !IsTriggered)
            return null;
        finalValue = ComputeFinalValue();
        var result = Report(holder.ApplyReceivedDamageModifiersBypassingIgnoreMitigation(finalValue));
        result.targetHPChange = AddHp(holder, -result.value, Data.flags);
        return result;
    }

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectBomb other ? Absorb(other, remainingTurn < other.remainingTurn || finalValue != other.finalValue) : null;

    public override string Tell(SkillEffectResult result) =>
        result.remainingTurn > 0 ? $"carries a bomb of {LogText.Value(result.value)}" : $"loses {LogText.Value(result.value)} to a bomb";
}
