using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

public sealed class UnitListMenuData() : NavigationLayerData(SceneType.MENU, ScreenType.UNIT_LIST)
{
    /// The selected filters, kept for when the player returns.
    public FilterList filters = new();
}
