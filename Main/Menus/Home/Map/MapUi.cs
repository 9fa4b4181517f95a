using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Home.Map;

/// The story's map, behind the home screen.
public sealed class MapUi : BaseMapUi
{
    /// Room for the event buttons at the right edge of the screen.
    public override float RoomBehindEnd => 2;

    public MapUi()
        : base(MapLook.FoggyWorld())
    {
        gameMode = BattleModeEnum.NORMAL;
        addPartialAccessibilityNextRegion = true;
        interfacePanel.Add(new CanvasGroup());
        fadeIn = interfacePanel.Add(new OpacityFadeIn { fadeTime = 0.3f });
    }
}
