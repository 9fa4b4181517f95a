using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Events;

public sealed partial class MenuEvents
{
    [Template("menu/EVENTS_MENU")]
    static SceneObject Create()
    {
        SceneObject states = new("States", Skin.Middle(372, 88), new Row { spacing = 12 }),
            kinds = new("Kinds", Skin.Middle(1068, 88), new Row { spacing = 12 });
        var posters = Skin.Scroll(
            RectTransform.Fill(),
            true,
            new Row
            {
                spacing = 20,
                padding = new(24, 24, 0, 0),
                childAlignment = Anchor.MiddleCenter,
            },
            out var scroll
        );
        scroll.content.owner.Add(new FillsWindow());
        var panel = new MenuEventsPanel { scrollRect = scroll };
        posters.Add(panel);
        posters.Add(new GrowsInHighWindows(680));
        return new(
            "Events",
            RectTransform.Fill(),
            new MenuEvents
            {
                eventPanel = panel,
                firstTabContainer = states,
                tabContainter = kinds,
                tabPrefab = () => EventTab.Create(null),
            }
        )
        {
            Skin.Ground("backdrop"),
            new SceneObject(
                "Tabs",
                RectTransform.At(Anchor.UpperCenter, 0, -116, 1552, 88),
                new Row { spacing = 40, childAlignment = Anchor.MiddleLeft }
            )
            {
                states,
                kinds,
            },
            new SceneObject("Posters", RectTransform.Fill(0, 0, 208, 12)) { posters },
        };
    }
}
