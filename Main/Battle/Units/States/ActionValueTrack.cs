using BattleLib;
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// Splits the damage or heal of one action on one unit over its hits. Each hit gets the share that the clip defines; values that shields
/// can absorb come first.
public sealed class ActionValueTrack
{
    int total;
    int mitigedTotal;
    int alreadyApplied;
    float totalWeight;
    float currentAppliedPercentage;
    float change;
    float changeApplied;
    SkillEffectFlags flags;
    SkillFailureEffect? failureEffect;

    /// Adds an amount, with the actual change of hit points after all modifiers.
    public void IncreaseTotalValue(int value, SkillEffectFlags valueFlags, float realChange)
    {
        change += MathF.Abs(MathF.Truncate(realChange));
        if (total == 0)
            flags = valueFlags;
        else if (((flags ^ valueFlags) & SkillEffectFlags.BypassUndying) != 0)
            Log.Error(
                "ActionValueTrack ERROR: we're merging damages froms effects bypassing undying and others that dont. This is not supported and will provoke errors"
            );
        if ((valueFlags & SkillEffectFlags.IgnoreMitigations) == 0)
            mitigedTotal += value;
        total += value;
    }

    public void AddToMaxWeight(float weight) => totalWeight += weight;

    public void SetFailureEffect(SkillFailureEffect effect) => failureEffect = effect;

    /// The failure to show if no effect was successful.
    public SkillFailureEffect? Failure => total == 0 ? failureEffect : null;

    public bool AllIsApplied() => alreadyApplied == total;

    /// The share of the next hit.
    public int ApplyWeight(float weight)
    {
        currentAppliedPercentage += weight;
        if (totalWeight == 0)
            totalWeight = weight;
        currentAppliedPercentage = Math.Min(currentAppliedPercentage, totalWeight);
        var until = totalWeight > 0 ? (int)(currentAppliedPercentage * total / totalWeight) : total;
        if (until > mitigedTotal && alreadyApplied < mitigedTotal)
            until = mitigedTotal;
        var slice = until - alreadyApplied;
        alreadyApplied = until;
        return slice;
    }

    public int GetLeftToApply()
    {
        var left = total - alreadyApplied;
        alreadyApplied = total;
        return left;
    }

    /// The part of the actual change that belongs to the amount just applied. Shields absorb the first hits, limits and full health the
    /// last ones.
    public float TakeChange(bool softenedFirst)
    {
        var until = AllIsApplied()
            ? change
            : Math.Clamp(
                softenedFirst ? alreadyApplied - (total - change) : alreadyApplied,
                changeApplied,
                Math.Max(change, changeApplied)
            );
        var part = until - changeApplied;
        changeApplied = until;
        return part;
    }

    /// Amounts beyond the strength of the shields ignore them.
    public SkillEffectFlags RebuildFlag() =>
        mitigedTotal < alreadyApplied ? flags | SkillEffectFlags.IgnoreMitigations : flags & ~SkillEffectFlags.IgnoreMitigations;
}
