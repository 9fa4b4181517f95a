using BattleLib;
using Tarnwick.Engine;

namespace Tarnwick.Records;

/// A skill: its targets, its effects in order, and its look. <see cref="SkillFactory"/> creates the battle library's skill from it.
public sealed class SkillData : RegistryDataObject
{
    public string nameLoca = "SkillDataNameLocal";
    public string descriptionLoca = "SkillDataDescriptinLocal";

    [Key("icon")]
    public AssetReference? iconRef;

    /// Otherwise the unit attacks from its own place.
    public bool moveToTarget;
    public bool hasPrepareAnim;
    public bool hasFinishAnim;

    /// Moves to a layer of the target's picture instead of its feet.
    public bool useCustomTargetPosition;
    public FxLayerEnum customTargetPosition;

    [Key("fx")]
    public SkillFxData skillFxData = new();

    [Key("effects")]
    public List<SkillEffectDataWithChance> skillEffectDatas = [];
    public int coolDown;
    public int initialCoolDown;

    [AnyNumber]
    public int passivePriority;
    public UnitActionTargetSide targetSide = UnitActionTargetSide.ActionDefault;
    public bool cannotTargetSelf;
    public bool cannotTargetOthers;
    public bool canTargetDeadUnits;
    public bool canTargetEmptySlot;
    public bool cannotTargetAliveUnit;
    public bool cantTargetOwnedUnit;
    public bool cantTargetMercenary;

    public void PreloadFx()
    {
        skillFxData.PreloadFx();
        foreach (var effect in Effects)
        {
            effect.skillFx.PreloadFx();
            effect.linkedSkill?.PreloadFx();
            effect.linkedUnit?.PreloadSkillFxs();
        }
    }

    public bool IsFXPreloaded() =>
        skillFxData.isFXPreloaded()
        && Effects.All(e =>
            e.skillFx.isFXPreloaded() && e.linkedSkill?.IsFXPreloaded() != false && e.linkedUnit?.AreSkillFxsPreloaded() != false
        );

    public void UnloadFx()
    {
        skillFxData.UnloadFx();
        foreach (var effect in Effects)
        {
            effect.skillFx.UnloadFx();
            effect.linkedSkill?.UnloadFx();
            effect.linkedUnit?.UnloadPreloadedFx();
        }
    }

    IEnumerable<SkillEffectData> Effects => skillEffectDatas.Select(e => e.skillEffectData);
}

/// An effect of a skill, with its chance to hit and its conditions.
[Short(nameof(hitChance), nameof(skillEffectData))]
public sealed class SkillEffectDataWithChance
{
    /// In percent.
    [Key("chance")]
    public int hitChance = 100;
    public List<SkillEffectCondition>? startConditions;

    [Key("effect")]
    public SkillEffectData skillEffectData = null!;
    public string simplifiedDescription = "";

    public BattleLib.SkillEffectData GenerateBattleLibSkillEffect()
    {
        var effect = skillEffectData.GenerateBattleLibSkillEffect();
        effect.probabilty = hitChance;
        if (startConditions is { Count: > 0 })
            effect.startConditions = startConditions;
        effect.clientRef = skillEffectData;
        return effect;
    }
}
