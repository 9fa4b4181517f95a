/*
 * Carries the unit to show and an optional callback; IsSameScreen compares just scene and screen,
 * so two of these with different units count as the same.
 */
using Tarnwick.Records;

namespace Tarnwick.Main.UI;

/// Opens the screen for a new hero.
public sealed class NewUnitMenuData(PlayableUnitData unitData, Action? onNewUnitClosedCallback = null)
    : NavigationLayerData(SceneType.MENU, ScreenType.NEW_UNIT)
{
    public readonly PlayableUnitData unitData = unitData;
    public readonly Action? onNewUnitClosedCallback = onNewUnitClosedCallback;

    public override string ToString() => $"{base.ToString()} unitData:{unitData}";
}
