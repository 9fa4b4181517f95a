namespace BattleLib;

/// Keeps a unit's share of health when an effect changes its maximum hit points. Nothing may soften or stop these changes.
static class MaxHpBonus
{
    const SkillEffectFlags Direct = SkillEffectFlags.IgnoreMitigations | SkillEffectFlags.BypassUndying;
    const double Nothing = 0.01;

    /// To be called when the bonus has changed by <paramref name="step"/>, with what the unit had before.
    /// Effects differ in the precision of the last step, and recorded battles rely on it.
    public static void Changed(Unit unit, float hpBefore, float mostBefore, double step, bool singlePrecision, SkillEffectResult result)
    {
        unit.SetAdditionalStatsUpdated();
        var most = unit.GetTotalStats().hp;
        mostBefore = MathF.Max(1, mostBefore);
        // A bonus that shrinks by less than a point may still round to one point less, which the unit may then have too much.
        if (Math.Abs(step) <= Nothing && hpBefore <= most)
            return;
        var change =
            step <= Nothing ? Math.Min(0, MathF.Ceiling(most - hpBefore))
            : singlePrecision ? MathF.Ceiling(hpBefore / mostBefore * (float)step)
            : Exact.Ceiling((double)hpBefore / mostBefore * step);
        if (Math.Abs(change) <= Nothing)
            return;
        result.secondaryValue = (float)change;
        result.targetHPChange = unit.AddHp((float)change, Direct);
    }

    /// To be called when the bonus is gone: only what is above the new maximum is lost.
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
