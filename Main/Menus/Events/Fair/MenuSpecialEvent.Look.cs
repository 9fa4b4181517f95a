using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Events;

public partial class MenuSpecialEvent
{
    [Template("menu/SPECIAL_EVENT_MENU")]
    static SceneObject Create()
    {
        MenuSpecialEvent menu = null!;
        var title = Skin.Words("", 32);
        var button = BattleButton.Create(Skin.At(0, 70, 368, 128), out var fight);
        var map = new SpecialMapUi
        {
            battleTitle = title,
            battleButton = fight,
            crownAppearSound = SoundAssets.Sound("crown"),
        };
        map.stageLauncherObject = Launcher(title, button);
        var side = EventTiles.Create(120, out var tiles);
        var energy = Skin.Tile("items/EventEnergy", "", () => menu.OpenPotion(), Skin.AtBottom(24, 20, 136, 116), out var energyName);
        map.interfacePanel = new("Interface", RectTransform.Fill())
        {
            EventRankWidget.Create(Skin.At(24, 120, 0, 0)),
            EventPassWidget.Create(Skin.At(24, 204, 0, 0)),
            side,
            energy,
            map.stageLauncherObject,
        };
        menu = new()
        {
            mapUi = map,
            tiles = tiles,
            energyName = energyName,
            energyIcon = energy.Find("Icon")!.Need<Piece>(),
            disableOnGameplayEndButtons = [tiles.difficulty, button.Need<Button>()],
        };
        return new("Fair", RectTransform.Fill(), map, menu) { map.interfacePanel };
    }
}
