/*
 * Shows an event that rewards the item, with a button to enter it while it runs and an
 * announcement otherwise. A mining event also has a level, which gives the panel its name and may
 * bring a second button for an instant fight. RefreshDisplay reads the state of the event and the
 * player's stars on that level, and sets the buttons from them. Pressing the second button starts
 * the event first and opens the fight popup from the callback.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Events;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Find;

/// An event that rewards the item, now or when it returns.
public sealed class EventShortcut : ShortcutPanel
{
    readonly EventShortcutData way;

    /// The level of a mine; null in other events.
    readonly BattleData? battle;
    readonly SceneObject go;
    readonly ButtonBase instant;
    readonly Label announcement = Skin.Sentence("", 30, smallest: 22);

    public EventShortcut(FindShortcutMenu menu, EventShortcutData way)
        : base(menu)
    {
        this.way = way;
        // Other events keep a null battle, which gives them the general title and keeps the
        // instant button hidden.
        if (way.eventData is MiningEventData)
            battle = GameDataManager.Current?.registryBattleData.Find(way.requireBattleId);
        go = GoButton(way.Go);
        ButtonBase
            .Create("", Tone.Blue, InstantFight, StarsFirst, RectTransform.At(Anchor.MiddleRight, -338, 2, 104, 104), out instant)
            .Add(Skin.Art("sign-speed", Skin.Middle(60, 60, 0, -5)));
        // Rests until the event comes again.
        instant.states[(int)MultiStateButton.CommonState.OWNED] = new()
        {
            changes = () =>
            {
                // The resting button stays visible but in the dull tone.
                instant.owner.Active = true;
                Skin.Dress(instant.multiState.button, instant.owner.Need<Piece>(), Tone.Off);
            },
        };
    }

    public override ShortcutEnum Kind => ShortcutEnum.Event;
    protected override string Title => TextProvider.GetText(battle == null ? "MENU_EVENT_HOMEPAGE_BUTTON" : way.eventData.EventName);
    protected override string Name => battle?.GetNameLoca() ?? TextProvider.GetText(way.eventData.EventName);
    protected override AssetReference? Picture => BannerOf(battle) ?? way.eventData.eventSharedData.icon;

    protected override IEnumerable<SceneObject> Parts() => [go, new SceneObject("Announcement", ButtonPlace, announcement), instant.owner];

    public override void RefreshDisplay()
    {
        var state = EventManager.instance.FindEventState(way.eventData);
        var isRunning = state == EventData.EventState.RUNNING;
        go.Active = isRunning;
        announcement.owner.Active = !isRunning;
        // Mining events have a text for their own type; the rest share one. The text is set even
        // while its label is hidden.
        announcement.text = TextProvider.GetText(
            way.eventData is MiningEventData mine ? "MENU_EVENT_MINING_ANNOUNCE_" + mine.miningEventType : "FIND_NOT_NOW"
        );
        var history = UserInfo.Get().BattleHistoryManager;
        var isOver = state is EventData.EventState.ENDING or EventData.EventState.ENDED;
        // The first matching case wins. A missing level or instant config, a locked level, or an
        // event that neither runs nor is over hides the button; this also keeps a null battle from
        // the star check. Two stars, or no history yet, give LOCKED; three stars give BASIC in a
        // running event and OWNED in one that is ending or ended.
        instant.ChangeState(
            !isRunning && !isOver || battle?.GetInstantModeConfig() == null || !history.CheckUnlockedBattle(battle)
                ? MultiStateButton.CommonState.HIDDEN
            : history.GetBattleHistorySummary(battle)?.GetBestBattleStarCount() != 3 ? MultiStateButton.CommonState.LOCKED
            : isRunning ? MultiStateButton.CommonState.BASIC
            : MultiStateButton.CommonState.OWNED
        );
    }

    /// <summary>
    /// The level is set here because the button is hidden without one.
    /// </summary>
    void StarsFirst() => PopupManager.NotifyUserLoca("MAP_STARS_FIRST", battle!.GetNameLoca());

    void InstantFight() =>
        UserInfo
            .Get()
            .EventHistoryManager.StartEvent(way.eventData, (_, isError) =>
            {
                // The answer may come after the panel was destroyed by a reload, hence the check
                // that it is alive. The first cost supplies the quantity for the popup, so a level
                // without costs opens nothing. RefreshDisplay goes along as a callback.
                if (!isError && this.IsAlive() && battle is { costs: [var lamp, ..] })
                    Navigation.OpenPopup(new MiningInstantFightData(way.eventData, battle, lamp.item.GetQuantity(), RefreshDisplay));
            });
}
