using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// A skill slot of a hero: the skills at level 1, 2 and so on. Written as a list of skills.
[Short(nameof(skillList))]
public sealed class MultiLevelSkill(List<SkillData?>? skillList = null)
{
    [Unread]
    public bool isCumulative;
    public List<SkillData?>? skillList = skillList;

    public MultiLevelSkill()
        : this(null) { }

    internal bool IsEmpty => skillList is not { Count: > 0 };

    /// The skill at exactly this level. With <paramref name="last"/>, the highest one for any level beyond.
    internal SkillData? At(int level, bool last) =>
        level <= 0 || IsEmpty ? null
        : level <= skillList!.Count ? skillList[level - 1]
        : last ? skillList[^1]
        : null;
}

public struct PlayableUnitSkillList
{
    public bool initied;

    [Key("passives")]
    public List<MultiLevelSkill?>? passiveSkills;

    [Key("actions")]
    public List<MultiLevelSkill?>? actionSkills;

    [Key("ultimate")]
    public MultiLevelSkill? ultimateSkills;
}

/// Health and attack at the first and last level of each star.
public sealed class Segments
{
    [Key("health")]
    public List<(int start, int end)> healthSegments = [];

    [Key("attack")]
    public List<(int start, int end)> attackSegments = [];
}

/// A hero that players can own.
public sealed partial class PlayableUnitData : UnitData
{
    public int initialStarLevel = 1;
    public Rarity rarity = Rarity.COMMON;
    public GearSetData? gearSet;

    /// Where the hero can be found, and which battles drop it.
    public List<IShortcutData> shortcuts = [];
    public List<int> battleShortcutIds = [];
    public PlayableUnitSkillList skills;
    public Segments segments = new();
    public int numShardsReplacement;

    /// Only listed if the player owns the hero.
    public bool hideInUnitList;

    /// A factor in the hero's power; 3 is average.
    public int skillBudget = 2;

    public IReadOnlyList<MultiLevelSkill?> Actions => skills.actionSkills ?? [];
    public IReadOnlyList<MultiLevelSkill?> Passives => skills.passiveSkills ?? [];

    public int GetActionSkillCount() => Actions.Count;

    public int GetPassiveSkillCount() => Passives.Count;

    public IReadOnlyList<SkillData?> GetActionSkills(int index) => Actions[index]?.skillList ?? [];

    public IReadOnlyList<SkillData?> GetPassiveSkills(int index) => Passives[index]?.skillList ?? [];

    public IReadOnlyList<SkillData?> GetUltimateSkills() => skills.ultimateSkills?.skillList ?? [];

    public int ComputeHealth(int level, int star) => Compute(segments.healthSegments, level, star, "health", -1);

    public int ComputeAttack(int level, int star) => Compute(segments.attackSegments, level, star, "attack", 0);

    int Compute(List<(int start, int end)> curve, int level, int star, string what, int missing)
    {
        if (star < 1 || star > curve.Count)
        {
            Log.Error($"{nameLoca}: no {what} segment definition for star level {star}");
            return missing;
        }
        var (start, end) = curve[star - 1];
        var steps = star * GameConstants.maxLevelPerStarLevel - 1;
        return start + (steps == 0 ? 0 : unchecked((end - start) * (level - 1)) / steps);
    }

    /// The skill of a slot at a level, or the highest one if the level is beyond.
    public SkillData? GetSkill(SkillType type, int level) =>
        type == SkillType.Ultimate ? GetLastUltimateSkill(level)
        : SkillSlots.Action(type) is >= 0 and var action ? GetLastActionSkill(action, level)
        : SkillSlots.Passive(type) is >= 0 and var passive ? GetLastPassiveSkill(passive, level)
        : null;

    public SkillData? GetLastActionSkill(int index, int level) => Actions.ElementAtOrDefault(index)?.At(level, true);

    public SkillData? GetLastUltimateSkill(int level) => skills.ultimateSkills?.At(level, true);

    public SkillData? GetLastPassiveSkill(int index, int level) => Passives.ElementAtOrDefault(index)?.At(level, true);

    public SkillData? GetActionSkill(int index, int level) => Actions.ElementAtOrDefault(index)?.At(level, false);

    public SkillData? GetUltimateSkill(int level) => skills.ultimateSkills?.At(level, false);

    public SkillData? GetPassiveSkill(int index, int level) => Passives.ElementAtOrDefault(index)?.At(level, false);

    /// Whether the hero can use a piece of gear, now or in a later tier.
    public bool ContainsGearInSet(GearSetData.SlotConfig slotConfig)
    {
        if (gearSet == null || slotConfig.gear == null)
            return false;
        var owned = PlayerFacts.Current.GetUnitConfig(internalId);
        for (var tier = owned?.tier ?? 0; tier < gearSet.Count; tier++)
            if (gearSet[tier].Contains(slotConfig.gear) && owned?.GetEquipped(slotConfig.gear) != true)
                return true;
        return false;
    }
}
