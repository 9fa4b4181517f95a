/*
 * Uses the unit's passive skills for one target side, in their sorted order, and collects the
 * results; without focused slots the targets are not narrowed.
 */
namespace BattleLib;

public partial class Unit
{
    public List<SkillResult> ApplyPassives(UnitActionTargetSide side) => ApplyPassivesOnSpecificUnits(null, side);

    /// The same for units that joined later. Only these receive effects.
    public List<SkillResult> ApplyPassivesOnSpecificUnits(List<UnitSlot>? focusedSlots, UnitActionTargetSide side)
    {
        List<SkillResult> results = [];
        if (!unitConfig.sortedPassiveSkills.TryGetValue(side, out var skills))
            return results;
        foreach (var skill in skills)
        {
            // A skill that yields no result is left out of the list.
            UseSkill(skill, unitSlot, out var result, force: true, focusedSlots);
            if (result != null)
                results.Add(result);
        }
        return results;
    }
}
