namespace BattleLib;

/// Keeps a unit's share of health when an effect changes its maximum hit points. No modifier applies to this change.
static class MaxHpBonus
{
    const SkillEffectFlags Direct = SkillEffectFlags.IgnoreMitigations | SkillEffectFlags.BypassUndying;
    const double Nothing = 0.01;

    /// Call this when the bonus has changed by <paramref name="step"/>, with the previous values. Effects differ in the precision of the
    /// last step, and recorded battles depend on it.
    public static void Changed(Unit unit, float hpBefore, float mostBefore, double step, bool singlePrecision, SkillEffectResult result)
    {
        unit.SetAdditionalStatsUpdated();
        var most = unit.GetTotalStats().hp;
        mostBefore = MathF.Max(1, mostBefore);
        // A decrease by less than a point may still be rounded to a whole one, which the unit must then lose.
        if (Math.Abs(step) <= Nothing && hpBefore <= most)
            return;
        var change =
            step <= Nothing ? Math.Min(0, MathF.Ceiling(MathF.Max(1, most) - hpBefore))
            : singlePrecision ? MathF.Ceiling(hpBefore / mostBefore * (float)step)
            : Exact.Ceiling((double)hpBefore / mostBefore * step);
        if (Math.Abs(change) <= Nothing)
            return;
        result.secondaryValue = (float)change;
        result.targetHPChange = unit.AddHp((float)change, Direct);
    }

    /// Call this when the bonus has ended. The unit only loses hit points above the new maximum.
    public static SkillEffectResult Removed(SkillEffect effect, Unit unit)
    {
        var result = new SkillEffectResult { source = effect };
        unit.SetAdditionalStatsUpdated();
        var over = unit.currentHp - unit.GetTotalStats().hp;
        if (over <= 0)
            return result;
        result.secondaryValue = -over;
        result.targetHPChange = unit.AddHp(-over, Direct);
        return result;
    }
}
