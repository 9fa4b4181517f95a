namespace BattleLib;

/// A bonus that a player brings into a battle: a skill that one unit of the side launches before the first turn.
public sealed class Blessing
{
    readonly Skill skillData;
    readonly int targetIntValue;
    readonly int battleCount;
    readonly string targetStringValue;

    public Blessing(Skill skillData, int targetIntValue = 0, string targetStringValue = "", int battleCount = 0)
    {
        this.skillData = skillData;
        this.targetIntValue = targetIntValue;
        this.targetStringValue = targetStringValue;
        this.battleCount = battleCount;
        skillData.SetParentBlessing(this);
    }

    public Skill GetSkill() => skillData;

    /// The name key of the unit that must launch it; empty for any unit.
    public string GetUnitNameReference() => targetStringValue;

    public int GetBattleCount() => battleCount;

    public static Dictionary<UnitActionTargetSide, List<Blessing>> GetSortedBlessings(List<Blessing>? blessings)
    {
        var sorted = new Dictionary<UnitActionTargetSide, List<Blessing>>();
        foreach (var side in Enum.GetValues<UnitActionTargetSide>())
            sorted[side] = [];
        if (blessings == null)
            return sorted;
        foreach (var blessing in blessings)
            sorted[blessing.skillData.targetSide].Add(blessing);
        if (!blessings.Exists(static b => b.skillData.passivePriority != 0))
            return sorted;
        foreach (var list in sorted.Values)
            SmallSort.Sort(list, static (a, b) => b.skillData.passivePriority.CompareTo(a.skillData.passivePriority));
        return sorted;
    }
}
