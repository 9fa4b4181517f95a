/*
 * Builds the scene of the pass screen, with one layout for both the season and the event template.
 * The menu's constructor creates the mission panel, so the panel's scroll view, hero and offer
 * already exist when Create places them. Create adds the landscape first, then the pass's own
 * picture, the left column with the road, and last the parts of the panel.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Missions;

public partial class MenuSeasonPass
{
    /// <summary>
    /// Width of the left column. The panel's scroll view starts at the same value, so the steps
    /// begin where the column ends.
    /// </summary>
    internal const float left = 222;

    /// The background of passes without a picture of their own.
    readonly SceneryImage scenery = new() { lift = 140 };
    readonly LoadedImage bg = new() { icon = new Icon { raycastTarget = false } };
    public readonly PassMissionPanel missionPanel;

    [Template("menu/SEASON_PASS")]
    static SceneObject CreateSeason() => Create(new MenuSeasonPass());

    [Template("menu/EVENT_PASS")]
    static SceneObject CreateEvent() => Create(new EventPassMenu());

    static SceneObject Create(MenuSeasonPass menu)
    {
        // The menu's IsReadyForDisplay waits for this picture, even when a pass has its own, so
        // the load has to start here.
        menu.scenery.Load(new("stages/road"));
        return new("Season", RectTransform.Fill(), menu, menu.missionPanel)
        {
            new SceneObject("Landscape", RectTransform.Fill(), menu.scenery),
            new SceneObject(
                "Land",
                RectTransform.Fill(),
                menu.bg.icon,
                menu.bg,
                new AspectFitter { aspectMode = AspectMode.EnvelopeParent, aspectRatio = 16 / 9f }
            ),
            Skin.Art("vignette", RectTransform.Fill()),
            new SceneObject("Left", RectTransform.At(Anchor.MiddleLeft, 0, 0, left, 900))
            {
                // One shadow for the whole road: those of single steps would overlap.
                new SceneObject(
                    "Shadow",
                    Skin.At(0, 518, 12 * SeasonStep.Width, 74),
                    new Image { color = Color.Hex("#2A1B3D59"), raycastTarget = false }
                ),
                Road(),
                menu.missionPanel.hero,
                Sticker("sticker-new", "PASS_TICKET", Skin.At(-6, 266, 196, 66)),
                Sticker("sticker-done", "PASS_FREE", Skin.At(-6, 650, 180, 66)),
            },
            menu.missionPanel.scrollRect.owner,
            menu.missionPanel.Progress(),
            menu.missionPanel.offer,
        };
    }

    /// The road continues beyond the last step.
    static SceneObject Road()
    {
        // The shadow in Create is also 12 steps long, so change both counts together.
        const int pieces = 12;
        // Starts one step width before the column's right edge. The first piece thus ends exactly
        // where the scroll view begins, and the others run on behind the steps.
        var road = new SceneObject("Road", Skin.At(left - SeasonStep.Width, 504, pieces * SeasonStep.Width, 100), new Row());
        for (var i = 0; i < pieces; i++)
            road.Add(Skin.Art("season-road", Skin.Middle(SeasonStep.Width, 100)));
        return road;
    }

    static SceneObject Sticker(string look, string key, RectTransform rect) =>
        new("Sticker", rect, new Piece(look) { raycastTarget = false })
        {
            Skin.Text(Skin.Words("", 36, wrap: false, smallest: 20), RectTransform.Fill(14, 28, 4, 10), key),
        };
}
