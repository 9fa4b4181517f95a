using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// A fighter, hero or enemy: its name, its look, its class and race.
public abstract class UnitData : RegistryDataObject
{
    public float unitDetailScaleModifier = 1;
    public float teamViewerScaleModifier = 1;

    /// For portraits.
    public float cameraSize = 1;

    /// What it does when it is won.
    public string newUnitScreenAnimationTrigger = "StartAction";

    [Key("visual")]
    public AssetReference? prefabAssetReference;
    public string visualSkin = "";

    /// A name that never changes: events, blessings and restrictions know the unit by it.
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

    /// From 10000 on it does not walk, it is there.
    public float forwardSpeed = 100,
        backwardSpeed = 100;

    /// In a team that is arranged for the player, the lowest stands first.
    public int positionPriority = 100;
    public ItemData? shard;

    [Key("ai")]
    public UnitAIData? defaultAI;
    public AssetReference? ultimateHudIcon;

    public string GetNameLoca() => TextProvider.GetText(nameLoca);

    public string GetDescriptionLoca() => TextProvider.GetText(descriptionLoca);

    public AssetReference? GetShardIcon() => shard?.GetIcon();
}

/// An enemy: one skill in each slot, whatever its level.
public sealed class MobUnitData : UnitData
{
    public SkillData? passiveSkill;
    public SkillData? ultimateSkill;
    public List<SkillData?> actionSkills = [null, null];
    public int overallSkillLevel;

    public SkillData? GetSkill(BattleLib.SkillType type, int level = 1) =>
        type switch
        {
            BattleLib.SkillType.Ultimate => ultimateSkill,
            BattleLib.SkillType.Passive1 => passiveSkill,
            _ => SkillSlots.Action(type) is >= 0 and var slot ? actionSkills.ElementAtOrDefault(slot) : null,
        };
}
