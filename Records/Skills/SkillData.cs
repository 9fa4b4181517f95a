using BattleLib;
using Tarnwick.Engine;

namespace Tarnwick.Records;

/// A skill as its designer wrote it: whom it may aim at, its effects in order, and how it looks. <see cref="SkillFactory"/>
/// makes it ready for a battle.
public sealed class SkillData : RegistryDataObject
{
    public string nameLoca = "SkillDataNameLocal";
    public string descriptionLoca = "SkillDataDescriptinLocal";

    [Key("icon")]
    public AssetReference? iconRef;

    /// Without this it strikes from where it stands.
    public bool moveToTarget;
    public bool hasPrepareAnim;
    public bool hasFinishAnim;

    /// Walks to a layer of the target instead of its feet.
    public bool useCustomTargetPosition;
    public FxLayerEnum customTargetPosition;

    [Key("fx")]
    public SkillFxData skillFxData = new();

    [Key("effects")]
    public List<SkillEffectDataWithChance> skillEffectDatas = [];
    public int coolDown;
    public int initialCoolDown;
    public int passivePriority;
    public UnitActionTargetSide targetSide = UnitActionTargetSide.ActionDefault;
    public bool cannotTargetSelf;
    public bool cannotTargetOthers;
    public bool canTargetDeadUnits;
    public bool canTargetEmptySlot;
    public bool cannotTargetAliveUnit;
    public bool cantTargetOwnedUnit;
    public bool cantTargetMercenary;

    public AssetReference? GetIcon() => iconRef;

    public bool CannotTargetSelf => cannotTargetSelf;
    public bool CannotTargetOthers => cannotTargetOthers;
    public bool CanTargetDeadUnits => canTargetDeadUnits;
    public bool CanTargetEmptySlot => canTargetEmptySlot;
    public bool CannotTargetAliveUnit => cannotTargetAliveUnit;

    public IReadOnlyList<SkillEffectDataWithChance> GetSkillEffects() => skillEffectDatas;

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

/// An effect within a skill: how surely it lands, and when it is tried at all.
[Short(nameof(hitChance), nameof(skillEffectData))]
public sealed class SkillEffectDataWithChance
{
    /// Percent.
    [Key("chance")]
    public int hitChance = 100;
    public List<SkillEffectCondition>? startConditions;

    [Key("effect")]
    public SkillEffectData skillEffectData = null!;
    public string simplifiedDescription = "";

    public BattleLib.SkillEffectData GenerateBattleLibSkillEffect()
    {
        var effect = skillEffectData.GenerateBattleLibSkillEffect();
        effect.SetProbability(hitChance);
        if (startConditions is { Count: > 0 })
            effect.startConditions = startConditions;
        effect.clientRef = skillEffectData;
        return effect;
    }
}
