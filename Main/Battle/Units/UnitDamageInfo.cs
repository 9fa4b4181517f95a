using BattleLib;

namespace Tarnwick.Main.Battle;

/// One visible hit or heal. A skill's result may be split into several.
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

    /// Positive for hits and for heals.
    public readonly float damage = damage;
    public readonly SkillEffectType skillEffectType = skillEffectType;
    public DamageStrength strength = strength;
    public readonly bool isLastHit = isLastHit;
    public readonly SkillEffectFlags skillEffectFlags = skillEffectFlags;

    /// The actual change of hit points after shields and limits, as calculated by the simulation. If it is null, the unit calculates it
    /// from its visible health.
    public readonly float? change = change;

    /// The whole value of an effect.
    public static UnitDamageInfo Whole(SkillEffectType type, float amount, SkillEffectFlags flags, float? change = null) =>
        new(type, amount, DamageStrength.SMALL, flags, true, change is { } known ? MathF.Abs(MathF.Truncate(known)) : null);

    /// The whole result of an effect on its target.
    public static UnitDamageInfo Of(SkillEffectResult result, SkillEffectData data) =>
        Whole(data.type, result.value, data.flags, result.targetHPChange);
}
