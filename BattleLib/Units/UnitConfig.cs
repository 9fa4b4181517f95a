namespace BattleLib;

[Flags]
public enum UnitTypeFlag
{
    None = 0,
    OWNED = 1,
    SUMMON = 2,
    MERCENARY = 4,
}

/// The configuration of a unit: its stats, skills, race and class. A transformed unit uses another one for some time.
public sealed class UnitConfig
{
    public UnitStats baseStats;
    public Skill? ultimateSkill;

    /// `Passive1`, `Passive2` and `PassiveFamily`; entries may be null.
    public List<Skill?> passiveSkills = [];
    public Dictionary<UnitActionTargetSide, List<Skill>> sortedPassiveSkills = [];

    /// `ActionA` to `ActionE`; entries may be null.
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

    /// Increases the energy that action skills for this side earn, or that of all action skills for `Both`.
    public void AddGaugeBuffValue(float amount, UnitActionTargetSide side)
    {
        foreach (var skill in actionSkills)
            if (skill != null && (side == UnitActionTargetSide.Both || skill.targetSide == side))
                skill.AddUltimateSkillGain(amount);
    }

    /// Groups the passives by target side. Call this when the list of passives is complete.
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
