using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// One hero, or somebody whom the player does not have yet.
public sealed class UnitDetailMenuData(
    PlayableUnitConfig? unitConfig,
    PlayableUnitData? unitData = null,
    List<PlayableUnitConfig>? customUnitList = null
) : NavigationLayerData(SceneType.MENU, ScreenType.UNIT_DETAIL)
{
    public PlayableUnitConfig? unitConfig = unitConfig;
    public PlayableUnitData? unitData = unitData ?? unitConfig?.unitData;

    /// The heroes through whom the player can leaf; all of them if none are given.
    public List<PlayableUnitConfig>? customUnitList = customUnitList;

    public override string ToString() =>
        $"{base.ToString()}, unitConfig:{unitConfig?.ToString() ?? "null"}, unitData:{unitData?.ToString() ?? "null"}";
}
