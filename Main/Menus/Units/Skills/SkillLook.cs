using BattleLib;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using static Tarnwick.Records.UnitStatsHelpers;

namespace Tarnwick.Main.Menus.Units;

/// Colours and order of skills.
static class SkillLook
{
    public static string KindOf(SkillType type, SkillData skill) =>
        GetSkillModel(type, skill) switch
        {
            UnitDetailSkillModel.Attack => "attack",
            UnitDetailSkillModel.Support => "support",
            UnitDetailSkillModel.Ultimate => "ultimate",
            _ => "passive",
        };

    /// By `UnitDetailSkillModel`, for texts on paper.
    public static readonly Color[] Colors =
    [
        Color.Hex("#C9457C"),
        Color.Hex("#2F8A57"),
        Color.Hex("#B8601A"),
        Color.Hex("#6A4DB0"),
        Color.Hex("#6A4DB0"),
    ];

    /// A hero's slots with their skills by tier and the levels that unlock them: actions, the ultimate, passives.
    public static IEnumerable<(SkillType Type, IReadOnlyList<SkillData?> Skills, IReadOnlyList<int> Levels)> SlotsOf(PlayableUnitData hero)
    {
        for (var i = 0; i < hero.GetActionSkillCount(); i++)
            if (hero.GetActionSkills(i) is { Count: > 0 } skills)
                yield return (SkillSlots.ActionAt(i), skills, GameConstants.actionsSkillUpgrading[i]);
        if (hero.GetUltimateSkills() is { Count: > 0 } ultimate)
            yield return (SkillType.Ultimate, ultimate, GameConstants.ultimateSkillUpgrading);
        for (var i = 0; i < hero.GetPassiveSkillCount(); i++)
            if (hero.GetPassiveSkills(i) is { Count: > 0 } skills)
                yield return (SkillSlots.PassiveAt(i), skills, GameConstants.passiveSkillUpgrading[i]);
    }

    /// The skills that a hero gets or improves at this level, with their tiers and what they replace.
    public static IEnumerable<(SkillType Type, SkillData Skill, int Tier, SkillData? Before)> NewAt(PlayableUnitData hero, int level)
    {
        foreach (var (type, skills, levels) in SlotsOf(hero))
            if (ComputeSkillLevel(level, levels, skills) is > 0 and var tier && levels[tier - 1] == level && skills[tier - 1] is { } skill)
                yield return (type, skill, tier, tier > 1 ? skills[tier - 2] : null);
    }
}
