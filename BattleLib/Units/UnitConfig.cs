namespace BattleLib;

[Flags]
public enum UnitTypeFlag
{
    None = 0,
    OWNED = 1,
    SUMMON = 2,
    MERCENARY = 4,
}

/// What a fighter brings into a battle: final numbers, skills, race and class. A transformed unit follows another one for a while.
public sealed class UnitConfig
{
    public UnitStats baseStats;
    public Skill? ultimateSkill;

    /// `Passive1`, `Passive2`, `PassiveFamily`; an entry may be empty.
    public List<Skill?> passiveSkills = [];
    public Dictionary<UnitActionTargetSide, List<Skill>> sortedPassiveSkills = [];

    /// `ActionA` to `ActionE`; an entry may be empty.
    public List<Skill?> actionSkills = [];
    public uint raceMask;
    public uint classMask;
    public string nameReference = "";
    public UnitTypeFlag typeFlags;

    public UnitConfig Clone()
    {
        var clone = new UnitConfig
        {
            baseStats = baseStats,
            ultimateSkill = ultimateSkill?.Clone(),
            raceMask = raceMask,
            classMask = classMask,
            nameReference = nameReference,
            typeFlags = typeFlags,
        };
        foreach (var skill in actionSkills)
            clone.actionSkills.Add(skill?.Clone());
        foreach (var skill in passiveSkills)
            clone.passiveSkills.Add(skill?.Clone());
        clone.SortPassiveSkills();
        return clone;
    }

    /// Lets every action skill of a side (or every one) earn more energy for the gauge.
    public void AddGaugeBuffValue(float amount, UnitActionTargetSide side)
    {
        foreach (var skill in actionSkills)
            if (skill != null && (side == UnitActionTargetSide.Both || skill.targetSide == side))
                skill.AddUltimateSkillGain(amount);
    }

    /// Groups the passives by the side they act on. To be called when the list of passives is complete.
    public void SortPassiveSkills()
    {
        sortedPassiveSkills = [];
        foreach (var side in Enum.GetValues<UnitActionTargetSide>())
            sortedPassiveSkills[side] = [];
        var anyPriority = false;
        foreach (var skill in passiveSkills)
        {
            if (skill == null)
                continue;
            sortedPassiveSkills[skill.targetSide].Add(skill);
            anyPriority |= skill.passivePriority != 0;
        }
        if (!anyPriority)
            return;
        foreach (var list in sortedPassiveSkills.Values)
            SmallSort.Sort(list, static (a, b) => b.passivePriority.CompareTo(a.passivePriority));
    }
}
