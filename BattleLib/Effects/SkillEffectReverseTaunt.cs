namespace Tarnwick.BattleLib;

/// Makes its holder aim at the unit that the sender's last skill was aimed at. A newer one replaces an older one.
public sealed class SkillEffectReverseTaunt(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender)
    : SkillEffect(data, sender, target, true, baseSender)
{
    Unit? unitToFocus;

    /// A sender that never aimed at anyone, such as the launcher of a blessing, gives no focus, and the effect ends.
    public Unit? GetFocusUnit()
    {
        if (unitToFocus == null || unitToFocus.IsDead())
        {
            remainingTurn = 0;
            return null;
        }
        return TriggerConditionsHold() ? unitToFocus : null;
    }

    public override SkillEffectResult Apply(UnitSlot target)
    {
        Focus(sender.unit?.GetLastUnitTargeted());
        if (unitToFocus == null) remainingTurn = 0;
        return Report();
    }

    public override SkillEffectResult? ApplyEndTurn(UnitSlot target)
    {
        if (sender.unit is { } unit && !unit.IsDead()) return base.ApplyEndTurn(target);
        remainingTurn = 0;
        return null;
    }

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect)
    {
        if (newEffect is not SkillEffectReverseTaunt) return null;
        Override(newEffect);
        return Apply(target);
    }

    public override void OnDropped() => Focus(null);

    void Focus(Unit? unit)
    {
        if (unitToFocus == unit) return;
        if (unitToFocus != null) unitToFocus.OnUnitDeathEvent -= EndTaunt;
        unitToFocus = unit;
        if (unitToFocus != null) unitToFocus.OnUnitDeathEvent += EndTaunt;
    }

    void EndTaunt() => target.unit?.RemoveSkillEffect(this);
}
