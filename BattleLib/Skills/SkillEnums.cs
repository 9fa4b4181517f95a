namespace BattleLib;

/// The slot of a skill. Values can be combined as a bit mask.
[Flags]
public enum SkillType
{
    None = 0,
    ActionA = 1,
    ActionB = 2,
    Ultimate = 4,
    Passive1 = 8,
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
    Self,
    Both,
    ActionDefault,
}

[Flags]
public enum SkillInfoFlags
{
    None = 0,
    Distance = 1,
    CannotTargetSelf = 2,
    CannotTargetOthers = 4,
    CanTargetDeadUnits = 8,
    CanTargetEmptySlot = 16,
    CannotTargetAliveUnit = 32,
    CannotTargetOwnedUnit = 64,
    CannotTargetMercenary = 128,
}
