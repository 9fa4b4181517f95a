using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Shop;

/// The drawn rewards, and the look of the screen that reveals them.
public sealed class ItemOpeningMenuData(ScreenType screen, List<Receivable> loots, HeaderEnum currencyToDisplay)
    : NavigationLayerData(SceneType.MENU, screen)
{
    public readonly List<Receivable> loots = loots;

    /// The currency that the header shows meanwhile.
    public readonly HeaderEnum currencyToDisplay = currencyToDisplay;

    public GachaSkin? skin;

    /// The skin of the frog's figure.
    public string? frogSkin;
}

public static class PopupItemOpeningUtility
{
    /// How many of the rewards are heroes or shards of heroes.
    public static int ShouldDisplayItemOpening(IEnumerable<Receivable>? loots) =>
        loots?.Count(l => l.type is (int)ItemType.SHARD or (int)ItemType.UNIT) ?? 0;
}
