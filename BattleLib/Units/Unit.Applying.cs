namespace BattleLib;

public partial class Unit
{
    public List<SkillResult> ApplyPassives(UnitActionTargetSide side)
    {
        ApplyPassivesOnSpecificUnits(out var results, null, side);
        return results;
    }

    /// The same for units that joined later. Only these receive effects.
    public void ApplyPassivesOnSpecificUnits(out List<SkillResult> results, List<UnitSlot>? focusedSlots, UnitActionTargetSide side)
    {
        results = [];
        if (!unitConfig.sortedPassiveSkills.TryGetValue(side, out var skills))
            return;
        foreach (var skill in skills)
        {
            UseSkill(skill, unitSlot, out var result, force: true, focusedSlots);
            if (result != null)
                results.Add(result);
        }
    }
}
