namespace BattleLib;

/// An effect that ends when another unit dies.
public abstract class SkillEffectWatching(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender)
    : SkillEffect(data, sender, target, true, baseSender)
{
    Unit? watched;
    Action? onWatchedDeath;

    protected void Watch(Unit? unit)
    {
        if (watched == unit)
            return;
        onWatchedDeath ??= () => Holder?.RemoveSkillEffect(this);
        if (watched != null)
            watched.OnUnitDeathEvent -= onWatchedDeath;
        watched = unit;
        if (watched != null)
            watched.OnUnitDeathEvent += onWatchedDeath;
    }

    public override void Release() => Watch(null);

    public override bool EndsEarly => watched?.IsDead() != false;
}

/// The holder must target the unit that taunted it. A new taunt replaces the old one.
[Effect(SkillEffectType.Taunt)]
public sealed class SkillEffectTaunt(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffectWatching(data, sender, target, baseSender)
{
    bool IsTaunterGone => sender?.unit?.IsDead() != false;

    public override SkillEffectResult? Apply(UnitSlot target)
    {
        Watch(sender!.unit);
        return Report();
    }

    public UnitSlot? GetTaunterUnit() => !IsTaunterGone && IsTriggered ? sender : null;

    public override SkillEffectResult? ApplyEndTurn(UnitSlot target)
    {
        if (!IsTaunterGone)
            return base.ApplyEndTurn(target);
        remainingTurn = 0;
        return null;
    }

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectTaunt ? Absorb(newEffect, true) : null;

    public override string Tell(SkillEffectResult result) => $"must aim at {sender}";
}

/// The holder must target the unit that the sender targeted last.
[Effect(SkillEffectType.ReverseTaunt)]
public sealed class SkillEffectReverseTaunt(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffectWatching(data, sender, target, baseSender)
{
    Unit? unitToFocus;

    public override SkillEffectResult? Apply(UnitSlot target)
    {
        Focus();
        return Report();
    }

    void Focus()
    {
        unitToFocus = sender?.unit?.lastTarget;
        Watch(unitToFocus);
        // The sender may not have had a target yet, for example with a blessing.
        if (unitToFocus == null)
            remainingTurn = 0;
    }

    public Unit? GetFocusUnit() => unitToFocus?.IsDead() == false && IsTriggered ? unitToFocus : null;

    public override SkillEffectResult? ApplyEndTurn(UnitSlot target)
    {
        if (sender?.unit?.IsDead() == false)
            return base.ApplyEndTurn(target);
        remainingTurn = 0;
        return null;
    }

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectReverseTaunt ? Absorb(newEffect, true) : null;

    public override SkillEffectType? HiddenBy => SkillEffectType.Taunt;

    public override string Tell(SkillEffectResult result) => $"must aim at {sender?.unit?.lastTarget?.unitSlot?.ToString() ?? "nobody"}";
}
