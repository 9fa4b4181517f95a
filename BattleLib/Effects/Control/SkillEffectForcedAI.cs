/*
 * Hands the unit's decisions to a copy of the linked AI when applied, and clears that AI on
 * removal by passing null with a chance of 0.
 */
namespace BattleLib;

/// Another AI controls the holder with a certain chance.
[Effect(SkillEffectType.ForcedAI, Needs = EffectNeeds.AI)]
public sealed class SkillEffectForcedAI(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, true, baseSender)
{
    public override SkillEffectResult? Apply(UnitSlot target)
    {
        // Cloning keeps the AI in the effect's record apart from the one this unit uses. A record
        // without a linked AI passes null.
        target.unit!.SetForcedAI(Data.linkedUnitAI?.Clone(), Data.dynamicValue, this);
        return Report();
    }

    public override void OnSkillRemoval()
    {
        base.OnSkillRemoval();
        Holder!.SetForcedAI(null, 0, null);
    }

    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectForcedAI ? Absorb(newEffect, true) : null;

    public override string Tell(SkillEffectResult result) => $"acts by another will {LogText.Value(Data.dynamicValue)} % of the time";
}
