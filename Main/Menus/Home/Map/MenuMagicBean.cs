/*
 * Assembles the beanstalk screen around the map that the menu has created, so the menu must be
 * made first and the button, launcher and scene object must all use that same map.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Home.Map;

/// The beanstalk.
public sealed class MenuMagicBean() : MapMenu<MagicBeanMapUi>("MAGIC_BEAN_TITLE")
{
    [Template("menu/MAGIC_BEAN")]
    static SceneObject Create()
    {
        var menu = new MenuMagicBean();
        var map = menu.mapUi;
        var button = Skin.Button("BUTTON_BATTLE", Tone.Honey, map.OnBattleButton, Skin.At(0, 70, 368, 128), 60, "menus/Battle");
        return new("Beanstalk", RectTransform.Fill(), map, menu) { map.interfacePanel.With(map.Launcher(button), map.top) };
    }
}
