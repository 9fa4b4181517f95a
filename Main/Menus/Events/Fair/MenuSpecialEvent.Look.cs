/*
 * Builds the scene of the fair's screen around a new menu object, whose constructor has already
 * made the tiles placed here, so no event data is needed until Init fills them in.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Events;

public partial class MenuSpecialEvent
{
    [Template("menu/SPECIAL_EVENT_MENU")]
    static SceneObject Create()
    {
        var menu = new MenuSpecialEvent();
        var map = menu.mapUi;
        return new("Fair", RectTransform.Fill(), map, menu)
        {
            map.interfacePanel.With(
                EventRankWidget.Create(Skin.At(24, 120, 0, 0)),
                EventPassWidget.Create(Skin.At(24, 204, 0, 0)),
                menu.tiles.owner,
                menu.energy,
                map.Launcher(map.battleButton.owner)
            ),
        };
    }
}
