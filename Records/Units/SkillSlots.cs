using BattleLib;

namespace Tarnwick.Records;

/// The index of each type of skill among a unit's actions or passives.
public static class SkillSlots
{
    /// −1 if it is not an action.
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

    /// The action in a slot from 0 to 4.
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

    /// −1 if it is not a passive.
    public static int Passive(SkillType type) =>
        type switch
        {
            SkillType.Passive1 => 0,
            SkillType.Passive2 => 1,
            SkillType.PassiveFamily => 2,
            _ => -1,
        };

    /// The passive in a slot from 0 to 2.
    public static SkillType PassiveAt(int slot) =>
        slot switch
        {
            0 => SkillType.Passive1,
            1 => SkillType.Passive2,
            2 => SkillType.PassiveFamily,
            _ => SkillType.None,
        };
}
