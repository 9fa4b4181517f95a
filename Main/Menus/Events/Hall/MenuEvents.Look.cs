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
        return new("Events", RectTransform.Fill(), menu)
        {
            Skin.Ground("backdrop"),
            new SceneObject(
                "Tabs",
                RectTransform.At(Anchor.UpperCenter, 0, -116, 1552, 88),
                new Row { spacing = 40, childAlignment = Anchor.MiddleLeft }
            )
            {
                menu.firstTabContainer,
                menu.tabContainter,
            },
            new SceneObject("Posters", RectTransform.Fill(0, 0, 208, 12)) { menu.eventPanel.owner },
        };
    }
}
