using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

/// What was drawn, and how it is to be unwrapped.
public sealed class ItemOpeningMenuData(ScreenType screen, List<Receivable> loots, HeaderEnum currencyToDisplay)
    : NavigationLayerData(SceneType.MENU, screen)
{
    public readonly List<Receivable> loots = loots;

    /// What the bar shows meanwhile.
    public readonly HeaderEnum currencyToDisplay = currencyToDisplay;

    public GachaSkin? skin;

    /// What the one who conjures wears.
    public string? frogSkin;
}

public static class PopupItemOpeningUtility
{
    /// How many heroes, and pieces of heroes, there are to be unwrapped.
    public static int ShouldDisplayItemOpening(IEnumerable<Receivable>? loots) =>
        loots?.Count(l => l.type is (int)ItemType.SHARD or (int)ItemType.UNIT) ?? 0;
}
