using System.Numerics;

namespace Tarnwick.BattleLib;

/// Scales damage by the classes of the two units involved.
public sealed class ElementalModifierHelper
{
    float[][]? modifierMatrix;

    public void SetmodifierMatrix(float[][]? grid) => modifierMatrix = grid;

    public static bool IsEffectTypeInfluencedByElements(SkillEffectType type) =>
        type is SkillEffectType.Damage or SkillEffectType.Drain or SkillEffectType.Poison or SkillEffectType.Bomb;

    /// The source strikes with its best class, and the target answers with its best one too.
    public float GetModifier(Unit source, Unit target)
    {
        uint sourceMask = source.GetClassMask(), targetMask = target.GetClassMask();
        if (modifierMatrix == null || sourceMask == 0 || targetMask == 0 || sourceMask == targetMask) return 1;

        float lowest = float.MaxValue;
        for (uint rest = targetMask; rest != 0; rest &= rest - 1)
        {
            int row = BitOperations.TrailingZeroCount(rest);
            if (row < modifierMatrix.Length) lowest = MathF.Min(lowest, Highest(modifierMatrix[row], sourceMask));
        }
        return lowest == float.MaxValue ? 1 : lowest;
    }

    /// A class outside the grid counts as 1, so that a wrong record never kills everything.
    static float Highest(float[]? row, uint sourceMask)
    {
        if (row == null || row.Length == 0) return 1;
        float highest = float.MinValue;
        for (uint rest = sourceMask; rest != 0; rest &= rest - 1)
        {
            int column = BitOperations.TrailingZeroCount(rest);
            highest = MathF.Max(highest, column < row.Length ? row[column] : 1);
        }
        return highest;
    }
}
