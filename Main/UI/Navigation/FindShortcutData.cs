using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Opens the ways to get an item. The path contains the screens to return to.
public sealed class FindShortcutData(
    ScreenType screenType,
    TextProvider.LocaInfo title,
    Engine.AssetReference? icon,
    IReadOnlyList<IShortcutData> shortcuts,
    IReadOnlyList<int> battleShortcuts
) : NavigationLayerData(SceneType.MENU, screenType)
{
    public readonly TextProvider.LocaInfo title = title;
    public readonly Engine.AssetReference? icon = icon;
    public readonly IReadOnlyList<IShortcutData> shortcuts = shortcuts;
    public readonly IReadOnlyList<int> battleShortcuts = battleShortcuts;
    public readonly List<NavigationLayerData> path = [];

    /// The hero whose shards are needed.
    public PlayableUnitData? hero;
}
