using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Shop;

public sealed partial class MenuShop
{
    [Template("menu/SHOP")]
    static SceneObject Create()
    {
        MenuShop menu = null!;
        var row = new SceneObject(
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
        );
        var stalls = Skin.Scroll(
            RectTransform.Fill(),
            true,
            new Row
            {
                spacing = 26,
                padding = new(24, 24, 60, 8),
                childAlignment = Anchor.MiddleCenter,
            },
            out var view
        );
        view.content.owner.Add(new FillsWindow());
        stalls.Add(new GrowsInHighWindows(680));
        var place = Skin.Ground("backdrop", out var background);
        var ground = new Image { color = Skin.Dusk.WithAlpha(0.82f), raycastTarget = false };
        menu = new()
        {
            tabContainter = row,
            tabPrefab = ShopTab.Create,
            scroll = view,
            background = background,
            ground = ground,
        };
        view.onValueChanged.Add(_ => menu.OnScroll());
        var foot = new SceneObject("Foot", Skin.Foot(48, 14, 98), new Row { spacing = 14 })
        {
            new SceneObject("Thanks", Skin.Middle(0, 98), new Row(), new IapRewardsButtonsManager()),
            row,
        };
        return new("Market", RectTransform.Fill(), menu)
        {
            place,
            new SceneObject("Ground", Skin.Foot(0, 0, 126), ground),
            new SceneObject("Stalls", RectTransform.Fill(0, 0, 100, 120)) { stalls },
            foot,
        };
    }
}
