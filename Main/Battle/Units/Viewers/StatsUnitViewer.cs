using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Battle;

/// Stars and level under a hero.
public sealed class StatsUnitViewer : UnitViewerUpdater
{
    public required Label starText,
        levelText;

    /// One for each colour of stars.
    public List<SceneObject> stars = [];

    public override void Init(PlayableUnitConfig? config)
    {
        if (config == null)
            return;
        var (colour, star) = Math.DivRem(config.star - 1, GameConstants.starRange);
        for (var i = 0; i < stars.Count; i++)
            stars[i].SetActive(i == colour);
        starText.text = (star + 1).ToString();
        levelText.text = TextProvider.GetText("LEVEL_SHORT", config.GetLevel().ToString());
    }
}
