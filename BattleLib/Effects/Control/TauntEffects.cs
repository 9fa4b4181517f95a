namespace BattleLib;

/// An effect that lasts only while another unit lives.
public abstract class SkillEffectWatching(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender)
    : SkillEffect(data, sender, target, true, baseSender)
{
    Unit? watched;
    Action? onWatchedDeath;

    /// Watches one unit at a time.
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

/// Its holder must aim at the unit that taunted it. A new taunt replaces the old one.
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

/// Its holder must aim at the unit that the sender's last skill was aimed at.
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
        // A sender that never aimed at anybody (a blessing) gives nothing to focus on.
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
