/*
 * Rolls once when an enemy skill targets the holder, and remembers success in dodgeThisAction.
 * While that is set, the chance of each effect the holder receives becomes 0, and hasdodged notes
 * that the dodge was needed. CheckSkillReactions, called after the action, clears the flag and
 * pays for the dodge, so the hooks have to run in this order.
 */
namespace BattleLib;

/// Can dodge all effects of an enemy skill, for a number of times or always (−1). One roll decides for the whole skill and uses up one
/// dodge.
[Effect(SkillEffectType.DodgeAll)]
public sealed class SkillEffectDodgeAll : SkillEffect
{
    const int Unlimited = -1;

    int dodgeCount;
    bool dodgeThisAction;
    bool hasdodged;

    public SkillEffectDodgeAll(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
        : base(data, sender, target, true, baseSender) => dodgeCount = (int)data.hardValue;

    public override SkillEffectResult? Apply(UnitSlot target) => Report(Exact.Ceiling(finalValue));

    public override void OnUnitTargeted(UnitSlot sourceUnitSlot)
    {
        dodgeThisAction = false;
        // The roll stands last, so skills of the own side, a spent count and unmet trigger
        // conditions cost no roll.
        if (
            sourceUnitSlot.player == target!.player
            || dodgeCount <= 0 && dodgeCount != Unlimited
            || !IsTriggered
            || !Dice.RawRollBelow(Data.secondaryValue)
        )
            return;
        (dodgeThisAction, hasdodged) = (true, false);
    }

    public override float ApplyReceivedEffectProcResistance(SkillEffectData received, float currentValue, float originalValue)
    {
        if (!dodgeThisAction)
            return base.ApplyReceivedEffectProcResistance(received, currentValue, originalValue);
        hasdodged = true;
        return 0;
    }

    public override LinkedUnitSkillResult? CheckSkillReactions(UnitSlot sourceUnitSlot, SkillType skillType)
    {
        if (!dodgeThisAction)
            return null;
        dodgeThisAction = false;
        // A dodge is paid for only if an effect met it. With Unlimited nothing is paid, and the
        // count stays at −1.
        if (!hasdodged || dodgeCount <= 0)
            return null;
        hasdodged = false;
        // With a count of 2, the first dodged skill leaves 1 and the second leaves 0. The turns
        // are then set to 0, so that IsFinished is true when the holder looks for finished
        // effects.
        if (--dodgeCount > 0)
            return null;
        remainingTurn = 0;
        Holder!.CheckForFinishedSkills();
        return null;
    }

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectDodgeAll other ? Absorb(other, remainingTurn < other.remainingTurn) : null;

    public override string Tell(SkillEffectResult result) =>
        $"may dodge {(Data.hardValue < 0 ? "all" : LogText.Value(Data.hardValue))} skills";
}
