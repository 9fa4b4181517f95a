using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home.Map;

/// A screen that is little more than its map.
public abstract class MapMenu<T> : BaseMenu
    where T : BaseMapUi, new()
{
    public readonly T mapUi = new();
    readonly string title;

    protected MapMenu(string title)
    {
        this.title = title;
        // The map only begins to load when it is there.
        disableDuringLoading = false;
        headers =
        [
            new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT),
            new(HeaderEnum.TITLE, HeaderSide.LEFT),
            new(HeaderEnum.ENERGY, HeaderSide.RIGHT),
            new(HeaderEnum.GOLD, HeaderSide.RIGHT),
            new(HeaderEnum.HARD_CURRENCY, HeaderSide.RIGHT),
        ];
        musicConfigAsset = new("music/home");
    }

    public override bool IsReadyForDisplay => mapUi.readyAndLoaded;
    public override bool AreActionsLocked => mapUi.actionsLocked;

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText(title));
    }

    public override void BeforeDestroyed()
    {
        base.BeforeDestroyed();
        mapUi.BeforeDestroyed();
    }

    /// Only what a battle has just brought flies into the bar.
    public override bool ShouldIncrementCurrency(ScreenType currentScreen, bool isPopup)
    {
        if (isPopup || CurrencyIncrementManager.instance is not { } increments)
            return false;
        if (increments.latestIncrementSource == ReceivableSourceEnum.BATTLE)
            return true;
        if (!KeepsIncrements(increments.latestIncrementSource))
            increments.ResetIncrements();
        return false;
    }

    /// Gains that somebody else will show.
    protected virtual bool KeepsIncrements(ReceivableSourceEnum source) => false;
}
