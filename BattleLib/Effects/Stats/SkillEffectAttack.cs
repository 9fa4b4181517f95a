/*
 * Adds `finalValue` to the holder's attack in CalulateStats while the effect is triggered, so
 * Apply only reports the value.
 */
namespace BattleLib;

[Effect(SkillEffectType.AttackModifier)]
public sealed class SkillEffectAttack(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, false, baseSender)
{
    public override SkillEffectResult? Apply(UnitSlot target) => Report(finalValue);

    public override void CalulateStats(ref UnitStats unitStats, UnitStats baseStats)
    {
        if (IsTriggered)
            unitStats.attack += finalValue;
    }

    public override void OnUnitBaseStatChanged() => finalValue = ComputeFinalValue();

    /// <summary>
    /// Another effect of this class goes to Absorb, with true if it lasts longer or has a different
    /// value; other classes give null.
    /// </summary>
    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectAttack other ? Absorb(other, remainingTurn < other.remainingTurn || finalValue != other.finalValue) : null;

    public override string Tell(SkillEffectResult result) => $"has {LogText.Change(result.value)} attack";
}
