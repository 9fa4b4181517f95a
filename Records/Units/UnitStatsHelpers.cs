/*
 * Turns a unit's stats, skills and stars into the numbers and labels that describe it, keeping no
 * state of its own. Both team powers take each unit's GetPower and meet in TeamPower, so players
 * and enemies are weighed by one formula. For skills, GetSkillModel sorts a slot into a display
 * kind, and GetTextOfSkill turns that kind into text. Level limits and unlock levels come from the
 * tables in GameConstants.
 */
using BattleLib;
using Tarnwick.Records.Core;

namespace Tarnwick.Records;

/// Formulas for the power, skill levels and level limits of units.
public static class UnitStatsHelpers
{
    /// How a skill is shown on the hero's screen.
    public enum UnitDetailSkillModel
    {
        Attack,
        Support,
        Ultimate,
        Passive,
        PassiveFamily,
    }

    public static readonly float ConstantK = 0.2f;
    public static readonly float ConstantS = 1.2f;
    public static readonly float ConstantBSP = 0.25f;
    public static readonly float ConstantPow = 0.5f;
    public static readonly int ConstantDefaultSkillBudget = 3;

    /// All steps are in single precision and in this order, because players compare the results.
    public static int ComputeUnitPower(int hp, int attack, int overallSkillLevel, int skillBudget)
    {
        // Starting with the float constant keeps the product in floating point; hp * attack as
        // integers could overflow.
        var product = ConstantK * hp;
        product *= attack;
        product *= MathF.Pow(ConstantS, overallSkillLevel);
        // A budget of 3 leaves the product unchanged, and each point above it adds a quarter: 5
        // gives 0.25 * 2 + 1 = 1.5.
        product *= ConstantBSP * (skillBudget - ConstantDefaultSkillBudget) + 1;
        // The power of 0.5 is a square root. With hp 1000, attack 100, skill level 0 and budget 3
        // the product is 20000 and the result 141.
        return (int)Math.Round((double)MathF.Pow(product, ConstantPow), MidpointRounding.ToEven);
    }

    /// The highest tier whose level is reached, limited by the number of skills in the slot.
    public static int ComputeSkillLevel(int level, IReadOnlyList<int> skillUpgrading, IReadOnlyList<SkillData?> skillDatas)
    {
        var result = 0;
        // There is no early exit, so the last reached entry wins and the thresholds must ascend.
        // With thresholds 1, 20, 40, level 25 gives 2, or 1 if the slot has one skill.
        for (var i = 0; i < skillUpgrading.Count && i < skillDatas.Count; i++)
            if (level >= skillUpgrading[i])
                result = i + 1;
        return result;
    }

    public static int ComputePlayerTeamPower(IReadOnlyCollection<PlayableUnitConfig> units) => TeamPower(units.Select(u => u.GetPower()));

    /// <summary>
    /// Empty places and enemies without unit data are left out, so they don't raise the count in
    /// TeamPower either.
    /// </summary>
    public static int ComputeEnemyTeamPower(IReadOnlyCollection<BattleData.Enemy?> enemies) =>
        TeamPower(enemies.Where(e => e?.unitData != null).Select(e => MobUnitConfig.Of(e!).GetPower()));

    /// Each unit after the first adds another half of the sum.
    static int TeamPower(IEnumerable<int> powers)
    {
        var (sum, count) = (0, 0);
        foreach (var power in powers)
            (sum, count) = (unchecked(sum + power), count + 1);
        // Powers 100, 200 and 300 give 600 * 4 / 2 = 1200; a single unit keeps its own power, and
        // no units give 0. The product wraps on overflow before it is halved.
        return unchecked(sum * (count + 1)) >> 1;
    }

    public static UnitDetailSkillModel GetSkillModel(SkillType type, SkillData data) =>
        type switch
        {
            SkillType.Ultimate => UnitDetailSkillModel.Ultimate,
            SkillType.Passive1 or SkillType.Passive2 => UnitDetailSkillModel.Passive,
            SkillType.PassiveFamily => UnitDetailSkillModel.PassiveFamily,
            _ => SkillSlots.Action(type) >= 0 && IsSkillConsideredAsSupport(data, type)
                ? UnitDetailSkillModel.Support
                : UnitDetailSkillModel.Attack,
        };

    /// <summary>
    /// An explicit target side decides alone; only ActionDefault falls back to the slot, where
    /// ActionB counts as support.
    /// </summary>
    public static bool IsSkillConsideredAsSupport(SkillData data, SkillType type) =>
        data.targetSide == UnitActionTargetSide.ActionDefault ? type == SkillType.ActionB : data.targetSide == UnitActionTargetSide.Self;

    public static string GetTextOfSkill(UnitDetailSkillModel model) =>
        model switch
        {
            UnitDetailSkillModel.Attack => TextProvider.GetText("UNIT_SKILLTYPE_ATTACK"),
            UnitDetailSkillModel.Support => TextProvider.GetText("UNIT_SKILLTYPE_SUPPORT"),
            UnitDetailSkillModel.Ultimate => TextProvider.GetText("UNIT_SKILLTYPE_ULTIMATE"),
            UnitDetailSkillModel.Passive => TextProvider.GetText("UNIT_SKILLTYPE_PASSIVE"),
            UnitDetailSkillModel.PassiveFamily => TextProvider.GetText("UNIT_SKILLTYPE_FAMILY_PASSIVE"),
            _ => "",
        };

    /// The level that unlocks a slot; −1 if it is not a slot.
    public static int GetSkillUnlockLevel(SkillType type) =>
        type == SkillType.Ultimate ? GameConstants.ultimateSkillUpgrading[0]
        : SkillSlots.Action(type) is >= 0 and var action ? GameConstants.actionsSkillUpgrading[action][0]
        : SkillSlots.Passive(type) is >= 0 and var passive ? GameConstants.passiveSkillUpgrading[passive][0]
        : -1;

    /// <summary>
    /// Below the top star the limit grows by a fixed step per star; from the top star on it is
    /// maxUnitLevel, whatever the product would be.
    /// </summary>
    public static int GetUnitMaxAllowedLevel(int unitStarLevel) =>
        unitStarLevel < GameConstants.maxStarLevel ? unitStarLevel * GameConstants.maxLevelPerStarLevel : GameConstants.maxUnitLevel;
}
