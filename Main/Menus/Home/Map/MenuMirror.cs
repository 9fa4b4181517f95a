using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// Glassmere: mirror battles, a few times a day.
public sealed class MenuMirror() : MapMenu<MirrorMapUi>("MIRROR_TITLE")
{
    /// The gains of an instant fight fly when their window closes.
    public override bool ShouldIncrementCurrency(ScreenType currentScreen, bool isPopup) =>
        CurrencyIncrementManager.instance?.latestIncrementSource != ReceivableSourceEnum.INSTANT_REPLAY
        && base.ShouldIncrementCurrency(currentScreen, isPopup);

    [Template("menu/MIRROR")]
    static SceneObject Create()
    {
        var menu = new MenuMirror { arrivalSound = "mirror" };
        var map = menu.mapUi;
        return new("Mirror", RectTransform.Fill(), map, menu) { map.interfacePanel.With(map.Launcher(map.battleButton.owner, 56)) };
    }
}
