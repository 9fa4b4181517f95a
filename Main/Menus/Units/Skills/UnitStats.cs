using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Units;

/// The stats of a hero. For heroes that the player does not have they are computed for a typical level.
public readonly record struct UnitStats(int level, int stars, int health, int attack, int power)
{
    public static UnitStats Of(PlayableUnitData hero, PlayableUnitConfig? owned)
    {
        if (owned != null)
            return new(owned.GetLevel(), owned.star, owned.GetHealth(), owned.GetAttack(), owned.GetPower());
        var (level, stars) = (GameDataManager.Current!.GetLockedUnitDisplayLevel(), hero.initialStarLevel);
        var (health, attack) = (hero.ComputeHealth(level, stars), hero.ComputeAttack(level, stars));
        var skills = SkillLook.SlotsOf(hero).Sum(s => UnitStatsHelpers.ComputeSkillLevel(level, s.Levels, s.Skills));
        return new(level, stars, health, attack, UnitStatsHelpers.ComputeUnitPower(health, attack, skills, hero.skillBudget));
    }
}
