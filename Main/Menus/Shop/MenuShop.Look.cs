/*
 * Builds the objects of the shop screen and nests them: backdrop, strip of ground, scrolling row
 * of stalls, and a foot with the tabs. The template method creates the menu, whose constructor
 * prepares the scroll view, and then places the menu's own pieces around it. Row and tabs start
 * empty; the routine that Init starts fills them.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

public sealed partial class MenuShop
{
    readonly SceneObject backdrop;
    readonly Piece background;

    /// The ground before the stalls.
    readonly Image ground = new() { color = Skin.Dusk.WithAlpha(0.82f), raycastTarget = false };
    readonly ScrollView scroll = Skin.Scroll(
        RectTransform.Fill(),
        true,
        new Row
        {
            spacing = 26,
            padding = new(24, 24, 60, 8),
            childAlignment = Anchor.MiddleCenter,
        }
    );

    MenuShop()
    {
        // The menu must stay enabled while it loads, since Build is a routine and routines do not
        // run in a disabled menu.
        disableDuringLoading = false;
        allowDLCUpdateCheck = true;
        musicConfigAsset = new("music/market");
        increment = new([ReceivableSourceEnum.SHOP, ReceivableSourceEnum.IAP], ScreenType.SHOP_RESULT_POPUP);
        backdrop = Skin.Ground("backdrop", out background);
        scroll.margin = 24;
        scroll.content.owner.Add(new FillsWindow());
        scroll.owner.Add(new GrowsInHighWindows(680));
        // Attached before any stall exists, so OnScroll has to ignore calls until loaded is set.
        scroll.onValueChanged.Add(_ => OnScroll());
    }

    [Template("menu/SHOP")]
    static SceneObject Create()
    {
        // The tabs prefer no width of their own and flex into what the foot leaves free. Build
        // turns stretchAlong off again when there is just one tab.
        var menu = new MenuShop
        {
            tabContainter = new(
                "Tabs",
                Skin.Middle(0, 98),
                new Row
                {
                    spacing = 14,
                    stretchAlong = true,
                    stretchAcross = true,
                    childAlignment = Anchor.MiddleCenter,
                },
                new LayoutElement { preferred = new(0, 98), flexible = new(1, -1) }
            ),
            tabPrefab = ShopTab.Create,
        };
        return new("Market", RectTransform.Fill(), menu)
        {
            menu.backdrop,
            new SceneObject("Ground", Skin.Foot(0, 0, 126), menu.ground),
            new SceneObject("Stalls", RectTransform.Fill(0, 0, 100, 120)) { menu.scroll.owner },
            new SceneObject("Foot", Skin.Foot(48, 14, 98), new Row { spacing = 14 })
            {
                new SceneObject("Thanks", Skin.Middle(0, 98), new Row(), new IapRewardsButtonsManager()),
                menu.tabContainter,
            },
        };
    }
}
