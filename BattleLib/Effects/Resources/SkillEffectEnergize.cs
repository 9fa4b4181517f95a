/*
 * Rolls for additional or fewer actions when it is applied, and again at the start of a turn. The
 * field supplementaryActions holds what the effect has given for the current turn, so that
 * applying it again corrects the number instead of adding to it.
 */
namespace BattleLib;

/// Changes the number of actions that the holder has in a turn, with a certain chance.
[Effect(SkillEffectType.Energize, EffectKind.GivesActions, IsCounted = true)]
public sealed class SkillEffectEnergize(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, true, baseSender)
{
    int supplementaryActions;

    public override SkillEffectResult? Apply(UnitSlot target)
    {
        if (!Data.IsTriggerConditionValidated(sender?.unit, target.unit))
            return null;
        var before = supplementaryActions;
        supplementaryActions = 0;
        // A secondaryValue of −2 means two tries, each of which may take away one action.
        for (var tries = Math.Abs((int)Data.secondaryValue); tries > 0; tries--)
            if (Dice.RollBelow(Data.hardValue))
                supplementaryActions++;
        if (Data.secondaryValue < 0)
            supplementaryActions = -supplementaryActions;
        // If the last result was 2 and the new one is 1, this adds −1.
        target.unit!.AddAllowedActions(supplementaryActions - before);
        return Report(supplementaryActions);
    }

    public override SkillEffectResult? ApplyStartTurn(UnitSlot target)
    {
        // What was given last turn is not taken back, so the new result counts in full. The turns
        // are counted down here, which is why ApplyEndTurn does nothing.
        supplementaryActions = 0;
        remainingTurn--;
        return Apply(target);
    }

    public override SkillEffectResult? ApplyEndTurn(UnitSlot target) => null;

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectEnergize other
            ? Absorb(other, remainingTurn < other.remainingTurn || other.Data.secondaryValue > Data.secondaryValue)
            : null;

    public override string Tell(SkillEffectResult result) => $"has {LogText.Change(result.value)} actions this turn";
}
