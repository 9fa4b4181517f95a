namespace BattleLib;

/// What the unit's numbers are, with everything that its effects add.
public partial class Unit
{
    UnitStats additionalStats = new(),
        totalStats = new(),
        nextAdditionalStats = new();
    bool unitStatDirty = true,
        isUpdatingStats;

    public UnitStats GetBaseStats() => unitConfig.baseStats;

    public UnitStats GetAdditionalStats()
    {
        if (unitStatDirty)
            UpdateUnitStats();
        return additionalStats;
    }

    public UnitStats GetTotalStats()
    {
        if (unitStatDirty)
            UpdateUnitStats();
        return totalStats;
    }

    public void SetAdditionalStatsUpdated() => unitStatDirty = true;

    /// An effect whose bonus depends on the unit's own stats asks for them in the middle of this: it sees the last finished ones.
    public void UpdateUnitStats()
    {
        if (isUpdatingStats)
            return;
        isUpdatingStats = true;
        unitStatDirty = false;
        nextAdditionalStats.Clear();
        for (var i = 0; i < attachedSkillEffects.Count; i++)
            attachedSkillEffects[i].CalulateStats(nextAdditionalStats, unitConfig.baseStats);
        (additionalStats, nextAdditionalStats) = (nextAdditionalStats, additionalStats);
        // Whoever holds the old total keeps it; most updates change nothing.
        if (!totalStats.IsSum(unitConfig.baseStats, additionalStats))
            totalStats = unitConfig.baseStats + additionalStats;
        isUpdatingStats = false;
    }
}
