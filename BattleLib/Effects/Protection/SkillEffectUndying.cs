/*
 * Cuts a loss of hit points so that the holder stops at finalValue; heals pass unchanged.
 */
namespace BattleLib;

/// The holder's hit points cannot fall below its value.
[Effect(SkillEffectType.Undying, EffectKind.KeepsAlive)]
public sealed class SkillEffectUndying(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, true, baseSender)
{
    public override SkillEffectResult? Apply(UnitSlot target) => Report(Exact.Ceiling(finalValue));

    public override float ApplyLifeProtection(float currentHpChangeValue)
    {
        if (currentHpChangeValue >= 0)
            return currentHpChangeValue;
        var hp = Holder!.currentHp;
        // A holder that is already below the limit loses nothing. Without this case the difference
        // below would be positive and heal it.
        if (hp < finalValue)
            return 0;
        // With a limit of 1 and 50 hit points, −80 would lead to −30, so it becomes −49.
        return finalValue > hp + currentHpChangeValue ? finalValue - hp : currentHpChangeValue;
    }

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectUndying other ? Absorb(other, remainingTurn < other.remainingTurn || finalValue != other.finalValue) : null;

    public override string Tell(SkillEffectResult result) => $"cannot fall below {LogText.Value(result.value)}";
}
