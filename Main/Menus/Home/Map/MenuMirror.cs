using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// Glassmere: mirror battles, a few times a day.
public sealed class MenuMirror() : MapMenu<MirrorMapUi>("MIRROR_TITLE")
{
    protected override bool KeepsIncrements(ReceivableSourceEnum source) => source == ReceivableSourceEnum.INSTANT_REPLAY;

    [Template("menu/MIRROR")]
    static SceneObject Create()
    {
        var menu = new MenuMirror { arrivalSound = "mirror" };
        var map = menu.mapUi;
        return new("Mirror", RectTransform.Fill(), map, menu) { map.interfacePanel.With(map.Launcher(map.battleButton.owner, 56)) };
    }
}
