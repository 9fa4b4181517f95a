using BattleLib;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// A hero of the player, or a mercenary for a castle: the record with its level, stars and gear.
public sealed partial class PlayableUnitConfig : AbstractUnitConfig
{
    public PlayableUnitData? unitData;
    public int level = 1;
    public int star = 1;

    /// The health at the start of a battle, in percent.
    public float startingHpPercentage = 100;
    public CastleUnitType castleUnitType;

    // The fields up to `gearHp` are computed from the level, the stars and the gear.
    [NotContent]
    public List<int> actionsSkillLevel = [];

    [NotContent]
    public int ultimateSkillLevel = 1;

    [NotContent]
    public List<int> passiveSkillLevel = [];

    [NotContent]
    public int overallSkillLevel = 3;

    /// Without the bonus of the gear.
    [NotContent]
    public int atk;

    /// Without the bonus of the gear.
    [NotContent]
    public int hp;

    [NotContent]
    public int gearAtk;

    [NotContent]
    public int gearHp;
    public int battleCount;

    [NotContent]
    public UnitTypeFlags unitType = UnitTypeFlags.OWNED;
    public int tier;
    public List<SlotType> equippedSlots = [];

    [ThreadStatic]
    static int linkedLvl;

    /// The level that the temple lends; −1 until it is known. One per thread, like the player's state.
    public static int LinkedLvl
    {
        get => linkedLvl == 0 ? -1 : linkedLvl;
        set => linkedLvl = value;
    }

    /// Whether the hero uses the temple's level instead of its own.
    public bool IsLinkedLvl { get; set; }

    /// Whether the event of the next battle boosts the hero.
    public bool Boosted { get; set; }
    public bool Locked { get; set; }
    public bool HasUsedGear => tier > 0 || equippedSlots.Count > 0;

    public override void OnEnabled() => Init();

    public void Init()
    {
        if (unitData == null)
            return;
        ComputeStatsValues();
        unitType = castleUnitType == CastleUnitType.MERCENARY ? UnitTypeFlags.MERCENARY : UnitTypeFlags.OWNED;
    }

    public void Init(PlayableUnitData? data, int star, int lvl, int tier, List<SlotType> equippedSlots, int battleCount)
    {
        unitData = data;
        this.star = star;
        level = lvl;
        this.tier = tier;
        this.equippedSlots = equippedSlots;
        this.battleCount = battleCount;
        Init();
    }

    public void UpdateStats(int star, int lvl, int tier, List<SlotType> equippedSlots, int battleCount)
    {
        this.star = star;
        level = lvl;
        this.tier = tier;
        this.equippedSlots = equippedSlots;
        this.battleCount = battleCount;
        ComputeStatsValues();
    }

    public void ComputeStatsValues()
    {
        ComputeSkillLevels();
        UpdateStarLevel(star);
        ComputeGearStats();
    }

    public void ComputeSkillLevels()
    {
        var data = unitData!;
        var now = GetLevel();
        actionsSkillLevel =
        [
            .. data.Actions.Select(
                (_, i) => UnitStatsHelpers.ComputeSkillLevel(now, GameConstants.actionsSkillUpgrading[i], data.GetActionSkills(i))
            ),
        ];
        passiveSkillLevel =
        [
            .. data.Passives.Select(
                (_, i) => UnitStatsHelpers.ComputeSkillLevel(now, GameConstants.passiveSkillUpgrading[i], data.GetPassiveSkills(i))
            ),
        ];
        ultimateSkillLevel = UnitStatsHelpers.ComputeSkillLevel(now, GameConstants.ultimateSkillUpgrading, data.GetUltimateSkills());
        overallSkillLevel = actionsSkillLevel.Sum() + ultimateSkillLevel + passiveSkillLevel.Sum();
    }

    public void UpdateStarLevel(int star)
    {
        this.star = star;
        atk = unitData!.ComputeAttack(GetLevel(), star);
        hp = unitData.ComputeHealth(GetLevel(), star);
    }

    /// Completed tiers count fully, the current one by the gear that is worn.
    public void ComputeGearStats()
    {
        gearAtk = gearHp = 0;
        if (unitData?.gearSet is not { } set)
            return;
        for (var t = 0; t < Math.Min(tier, set.Count); t++)
        {
            var (attack, health) = set[t].ComputeStats();
            (gearAtk, gearHp) = (gearAtk + attack, gearHp + health);
        }
        if (tier >= set.Count)
            return;
        var current = set[tier];
        foreach (var slot in equippedSlots)
            if (current[slot]?.gear is { } gear)
                (gearAtk, gearHp) = (gearAtk + gear.atkBonus, gearHp + gear.hpBonus);
    }

    /// The level in battle. <see cref="level"/> decides the price of the next level.
    public int GetLevel() => IsLinkedLvl && LinkedLvl > 0 ? LinkedLvl : level;

    public void IncreaseLevel() => UpdateLevel(level + 1);

    public void IncreaseStarLevel() => UpdateStarLevel(star + 1);

    public void DecreaseStarLevel() => UpdateStarLevel(star - 1);

    public void UpdateLevel(int value)
    {
        level = value;
        ComputeStatsValues();
    }

    public void BattleStarted() => battleCount++;

    public void ResetBattleSpecificConfig()
    {
        Boosted = false;
        Locked = false;
        startingHpPercentage = 100;
    }

    static int At(List<int> levels, int slot) => slot < levels.Count ? levels[slot] : -1;

    public int GetSkillLevel(SkillType type) =>
        type == SkillType.Ultimate ? ultimateSkillLevel
        : SkillSlots.Action(type) is >= 0 and var action ? At(actionsSkillLevel, action)
        : SkillSlots.Passive(type) is >= 0 and var passive ? At(passiveSkillLevel, passive)
        : -1;

    public override SkillData? GetSkillData(SkillType type) =>
        GetSkillLevel(type) is > 0 and var skillLevel ? unitData!.GetSkill(type, skillLevel) : null;

    public bool GetEquipped(GearData gear) =>
        equippedSlots.Contains(gear.slotType) && unitData?.gearSet is { } set && tier < set.Count && set[tier].Contains(gear);

    public override bool IsOwned() => (unitType & UnitTypeFlags.OWNED) != 0;

    public override bool IsMercenary() => (unitType & UnitTypeFlags.MERCENARY) != 0;

    public override UnitAI? CreateUnitAI() => unitData?.defaultAI is { } ai ? UnitAIFactory.CreateUnitAI(ai) : null;

    public override UnitAIData? GetUnitAIData() => unitData?.defaultAI;

    public override int GetSkillBudget() => unitData!.skillBudget;

    public override int GetAttack() => atk + gearAtk;

    public override int GetHealth() => hp + gearHp;

    public override int GetOverallSkillLevel() => overallSkillLevel;

    public override PlayableUnitData? GetUnitData() => unitData;

    public int startingHp => StartingHp(startingHpPercentage, GetHealth());

    public override UnitStats GetBattleLibBaseStats() => new(GetHealth(), GetAttack(), startingHp);

    protected override IEnumerable<SkillData?> SkillsToPreload() =>
        unitData == null
            ? []
            :
            [
                .. actionsSkillLevel.Select((l, i) => unitData.GetActionSkill(i, l)),
                unitData.GetUltimateSkill(ultimateSkillLevel),
                .. passiveSkillLevel.Select((l, i) => unitData.GetPassiveSkill(i, l)),
            ];
}

public static class PlayableUnitConfigExtensions
{
    public static long GetPower(this IEnumerable<PlayableUnitConfig> units) => units.Sum(u => (long)u.GetPower());
}
