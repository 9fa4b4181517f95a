/*
 * Carries the stats and skills of an enemy or summoned unit into battle. SetEnnemyConfig copies
 * the enemy's values and runs SetupSkillsAndPlayableInfo, which splits by unitDataType: a PLAYABLE
 * unit takes stats and skills from a temporary PlayableUnitConfig, while a mob keeps its hp and
 * attack and takes the fixed skills of its record. GetSkillData repeats the setup while actions or
 * passives are missing, so a config filled in another way gets its skills on first use.
 */
using BattleLib;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// An enemy, or a unit that a skill summons. It is based on an enemy's record with fixed skills, or on a hero's with a level and stars.
public sealed class MobUnitConfig : AbstractUnitConfig
{
    public UnitData? unitData;
    public int hp;
    public int attack;
    public EnnemyTypeEnum ennemyType;

    /// Overrides the AI of the record.
    [Key("ai")]
    public UnitAIData? defaultAI;
    public UnitDataType unitDataType;
    public int level = 1;
    public int starLevel = 1;
    public float startingHpPercentage = 100;
    public SkillData? ultimateSkill;
    public List<SkillData?> passiveSkill = [];
    public List<SkillData?>? actionSkills;

    [AnyNumber]
    public int overallSkillLevel;

    public static MobUnitConfig Of(BattleData.Enemy enemy)
    {
        var config = new MobUnitConfig();
        config.SetEnnemyConfig(enemy);
        return config;
    }

    /// Here the caller chooses the AI: the enemy's own, or else that of the record.
    public void SetEnnemyConfig(BattleData.Enemy enemy)
    {
        unitData = enemy.unitData;
        hp = enemy.hp;
        attack = enemy.attack;
        ennemyType = enemy.ennemyType;
        unitDataType = enemy.unitDataType;
        level = enemy.level;
        starLevel = enemy.starLevel;
        startingHpPercentage = enemy.startingHpPercentage;
        SetupSkillsAndPlayableInfo();
        // Must follow the setup, which assigns overallSkillLevel and would erase the bonus: 5 from
        // the record and a bonus of 2 give 7.
        overallSkillLevel += enemy.skillBonus;
    }

    public void SetupSkillsAndPlayableInfo()
    {
        if (unitDataType == UnitDataType.PLAYABLE)
        {
            // The star picks an entry of the hero's stat curves, and one outside them would give
            // −1 health. A star of 0 becomes 1 here.
            starLevel = Math.Clamp(starLevel, 1, GameConstants.maxStarLevel);
            if (unitData is not PlayableUnitData hero)
                return;
            var asHero = new PlayableUnitConfig
            {
                unitData = hero,
                level = level,
                star = starLevel,
            };
            // With neither gear nor a lent level set, atk and hp follow from level and stars alone
            // and replace the enemy's own values.
            asHero.ComputeStatsValues();
            attack = asHero.atk;
            hp = asHero.hp;
            overallSkillLevel = asHero.overallSkillLevel;
            // A level beyond the list gives the highest skill. Empty slots stay as null, so that
            // the indexes still match SkillSlots.
            actionSkills = [.. asHero.actionsSkillLevel.Select((l, i) => hero.GetLastActionSkill(i, l))];
            passiveSkill = [.. asHero.passiveSkillLevel.Select((l, i) => hero.GetLastPassiveSkill(i, l))];
            ultimateSkill = hero.GetLastUltimateSkill(asHero.ultimateSkillLevel);
        }
        else if (unitData is MobUnitData mob)
        {
            // This is the record's own list and not a copy, so changing it would change the
            // record.
            actionSkills = mob.actionSkills;
            ultimateSkill = mob.ultimateSkill;
            // Without a passive the list still holds one null, so GetSkillData does not take it
            // for missing.
            passiveSkill = [mob.passiveSkill];
            overallSkillLevel = mob.overallSkillLevel;
        }
    }

    public override SkillData? GetSkillData(SkillType type)
    {
        if (actionSkills is not { Count: > 0 } || passiveSkill.Count == 0)
            SetupSkillsAndPlayableInfo();
        // ActionC has index 2, so a unit with only two actions gets null for it.
        return type == SkillType.Ultimate ? ultimateSkill
            : SkillSlots.Action(type) is >= 0 and var action ? actionSkills?.ElementAtOrDefault(action)
            : SkillSlots.Passive(type) is >= 0 and var passive ? passiveSkill.ElementAtOrDefault(passive)
            : null;
    }

    public override UnitStats GetBattleLibBaseStats() => new(hp, attack, StartingHp(startingHpPercentage, hp));

    public override UnitData? GetUnitData() => unitData;

    public override int GetAttack() => attack;

    public override int GetHealth() => hp;

    public override int GetOverallSkillLevel() => overallSkillLevel;

    public override int GetSkillBudget() =>
        unitDataType == UnitDataType.PLAYABLE && unitData is PlayableUnitData hero
            ? hero.skillBudget
            : UnitStatsHelpers.ConstantDefaultSkillBudget;

    public override UnitAI? CreateUnitAI() => (defaultAI ?? unitData?.defaultAI) is { } ai ? UnitAIFactory.CreateUnitAI(ai) : null;

    /// <summary>
    /// Only the override. On null, CreateUnitAI still falls back to the record's AI.
    /// </summary>
    public override UnitAIData? GetUnitAIData() => defaultAI;

    protected override IEnumerable<SkillData?> SkillsToPreload() => [.. actionSkills ?? [], ultimateSkill, .. passiveSkill];
}
