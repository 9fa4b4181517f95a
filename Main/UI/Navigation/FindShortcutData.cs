using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.UI;

/// Where something can be found. The path holds the screens to return to from there.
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

    /// Whose shards are sought.
    public PlayableUnitData? hero;
}
