namespace Tarnwick.BattleLib;

[Flags]
public enum UnitTypeFlag
{
    OWNED = 1,
    SUMMON = 2,
    MERCENARY = 4,
}

/// A fighter as it enters the battle: final numbers and the skills chosen for it. Levels and stars are settled before.
public sealed class UnitConfig
{
    static readonly UnitActionTargetSide[] sides = Enum.GetValues<UnitActionTargetSide>();

    public UnitStats baseStats = new();
    public Skill? ultimateSkill;
    /// `Passive1`, `Passive2`, `PassiveFamily`; an entry may be empty.
    public List<Skill?> passiveSkills = [];
    public Dictionary<UnitActionTargetSide, List<Skill>> sortedPassiveSkills = [];
    /// `ActionA` to `ActionE`; an entry may be empty and the list shorter.
    public List<Skill?> actionSkills = [];
    public uint raceMask;
    public uint classMask;
    public string nameReference = "";
    public UnitTypeFlag typeFlags;

    public UnitConfig Clone()
    {
        var clone = new UnitConfig
        {
            baseStats = baseStats.Clone(),
            ultimateSkill = ultimateSkill?.Clone(),
            raceMask = raceMask,
            classMask = classMask,
            nameReference = nameReference,
            typeFlags = typeFlags,
        };
        foreach (var skill in actionSkills) clone.actionSkills.Add(skill?.Clone());
        foreach (var skill in passiveSkills) clone.passiveSkills.Add(skill?.Clone());
        clone.SortPassiveSkills();
        return clone;
    }

    /// Groups the passives by the side they aim at. To be called when the list of passives is complete.
    public void SortPassiveSkills()
    {
        foreach (var side in sides) sortedPassiveSkills[side] = [];
        bool anyPriority = false;
        foreach (var skill in passiveSkills)
        {
            if (skill == null) continue;
            sortedPassiveSkills[skill.targetSide].Add(skill);
            anyPriority |= skill.passivePriority != 0;
        }
        if (!anyPriority) return;
        foreach (var list in sortedPassiveSkills.Values) SmallSort.Sort(list, (a, b) => b.passivePriority.CompareTo(a.passivePriority));
    }
}
