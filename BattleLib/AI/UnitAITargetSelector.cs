/*
 * Finds the slot that an action is aimed at. SelectTarget is the entry point: it takes the
 * caller's slot if that is on the right side, or else asks SelectDefaultTarget, which finds the
 * side and calls the class's Propose. The candidate then passes through taunts and the skill's
 * targeting rules, which may move it to another slot or reject it. The outcome is returned and
 * also kept in selectedTarget, where UnitAIAction.Execute reads it. Random choices use the
 * deterministic generator, so the number and order of draws affect the rest of the battle.
 */
namespace BattleLib;

/// Selects the target slot of an action. Each class proposes a target by its own rule; taunts and the restrictions of the skill can
/// override it.
public abstract class UnitAITargetSelector
{
    /// <summary>
    /// Equals the last value that SelectTarget returned, null included.
    /// </summary>
    public UnitSlot? selectedTarget;
    public UnitAIAction? parent;
    public bool allowDeadUnits;
    public UnitSlot? unitSlot;
    /// <summary>
    /// Any other value overrules the side that the action and its skill would give.
    /// </summary>
    public UnitActionTargetSide defaultSideForAction = UnitActionTargetSide.ActionDefault;

    public void SetParentUnitAIAction(UnitAIAction action)
    {
        parent = action;
        // May still be null here; later calls fill it from the parent, but a slot already stored
        // is kept.
        unitSlot = action.unitSlot;
    }

    /// Proposes a target from this side.
    protected abstract UnitSlot? Propose(Player side);

    public virtual UnitSlot? SelectDefaultTarget()
    {
        // Cleared first so that no old target survives when there is no side to search.
        selectedTarget = null;
        return GetValidPlayerBasedOnParentAction() is { } side ? selectedTarget = Propose(side) : null;
    }

    public UnitAITargetSelector Clone()
    {
        // Keeps the concrete class and its settings. The parent is still the old action until
        // SetTargetSelector replaces it.
        var clone = (UnitAITargetSelector)MemberwiseClone();
        clone.selectedTarget = null;
        return clone;
    }

    /// The side to search. For `Both` it is random, and each call draws a random number.
    public Player? GetValidPlayerBasedOnParentAction()
    {
        var side = defaultSideForAction;
        if (parent != null)
        {
            if (side == UnitActionTargetSide.ActionDefault)
                side = parent.GetActionTargetSide();
            unitSlot ??= parent.unitSlot;
        }
        var own = unitSlot!.player;
        // ActionDefault can only remain here without a parent; it gives no side and so no target.
        return side switch
        {
            UnitActionTargetSide.Opponent => own.GetOpponent(),
            UnitActionTargetSide.Self => own,
            UnitActionTargetSide.Both => own.battle.players[RandomHelper.GetNextDeterministic(own.battle.players.Count)],
            _ => null,
        };
    }

    protected UnitSlot? ForcedTarget(Player side) => unitSlot?.unit?.GetForcedTargetForPlayerTeam(side);

    /// <summary>
    /// Empty slots never qualify, whatever allowDeadUnits says.
    /// </summary>
    protected bool IsCandidate(UnitSlot slot) => slot.unit != null && (allowDeadUnits || !slot.unit.IsDead());

    public UnitSlot? SelectTarget(UnitSlot? defaultSlot = null)
    {
        UnitSlot? candidate;
        // For the side Both this comparison draws a random side. If the given slot is not on it,
        // SelectDefaultTarget draws again.
        if (defaultSlot != null && defaultSlot.player == GetValidPlayerBasedOnParentAction())
            candidate = selectedTarget = defaultSlot;
        else
            candidate = SelectDefaultTarget();
        // A skipped turn uses no skill, so taunts and skill rules do not apply.
        if (candidate == null || parent?.actionType == UnitAIActionType.SkipTurn)
            return candidate;

        unitSlot ??= parent?.unitSlot;
        var unit = unitSlot!.unit!;
        // Without a parent action, the rules of the unit's Ultimate are used.
        var skill = unit.GetSkillFromType(parent?.GetSkillTypeFromActionType() ?? SkillType.Ultimate);
        var side = skill?.GetSkillTargetSideNoDefault() ?? UnitActionTargetSide.Opponent;
        // The two CannotTarget flags count only for skills aimed at the own side. Against
        // opponents they are ignored.
        var mindsWho = side == UnitActionTargetSide.Self;
        var allowSelf = skill != null && !(mindsWho && skill.IsFlagSet(SkillInfoFlags.CannotTargetSelf));
        var allowOthers = skill != null && !(mindsWho && skill.IsFlagSet(SkillInfoFlags.CannotTargetOthers));
        var allowEmpty = skill != null && skill.IsFlagSet(SkillInfoFlags.CanTargetEmptySlot);

        // A taunt replaces even the caller's slot, but only if the taunting unit can be targeted
        // by a skill of this side.
        if (
            unit.GetForcedTargetForPlayerTeam(candidate.player) is { } forced
            && forced != candidate
            && forced.unit?.CanBeTargetForSkillsFromSide(side) == true
        )
            candidate = selectedTarget = forced;
        // There is no unit to check, so an empty slot is accepted as it is. This also guards the
        // unit access in IsAllowed.
        if (candidate.unit == null)
            return candidate;
        if (IsAllowed(candidate))
            return candidate;

        // Looks for a substitute on the same side, starting after the candidate and wrapping
        // round. With 4 slots and the candidate at 2, it tries 3, 0 and 1.
        var slots = candidate.player.unitSlots;
        var start = slots.IndexOf(candidate);
        for (var i = 1; i < slots.Count; i++)
        {
            var slot = slots[(start + i) % slots.Count];
            // Empty slots need CanTargetEmptySlot; dead units need allowDeadUnits as well as the
            // skill's permission.
            if (slot.unit == null ? allowEmpty : (allowDeadUnits || !slot.unit.IsDead()) && IsAllowed(slot))
                return selectedTarget = slot;
        }
        // Clearing the stored target as well keeps Execute from using the rejected candidate.
        return selectedTarget = null;

        bool IsAllowed(UnitSlot slot) => (slot == unitSlot ? allowSelf : allowOthers) && slot.unit!.CanBeTargetForSkillsFromSide(side);
    }
}

public sealed class UnitAITargetSelectorDeadUnit : UnitAITargetSelector
{
    protected override UnitSlot? Propose(Player side)
    {
        // A living taunter is passed over here, and the first dead unit is proposed instead.
        if (ForcedTarget(side) is { unit: { } unit } forced && unit.IsDead())
            return forced;
        return side.unitSlots.Find(static s => s.unit?.IsDead() == true);
    }
}

public class UnitAITargetSelectorFixedPosition : UnitAITargetSelector
{
    /// <summary>
    /// Counted from 0; a position past the last slot gives no target.
    /// </summary>
    public int position;

    protected override UnitSlot? Propose(Player side)
    {
        if (ForcedTarget(side) is { } forced)
            return forced;
        if (position >= side.unitSlots.Count)
            return null;
        var slot = side.unitSlots[position];
        // With allowDeadUnits the slot is returned even if it is empty.
        return allowDeadUnits || IsCandidate(slot) ? slot : null;
    }
}

public sealed class UnitAITargetSelectorFixedPosition0 : UnitAITargetSelectorFixedPosition;

public sealed class UnitAITargetSelectorFixedPosition1 : UnitAITargetSelectorFixedPosition
{
    public UnitAITargetSelectorFixedPosition1() => position = 1;
}

public sealed class UnitAITargetSelectorFixedPosition2 : UnitAITargetSelectorFixedPosition
{
    public UnitAITargetSelectorFixedPosition2() => position = 2;
}

public sealed class UnitAITargetSelectorFixedPosition3 : UnitAITargetSelectorFixedPosition
{
    public UnitAITargetSelectorFixedPosition3() => position = 3;
}

/// Prefers an empty slot; otherwise takes one with a dead unit.
public sealed class UnitAITargetSelectorFreeSlot : UnitAITargetSelector
{
    /// <summary>
    /// The second search runs only when no slot is empty, so every unit it looks at exists.
    /// </summary>
    protected override UnitSlot? Propose(Player side) =>
        side.unitSlots.Find(static s => s.unit == null) ?? side.unitSlots.Find(static s => s.unit!.IsDead());
}

public sealed class UnitAITargetSelectorInOrder : UnitAITargetSelector
{
    protected override UnitSlot? Propose(Player side)
    {
        if (ForcedTarget(side) is { } forced)
            return forced;
        // With allowDeadUnits this is simply the first slot, empty or not, and null for a side
        // without slots.
        return allowDeadUnits ? side.unitSlots.FirstOrDefault() : side.unitSlots.Find(static s => s.unit?.IsDead() == false);
    }
}

public sealed class UnitAITargetSelectorRandom : UnitAITargetSelector
{
    protected override UnitSlot? Propose(Player side)
    {
        if (ForcedTarget(side) is { } forced)
            return forced;
        // Draws over all slots, empty ones included. A side without slots costs no draw.
        if (allowDeadUnits)
            return side.unitSlots.Count > 0 ? side.unitSlots[RandomHelper.GetNextDeterministic(side.unitSlots.Count)] : null;
        return RandomPick.From(side.unitSlots, static s => s.unit?.IsDead() == false);
    }
}

public sealed class UnitAITargetSelectorSelf : UnitAITargetSelector
{
    protected override UnitSlot? Propose(Player side) => unitSlot;

    /// <summary>
    /// Needs no side, so it makes no random draw and proposes the unit's own slot even for a skill
    /// aimed at opponents.
    /// </summary>
    public override UnitSlot? SelectDefaultTarget() => selectedTarget = unitSlot ??= parent?.unitSlot;
}

/// The unit with the best score; the first one if several are equal.
public abstract class UnitAITargetSelectorUnitComparator : UnitAITargetSelector
{
    /// <summary>
    /// Has to be a strict comparison, or a later equal unit would replace the first. Both slots
    /// hold a unit, because Propose filters them with IsCandidate.
    /// </summary>
    public abstract bool isBetterMatch(UnitSlot newSlot, UnitSlot previousSlot);

    protected override UnitSlot? Propose(Player side)
    {
        if (ForcedTarget(side) is { } forced)
            return forced;
        UnitSlot? best = null;
        // The first candidate is taken without comparison. For the lowest current HP among 30, 20
        // and 20, the second slot wins and the third does not replace it.
        foreach (var slot in side.unitSlots)
            if (IsCandidate(slot) && (best == null || isBetterMatch(slot, best)))
                best = slot;
        return best;
    }
}

public sealed class UnitAITargetSelectorHighestMaxHp : UnitAITargetSelectorUnitComparator
{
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
