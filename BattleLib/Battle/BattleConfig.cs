namespace BattleLib;

/// The rules of one battle.
public sealed class BattleConfig
{
    /// Damage factors by class of the target, then by class of the attacker.
    public float[][]? elementalModifierGrid;
    public int[]? effectsPriority;

    /// Used as the seed instead of the battle token if it is not 0.
    public int fixedRandomSeedValue;
    public float ultimateEnergyOnDeathForPlayer;
    public float ultimateEnergyOnDeathForOpponents;
    public BattleEffectOpposer[]? incompatibleEffects;
}

/// An effect of the first type prevents or removes effects of the opposite type, with a certain chance.
public sealed class BattleEffectOpposer
{
    public SkillEffectType skillEffectType;
    public SkillEffectType oppositeEffect;
    public float percentToPreventEffect = 100;
}
