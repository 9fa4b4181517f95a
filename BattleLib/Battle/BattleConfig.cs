namespace BattleLib;

/// The rules of one battle.
public sealed class BattleConfig
{
    /// Damage factors, by class of the target, then class of the attacker.
    public float[][]? elementalModifierGrid;
    public int[]? effectsPriority;

    /// Replaces the battle token as seed when it is not 0.
    public int fixedRandomSeedValue;
    public float ultimateEnergyOnDeathForPlayer;
    public float ultimateEnergyOnDeathForOpponents;
    public BattleEffectOpposer[]? incompatibleEffects;
}

/// An effect of the first type keeps effects of the opposite type away, or removes them, with some chance.
public sealed class BattleEffectOpposer
{
    public SkillEffectType skillEffectType;
    public SkillEffectType oppositeEffect;
    public float percentToPreventEffect = 100;
}
