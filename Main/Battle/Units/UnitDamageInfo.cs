using BattleLib;

namespace Tarnwick.Main.Battle;

/// One visible hit or heal: a slice of what a skill does to somebody.
public sealed class UnitDamageInfo(SkillEffectType skillEffectType, float damage, UnitDamageInfo.DamageStrength strength, bool isCritical, SkillEffectFlags skillEffectFlags, bool isLastHit)
{
    public enum DamageStrength { SMALL, STRONG }

    /// Above 0 for hits and heals alike.
    public readonly float damage = damage;
    public readonly SkillEffectType skillEffectType = skillEffectType;
    public DamageStrength strength = strength;
    public bool isCritical = isCritical;
    public readonly bool isLastHit = isLastHit;
    public readonly SkillEffectFlags skillEffectFlags = skillEffectFlags;

    /// All of an effect at once.
    public static UnitDamageInfo Whole(SkillEffectType type, float amount, SkillEffectFlags flags) => new(type, amount, DamageStrength.SMALL, false, flags, true);
}
