using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Battle;

/// What a view shows of its hero besides the figure. This base class shows nothing.
public class UnitViewerUpdater
{
    public virtual void Init(PlayableUnitConfig? config) { }
}

/// Shows stars and level.
public sealed class StatsUnitViewer : UnitViewerUpdater
{
    public required Label starText;
    public required Label levelText;

    /// One object per number of stars.
    public required SceneObject[] stars;

    public override void Init(PlayableUnitConfig? config)
    {
        if (config == null)
            return;
        var (row, star) = Math.DivRem(config.star - 1, GameConstants.starRange);
        foreach (var (i, look) in stars.Index())
            look.SetActive(i == row);
        starText.text = $"{star + 1}";
        levelText.text = TextProvider.GetText("LEVEL_SHORT", config.GetLevel().ToString());
    }

    public static SceneObject Create(RectTransform rect, out StatsUnitViewer viewer)
    {
        Label star = Skin.Words("", 26, wrap: false),
            level = Skin.Words("", 26, wrap: false, smallest: 18, align: HorizontalAlignment.Left);
        SceneObject[] looks = [Skin.Art("star-on", Skin.At(6, -5, 54, 54)), Skin.Art("star-two", Skin.At(6, -5, 54, 54))];
        viewer = new()
        {
            starText = star,
            levelText = level,
            stars = looks,
        };
        return new("Stats", rect, new Piece("panel-glass") { raycastTarget = false })
        {
            looks,
            new SceneObject("Star", Skin.At(6, 0, 54, 44), star),
            new SceneObject("Level", RectTransform.Fill(66, 10, 0, 0), level),
        };
    }
}
