namespace Tarnwick.BattleLib;

/// Picks the slot that an AI action aims at. Each kind proposes a target by its own rule; `SelectTarget` then applies
/// what every target must obey: taunts, the skill's restrictions and effects that forbid targeting.
public abstract class UnitAITargetSelector
{
    public UnitSlot? selectedTarget;
    public UnitAIAction? parent;
    public bool allowDeadUnits;
    /// The acting unit's slot.
    public UnitSlot? unitSlot;
    /// The side to search; `ActionDefault` means the side of the action.
    public UnitActionTargetSide defaultSideForAction = UnitActionTargetSide.ActionDefault;

    public void SetParentUnitAIAction(UnitAIAction action)
    {
        parent = action;
        unitSlot = action.unitSlot;
    }

    public void SetUnit(UnitSlot? slot) => unitSlot = slot;
    public void SetDefaultSideForAction(UnitActionTargetSide side) => defaultSideForAction = side;
    public void AllowDeadUnitSelection(bool allow) => allowDeadUnits = allow;
    public UnitSlot? GetLastSelectedTarget() => selectedTarget;

    /// The target by this kind's own rule.
    public abstract UnitSlot? SelectDefaultTarget();

    public virtual UnitAITargetSelector Clone()
    {
        var clone = (UnitAITargetSelector)MemberwiseClone();
        clone.selectedTarget = null;
        return clone;
    }

    /// The side to search. When both are allowed one is drawn at each call.
    public Player? GetValidPlayerBasedOnParentAction()
    {
        var side = defaultSideForAction;
        if (parent != null)
        {
            if (side == UnitActionTargetSide.ActionDefault) side = parent.GetActionTargetSide();
            unitSlot ??= parent.unitSlot;
        }
        if (unitSlot == null) return null;
        var players = unitSlot.player.battle.players;
        return side switch
        {
            UnitActionTargetSide.Opponent => unitSlot.player.GetOpponent(),
            UnitActionTargetSide.Self => unitSlot.player,
            UnitActionTargetSide.Both => players[RandomHelper.GetNextDeterministic(players.Count)],
            _ => null,
        };
    }

    public UnitSlot? SelectTarget(UnitSlot? defaultSlot = null)
    {
        UnitSlot? candidate;
        if (defaultSlot != null && GetValidPlayerBasedOnParentAction() == defaultSlot.player) candidate = selectedTarget = defaultSlot;
        else candidate = SelectDefaultTarget();
        if (candidate == null || parent?.actionType == UnitAIActionType.SkipTurn) return candidate;

        var unit = unitSlot!.unit!;
        var skill = unit.GetSkillFromType(parent?.GetSkillTypeFromActionType() ?? SkillType.Ultimate);
        var side = skill?.GetSkillTargetSideNoDefault() ?? UnitActionTargetSide.Opponent;

        var forced = unit.GetForcedTargetForPlayerTeam(candidate.player);
        if (forced != null && forced != candidate && forced.unit?.CanBeTargetForSkillsFromSide(side) == true) candidate = selectedTarget = forced;

        if (candidate.unit == null) return candidate;
        if (IsAllowed(candidate, skill, side) && candidate.unit.CanBeTargetForSkillsFromSide(side)) return candidate;
        return selectedTarget = NextAcceptable(candidate, skill, side);
    }

    /// A skill for one's own side may leave out its user, or everyone else.
    bool IsAllowed(UnitSlot slot, Skill? skill, UnitActionTargetSide side)
    {
        if (skill == null) return false;
        if (side != UnitActionTargetSide.Self) return true;
        return !skill.IsFlagSet(slot == unitSlot ? SkillInfoFlags.CannotTargetSelf : SkillInfoFlags.CannotTargetOthers);
    }

    UnitSlot? NextAcceptable(UnitSlot refused, Skill? skill, UnitActionTargetSide side)
    {
        var slots = refused.player.unitSlots;
        int start = slots.IndexOf(refused);
        for (int step = 1; step < slots.Count; step++)
        {
            var slot = slots[(start + step) % slots.Count];
            bool acceptable = slot.unit == null
                ? skill?.IsFlagSet(SkillInfoFlags.CanTargetEmptySlot) == true
                : IsAllowed(slot, skill, side) && (allowDeadUnits || !slot.unit.IsDead()) && slot.unit.CanBeTargetForSkillsFromSide(side);
            if (acceptable) return slot;
        }
        return null;
    }
}
