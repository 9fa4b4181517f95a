using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// Glassmere: battles against those in the mirrors, a few times a day.
public sealed class MenuMirror() : MapMenu<MirrorMapUi>("MIRROR_TITLE")
{
    protected override bool KeepsIncrements(ReceivableSourceEnum source) => source == ReceivableSourceEnum.INSTANT_REPLAY;

    [Template("menu/MIRROR")]
    static SceneObject Create()
    {
        var title = Skin.Words("", 32);
        var button = BattleButton.Create(Skin.At(0, 70, 368, 128), out var fight);
        var map = new MirrorMapUi
        {
            battleTitle = title,
            battleButton = fight,
            crownAppearSound = SoundAssets.Sound("crown"),
        };
        map.stageLauncherObject = Launcher(title, button, 56);
        map.interfacePanel = new("Interface", RectTransform.Fill()) { map.stageLauncherObject };
        return new("Mirror", RectTransform.Fill(), map, new MenuMirror { mapUi = map, arrivalSound = "mirror" }) { map.interfacePanel };
    }
}
