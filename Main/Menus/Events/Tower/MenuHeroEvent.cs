using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Castle;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Events;

/// The tower of a hero event: a castle, with the buttons of an event.
public sealed class MenuHeroEvent : MenuCastle
{
    readonly EventTiles tiles = new(380);
    readonly EventMenuInterrupt eventMenuInterrupt = new();

    public MenuHeroEvent()
    {
        headers =
        [
            new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT),
            new(HeaderEnum.HERO_EVENT_TIME, HeaderSide.LEFT),
            new(HeaderEnum.TITLE, HeaderSide.LEFT),
            new(HeaderEnum.EVENT_BOOST, HeaderSide.RIGHT),
            new(HeaderEnum.EVENT_SCORE_ITEM, HeaderSide.RIGHT),
            new(HeaderEnum.EVENT_GACHA_ITEM, HeaderSide.RIGHT),
        ];
        musicConfigAsset = new("music/event");
        eventMenuInterrupt.onGameplayEnd += mapUi.castleMapView.DisappearHands;
        increment?.AddSource(ReceivableSourceEnum.SHOP);
        increment?.AddSource(ReceivableSourceEnum.MISSION);
        increment?.AddScreen(ScreenType.EVENT_PASS);
        increment?.AddScreen(ScreenType.SEASON_PASS_PURCHASE);
        increment?.AddScreen(ScreenType.SHOP_RESULT_POPUP);
    }

    static EventHistoryManager EventHistory => UserInfo.Get().EventHistoryManager;

    public static HeroEventData? CurrentEvent => EventHistory.GetCurrentEventData() as HeroEventData;

    public override float TilesWidth => 1.7f;

    /// Waits for the player's place on the leaderboard, except for tutorial events, which have none on the server.
    public override bool IsReadyForDisplay =>
        base.IsReadyForDisplay
        && (
            CurrentEvent is not { eventSharedData.isTutorial: false } current
            || EventHistory.enteredEvents.GetValueOrDefault(current.internalId)?.leaderboardKey is not { } board
            || EventHistory.GetLeaderboardRank(board) >= 0
        );

    public override bool UserCanInteractWithCastle => CurrentEvent?.IsCurrentGameplayRunning() == true;

    /// The tower stays, and its stall is still open.
    public override GenericErrorPopup? AppearClosePopup() =>
        GenericErrorPopup.ShowError("EVENT_INFO_POPUP_TITLE", "GAMEPLAY_END", true, null);

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        if (CurrentEvent is not { } current)
            return;
        if (navigationData is EventMenuNavigationData { justStarted: true } record)
        {
            record.justStarted = false;
            if (current.startDialog is { } dialog)
                DialogInterruption.instance.AddDialog(ScreenType.HERO_EVENT_MENU, dialog);
        }
        tiles.Init(current);
        eventMenuInterrupt.Init(this, current);
    }

    public override void InitHeader()
    {
        EventItemComponent.Event = CurrentEvent;
        base.InitHeader();
    }

    // <see cref="eventMenuInterrupt"/> replaces the check for the end of a castle.

    protected override void OnCreate() { }

    protected override void OnStart() { }

    protected override void OnEnable()
    {
        base.OnEnable();
        // The end of the castle also ends the battles.
        eventMenuInterrupt.WatchWhileEnabled(this, Notification.Type.CASTLE_UPDATE, Notification.Type.CASTLE_WAITING_UPDATE);
        // The player may have collected the last reward on another screen.
        EventHistory.TryEndEvent();
    }

    [Template("menu/HERO_EVENT_MENU")]
    static SceneObject Create()
    {
        var menu = new MenuHeroEvent();
        return new SceneObject("Tower", RectTransform.Fill(), menu, menu.mapUi)
            .With(menu.Furniture())
            .With(menu.Roof("EVENT_HERO_END_POPUP_DESC"))
            .With(EventRankWidget.Create(Skin.At(24, 120, 0, 0)), EventPassWidget.Create(Skin.At(24, 204, 0, 0)), menu.tiles.owner);
    }
}
