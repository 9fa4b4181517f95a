namespace BattleLib;

/// A bonus of a player: a skill that one unit of the side uses before the first turn.
public sealed class Blessing
{
    readonly int targetIntValue;

    public Skill Skill { get; }

    /// The name key of the unit that must use it; empty for any unit.
    public string UnitNameReference { get; }
    public int BattleCount { get; }

    public Blessing(Skill skillData, int targetIntValue = 0, string targetStringValue = "", int battleCount = 0)
    {
        Skill = skillData;
        this.targetIntValue = targetIntValue;
        UnitNameReference = targetStringValue;
        BattleCount = battleCount;
        skillData.SetParentBlessing(this);
    }

    public static Dictionary<UnitActionTargetSide, List<Blessing>> GetSortedBlessings(List<Blessing>? blessings)
    {
        var sorted = new Dictionary<UnitActionTargetSide, List<Blessing>>();
        foreach (var side in Enum.GetValues<UnitActionTargetSide>())
            sorted[side] = [];
        if (blessings == null)
            return sorted;
        foreach (var blessing in blessings)
            sorted[blessing.Skill.targetSide].Add(blessing);
        if (!blessings.Exists(static b => b.Skill.passivePriority != 0))
            return sorted;
        foreach (var list in sorted.Values)
            SmallSort.Sort(list, static (a, b) => b.Skill.passivePriority.CompareTo(a.Skill.passivePriority));
        return sorted;
    }
}
