/*
 * Turns a unit's record into what the battle library needs. Subclasses supply the stats, skills
 * and ownership; GenerateBattleLibUnitConfig collects them into one UnitConfig, building each
 * skill through CreateBattleLibSkill. The effects of the skills are loaded, checked and unloaded
 * separately, all over the list from SkillsToPreload, so that list should stay the same between
 * these calls.
 */
using BattleLib;
using Tarnwick.Engine;

namespace Tarnwick.Records;

[Flags]
public enum UnitTypeFlags
{
    None = 0,
    OWNED = 1,
    MERCENARY = 2,
}

public enum UnitDataType
{
    MOB,
    PLAYABLE,
}

public enum EnnemyTypeEnum
{
    NORMAL,
    BOSS,
}

/// A unit for a battle: its record with its level, gear and health.
public abstract class AbstractUnitConfig : DataAsset
{
    /// <summary>
    /// Decides both which slots are filled as passives and which skills the factory is told to
    /// create as passive.
    /// </summary>
    static readonly SkillType[] passives = [SkillType.Passive1, SkillType.Passive2, SkillType.PassiveFamily];

    public abstract SkillData? GetSkillData(SkillType type);
    public abstract UnitStats GetBattleLibBaseStats();
    public abstract UnitData? GetUnitData();
    public abstract int GetOverallSkillLevel();
    public abstract int GetSkillBudget();
    public abstract int GetAttack();
    public abstract int GetHealth();

    public virtual UnitAI? CreateUnitAI() => null;

    public virtual UnitAIData? GetUnitAIData() => null;

    public virtual bool IsOwned() => true;

    public virtual bool IsMercenary() => false;

    /// The skills whose visual effects the battle will need.
    protected abstract IEnumerable<SkillData?> SkillsToPreload();

    public virtual void PreloadSkillFxs()
    {
        foreach (var skill in SkillsToPreload())
            skill?.PreloadFx();
    }

    /// <summary>
    /// A missing skill counts as loaded, since null != false is true; otherwise an empty slot would
    /// keep this false forever.
    /// </summary>
    public virtual bool AreSkillFxsPreloaded() => SkillsToPreload().All(s => s?.IsFXPreloaded() != false);

    public virtual void UnloadPreloadedFx()
    {
        foreach (var skill in SkillsToPreload())
            skill?.UnloadFx();
    }

    public int GetPower() => UnitStatsHelpers.ComputeUnitPower(GetHealth(), GetAttack(), GetOverallSkillLevel(), GetSkillBudget());

    /// The unit for the battle library. Actions A and B and the passives keep their slots even if empty; further actions only exist if they
    /// are set.
    public UnitConfig GenerateBattleLibUnitConfig()
    {
        // GetUnitData may return null for some units, but this method needs a record and fails
        // without one.
        var data = GetUnitData()!;
        var config = new UnitConfig
        {
            baseStats = GetBattleLibBaseStats(),
            actionSkills = [CreateBattleLibSkill(SkillType.ActionA), CreateBattleLibSkill(SkillType.ActionB)],
            ultimateSkill = CreateBattleLibSkill(SkillType.Ultimate),
            classMask = (uint)data.classMask,
            raceMask = (uint)data.raceMask,
            nameReference = data.unitNameReference,
        };
        foreach (var type in passives)
            config.passiveSkills.Add(CreateBattleLibSkill(type));
        // Ownership wins if both are true. A unit that is neither is only logged and still
        // returned, without either flag.
        if (IsOwned())
            config.typeFlags |= UnitTypeFlag.OWNED;
        else if (IsMercenary())
            config.typeFlags |= UnitTypeFlag.MERCENARY;
        else
            Log.Info($"Error : no type flag for {data.GetNameLoca()}");
        // These follow A and B without gaps: if C is missing, D takes index 2, so an index here
        // doesn't tell the slot; skillType does.
        foreach (var type in (ReadOnlySpan<SkillType>)[SkillType.ActionC, SkillType.ActionD, SkillType.ActionE])
            if (CreateBattleLibSkill(type) is { } skill)
                config.actionSkills.Add(skill);
        // Must come after the passives are added, as it orders the list filled above.
        config.SortPassiveSkills();
        return config;
    }

    public Skill? CreateBattleLibSkill(SkillType type)
    {
        var skill = SkillFactory.CreateSkill(GetSkillData(type), passives.Contains(type));
        if (skill == null)
            return null;
        // The slot and its energy gain come from the requested type, not from the skill's record.
        skill.skillType = type;
        skill.ultimateSkillEnergyGain = SkillFactory.GetDefaultUltimateSkillGaugeFillValueForType(type);
        return skill;
    }

    /// The starting health for a percentage; at least 1 unless the percentage is 0.
    protected static int StartingHp(float percentage, int hp)
    {
        // The cast drops the fraction: 1 percent of 50 is 0.5 and becomes 0, which the next line
        // raises to 1 so that the unit doesn't start dead.
        var start = (int)(percentage * hp / 100);
        return start == 0 && percentage > 0 ? 1 : start;
    }
}
