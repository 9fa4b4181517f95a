namespace Tarnwick.BattleLib;

/// The rules of one battle.
public sealed class BattleConfig
{
    /// Damage factors, read as grid[class of the target][class of the source].
    public float[][]? elementalModifierGrid;
    /// Place in a unit's effect order, for each effect type; lower comes first.
    public int[]? effectsPriority;
    /// Used instead of the battle's token when it is not 0.
    public int fixedRandomSeedValue;
    public float ultimateEnergyOnDeathForPlayer;
    public float ultimateEnergyOnDeathForOpponents;
    public BattleEffectOpposer[]? incompatibleEffects;
}

/// Effects of the first type prevent or remove effects of the opposite one, with this chance.
public sealed class BattleEffectOpposer
{
    public SkillEffectType skillEffectType;
    public SkillEffectType oppositeEffect;
    public float percentToPreventEffect = 100;
}
