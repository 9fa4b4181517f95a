using BattleLib;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// Creates the battle library's skills from the content's records. Each call creates a new skill.
public static class SkillFactory
{
    /// The caller sets the skill's type and the energy it gives.
    public static Skill? CreateSkill(SkillData? skillData, bool forcePassive)
    {
        if (skillData == null)
            return null;
        var effects = new List<BattleLib.SkillEffectData>(skillData.skillEffectDatas.Count);
        foreach (var entry in skillData.skillEffectDatas)
        {
            var effect = entry.GenerateBattleLibSkillEffect();
            if (forcePassive)
                effect.isPassive = true;
            effects.Add(effect);
        }
        var skill = new Skill(skillData.internalId, effects)
        {
            clientRef = skillData,
            targetSide = skillData.targetSide,
            cooldown = skillData.coolDown,
            passivePriority = skillData.passivePriority,
            flags = FlagsOf(skillData),
        };
        if (skillData.initialCoolDown != 0)
            skill.currentCooldownValue = skillData.initialCoolDown + 1;
        return skill;
    }

    static SkillInfoFlags FlagsOf(SkillData data)
    {
        return If(!data.moveToTarget, SkillInfoFlags.Distance)
            | If(data.cannotTargetSelf, SkillInfoFlags.CannotTargetSelf)
            | If(data.cannotTargetOthers, SkillInfoFlags.CannotTargetOthers)
            | If(data.canTargetDeadUnits, SkillInfoFlags.CanTargetDeadUnits)
            | If(data.canTargetEmptySlot, SkillInfoFlags.CanTargetEmptySlot)
            | If(data.cannotTargetAliveUnit, SkillInfoFlags.CannotTargetAliveUnit)
            | If(data.cantTargetOwnedUnit, SkillInfoFlags.CannotTargetOwnedUnit)
            | If(data.cantTargetMercenary, SkillInfoFlags.CannotTargetMercenary);

        static SkillInfoFlags If(bool condition, SkillInfoFlags flag) => condition ? flag : SkillInfoFlags.None;
    }

    /// The energy that a skill gives when it is used. Only a single type, not a combination, gives any.
    public static float GetDefaultUltimateSkillGaugeFillValueForType(SkillType skillType) =>
        skillType == SkillType.Ultimate ? GameConstants.ultimateSkillPointPerUltimate
        : SkillSlots.Action(skillType) >= 0 ? GameConstants.ultimateSkillPointPerAction
        : 0;
}
