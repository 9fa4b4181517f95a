/*
 * Extends a unit's existing skills with the effects of another skill. Apply grafts them on and
 * remembers the unit, so that a later Apply on a different unit can first take them off the
 * earlier one. Both directions go through ForEachGraft, which therefore has to select the same
 * skills each time.
 */
namespace BattleLib;

/// Adds the effects of the linked skill to skills of the target. They remain when this effect ends.
[Effect(SkillEffectType.AddEffects, Needs = EffectNeeds.Skill)]
public sealed class SkillEffectAddEffects(SkillEffectData data, UnitSlot sender, UnitSlot target, UnitSlot? baseSender = null)
    : SkillEffect(data, sender, target, true, baseSender)
{
    Unit? unitWithModifiedEffects;

    public override SkillEffectResult? Apply(UnitSlot target)
    {
        var unit = target.unit!;
        if (unitWithModifiedEffects != null && unitWithModifiedEffects != unit)
            ForEachGraft(unitWithModifiedEffects, static (skill, effect) => skill.RemoveEffect(effect));
        unitWithModifiedEffects = unit;
        ForEachGraft(unit, static (skill, effect) => skill.AddEffect(effect));
        return Report();
    }

    void ForEachGraft(Unit unit, Action<Skill, SkillEffectData> action)
    {
        // The copy keeps the loop valid if the linked skill is itself among the changed skills.
        // The number in hardValue is cut to an integer and read as the skill types to change.
        foreach (var effect in Data.linkedSkill!.skillEffectDatas.ToArray())
        foreach (var skill in unit.GetSkillsFromTypes((SkillType)(int)Data.hardValue))
            if (skill != null)
                action(skill, effect);
    }

    /// <summary>
    /// Needs the same linked skill and a longer rest: 2 turns give way to 3, but 3 against 3
    /// returns null.
    /// </summary>
    public override SkillEffectResult? TryToOverride(SkillEffect newEffect) =>
        newEffect is SkillEffectAddEffects other
        && remainingTurn < other.remainingTurn
        && Data.linkedSkill!.skillId == other.Data.linkedSkill!.skillId
            ? Absorb(other, true)
            : null;

    public override string Tell(SkillEffectResult result) => $"adds {Data.linkedSkill} to its skills";
}
