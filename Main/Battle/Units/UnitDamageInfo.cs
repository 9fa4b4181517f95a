using BattleLib;

namespace Tarnwick.Main.Battle;

/// One visible hit or heal: a slice of what a skill does to somebody.
public sealed class UnitDamageInfo(
    SkillEffectType skillEffectType,
    float damage,
    UnitDamageInfo.DamageStrength strength,
    SkillEffectFlags skillEffectFlags,
    bool isLastHit,
    float? change = null
)
{
    public enum DamageStrength
    {
        SMALL,
        STRONG,
    }

    /// Above 0 for hits and heals alike.
    public readonly float damage = damage;
    public readonly SkillEffectType skillEffectType = skillEffectType;
    public DamageStrength strength = strength;
    public readonly bool isLastHit = isLastHit;
    public readonly SkillEffectFlags skillEffectFlags = skillEffectFlags;

    /// The hit points that it really cost or gave: the simulation knows what shields, floors and full health made of the amount.
    /// Without it the unit works that out from what it shows.
    public readonly float? change = change;

    /// All of an effect at once.
    public static UnitDamageInfo Whole(SkillEffectType type, float amount, SkillEffectFlags flags, float? change = null) =>
        new(type, amount, DamageStrength.SMALL, flags, true, change is { } known ? MathF.Abs(MathF.Truncate(known)) : null);

    /// What an effect did to its target.
    public static UnitDamageInfo Of(SkillEffectResult result, SkillEffectData data) =>
        Whole(data.type, result.value, data.flags, result.targetHPChange);
}
