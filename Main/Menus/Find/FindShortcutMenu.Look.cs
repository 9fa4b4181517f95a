/*
 * Builds the scene of the find menu: the sought item on a podium at the left and a scrolling list
 * at the right. The fields hold the parts that the logic of the menu changes later, and Create
 * places them in the tree together with the fixed scenery. Two templates lead to the same scene,
 * since the differences come from the navigation data.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Find;

public sealed partial class FindShortcutMenu
{
    /// <summary>
    /// Tied to the right edge and 1110 wide, enough for panels of 1060, with 112 left free at the
    /// top.
    /// </summary>
    readonly ScrollView ways = Skin.Scroll(
        new()
        {
            anchorMin = new(1, 0),
            anchorMax = new(1, 1),
            offsetMin = new(-1110, 0),
            offsetMax = new(0, -112),
        },
        false,
        new Column
        {
            spacing = 14,
            padding = new(16, 20, 8, 32),
            childAlignment = Anchor.MiddleLeft,
        }
    );
    /// <summary>
    /// Lives inside the list as its title, so a reload must spare it when it destroys the other
    /// children.
    /// </summary>
    readonly SceneObject displayListText = Skin.Text(
        Skin.Words("", 42, wrap: false, align: HorizontalAlignment.Left),
        Skin.Middle(1040, 64),
        "FIND_SOME"
    );
    /// <summary>
    /// Stands beside the list, not in it, and therefore survives a reload.
    /// </summary>
    readonly SceneObject noListText = Skin.Text(Skin.Words("", 40), RectTransform.At(Anchor.MiddleRight, -200, 0, 800, 200), "FIND_NONE");
    readonly LoadedImage soughtImage = LoadedImage.Create(Skin.Middle(220, 220, 0, 146));
    /// <summary>
    /// Has no size: it is the point where the figure of a hero is placed.
    /// </summary>
    readonly SceneObject podium = new("On the podium", Skin.Middle(0, 0, 0, 256));

    [Template("menu/FIND_SHARD")]
    static SceneObject Shards() => Create();

    [Template("menu/FIND_GEAR")]
    static SceneObject Gear() => Create();

    /// The item stands on a podium at the left, the list of places at the right.
    static SceneObject Create()
    {
        // The menu comes first because its fields create the parts that are placed below.
        var menu = new FindShortcutMenu();
        // Short lists are centred vertically.
        menu.ways.content.owner.Add(new FillsWindow());
        menu.ways.content.owner.Add(menu.displayListText);
        var landscape = SceneryImage.Create(out var country);
        country.lift = -60;
        country.Load(new("stages/road"));
        return new("Find", RectTransform.Fill(), menu)
        {
            landscape,
            Skin.Art("vignette", RectTransform.Fill()),
            new SceneObject("Stage", RectTransform.Fill(0, 1100))
            {
                Skin.Art("rays", Skin.Middle(860, 860, 0, 10), new SlowTurn()),
                Skin.Art("warm-glow", Skin.Middle(760, 760, 0, 40)),
                Skin.Art("ground-shadow", Skin.Middle(480, 70, 0, 312)),
                Skin.Art("podium", Skin.Middle(440, 130, 0, 270)),
                menu.podium,
                menu.soughtImage.owner,
            },
            menu.ways.owner,
            menu.noListText,
        };
    }
}
