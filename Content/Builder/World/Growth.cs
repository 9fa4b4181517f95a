using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Content.Builder.World;

/// The growth of heroes and enemies: each level adds a share of the first value, and each star multiplies it.
sealed record Growth(double PerLevel, double PerStar, double EnemyPerLevel, double EnemySkillPerLevel)
{
    /// The least stars with which a hero can have this level.
    public static int StarsAt(int level) =>
        Math.Clamp((level + GameConstants.maxLevelPerStarLevel - 1) / GameConstants.maxLevelPerStarLevel, 1, GameConstants.maxStarLevel);

    /// Enemies gain strength evenly instead of in steps at each star. They gain more than heroes, whose skills grow as well.
    public int OfEnemy(double first, int level) =>
        At(first, level, Math.Max(1, 0.5 + (level - 0.5) / GameConstants.maxLevelPerStarLevel), EnemyPerLevel);

    /// With it the power that the game shows for enemies is as honest as that of heroes, whose skills grow with their level. The power of a
    /// team rises by half a unit with each companion, which makes small teams look too weak.
    public int SkillBonus(bool isHero, int level, int teamSize) =>
        (isHero ? 0 : (int)Math.Round(EnemySkillPerLevel * (level - 5)))
        + (int)Math.Round(2 * Math.Log((GameConstants.maxUnitsPerTeam + 1.0) / (teamSize + 1), UnitStatsHelpers.ConstantS));

    int At(double first, int level, double stars, double perLevel) =>
        (int)Math.Round(first * Math.Pow(1 + PerStar, stars - 1) * (1 + perLevel * (level - 1)));

    /// For each star the values at its first and last level.
    public Node Segments(int line, double first) =>
        Node.List(
            line,
            Enumerable
                .Range(1, GameConstants.maxStarLevel)
                .Select(stars =>
                    Node.List(
                        line,
                        [
                            Node.Of(line, At(first, 1, stars, PerLevel)),
                            Node.Of(line, At(first, stars * GameConstants.maxLevelPerStarLevel, stars, PerLevel)),
                        ]
                    )
                )
        );
}
