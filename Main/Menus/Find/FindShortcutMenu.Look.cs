using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Find;

public sealed partial class FindShortcutMenu
{
    [Template("menu/FIND_SHARD")]
    static SceneObject Shards() => Create();

    [Template("menu/FIND_GEAR")]
    static SceneObject Gear() => Create();

    /// What is sought lies in the light on its podium; the ways to it stand at the right.
    static SceneObject Create()
    {
        var landscape = SceneryImage.Create(out var country);
        country.lift = -60;
        country.Load(new("stages/road"));
        var list = Skin.Scroll(
            new()
            {
                anchorMin = new(1, 0),
                anchorMax = new(1, 1),
                offsetMin = new(-1110, 0),
                offsetMax = new(0, -112),
            },
            false,
            new Column { spacing = 12, padding = new(16, 20, 8, 32) },
            out var view
        );
        SceneObject some = Skin.Text(Skin.Words("", 38), Skin.Middle(440, 110, 0, -204), "FIND_SOME"),
            none = Skin.Text(Skin.Words("", 40), RectTransform.At(Anchor.MiddleRight, -200, 0, 800, 200), "FIND_NONE");
        var picture = LoadedImage.Create(Skin.Middle(216, 216, 0, 0), out var sought);
        return new(
            "Find",
            RectTransform.Fill(),
            new FindShortcutMenu
            {
                shortcutContainer = view.content.owner,
                displayListText = some,
                noListText = none,
                soughtImage = sought,
            }
        )
        {
            landscape,
            Skin.Art("vignette", RectTransform.Fill()),
            new SceneObject("Stage", RectTransform.Fill(0, 1100))
            {
                Skin.Art("rays", Skin.Middle(760, 760, 0, -10)),
                Skin.Art("warm-glow", Skin.Middle(620, 620, 0, -10)),
                Skin.Art("podium", Skin.Middle(420, 124, 0, 152)),
                picture,
                some,
            },
            list,
            none,
        };
    }
}
