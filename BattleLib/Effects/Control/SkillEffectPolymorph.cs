/*
 * Swaps the unit's configuration and AI for those of another unit while the effect lasts. Apply
 * builds the new shape from a clone, and removal passes null in place of a shape. Both go through
 * Transform, which keeps the share of health and writes the health change into the result that the
 * caller reports.
 */
namespace BattleLib;

/// Transforms the holder. The stats of the other configuration are percentages of the holder's own; race, class and share of health do not
/// change.
[Effect(SkillEffectType.Polymorph, EffectKind.Transforms, Needs = EffectNeeds.Unit)]
public sealed class SkillEffectPolymorph(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, true, baseSender)
{
    public override SkillEffectResult? Apply(UnitSlot target)
    {
        var result = Report();
        if (Data.linkedUnitConfig == null)
            return result;
        var unit = target.unit!;
        // Percentages are taken from the base configuration, so temporary boosts in the total
        // stats do not enter the new shape.
        var own = unit.baseUnitConfig;
        // The lines below overwrite the shape's stats, so they must work on a clone and not on the
        // shared record.
        var shape = Data.linkedUnitConfig.Clone();
        (shape.raceMask, shape.classMask) = (own.raceMask, own.classMask);
        shape.baseStats.attack = Percent(shape.baseStats.attack, own.baseStats.attack);
        shape.baseStats.hp = Math.Max(1, Percent(shape.baseStats.hp, own.baseStats.hp));
        Transform(unit, shape, result);
        unit.SetAI(Data.linkedUnitAI?.Clone());
        return result;
    }

    /// <summary>
    /// Drops the fraction: 150 percent of 333 is 499.5 and gives 499.
    /// </summary>
    static float Percent(float percent, float of) => (float)Math.Truncate(Exact.Widen(percent) * of / 100);

    static void Transform(Unit unit, UnitConfig? shape, SkillEffectResult result)
    {
        // Both numbers must be read before the configuration changes, since the maximum depends on
        // it. The floor of 1 avoids a division by zero.
        float hp = unit.currentHp,
            most = MathF.Max(1, unit.GetTotalStats().hp);
        unit.ChangeUnitConfig(shape);
        // With 50 of 200 health and a new maximum of 99, 24.75 becomes 24.
        var next = (float)Math.Truncate((double)hp * unit.GetTotalStats().hp / most);
        // Rounding down must not kill a unit that had at least 1 health.
        if (next <= 0 && hp >= 1)
            next = 1;
        result.value = next - hp;
        result.targetHPChange = unit.AddHp(result.value, SkillEffectFlags.IgnoreMitigations | SkillEffectFlags.BypassUndying);
    }

    public override void OnSkillRemoval()
    {
        var result = new SkillEffectResult { source = this };
        Transform(Holder!, null, result);
        Holder!.SetAI(null);
        SendSkillEffectEnd(result);
    }

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectPolymorph ? Absorb(newEffect, true) : null;

    public override string Tell(SkillEffectResult result) =>
        $"is turned into {Data.linkedUnitConfig?.nameReference}{(result.value == 0 ? "" : $", {LogText.Change(result.value)} hit points")}";
}
