namespace BattleLib;

/// The stats of the unit, including the changes by its effects.
public partial class Unit
{
    UnitStats additionalStats;
    UnitStats totalStats;
    bool unitStatDirty = true;
    bool isUpdatingStats;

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

    /// An effect whose bonus depends on the unit's stats asks for them during this calculation and gets the previous result.
    public void UpdateUnitStats()
    {
        if (isUpdatingStats)
            return;
        isUpdatingStats = true;
        unitStatDirty = false;
        var sum = new UnitStats();
        if (HasHook(Hooks.CalulateStats))
            for (var i = 0; i < attachedSkillEffects.Count; i++)
                attachedSkillEffects[i].CalulateStats(ref sum, unitConfig.baseStats);
        additionalStats = sum;
        totalStats = unitConfig.baseStats + sum;
        isUpdatingStats = false;
    }
}
