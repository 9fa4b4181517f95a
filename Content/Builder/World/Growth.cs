using Tarnwick.Records.Core;

namespace Tarnwick.Content.Builder.World;

/// The growth of heroes and enemies: each level adds a share of the first value, and each star multiplies it.
sealed record Growth(double PerLevel, double PerStar)
{
    /// The least stars with which a hero can have this level.
    public static int StarsAt(int level) =>
        Math.Clamp((level + GameConstants.maxLevelPerStarLevel - 1) / GameConstants.maxLevelPerStarLevel, 1, GameConstants.maxStarLevel);

    /// Enemies gain strength evenly instead of in steps at each star. In the middle of a star they are as strong as heroes.
    public int OfEnemy(double first, int level) => At(first, level, Math.Max(1, 0.5 + (level - 0.5) / GameConstants.maxLevelPerStarLevel));

    int At(double first, int level, double stars) =>
        (int)Math.Round(first * Math.Pow(1 + PerStar, stars - 1) * (1 + PerLevel * (level - 1)));

    /// For each star the values at its first and last level.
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
