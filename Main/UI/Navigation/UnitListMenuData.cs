using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

public sealed class UnitListMenuData() : NavigationLayerData(SceneType.MENU, ScreenType.UNIT_LIST)
{
    /// What the player has picked; it is kept for the way back.
    public FilterList filters = new();
}
