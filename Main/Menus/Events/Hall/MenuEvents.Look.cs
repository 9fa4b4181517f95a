/*
 * Builds the event hall: the template method creates the menu with the tab row it works with, then
 * nests scenery, a dimming layer, the tab bar and the owner of the poster panel around it.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Events;

public sealed partial class MenuEvents
{
    [Template("menu/EVENTS_MENU")]
    static SceneObject Create()
    {
        var menu = new MenuEvents
        {
            tabContainter = new("Kinds", Skin.Middle(1068, 88), new Row { spacing = 12 }),
            tabPrefab = () => EventTab.Create(null),
        };
        var landscape = SceneryImage.Create(out var fair);
        fair.Load(new("stages/fair"));
        return new("Events", RectTransform.Fill(), menu)
        {
            landscape,
            new SceneObject("Dim", RectTransform.Fill(), new Image { color = Skin.Dusk.WithAlpha(0.5f), raycastTarget = false }),
            new SceneObject(
                "Tabs",
                RectTransform.At(Anchor.UpperCenter, 0, -116, 1552, 88),
                new Row { spacing = 40, childAlignment = Anchor.MiddleLeft }
            )
            {
                // State tabs stand before kind tabs. The widths fit the bar: 372 + 40 + 1068 =
                // 1480 of 1552.
                menu.firstTabContainer,
                menu.tabContainter,
            },
            new SceneObject("Posters", RectTransform.Fill(0, 0, 208, 12)) { menu.eventPanel.owner },
        };
    }
}
