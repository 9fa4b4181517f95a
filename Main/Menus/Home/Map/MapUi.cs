using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// The story's map, behind the home screen.
public sealed class MapUi : BaseMapUi
{
    /// What goes on lies at the right edge of the screen; no battle should stay under it.
    public override float RoomBehindEnd => 5;

    public MapUi() => (gameMode, addPartialAccessibilityNextRegion) = (BattleModeEnum.NORMAL, true);
}
