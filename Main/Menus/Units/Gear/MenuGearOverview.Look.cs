/*
 * Arranges the gear page: the info box on the left, the list of heroes on the right and a
 * decorated stand for the hero below the box. Create makes the component first, because the tree
 * is built from its fields, and attaches it to the root. What is visible is decided later, in Init
 * and UpdateDisplay.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Units;

public sealed partial class MenuGearOverview
{
    /// <summary>
    /// Set in the constructor, as it needs the instance methods Equip and Craft.
    /// </summary>
    readonly GearInfobox gearInfobox;
    readonly Label headerItemName = Skin.Words("", 38, wrap: false, smallest: 24, align: HorizontalAlignment.Left);
    /// <summary>
    /// The left offset of 920 clears the info box, which ends at 24 + 880 = 904. The grid's cell
    /// size and the size in the template are both 310 by 322 and should change together.
    /// </summary>
    readonly UnitItemList unitList = new()
    {
        scroll = Skin.Scroll(
            new()
            {
                anchorMin = new(0, 0),
                anchorMax = new(1, 1),
                offsetMin = new(920, 0),
                offsetMax = new(0, -176),
            },
            false,
            new GridLayout
            {
                cellSize = new(310, 322),
                spacing = new(12, 12),
                padding = new(18, 18, 8, 32),
            }
        ),
        template = () => UnitItem.Create(310, 322),
    };

    /// The hero, shown when there is no recipe.
    readonly UnitViewerSimple wearer = new() { viewer = UnitViewerImage.Create(Skin.Middle(560, 330, 0, 6)) };
    /// <summary>
    /// Has the same left edge and width as the info box. Init switches it on only for a piece
    /// without a recipe, when the box is shorter.
    /// </summary>
    readonly SceneObject wearerPlace = new("Wearer", RectTransform.At(Anchor.LowerLeft, 24, 0, 880, 336));

    [Template("menu/GEAR_OVERVIEW")]
    static SceneObject Create()
    {
        var made = new MenuGearOverview();
        return new("Gear", RectTransform.Fill(), made)
        {
            new SceneObject("Backdrop", RectTransform.Fill(), new Piece("backdrop")),
            made.wearerPlace.With(
                Skin.Art("hall-rug", Skin.Middle(800, 170, 0, 112)),
                Skin.Art("great-mirror", Skin.Middle(222, 281, -262, -4)),
                Skin.Art("nightstand", Skin.Middle(146, 140, 268, 58)),
                Skin.Art("mushroom-lamp", Skin.Middle(104, 135, 268, -66)),
                Skin.Art("warm-glow", Skin.Middle(330, 330, 268, -70)),
                Skin.Art("warm-glow", Skin.Middle(470, 470)),
                Skin.Art("podium", Skin.Middle(300, 89, 0, 122)),
                made.wearer.viewer!.owner
            ),
            made.gearInfobox.owner,
            new SceneObject(
                "Fits",
                new RectTransform
                {
                    anchorMin = new(0, 1),
                    anchorMax = new(1, 1),
                    offsetMin = new(938, -172),
                    offsetMax = new(-24, -120),
                },
                made.headerItemName
            ),
            made.unitList.scroll.owner,
        };
    }
}
