/*
 * Forces the holder's choice of target, either to the taunting unit or to the unit that the sender
 * targeted last. The shared base class remembers one watched unit, set in Apply, and removes the
 * effect when that unit dies. GetForcedTarget offers the slot only while the unit lives, the
 * effect is triggered and the unit belongs to the team asked about. Setting remainingTurn to 0
 * marks an effect that has lost its purpose as used up.
 */
namespace BattleLib;

/// An effect that ends when another unit dies.
public abstract class SkillEffectWatching(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender)
    : SkillEffect(data, sender, target, true, baseSender)
{
    protected Unit? watched;

    public override void OnAnyUnitDeath(UnitSlot dead)
    {
        if (dead.unit == watched)
            Holder?.RemoveSkillEffect(this);
    }

    public override void OnSkillRemoval()
    {
        base.OnSkillRemoval();
        watched = null;
    }

    /// <summary>
    /// Comparing with false also covers null: an effect that watches nobody ends early, just like
    /// one whose unit is dead.
    /// </summary>
    public override bool EndsEarly => watched?.IsDead() != false;
}

/// The holder must target the unit that taunted it. A new taunt replaces the old one.
[Effect(SkillEffectType.Taunt)]
public sealed class SkillEffectTaunt(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffectWatching(data, sender, target, baseSender)
{
    /// <summary>
    /// A missing sender or an empty slot counts as gone, because null differs from false.
    /// </summary>
    bool IsTaunterGone => sender?.unit?.IsDead() != false;

    public override SkillEffectResult? Apply(UnitSlot target)
    {
        watched = sender!.unit;
        return Report();
    }

    public UnitSlot? GetTaunterUnit() => !IsTaunterGone && IsTriggered ? sender : null;

    /// <summary>
    /// Null means no constraint from this effect, for example when a skill looks for targets on the
    /// side where the taunter does not stand.
    /// </summary>
    public override UnitSlot? GetForcedTarget(Player team) => GetTaunterUnit() is { } taunter && taunter.player == team ? taunter : null;

    public override SkillEffectResult? ApplyEndTurn(UnitSlot target)
    {
        // The normal end of turn runs only while the taunter lives. Otherwise the effect runs out
        // at once and reports nothing.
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
    public override SkillEffectResult? Apply(UnitSlot target)
    {
        // The focus is fixed here. If the sender aims at someone else later, the holder's forced
        // target stays the same.
        watched = sender?.unit?.lastTarget;
        // The sender may not have had a target yet, for example with a blessing.
        if (watched == null)
            remainingTurn = 0;
        return Report();
    }

    public Unit? GetFocusUnit() => watched?.IsDead() == false && IsTriggered ? watched : null;

    /// <summary>
    /// Returns the slot through the unit, since the effect stores a unit and not the slot it stood
    /// in.
    /// </summary>
    public override UnitSlot? GetForcedTarget(Player team) => GetFocusUnit() is { } focus && focus.player == team ? focus.unitSlot : null;

    public override SkillEffectResult? ApplyEndTurn(UnitSlot target)
    {
        // This checks the sender, not the watched unit: the effect also runs out when the sender
        // is dead or missing. The death of the watched unit is handled by the base class.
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
