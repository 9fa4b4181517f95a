using BattleLib;
using Tarnwick.Engine;

namespace Tarnwick.Records;

/// What an effect does, and its name and look. The battle library has a record of the same name, which is created from this one.
public sealed class SkillEffectData : RegistryDataObject
{
    /// The text keys that blessings use for their bonuses.
    public static readonly IReadOnlyDictionary<SkillEffectType, string> boostLoca = new Dictionary<SkillEffectType, string>
    {
        [SkillEffectType.HpBuff] = "EFFECT_BONUS_HP",
        [SkillEffectType.AttackModifier] = "EFFECT_BONUS_ATK",
    };

    public string nameLoca = "";
    public string descriptionLoca = "";

    [Key("icon")]
    public AssetReference? iconRef;

    /// The icon within texts, if it is another one.
    public string iconName = "";
    public SkillEffectFxTarget ingameTextTarget;
    public string ingameText = "";

    [Key("fx")]
    public SkillEffectFxList skillFx = new();
    public SkillEffectCategory category = SkillEffectCategory.Instant;
    public SkillEffectTarget target = SkillEffectTarget.SelectedEnnemy;
    public SkillEffectType type = SkillEffectType.Damage;
    public List<SkillEffectCondition>? triggerConditions;
    public bool passiveEffect;
    public bool passiveApplyOnlyOneTime;

    /// A fixed value.
    public float hardValue;

    /// A factor for <see cref="dynamicStat"/>.
    public float dynamicValue;
    public Stats dynamicStat = Stats.Attack;
    public Source dynamicSource = Source.Sender;
    public float secondaryValue;

    /// In turns.
    public int duration;
    public SkillEffectFlags flags;
    public SkillData? linkedSkill;

    /// The unit that is summoned or that the target turns into, and its AI.
    public AbstractUnitConfig? linkedUnit;
    public UnitAIData? linkedAI;
    public string textValue = "";
    public bool boolValue;

    public UnitData? GetLinkedUnitData() => linkedUnit?.GetUnitData();

    public bool HasFx() => skillFx.fxList.Count > 0;

    /// Whether the effect is shown as a status.
    public bool HasVisualRepresentation() => Assets.IsKnown(iconRef) || HasFx();

    public BattleLib.SkillEffectData GenerateBattleLibSkillEffect()
    {
        var effect = new BattleLib.SkillEffectData(
            category,
            target,
            type,
            hardValue,
            dynamicValue,
            dynamicStat,
            dynamicSource,
            secondaryValue,
            duration,
            flags,
            SkillFactory.CreateSkill(linkedSkill, false),
            passiveEffect,
            boolValue,
            passiveApplyOnlyOneTime,
            (category & SkillEffectCategory.Blessing) != 0
        );
        if (triggerConditions is { Count: > 0 })
            effect.triggerConditions = triggerConditions;
        if (linkedUnit != null)
        {
            effect.linkedUnitConfig = linkedUnit.GenerateBattleLibUnitConfig();
            effect.linkedUnitAI = linkedUnit.CreateUnitAI() ?? UnitAIFactory.CreateUnitAI(null);
        }
        if (linkedAI != null)
            effect.linkedUnitAI = UnitAIFactory.CreateUnitAI(linkedAI);
        if (
            type is SkillEffectType.Counter or SkillEffectType.CounterEffectType or SkillEffectType.ReactionOnCondition
            && linkedSkill?.internalId == -1
        )
        {
            var kind = type == SkillEffectType.ReactionOnCondition ? "reaction on condition" : "counter";
            Log.Error($"[SKILL][ERROR] skill id is -1 on {name} can have a problem with {kind} effect");
        }
        return effect;
    }
}
