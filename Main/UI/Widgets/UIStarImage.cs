using Tarnwick.Engine;

namespace Tarnwick.Main.UI;

/// One star of a hero: empty, or of the first or second rank.
public sealed class UIStarImage : Component
{
    static readonly string[] stars = ["star-on", "star-two"];

    readonly Piece image = new("star-off") { raycastTarget = false, preserveAspect = true };

    /// −1 for an empty star.
    public void SetStatus(int starRank) => image.Name = starRank < 0 ? "star-off" : stars[Math.Min(starRank, stars.Length - 1)];

    public static SceneObject Create(RectTransform rect, out UIStarImage star)
    {
        star = new();
        return new("Star", rect, star.image, star);
    }
}
