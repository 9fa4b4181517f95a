/*
 * Finds out whether a unit has a usable skill with at least one valid target. CanAct goes through
 * the skill types, the public HasTarget picks the side or sides that a skill aims at, and the
 * private one searches their slots until one fits. Nothing is stored between calls.
 */
using BattleLib;

namespace Tarnwick.Records;

/// Whether a unit can act at all. Shown and instant battles must both ask here, or their random numbers would differ.
public static class Chances
{
    static readonly SkillType[] withButton = [SkillType.ActionA, SkillType.ActionB];
    static readonly SkillType[] all = [.. withButton, SkillType.ActionC, SkillType.ActionD, SkillType.ActionE];

    public static bool CanAct(BattleLib.Unit unit)
    {
        // A skill without a button can't be chosen, so it must not keep the player's unit waiting.
        var own = unit.player == unit.player.battle.GetPlayers()[0];
        foreach (var type in own ? withButton : all)
            if (unit.CanUseSkill(type) && HasTarget(unit, type))
                return true;
        // The first player's units also need a ready gauge for the ultimate; for others
        // CanUseSkill decides alone.
        return unit.CanUseSkill(SkillType.Ultimate) && (!own || unit.player.IsUltimateSkillReady()) && HasTarget(unit, SkillType.Ultimate);
    }

    /// <summary>
    /// A unit that lacks the skill fails the pattern and gets false.
    /// </summary>
    public static bool HasTarget(BattleLib.Unit unit, SkillType type) =>
        unit.GetSkillFromType(type) is { } skill
        && skill.GetSkillTargetSideNoDefault() switch
        {
            UnitActionTargetSide.Opponent => HasTarget(unit, skill, unit.player.GetOpponent()),
            UnitActionTargetSide.Self => HasTarget(unit, skill, unit.player),
            _ => HasTarget(unit, skill, unit.player.GetOpponent()) || HasTarget(unit, skill, unit.player),
        };

    static bool HasTarget(BattleLib.Unit unit, Skill skill, BattleLib.Player? side)
    {
        // A missing side has no forced slot and no slots to search, so the result is false.
        var forced = side == null ? null : unit.GetForcedTargetForPlayerTeam(side);
        foreach (var slot in side?.GetUnitSlots() ?? [])
        {
            if (slot.unit is not { } other)
            {
                if (skill.IsFlagSet(SkillInfoFlags.CanTargetEmptySlot))
                    return true;
                continue;
            }
            if (skill.IsFlagSet(other == unit ? SkillInfoFlags.CannotTargetSelf : SkillInfoFlags.CannotTargetOthers))
                continue;
            // A forced slot skips this check only; the flag tests above and below still apply to
            // it.
            if (slot != forced && !other.CanBeTargetForSkillsFromSide(skill.GetSkillTargetSideNoDefault()))
                continue;
            // Dead units need a flag that permits them, whereas living ones are accepted unless a
            // flag forbids it.
            if (
                other.IsDead() ? skill.IsFlagSet(SkillInfoFlags.CanTargetDeadUnits) : !skill.IsFlagSet(SkillInfoFlags.CannotTargetAliveUnit)
            )
                return true;
        }
        return false;
    }
}
