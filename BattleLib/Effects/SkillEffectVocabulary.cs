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

    /// The sender's chance modifiers are skipped.
    BypassChanceModifier = 1,

    /// The target's resistances are skipped.
    BypassResistanceModifier = 2,
    CannotDispel = 4,
    CannotCopy = 8,

    /// Shields, and modifiers without `CannotByPass`, do not see the hit.
    IgnoreMitigations = 16,
    KeepAfterDeath = 32,

    /// Life protection does not see the hit.
    BypassUndying = 64,

    /// A counter with a melee skill fails while its holder's `ActionA` is locked.
    FollowIncapacitatedRules = 128,

    /// Never merges with another effect.
    Stackable = 256,

    /// Elements do not change the amount.
    NeutralDamage = 512,
    CannotSteal = 1024,

    /// Landing provokes no counter by effect type.
    IgnoreCounter = 2048,

    /// The modifier acts even on amounts that ignore mitigation.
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

/// Which slots an effect aims at, seen from the acting unit and from the slot that its skill is aimed at.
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

/// Whom a bonus counts that grows with the number of units.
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
