using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Units;

/// A row of stars. Above a full row the stars are replaced one by one by those of the next rank.
public sealed class UIStarContainer : Component
{
    /// Width and height of a star.
    public required float size;

    /// How many stars, if not the usual number.
    public int customMaxStars;

    readonly List<UIStarImage> stars = [];
    int maxStars = -1;

    public void Init()
    {
        maxStars = customMaxStars > 0 ? customMaxStars : GameConstants.starRange;
        if (stars.Count == maxStars)
            return;
        foreach (var old in stars)
            old.owner.DestroyNow();
        stars.Clear();
        for (var i = 0; i < maxStars; i++)
        {
            owner.Add(UIStarImage.Create(Skin.Middle(size, size, (i - (maxStars - 1) / 2f) * size * 0.9f), out var star));
            stars.Add(star);
        }
    }

    public void SetStarLevel(int starLevel)
    {
        for (var i = 0; i < maxStars; i++)
            stars[i].SetStatus(starLevel / maxStars - (i >= starLevel % maxStars ? 1 : 0));
    }

    public static SceneObject Create(RectTransform rect, float size, out UIStarContainer container)
    {
        container = new() { size = size };
        return new("Stars", rect, container);
    }
}
