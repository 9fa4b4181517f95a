using Tarnwick.Main.Data;

namespace Tarnwick.Main.Menus.Home.Map;

/// The story's map, behind the home screen.
public sealed class MapUi : BaseMapUi
{
    public MapUi() => (gameMode, addPartialAccessibilityNextRegion) = (BattleModeEnum.NORMAL, true);
}
