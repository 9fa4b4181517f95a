/*
 * Runs the screen of a fair on top of the common map menu. The constructor needs no event: it sets
 * the header, the music and an energy tile without a name. Init then looks up the current event
 * and hands it to the map, the tiles and the interrupt. The event is kept in eventData, which is
 * null when the current event is not a fair, so the header and the potion popup have to cope with
 * null. When the interrupt reports the end of play, the screen stays open but its battle buttons,
 * energy tile and paths are closed.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Home.Map;
using Tarnwick.Main.Story;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Events;

/// The screen of a fair: a small map with battles that cost energy and give points.
public sealed partial class MenuSpecialEvent : MapMenu<SpecialMapUi>
{
    readonly EventTiles tiles = new(120);
    readonly SceneObject energy;
    readonly Label energyName;

    readonly EventMenuInterrupt eventMenuInterrupt = new();
    SpecialEventData? eventData;

    public MenuSpecialEvent()
        : base("")
    {
        headers =
        [
            new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT),
            new(HeaderEnum.EVENT_TIMER, HeaderSide.LEFT),
            new(HeaderEnum.TITLE, HeaderSide.LEFT),
            new(HeaderEnum.EVENT_BOOST, HeaderSide.RIGHT),
            new(HeaderEnum.EVENT_ENERGY, HeaderSide.RIGHT),
            new(HeaderEnum.EVENT_SCORE_ITEM, HeaderSide.RIGHT),
            new(HeaderEnum.EVENT_GACHA_ITEM, HeaderSide.RIGHT),
        ];
        musicConfigAsset = new("music/event");
        increment = new(
            [
                ReceivableSourceEnum.SHOP,
                ReceivableSourceEnum.MISSION,
                ReceivableSourceEnum.PLAYER_LEVEL_REWARD,
                ReceivableSourceEnum.INSTANT_REPLAY,
            ],
            ScreenType.EVENT_PASS,
            ScreenType.SEASON_PASS_PURCHASE,
            ScreenType.SHOP_RESULT_POPUP,
            ScreenType.LEVEL_UP_POPUP
        );
        // The name is left empty because the energy item is known only in Init, which writes
        // energyName and the icon.
        energy = Skin.Tile("items/EventEnergy", "", OpenPotion, Skin.AtBottom(24, 20, 136, 116), out energyName);
    }

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        var record = (EventMenuNavigationData)navigationData;
        eventData = UserInfo.Get().EventHistoryManager.GetCurrentEventData() as SpecialEventData;
        // Without a fair, the map, the tiles and the interrupt are not set up.
        if (eventData == null)
            return;
        if (record.justStarted && eventData.startDialog is { } dialog)
            DialogInterruption.instance.AddDialog(ScreenType.SPECIAL_EVENT_MENU, dialog);
        // Cleared in the navigation data itself, so that opening the screen again with the same
        // data does not repeat the dialogue.
        record.justStarted = false;
        mapUi.Init(eventData);
        tiles.Init(eventData);
        if (eventData.Energy.Item is { } item)
        {
            energyName.text = TextProvider.GetText(item.nameLoca);
            if (item.iconRef is { } icon)
                energy.Find("Icon")!.Need<Piece>().Name = icon.Key;
        }
        eventMenuInterrupt.onGameplayEnd += OnGameplayEnd;
        eventMenuInterrupt.Init(this, eventData);
    }

    /// The time is below the title.
    public override void InitHeader()
    {
        // Both static members are set before base.InitHeader, so that header parts built there can
        // already read the event.
        EventItemComponent.Event = eventData;
        EventEnergyComponent.Event = eventData;
        base.InitHeader();
        headerInstance?.SetTitle($"{TextProvider.GetText(eventData?.TitleKey ?? "")}\n<size=60%> </size>");
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        eventMenuInterrupt.WatchWhileEnabled(this);
    }

    void OnGameplayEnd()
    {
        // Takes in nested buttons too, not just battleButton itself.
        foreach (var button in mapUi.battleButton.owner.GetAllBelow<Button>())
            button.interactable = false;
        EventTiles.Close(energy);
        tiles.ClosePaths();
    }

    public void OpenPotion()
    {
        if (eventData != null)
            Navigation.OpenPopup(new EnergyEventLayerData(eventData));
    }

    /// <summary>
    /// A promo popup counts whatever isPopup says; other screens follow the base rule.
    /// </summary>
    public override bool ShouldIncrementCurrency(ScreenType currentScreen, bool isPopup) =>
        currentScreen == ScreenType.PROMO_POPUP || base.ShouldIncrementCurrency(currentScreen, isPopup);
}
