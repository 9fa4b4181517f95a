namespace Tarnwick.BattleLib;

/// The place that a skill fills. Sets of types are bit masks.
[Flags]
public enum SkillType
{
    ActionA = 1,
    ActionB = 2,
    Ultimate = 4,
    Passive1 = 8,
    /// A skill launched in answer to something; no unit has a place for it.
    Counter = 16,
    ActionC = 32,
    ActionD = 64,
    ActionE = 128,
    Passive2 = 256,
    PassiveFamily = 512,
}

public enum UnitActionTargetSide
{
    Opponent,
    /// The team of the skill's owner.
    Self,
    Both,
    /// `Self` for an `ActionB`, `Opponent` for every other skill.
    ActionDefault,
}

[Flags]
public enum SkillInfoFlags
{
    Distance = 1,
    CannotTargetSelf = 2,
    CannotTargetOthers = 4,
    CanTargetDeadUnits = 8,
    CanTargetEmptySlot = 16,
    CannotTargetAliveUnit = 32,
    CannotTargetOwnedUnit = 64,
    CannotTargetMercenary = 128,
}
