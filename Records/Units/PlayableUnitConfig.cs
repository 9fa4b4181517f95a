using BattleLib;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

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

    /// The level that the temple lends to the hero; −1 while it has none to lend, and null for heroes with their own level.
    public int? LinkedLvl { get; set; }

    public bool IsLinkedLvl => LinkedLvl != null;

    /// Whether the event of the battle boosts the hero.
    public bool Boosted { get; private set; }

    /// Whether the hero may not take part in the battle.
    public bool Locked { get; private set; }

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
    public int GetLevel() => LinkedLvl is > 0 and var lent ? lent : level;

    public void IncreaseLevel() => UpdateLevel(level + 1);

    public void IncreaseStarLevel() => UpdateStarLevel(star + 1);

    public void DecreaseStarLevel() => UpdateStarLevel(star - 1);

    public void UpdateLevel(int value)
    {
        level = value;
        ComputeStatsValues();
    }

    public void BattleStarted() => battleCount++;

    /// The hero as it is in one battle, with its health in percent. The player's own hero never carries these values.
    public PlayableUnitConfig ForBattle(float health = 100, bool boosted = false, bool locked = false)
    {
        var fighter = (PlayableUnitConfig)MemberwiseClone();
        fighter.startingHpPercentage = health;
        (fighter.Boosted, fighter.Locked) = (boosted, locked);
        return fighter;
    }

    /// After an upgrade of the player's own hero.
    public void TakeGrowthOf(PlayableUnitConfig own)
    {
        LinkedLvl = own.LinkedLvl;
        UpdateStats(own.star, own.level, own.tier, own.equippedSlots, own.battleCount);
    }

    /// A unit of a castle run, which may be a mercenary.
    public void InitMercenary(AccountCastlePlayerUnit castleUnit)
    {
        startingHpPercentage = castleUnit.currentHp;
        castleUnitType = castleUnit.unitType;
        level = castleUnit.level;
        star = castleUnit.starLevel;
        unitData = GameDataManager.Current!.GetPlayableUnitDataList().GetValueOrDefault(castleUnit.id);
        Init();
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
