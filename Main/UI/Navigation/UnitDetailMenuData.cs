using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Opens the page of a hero, whom the player may not have yet.
public sealed class UnitDetailMenuData(
    PlayableUnitConfig? unitConfig,
    PlayableUnitData? unitData = null,
    List<PlayableUnitConfig>? customUnitList = null
) : NavigationLayerData(SceneType.MENU, ScreenType.UNIT_DETAIL)
{
    /// The hero on the page. The player can turn to others.
    public PlayableUnitConfig? unitConfig = unitConfig;
    public PlayableUnitData? unitData = unitData ?? unitConfig?.unitData;

    /// The heroes that the player can switch between. All if it is null.
    public readonly List<PlayableUnitConfig>? customUnitList = customUnitList;

    public override string ToString() =>
        $"{base.ToString()}, unitConfig:{unitConfig?.ToString() ?? "null"}, unitData:{unitData?.ToString() ?? "null"}";
}
