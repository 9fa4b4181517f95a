/*
 * Shows heroes in framed viewers, as a row of five and as a single viewer whose hero changes at
 * once. Both exhibits build the camera and canvas first, put the viewer's frame on that canvas,
 * and hand the viewer to a UnitViewerSimple that fills it. They then wait on a condition of the
 * viewer, because its visual is not there as soon as Init returns.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Tests.Main.Fights;

namespace Tarnwick.Gallery;

/// Heroes as screens show them.
static class ViewerExhibits
{
    static SceneObject Screen()
    {
        Published.Open();
        Scenes.Active.Add(new("Camera", new Camera { background = Skin.Dusk, isMain = true }));
        var screen = new SceneObject("Screen", new Canvas());
        Scenes.Active.Add(screen);
        return screen;
    }

    static SceneObject Frame(RectTransform rect) => new("Frame", rect, new Image { color = Skin.Plum });

    /// Five places: the last hero is not owned, and the one before looks the other way.
    [Exhibit("viewers/row")]
    static void Row()
    {
        var screen = Screen();
        foreach (var (i, name) in new[] { "tilda", "wren", "grumbald", "dimity", "honk" }.Index())
        {
            // Frames start 312 apart and are 290 wide, so gaps of 22 remain; the fifth runs from
            // 1278 to 1568.
            var frame = Frame(Skin.At(30 + i * 312, 200, 290, 500));
            frame.Add(UnitViewerImage.Create(RectTransform.Fill(), out var viewer));
            screen.Add(frame);
            // "honk" only marks the last place; the hero shown there is wick.
            var hero = Fighters.Hero(name == "honk" ? "wick" : name);
            new UnitViewerSimple
            {
                viewer = viewer,
                reverseDirection = i == 3,
                fadeDuration = i == 1 ? 0.3f : -1,
            }.Init(hero.unitData!, hero, 1, hero.unitData!.teamViewerScaleModifier, i, false);
            viewer.ForceGreyout(i == 4);
            Published.WaitFor(() => viewer.IsVisualLoaded());
        }
    }

    /// Changes the hero several times quickly; only the last one must be shown.
    [Exhibit("viewers/paging")]
    static void Paging()
    {
        var screen = Screen();
        var frame = Frame(Skin.At(500, 100, 600, 700));
        frame.Add(UnitViewerImage.Create(RectTransform.Fill(), out var viewer));
        screen.Add(frame);
        var view = new UnitViewerSimple { viewer = viewer };
        view.Init(Data("quill"), null, 1, 1, 0, false);
        // No wait separates these calls, so a new hero can arrive while the previous one still
        // loads.
        foreach (var name in new[] { "meg", "tansy", "thimble" })
            view.SetUnit(Data(name), Data(name).unitDetailScaleModifier);
        Published.WaitFor(() => viewer.UnitVisualConfig != null);
    }

    static UnitData Data(string name) => Fighters.Hero(name).unitData!;
}
