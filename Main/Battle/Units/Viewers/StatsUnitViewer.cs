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
    readonly Label starText = Skin.Words("", 26, wrap: false);
    readonly Label levelText = Skin.Words("", 26, wrap: false, smallest: 18, align: HorizontalAlignment.Left);

    /// One icon for the first row of stars and one for the second.
    readonly SceneObject[] stars = [Skin.Art("star-on", Skin.At(6, -5, 54, 54)), Skin.Art("star-two", Skin.At(6, -5, 54, 54))];

    public override void Init(PlayableUnitConfig? config)
    {
        if (config == null)
            return;
        var (row, star) = Math.DivRem(config.star - 1, GameConstants.starRange);
        foreach (var (i, look) in stars.Index())
            look.Active = i == row;
        starText.text = $"{star + 1}";
        levelText.text = TextProvider.GetText("LEVEL_SHORT", config.GetLevel().ToString());
    }

    public SceneObject Build(RectTransform rect) =>
        new("Stats", rect, new Piece("panel-glass") { raycastTarget = false })
        {
            stars,
            new SceneObject("Star", Skin.At(6, 0, 54, 44), starText),
            new SceneObject("Level", RectTransform.Fill(66, 10, 0, 0), levelText),
        };
}
