using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Home.Map;

/// The beanstalk: always one leaf higher.
public sealed class MenuMagicBean() : MapMenu<MagicBeanMapUi>("MAGIC_BEAN_TITLE")
{
    [Template("menu/MAGIC_BEAN")]
    static SceneObject Create()
    {
        var title = Skin.Words("", 32);
        var map = new MagicBeanMapUi { battleTitle = title };
        map.stageLauncherObject = Launcher(
            title,
            Skin.Button("BUTTON_BATTLE", Tone.Honey, map.OnBattleButton, Skin.At(0, 70, 368, 128), 60, "menus/Battle")
        );
        map.interfacePanel = new("Interface", RectTransform.Fill()) { map.stageLauncherObject };
        return new("Beanstalk", RectTransform.Fill(), map, new MenuMagicBean { mapUi = map }) { map.interfacePanel };
    }
}
