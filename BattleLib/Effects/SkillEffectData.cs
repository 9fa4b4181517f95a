namespace BattleLib;

public sealed class SkillEffectCondition
{
    public SkillEffectConditionType conditionType;

    /// Depending on the type: a class or race mask, an effect type, a percentage of hit points or a number of units.
    public int conditionValue;
}

/// The record of one effect of a skill: type, targets, values, duration and chance. All copies of the skill share it.
public sealed partial class SkillEffectData(
    SkillEffectCategory category,
    SkillEffectTarget target,
    SkillEffectType type,
    float hardValue = 0,
    float dynamicValue = 0,
    Stats dynamicStat = Stats.MaxHp,
    Source dynamicSource = Source.Sender,
    float secondaryValue = 0,
    int duration = 0,
    SkillEffectFlags flags = SkillEffectFlags.None,
    Skill? linkedSkill = null,
    bool isPassive = false,
    bool boolValue = false,
    bool canBeUseOnlyOneTime = false,
    bool isBlessing = false,
    int probabilty = 100
)
{
    public SkillEffectCategory category = category;
    public SkillEffectTarget target = target;
    public SkillEffectType type = type;

    /// The fixed part of the value. Some types use this and the next fields in their own way.
    public float hardValue = hardValue;

    /// The part of the value that depends on <see cref="dynamicStat"/>, as a share of it.
    public float dynamicValue = dynamicValue;
    public Stats dynamicStat = dynamicStat;
    public Source dynamicSource = dynamicSource;
    public float secondaryValue = secondaryValue;

    /// In turns. An effect with 0 or less is instant.
    public int duration = duration;

    /// The chance of success in percent.
    public int probabilty = probabilty;
    public bool boolValue = boolValue;
    public object? clientRef;
    public SkillEffectFlags flags = flags;
    public Skill? linkedSkill = linkedSkill;
    public bool isPassive = isPassive;
    public bool isBlessing = isBlessing;

    /// Checked before the effect is applied to a target.
    public List<SkillEffectCondition>? startConditions;

    /// Checked each time the attached effect acts.
    public List<SkillEffectCondition>? triggerConditions;
    public UnitConfig? linkedUnitConfig;
    public UnitAI? linkedUnitAI;
    public bool canBeUseOnlyOneTime = canBeUseOnlyOneTime;
    public bool isAlreadyUse;
    public Blessing? parentBlessing;

    public void SetParentBlessing(Blessing? blessing)
    {
        parentBlessing = blessing;
        linkedSkill?.SetParentBlessing(blessing);
    }

    bool Has(SkillEffectFlags flag) => (flags & flag) != 0;

    public bool BypassChanceModifier() => Has(SkillEffectFlags.BypassChanceModifier);

    public bool BypassResistanceModifier() => Has(SkillEffectFlags.BypassResistanceModifier);

    public bool IsIgnoringMitigations() => Has(SkillEffectFlags.IgnoreMitigations);

    public bool KeepAfterDeath() => Has(SkillEffectFlags.KeepAfterDeath);

    public bool FollowIncapacitatedRules() => Has(SkillEffectFlags.FollowIncapacitatedRules);

    public bool IsStackable() => Has(SkillEffectFlags.Stackable);

    public bool DoesNeutralDamage() => Has(SkillEffectFlags.NeutralDamage);

    public bool IgnoreCounter() => Has(SkillEffectFlags.IgnoreCounter);

    public bool CannotDispel() => isBlessing || Has(SkillEffectFlags.CannotDispel);

    public bool CannotSteal() => isBlessing || Has(SkillEffectFlags.CannotSteal);

    public bool HasTriggerConditions() => triggerConditions is { Count: > 0 };
}
