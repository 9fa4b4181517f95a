namespace Tarnwick.BattleLib;

/// Makes its holder aim at the taunter, the unit that sent it, until the taunter dies. A newer taunt replaces an older one.
public sealed class SkillEffectTaunt(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender)
    : SkillEffect(data, sender, target, true, baseSender)
{
    Unit? watched;

    /// The slot that the holder must aim at, while the trigger conditions hold.
    public UnitSlot? GetTaunterUnit()
    {
        if (IsTaunterDead())
        {
            remainingTurn = 0;
            return null;
        }
        return TriggerConditionsHold() ? sender : null;
    }

    public override SkillEffectResult Apply(UnitSlot target)
    {
        Watch(sender.unit);
        return Report();
    }

    public override SkillEffectResult? ApplyEndTurn(UnitSlot target)
    {
        if (!IsTaunterDead()) return base.ApplyEndTurn(target);
        remainingTurn = 0;
        return null;
    }

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect)
    {
        if (newEffect is not SkillEffectTaunt) return null;
        Override(newEffect);
        return Apply(target);
    }

    public override void OnDropped() => Watch(null);

    /// The taunter may have left its slot, which another unit may have taken.
    bool IsTaunterDead() => sender.unit is not { } taunter || taunter.IsDead();

    void Watch(Unit? unit)
    {
        if (watched == unit) return;
        if (watched != null) watched.OnUnitDeathEvent -= EndTaunt;
        watched = unit;
        if (watched != null) watched.OnUnitDeathEvent += EndTaunt;
    }

    void EndTaunt() => target.unit?.RemoveSkillEffect(this);
}
