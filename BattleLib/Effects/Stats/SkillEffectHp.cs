/*
 * Holds a bonus to maximum hit points in `currentAddedHp`, which CalulateStats adds rounded up.
 * Apply moves that field to the new value and lets MaxHpBonus adjust the current hit points by the
 * step.
 */
namespace BattleLib;

/// Changes the maximum hit points. The holder keeps its share of health.
[Effect(SkillEffectType.HpBuff, EffectKind.ChangesMaximum)]
public sealed class SkillEffectHp(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, false, baseSender)
{
    float currentAddedHp;

    public override SkillEffectResult? Apply(UnitSlot target)
    {
        finalValue = ComputeFinalValue();
        var unit = target.unit!;
        // Read before the bonus changes, because MaxHpBonus needs the old share of health.
        float hp = unit.currentHp,
            most = unit.GetTotalStats().hp;
        // Only the difference counts: from 10 to 25 the step is 15, and applying 25 again gives 0.
        var result = Report(MathF.Ceiling(finalValue - currentAddedHp));
        currentAddedHp = finalValue;
        MaxHpBonus.Changed(unit, hp, most, result.value, false, result);
        return result;
    }

    public override void CalulateStats(ref UnitStats unitStats, UnitStats baseStats) => unitStats.hp += MathF.Ceiling(currentAddedHp);

    public override void OnSkillRemoval()
    {
        // Cleared first, so that Removed compares with the maximum without this bonus.
        currentAddedHp = 0;
        SendSkillEffectEnd(MaxHpBonus.Removed(this, Holder!));
    }

    public override void OnUnitBaseStatChanged() => currentAddedHp = finalValue = ComputeFinalValue();

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectHp other ? Absorb(other, remainingTurn < other.remainingTurn || finalValue != other.finalValue) : null;

    public override string Tell(SkillEffectResult result) => $"has {LogText.Change(result.value)} maximum hit points";
}
