namespace BattleLib;

[Flags]
public enum SkillEffectCategory
{
    None = 0,
    Instant = 1,
    Buff = 2,
    Debuff = 4,
    Passive = 8,
    Other = 16,
    Blessing = 32,
}

[Flags]
public enum SkillEffectFlags
{
    None = 0,

    /// Ignores the sender's chance modifiers.
    BypassChanceModifier = 1,

    /// Ignores the target's resistances.
    BypassResistanceModifier = 2,
    CannotDispel = 4,
    CannotCopy = 8,

    /// Ignores shields, and modifiers without `CannotByPass`.
    IgnoreMitigations = 16,
    KeepAfterDeath = 32,

    /// Ignores effects that keep the target alive.
    BypassUndying = 64,

    /// A counter with a melee skill fails while its holder's `ActionA` is locked.
    FollowIncapacitatedRules = 128,

    /// Never merges with another effect.
    Stackable = 256,

    /// The value does not depend on classes.
    NeutralDamage = 512,
    CannotSteal = 1024,

    /// Does not trigger counters by effect type.
    IgnoreCounter = 2048,

    /// The modifier also applies to values that ignore mitigation.
    CannotByPass = 4096,
}

public enum Source
{
    Sender,
    Target,
}

public enum Stats
{
    MaxHp,
    Attack,
    CurrentHpValue,
    CurrentHpRatio,
    MissingHpValue,
    MissingHpRatio,
}

/// The target slots of an effect, relative to the acting unit and to the target of its skill.
public enum SkillEffectTarget
{
    SelectedAlly,
    OtherAllyExceptSender,
    AllAllyTeam,
    SelectedEnnemy,
    AllEnnemyTeam,
    Self,
    AllEnnemiesExceptTarget,
    RandomAliveEnnemy,
    RandomAliveEnnemyExceptTarget,
    RandomAliveAlly,
    RandomAliveAllyExceptSelf,
    RandomAliveAllyExceptTarget,
    RandomAliveAllyExceptSelfAndTarget,
    FreeOrDeathAllyRandomSlot,
    RandomDeadAlly,
}

public enum SkillEffectConditionType
{
    effectTargetUnitClass,
    effectTargetUnitRace,
    sourceHasEffect,
    effectTargetHasEffect,
    sourceHPAboveEq,
    sourceHPBelowEq,
    effectTargetHPAboveEq,
    effectTargetHPBelowEq,
    skillTargetHPAboveEq,
    skillTargetHPBelowEq,
    skillTargetUnitClass,
    skillTargetUnitRace,
    skillTargetHasEffect,
    sourceUnitClass,
    sourceUnitRace,
    skillTargetPlayerMinimumAliveUnits,
}

/// The units that a bonus by number of units counts.
[Flags]
public enum SkillEffectUnitCountRule
{
    None = 0,
    aliveUnit = 1,
    deadUnits = 2,
    allUnits = 3,
    playerSide = 4,
    opponenSide = 8,
    bothSides = 12,
    countSelf = 16,
}
