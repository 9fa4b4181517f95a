/*
 * Defines the words in which effect records are written: what an effect does, how it is classed,
 * whom it aims at and under which conditions it works. Code elsewhere converts numbers from the
 * records to some of these enums, so the numeric values matter as well as the names.
 */
namespace BattleLib;

/// <summary>
/// Values follow from the position, starting at 0. The chance modifiers compare a type with a
/// number in their record, where 6 means Poison. A name inserted or removed in the middle would
/// shift all later ones, so the deprecated names must keep their places.
/// </summary>
public enum SkillEffectType
{
    Damage, Heal, DefenseBuffDeprecated, AttackModifier, MagBuffDeprecated, Regen, Poison, Resurrect, Taunt, Shield,
    Drain, Bomb, HpBuff, Energize, Stun, ReceivedDamageModifier, Assist, LockActions, CategoryChanceModifier, CategoryResistanceModifier,
    EffectTypeChanceModifier, EffectTypeResistanceModifier, Undying, DispelCategory, DispelType, Counter, CounterEffectType, AddEffects, Polymorph, SteppedPassive,
    PreventTargeting, ForcedAI, ReactionOnCondition, InflictedDamageModifier, LaunchSkillOnAllyDeath, StatBoostOnAllyCount, ReceivedHealModifier, LaunchSkillOnEnemyDeath,
    ReverseTaunt, Burn, GaugeModifier, GaugeBuff, DodgeAll, Fear, Steal, Invocation, Freeze, StatChangeOnUnitCount, StatChangeOnBlessingBattleCount,
    StatChangeOnBlessingRarityCount, ReceivedDamageModifierOnCurrentEnemyCount,
}

/// <summary>
/// Each category is one bit, so a number can name several: 6 covers Buff and Debuff. A category
/// modifier tests for any shared bit.
/// </summary>
[Flags]
public enum SkillEffectCategory { None = 0, Instant = 1, Buff = 2, Debuff = 4, Passive = 8, Other = 16, Blessing = 32 }

[Flags]
public enum SkillEffectFlags
{
    None = 0,
    BypassChanceModifier = 1,
    BypassResistanceModifier = 2,
    CannotDispel = 4,
    CannotCopy = 8,
    /// <summary>
    /// Makes received modifiers skip their ordinary change, unless the modifier itself carries
    /// CannotByPass. Polymorph combines this with BypassUndying to set health exactly in
    /// proportion.
    /// </summary>
    IgnoreMitigations = 16,
    KeepAfterDeath = 32,
    BypassUndying = 64,
    FollowIncapacitatedRules = 128,
    Stackable = 256,
    NeutralDamage = 512,
    CannotSteal = 1024,
    IgnoreCounter = 2048,
    /// <summary>
    /// Belongs on the modifier, not on the hit: it keeps the modifier working against hits that
    /// ignore mitigation.
    /// </summary>
    CannotByPass = 4096,
}

public enum Source { Sender, Target }

public enum Stats { MaxHp, Attack, CurrentHpValue, CurrentHpRatio, MissingHpValue, MissingHpRatio }

/// Which slots an effect aims at. <see cref="SkillEffectData.GetTarget(UnitSlot, UnitSlot)"/> has the rules.
public enum SkillEffectTarget
{
    SelectedAlly, OtherAllyExceptSender, AllAllyTeam, SelectedEnnemy, AllEnnemyTeam, Self, AllEnnemiesExceptTarget, RandomAliveEnnemy, RandomAliveEnnemyExceptTarget,
    RandomAliveAlly, RandomAliveAllyExceptSelf, RandomAliveAllyExceptTarget, RandomAliveAllyExceptSelfAndTarget, FreeOrDeathAllyRandomSlot, RandomDeadAlly,
}

public enum SkillEffectConditionType
{
    effectTargetUnitClass, effectTargetUnitRace, sourceHasEffect, effectTargetHasEffect, sourceHPAboveEq, sourceHPBelowEq, effectTargetHPAboveEq, effectTargetHPBelowEq,
    skillTargetHPAboveEq, skillTargetHPBelowEq, skillTargetUnitClass, skillTargetUnitRace, skillTargetHasEffect, sourceUnitClass, sourceUnitRace,
    skillTargetPlayerMinimumAliveUnits,
}

/// Whom the bonus of <see cref="SkillEffectStatChangeOnUnitCount"/> counts.
[Flags]
public enum SkillEffectUnitCountRule { None = 0, aliveUnit = 1, deadUnits = 2, allUnits = 3, playerSide = 4, opponenSide = 8, bothSides = 12, countSelf = 16 }
