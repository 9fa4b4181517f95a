/*
 * Base for screens built around one map, which the menu creates itself so that it exists before
 * the derived screen assembles its objects. Readiness, action locks and the end of life are passed
 * through to or from that map. When one such screen replaces another, the chosen battle is carried
 * over.
 */
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Home.Map;

/// A screen that consists of a map.
public abstract class MapMenu<T> : BaseMenu, IMapScreen
    where T : BaseMapUi, new()
{
    public readonly T mapUi = new();
    BaseMapUi IMapScreen.Map => mapUi;
    readonly string title;

    protected MapMenu(string title)
    {
        this.title = title;
        // The map only loads while its menu is active.
        disableDuringLoading = false;
        headers =
        [
            new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT),
            new(HeaderEnum.TITLE, HeaderSide.LEFT),
            new(HeaderEnum.ENERGY, HeaderSide.RIGHT),
            new(HeaderEnum.GOLD, HeaderSide.RIGHT),
            new(HeaderEnum.HARD_CURRENCY, HeaderSide.RIGHT),
        ];
        musicConfigAsset = new("music/kettle");
        increment = new([ReceivableSourceEnum.BATTLE]);
    }

    public override bool IsReadyForDisplay => mapUi.readyAndLoaded;
    public override bool AreActionsLocked => mapUi.actionsLocked;

    public override void InitHeader()
    {
        base.InitHeader();
        // The title is a text key, looked up when the header is set up rather than in the
        // constructor.
        headerInstance?.SetTitle(TextProvider.GetText(title));
    }

    public override void BeforeDestroyed()
    {
        base.BeforeDestroyed();
        mapUi.BeforeDestroyed();
    }

    public override void TakeOver(BaseMenu former)
    {
        // The former menu must be a map menu with the same T, or the cast throws. If no battle was
        // selected there, this map keeps its own choice.
        if (((MapMenu<T>)former).mapUi.SelectedBattleNode?.BattleData is { } chosen)
            mapUi.ShowBattle(chosen);
        base.TakeOver(former);
    }
}
