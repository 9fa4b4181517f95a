namespace BattleLib;

public sealed class SkillEffectCondition
{
    public SkillEffectConditionType conditionType;

    /// A class or race mask, an effect type, a percentage of hit points or a number of units, as the type asks.
    public int conditionValue;
}

/// What one effect of a skill does, to whom, how much, how long and how surely. Shared by all copies of the skill.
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

    /// The fixed part of the magnitude. Like the next fields it means something of its own for some types.
    public float hardValue = hardValue;

    /// The share of the dynamic stat.
    public float dynamicValue = dynamicValue;
    public Stats dynamicStat = dynamicStat;
    public Source dynamicSource = dynamicSource;
    public float secondaryValue = secondaryValue;

    /// In turns; 0 or less acts at once and is gone.
    public int duration = duration;

    /// Chance to land, in percent.
    public int probabilty = probabilty;
    public bool boolValue = boolValue;
    public object? clientRef;
    public SkillEffectFlags flags = flags;
    public Skill? linkedSkill = linkedSkill;
    public bool isPassive = isPassive;
    public bool isBlessing = isBlessing;

    /// Must hold for the effect to be tried on a target.
    public List<SkillEffectCondition>? startConditions;

    /// Must hold each time the effect acts.
    public List<SkillEffectCondition>? triggerConditions;
    public UnitConfig? linkedUnitConfig;
    public UnitAI? linkedUnitAI;
    public bool canBeUseOnlyOneTime = canBeUseOnlyOneTime;
    public bool isAlreadyUse;
    public Blessing? parentBlessing;

    public SkillEffectTarget GetTarget() => target;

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

    public bool BypassUndying() => Has(SkillEffectFlags.BypassUndying);

    public bool FollowIncapacitatedRules() => Has(SkillEffectFlags.FollowIncapacitatedRules);

    public bool IsStackable() => Has(SkillEffectFlags.Stackable);

    public bool DoesNeutralDamage() => Has(SkillEffectFlags.NeutralDamage);

    public bool IgnoreCounter() => Has(SkillEffectFlags.IgnoreCounter);

    public bool CannotCopy() => isBlessing || Has(SkillEffectFlags.CannotCopy);

    public bool CannotDispel() => isBlessing || Has(SkillEffectFlags.CannotDispel);

    public bool CannotSteal() => isBlessing || Has(SkillEffectFlags.CannotSteal);

    public bool HasTriggerConditions() => triggerConditions is { Count: > 0 };
}
