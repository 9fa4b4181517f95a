namespace Tarnwick.BattleLib;

/// The record of one effect of a skill: what it does, to whom, how strongly, how long and under which conditions.
/// All copies of a skill share their records.
public sealed partial class SkillEffectData
{
    public SkillEffectCategory category;
    public SkillEffectTarget target;
    public SkillEffectType type;
    public float hardValue;
    public float dynamicValue;
    public Stats dynamicStat;
    public Source dynamicSource;
    public float secondaryValue;
    /// Turns; 0 or less makes the effect instant.
    public int duration;
    public int probabilty;
    public bool boolValue;
    public object? clientRef;
    public SkillEffectFlags flags;
    public Skill? linkedSkill;
    public bool isPassive;
    public bool isBlessing;
    /// Must hold for the effect to be tried on a target.
    public List<SkillEffectCondition>? startConditions;
    /// Must hold each time the effect acts.
    public List<SkillEffectCondition>? triggerConditions;
    public UnitConfig? linkedUnitConfig;
    public UnitAI? linkedUnitAI;
    public bool canBeUseOnlyOneTime;
    public bool isAlreadyUse;
    public Blessing? parentBlessing;

    public SkillEffectData(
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
        int probabilty = 100)
    {
        this.category = category;
        this.target = target;
        this.type = type;
        this.hardValue = hardValue;
        this.dynamicValue = dynamicValue;
        this.dynamicStat = dynamicStat;
        this.dynamicSource = dynamicSource;
        this.secondaryValue = secondaryValue;
        this.duration = duration;
        this.flags = flags;
        this.linkedSkill = linkedSkill;
        this.isPassive = isPassive;
        this.boolValue = boolValue;
        this.canBeUseOnlyOneTime = canBeUseOnlyOneTime;
        this.isBlessing = isBlessing;
        this.probabilty = probabilty;
    }

    public SkillEffectCategory GetCategory() => category;
    public SkillEffectTarget GetTarget() => target;
    public SkillEffectType GetEffectType() => type;
    public float GetHardValue() => hardValue;
    public float GetDynamicValue() => dynamicValue;
    public Stats GetDynamicStat() => dynamicStat;
    public Source GetDynamicSource() => dynamicSource;
    public float GetSecondaryValue() => secondaryValue;
    public int GetDuration() => duration;
    public bool GetBoolValue() => boolValue;
    public SkillEffectFlags GetFlags() => flags;
    public int GetProbability() => probabilty;
    public object? GetClientRef() => clientRef;
    public Skill? GetLinkedSkill() => linkedSkill;
    public UnitConfig? GetLinkedUnitConfig() => linkedUnitConfig;
    public UnitAI? GetLinkedUnitAI() => linkedUnitAI;
    public Blessing? GetParentBlessing() => parentBlessing;
    public bool IsPassive() => isPassive;
    public bool IsBlessing() => isBlessing;
    public bool CanBeUseOnlyOnTime() => canBeUseOnlyOneTime;
    public bool IsAlreadyUsed() => isAlreadyUse;

    public void SetProbability(int value) => probabilty = value;
    public void SetStartConditions(List<SkillEffectCondition>? conditions) => startConditions = conditions;
    public void SetTriggerConditions(List<SkillEffectCondition>? conditions) => triggerConditions = conditions;
    public void SetLinkedUnit(UnitConfig? config) => linkedUnitConfig = config;
    public void SetLinkedUnitAI(UnitAI? ai) => linkedUnitAI = ai;
    public void SetClientRef(object? value) => clientRef = value;
    public void ChangeHardValue(float value) => hardValue = value;
    public void ChangeDynamicValue(float value) => dynamicValue = value;
    public void ChangeSecondaryValue(float value) => secondaryValue = value;
    public void ForceAsPassive() => isPassive = true;
    public void ForceAsBlessing() => isBlessing = true;
    public void NowItsUsed() => isAlreadyUse = true;

    public void SetParentBlessing(Blessing? blessing)
    {
        // A linked skill may lead back to this record.
        if (parentBlessing == blessing && linkedSkill?.parentBlessing == blessing) return;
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
    public bool CannotByPass() => Has(SkillEffectFlags.CannotByPass);
    public bool CannotCopy() => isBlessing || Has(SkillEffectFlags.CannotCopy);
    public bool CannotDispel() => isBlessing || Has(SkillEffectFlags.CannotDispel);
    public bool CannotSteal() => isBlessing || Has(SkillEffectFlags.CannotSteal);

    public bool IsInstanteEffect() => duration <= 0;
    public bool HasTriggerConditions() => triggerConditions is { Count: > 0 };
}
