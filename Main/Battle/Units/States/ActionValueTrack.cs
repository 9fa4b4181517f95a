using BattleLib;
using Tarnwick.Engine;

namespace Tarnwick.Main.Battle;

/// What one action does to one unit, paid blow by blow. Each blow takes the share that its clip gives it; what shields can absorb comes first.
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
    bool toldInVain;

    /// With the hit points that the amount really moves, after everything that softens it.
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

    /// What kept everything from landing, if nothing did.
    public SkillFailureEffect? Failure => total == 0 ? failureEffect : null;

    public bool AllIsApplied() => alreadyApplied == total;

    /// A blow that comes to nothing is also told, once.
    public bool IsInVain()
    {
        var first = total == 0 && !toldInVain;
        toldInVain = true;
        return first;
    }

    /// The next blow's share of the whole.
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

    /// The share of the real change that belongs to what has just been applied. A shield takes the first blows, a floor or full health the last.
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

    /// Behind what shields can absorb, a payment passes them.
    public SkillEffectFlags RebuildFlag() =>
        mitigedTotal < alreadyApplied ? flags | SkillEffectFlags.IgnoreMitigations : flags & ~SkillEffectFlags.IgnoreMitigations;
}
