using BattleLib;

namespace Tarnwick.Records;

/// The place of each kind of skill among a unit's actions or passives.
public static class SkillSlots
{
    /// −1 for what is no action.
    public static int Action(SkillType type) =>
        type switch
        {
            SkillType.ActionA => 0,
            SkillType.ActionB => 1,
            SkillType.ActionC => 2,
            SkillType.ActionD => 3,
            SkillType.ActionE => 4,
            _ => -1,
        };

    /// The action of a slot from 0 to 4.
    public static SkillType ActionAt(int slot) =>
        slot switch
        {
            0 => SkillType.ActionA,
            1 => SkillType.ActionB,
            2 => SkillType.ActionC,
            3 => SkillType.ActionD,
            4 => SkillType.ActionE,
            _ => SkillType.None,
        };

    /// −1 for what is no passive.
    public static int Passive(SkillType type) =>
        type switch
        {
            SkillType.Passive1 => 0,
            SkillType.Passive2 => 1,
            SkillType.PassiveFamily => 2,
            _ => -1,
        };

    /// The passive of a slot from 0 to 2.
    public static SkillType PassiveAt(int slot) =>
        slot switch
        {
            0 => SkillType.Passive1,
            1 => SkillType.Passive2,
            2 => SkillType.PassiveFamily,
            _ => SkillType.None,
        };
}
