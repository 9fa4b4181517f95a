using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Find;

public sealed partial class FindShortcutMenu
{
    [Template("menu/FIND_SHARD")]
    static SceneObject Shards() => Create();

    [Template("menu/FIND_GEAR")]
    static SceneObject Gear() => Create();

    static SceneObject Create()
    {
        var list = Skin.Scroll(
            RectTransform.Fill(480, 0, 112, 0),
            false,
            new Column { spacing = 12, padding = new(16, 20, 8, 32) },
            out var view
        );
        SceneObject some = Skin.Text(Skin.Words("", 34), Skin.At(60, 560, 380, 140), "FIND_SOME"),
            none = Skin.Text(Skin.Words("", 40), RectTransform.Fill(520, 120, 200, 200), "FIND_NONE");
        var picture = LoadedImage.Create(Skin.At(130, 260, 240, 240), out var sought);
        return new(
            "Find",
            RectTransform.Fill(),
            new FindShortcutMenu
            {
                shortcutContainer = view.content.owner,
                displayListText = some,
                noListText = none,
                soughtImage = sought,
            },
            new Piece("backdrop")
        )
        {
            Skin.Art("glow", Skin.At(-50, 80, 600, 600)),
            picture,
            list,
            some,
            none,
        };
    }
}
