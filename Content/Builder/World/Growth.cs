using Tarnwick.Records.Core;

namespace Tarnwick.Content.Builder.World;

/// How heroes and enemies grow: so much of their first numbers with each level, and a share more with each star.
sealed record Growth(double PerLevel, double PerStar)
{
    /// A hero has the stars that its level asks.
    public static int StarsAt(int level) =>
        Math.Clamp((level + GameConstants.maxLevelPerStarLevel - 1) / GameConstants.maxLevelPerStarLevel, 1, GameConstants.maxStarLevel);

    /// An enemy's stars grow with each level, so that none is a wall. Halfway through a star it is as strong as a hero.
    public int OfEnemy(double first, int level) => At(first, level, Math.Max(1, 0.5 + (level - 0.5) / GameConstants.maxLevelPerStarLevel));

    int At(double first, int level, double stars) =>
        (int)Math.Round(first * Math.Pow(1 + PerStar, stars - 1) * (1 + PerLevel * (level - 1)));

    /// From the first to the last level of each star.
    public Node Segments(int line, double first) =>
        Node.List(
            line,
            Enumerable
                .Range(1, GameConstants.maxStarLevel)
                .Select(stars =>
                    Node.List(
                        line,
                        [Node.Of(line, At(first, 1, stars)), Node.Of(line, At(first, stars * GameConstants.maxLevelPerStarLevel, stars))]
                    )
                )
        );
}
