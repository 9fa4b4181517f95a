using BattleLib;

namespace Tarnwick.Records;

public sealed class EffectOpposition
{
    public SkillEffectType skillEffectType;
    public SkillEffectType oppositeEffect;
    public float percentToPreventEffect = 100;

    public BattleEffectOpposer GetBattleEffectOpposer() =>
        new()
        {
            skillEffectType = skillEffectType,
            oppositeEffect = oppositeEffect,
            percentToPreventEffect = percentToPreventEffect,
        };
}

/// The rules that all battles share: which class is strong against which, and which effects exclude each other.
public sealed class BattleConfigData : RegistryDataObject
{
    static readonly ClassEnum[] classes = [ClassEnum.Defender, ClassEnum.Attacker, ClassEnum.Support];

    /// Three factors for a Defender's attacks, then three for an Attacker's, then three for a Support's.
    public float[] elementalModifiersAsSingleArray = [];
    public int[] effectsPriority = new int[Enum.GetValues<SkillEffectType>().Length];
    public string messageOnResistance = "";
    public EffectOpposition[] incompatibleEffects = [];

    float[][]? elementalModifierArray;
    BattleEffectOpposer[]? opposers;

    public BattleEffectOpposer[] GetEffectsOpposition() =>
        opposers ??= Array.ConvertAll(incompatibleEffects, e => e.GetBattleEffectOpposer());

    /// The first index is the class that is hit, the second the class that attacks.
    public float[][] GetElementalModifiers()
    {
        if (elementalModifierArray != null)
            return elementalModifierArray;
        var side = (int)Math.Sqrt(elementalModifiersAsSingleArray.Length);
        var grid = new float[classes.Length][];
        for (var i = 0; i < grid.Length; i++)
        {
            grid[i] = new float[classes.Length];
            for (var j = 0; j < grid.Length; j++)
                grid[i][j] = i < side && j < side ? elementalModifiersAsSingleArray[i + j * side] : 1;
        }
        return elementalModifierArray = grid;
    }

    /// The first one when several are equally good.
    public ClassData? GetBestClassAgainst(ClassEnum enemyClasses)
    {
        var grid = GetElementalModifiers();
        var best = 0;
        var bestFactor = 0f;
        for (var attacker = 0; attacker < classes.Length; attacker++)
        {
            var factor = 1f;
            for (var hit = 0; hit < classes.Length; hit++)
                if ((enemyClasses & classes[hit]) != 0)
                    factor *= grid[hit][attacker];
            if (attacker > 0 && factor <= bestFactor)
                continue;
            (best, bestFactor) = (attacker, factor);
        }
        return GameDataManager.Current?.classDatas.ElementAtOrDefault(best);
    }
}
