/*
 * Target rules that search one side for a slot. SelectDefaultTarget in the team base class finds
 * the side, asks ForcedTarget for a taunt, and calls SelectIn only if there is none. Most kinds
 * supply just SelectIn; those for dead units and free slots also change how taunts count, and the
 * one for the unit itself skips the search. The result is kept in selectedTarget, and null means
 * that nothing fits.
 */
namespace Tarnwick.BattleLib;

/// The common start of nearly every kind: find the side to search, and let a taunt decide before the kind's own rule.
public abstract class UnitAITargetSelectorInTeam : UnitAITargetSelector
{
    public override UnitSlot? SelectDefaultTarget()
    {
        selectedTarget = null;
        if (GetValidPlayerBasedOnParentAction() is not { } team) return null;
        // The order matters for random kinds too: when a taunt decides, SelectIn is not run and
        // draws no number.
        return selectedTarget = ForcedTarget(team) ?? SelectIn(team);
    }

    /// <summary>
    /// Override this to limit or switch off taunts for one kind.
    /// </summary>
    protected virtual UnitSlot? ForcedTarget(Player team) => unitSlot?.unit?.GetForcedTargetForPlayerTeam(team);

    protected abstract UnitSlot? SelectIn(Player team);

    /// <summary>
    /// For an empty slot both this and IsDead are false, so "not alive" does not mean "dead".
    /// </summary>
    protected static bool IsAlive(UnitSlot slot) => slot.unit?.IsDead() == false;
    protected static bool IsDead(UnitSlot slot) => slot.unit?.IsDead() == true;
}

public sealed class UnitAITargetSelectorDeadUnit : UnitAITargetSelectorInTeam
{
    /// <summary>
    /// A taunt counts only if the taunting unit is dead; otherwise the search for the first dead
    /// unit goes on.
    /// </summary>
    protected override UnitSlot? ForcedTarget(Player team) => base.ForcedTarget(team) is { } forced && IsDead(forced) ? forced : null;
    protected override UnitSlot? SelectIn(Player team) => team.unitSlots.Find(IsDead);
}

public class UnitAITargetSelectorFixedPosition : UnitAITargetSelectorInTeam
{
    public int position;

    public UnitAITargetSelectorFixedPosition() { }
    public UnitAITargetSelectorFixedPosition(int position) => this.position = position;

    public void SetPositionToSelect(int value) => position = value;

    /// <summary>
    /// The count is tested before the index is used, so position 3 on a side with 3 slots gives
    /// null. With allowDeadUnits an empty slot is returned as well.
    /// </summary>
    protected override UnitSlot? SelectIn(Player team) =>
        position < team.unitSlots.Count && (allowDeadUnits || IsAlive(team.unitSlots[position])) ? team.unitSlots[position] : null;
}

/// <summary>
/// These four pass on a position counted from 0; SetPositionToSelect can still change it
/// afterwards.
/// </summary>
public sealed class UnitAITargetSelectorFixedPosition0() : UnitAITargetSelectorFixedPosition(0);
public sealed class UnitAITargetSelectorFixedPosition1() : UnitAITargetSelectorFixedPosition(1);
public sealed class UnitAITargetSelectorFixedPosition2() : UnitAITargetSelectorFixedPosition(2);
public sealed class UnitAITargetSelectorFixedPosition3() : UnitAITargetSelectorFixedPosition(3);

/// A place for a summon: an empty slot, or else one whose unit is dead.
public sealed class UnitAITargetSelectorFreeSlot : UnitAITargetSelectorInTeam
{
    /// <summary>
    /// Without this override, a taunting unit's occupied slot would win over an empty one.
    /// </summary>
    protected override UnitSlot? ForcedTarget(Player team) => null;
    protected override UnitSlot? SelectIn(Player team) => team.unitSlots.Find(slot => slot.unit == null) ?? team.unitSlots.Find(IsDead);
}

public sealed class UnitAITargetSelectorInOrder : UnitAITargetSelectorInTeam
{
    /// <summary>
    /// With allowDeadUnits the first slot is taken whatever it holds.
    /// </summary>
    protected override UnitSlot? SelectIn(Player team) => allowDeadUnits ? team.unitSlots.FirstOrDefault() : team.unitSlots.Find(IsAlive);
}

public sealed class UnitAITargetSelectorRandom : UnitAITargetSelectorInTeam
{
    protected override UnitSlot? SelectIn(Player team)
    {
        var slots = team.unitSlots;
        // Each slot has the same chance here, including empty ones.
        if (allowDeadUnits) return slots.Count > 0 ? slots[RandomHelper.GetNextDeterministic(slots.Count)] : null;

        int alive = team.GetAliveUnitsCount();
        // Returns before the draw, so a side without living units leaves the random sequence as it
        // was.
        if (alive == 0) return null;
        int drawn = RandomHelper.GetNextDeterministic(alive);
        // Counts down over living units only. With a dead, a living and a living unit and 1 drawn,
        // the second slot lowers it to 0 and the third is returned.
        foreach (var slot in slots) if (IsAlive(slot) && drawn-- == 0) return slot;
        // Reached only if GetAliveUnitsCount is higher than the number of living units in the
        // slots.
        return null;
    }
}

public sealed class UnitAITargetSelectorSelf : UnitAITargetSelector
{
    /// <summary>
    /// Uses neither side nor taunt; the slot is taken from the parent action if none is stored yet.
    /// </summary>
    public override UnitSlot? SelectDefaultTarget() => selectedTarget = unitSlot ??= parent?.unitSlot;
}

/// Compares the units of a side. Of equal ones the first is taken.
public abstract class UnitAITargetSelectorUnitComparator : UnitAITargetSelectorInTeam
{
    /// <summary>
    /// Keep it strict in subclasses, since true for equal values would let the last one win.
    /// </summary>
    public abstract bool isBetterMatch(UnitSlot newSlot, UnitSlot previousSlot);

    protected override UnitSlot? SelectIn(Player team)
    {
        UnitSlot? best = null;
        foreach (var slot in team.unitSlots)
        {
            // Empty slots are skipped even with allowDeadUnits, because isBetterMatch reads the
            // unit of both slots.
            if (!IsAlive(slot) && !(allowDeadUnits && slot.unit != null)) continue;
            if (best == null || isBetterMatch(slot, best)) best = slot;
        }
        return best;
    }
}

public sealed class UnitAITargetSelectorHighestMaxHp : UnitAITargetSelectorUnitComparator
{
    /// <summary>
    /// Compares the total stats, so the damage a unit has taken plays no part; the current HP kinds
    /// below look at that.
    /// </summary>
    public override bool isBetterMatch(UnitSlot newSlot, UnitSlot previousSlot) =>
        newSlot.unit!.GetTotalStats().hp > previousSlot.unit!.GetTotalStats().hp;
}

public sealed class UnitAITargetSelectorLowestMaxHp : UnitAITargetSelectorUnitComparator
{
    public override bool isBetterMatch(UnitSlot newSlot, UnitSlot previousSlot) =>
        newSlot.unit!.GetTotalStats().hp < previousSlot.unit!.GetTotalStats().hp;
}

public sealed class UnitAITargetSelectorHighestCurrentHp : UnitAITargetSelectorUnitComparator
{
    public override bool isBetterMatch(UnitSlot newSlot, UnitSlot previousSlot) => newSlot.unit!.currentHp > previousSlot.unit!.currentHp;
}

public sealed class UnitAITargetSelectorLowestCurrentHp : UnitAITargetSelectorUnitComparator
{
    public override bool isBetterMatch(UnitSlot newSlot, UnitSlot previousSlot) => newSlot.unit!.currentHp < previousSlot.unit!.currentHp;
}

public sealed class UnitAITargetSelectorHighestAtk : UnitAITargetSelectorUnitComparator
{
    public override bool isBetterMatch(UnitSlot newSlot, UnitSlot previousSlot) =>
        newSlot.unit!.GetTotalStats().attack > previousSlot.unit!.GetTotalStats().attack;
}

public sealed class UnitAITargetSelectorLowestAtk : UnitAITargetSelectorUnitComparator
{
    public override bool isBetterMatch(UnitSlot newSlot, UnitSlot previousSlot) =>
        newSlot.unit!.GetTotalStats().attack < previousSlot.unit!.GetTotalStats().attack;
}
