namespace BattleLib;

public sealed class ElementalModifierHelper
{
    float[][]? modifierMatrix;

    public void SetmodifierMatrix(float[][]? grid) => modifierMatrix = grid;

    public static bool IsEffectTypeInfluencedByElements(SkillEffectType type) => type.Facts()?.IsElemental == true;

    /// For each class of the target the best class of the attacker counts, and of these values the target's best one.
    public float GetModifier(Unit source, Unit target)
    {
        uint attacking = source.GetClassMask(),
            defending = target.GetClassMask();
        if (modifierMatrix == null || attacking == 0 || defending == 0 || attacking == defending)
            return 1;
        var factor = float.MaxValue;
        for (var row = 0; row < 32 && row < modifierMatrix.Length; row++)
        {
            if ((defending >> row & 1) == 0)
                continue;
            var entries = modifierMatrix[row];
            var best = float.MinValue;
            for (var column = 0; column < 32 && attacking >> column != 0; column++)
                if ((attacking >> column & 1) != 0)
                    best = Math.Max(best, entries != null && column < entries.Length ? entries[column] : 1);
            factor = Math.Min(factor, best);
        }
        // A class outside the table has the factor 1.
        return factor == float.MaxValue ? 1 : factor;
    }
}
