using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// What heroes and enemies have in common: name, look, class and race.
public abstract class UnitData : RegistryDataObject
{
    public float unitDetailScaleModifier = 1;
    public float teamViewerScaleModifier = 1;

    /// The zoom for portraits.
    public float cameraSize = 1;

    /// The animation that plays when the player gets the unit.
    public string newUnitScreenAnimationTrigger = "StartAction";

    [Key("visual")]
    public AssetReference? prefabAssetReference;
    public string visualSkin = "";

    /// A permanent name by which events, blessings and restrictions refer to the unit.
    public string unitNameReference = "";
    public string nameLoca = "";
    public string firstNameLoca = "";
    public string descriptionLoca = "";
    public string titleLoca = "";
    public AssetReference? icon;

    [Key("races")]
    public RaceEnum raceMask;

    [Key("classes")]
    public ClassEnum classMask;

    /// From 10,000 on, the unit appears at its target instead of walking.
    public float forwardSpeed = 100;
    public float backwardSpeed = 100;

    /// In automatically arranged teams, the unit with the lowest value comes first.
    [AnyNumber]
    public int positionPriority = 100;
    public ItemData? shard;

    [Key("ai")]
    public UnitAIData? defaultAI;
    public AssetReference? ultimateHudIcon;

    public string GetNameLoca() => TextProvider.GetText(nameLoca);

    public string GetDescriptionLoca() => TextProvider.GetText(descriptionLoca);

    public AssetReference? GetShardIcon() => shard?.iconRef;
}

/// An enemy, with one fixed skill in each slot.
public sealed class MobUnitData : UnitData
{
    public SkillData? passiveSkill;
    public SkillData? ultimateSkill;
    public List<SkillData?> actionSkills = [null, null];

    [AnyNumber]
    public int overallSkillLevel;
}
