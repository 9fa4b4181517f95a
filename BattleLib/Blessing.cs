namespace Tarnwick.BattleLib;

/// A bonus that a player brings into a battle: a skill that one of the side's units launches before the first turn.
public sealed class Blessing
{
    readonly Skill skillData;
    readonly int targetIntValue;
    readonly string targetStringValue;
    readonly int battleCount;

    public Blessing(Skill skill, int targetIntValue = 0, string targetStringValue = "", int battleCount = 0)
    {
        skillData = skill;
        this.targetIntValue = targetIntValue;
        this.targetStringValue = targetStringValue;
        this.battleCount = battleCount;
        skill.SetParentBlessing(this);
    }

    public Skill GetSkill() => skillData;
    public int GetTargetIntValue() => targetIntValue;
    /// Name key of the unit that must launch the blessing; empty for any.
    public string GetUnitNameReference() => targetStringValue;
    public int GetBattleCount() => battleCount;

    /// Grouped by the side that their skills aim at, higher priority first.
    public static Dictionary<UnitActionTargetSide, List<Blessing>> GetSortedBlessings(List<Blessing>? blessings)
    {
        var sorted = new Dictionary<UnitActionTargetSide, List<Blessing>>();
        foreach (var side in Battle.PassiveSideOrder) sorted[side] = [];
        if (blessings == null) return sorted;

        foreach (var blessing in blessings) sorted[blessing.skillData.targetSide].Add(blessing);
        if (blessings.TrueForAll(blessing => blessing.skillData.passivePriority == 0)) return sorted;
        foreach (var list in sorted.Values)
        {
            SmallSort.Sort(list, (a, b) => b.skillData.passivePriority.CompareTo(a.skillData.passivePriority));
        }
        return sorted;
    }
}
