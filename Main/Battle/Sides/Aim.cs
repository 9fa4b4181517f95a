using BattleLib;

namespace Tarnwick.Main.Battle;

/// Whether a skill can be used on a position. The icons and the player's taps both use these rules.
public enum Aim
{
    /// Not a target for this kind of skill. No icon is shown.
    None,

    /// A target in principle, but an effect prevents it.
    Forbidden,
    Possible,

    /// The only possible target, because of a taunt.
    Forced,
}

public static class Aims
{
    public static Aim At(Unit actor, SkillType action, SlotSelecter place)
    {
        var own = actor.BattleLibUnit;
        if (own.IsDead() || own.GetSkillFromType(action) is not { } skill || place.unitSlot is not { } slot)
            return Aim.None;
        var side = skill.GetSkillTargetSideNoDefault();
        if (
            side == UnitActionTargetSide.Opponent && place.controller == actor.Controller
            || side == UnitActionTargetSide.Self && place.controller != actor.Controller
        )
            return Aim.None;
        var other = place.unitOnSpot is { } unit && Engine.Alive.IsAlive(unit) ? unit.BattleLibUnit : null;
        if (other == null && !skill.IsFlagSet(SkillInfoFlags.CanTargetEmptySlot))
            return Aim.None;
        // A taunt also forbids the dead.
        var forced = own.GetForcedTargetForPlayerTeam(slot.player);
        if (forced != null && forced != slot)
            return Aim.Forbidden;
        if (other?.IsDead() == true && !skill.IsFlagSet(SkillInfoFlags.CanTargetDeadUnits))
            return Aim.None;
        if (!own.CanUseSkill(action))
            return Aim.Forbidden;
        if (
            other != null
            && (
                skill.IsFlagSet(other == own ? SkillInfoFlags.CannotTargetSelf : SkillInfoFlags.CannotTargetOthers)
                || !other.IsDead() && skill.IsFlagSet(SkillInfoFlags.CannotTargetAliveUnit)
                || forced == null && !other.CanBeTargetForSkillsFromSide(side)
            )
        )
            return Aim.Forbidden;
        return forced != null ? Aim.Forced : Aim.Possible;
    }
}
