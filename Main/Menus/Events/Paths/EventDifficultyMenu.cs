/*
 * Lets the player choose a path of an event and saves the choice. Init creates a card for each
 * difficulty, whose button calls OpenDifficulty with its index. That method first checks that the
 * event still runs; then it goes back, asks the server if it is a hero event, or goes straight on
 * to OnDifficultyValidated, which saves the path and opens the event's menu. The flag blocked
 * turns away further presses from the first one on, and only a failed request lifts it.
 */
using System.Numerics;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Events;

/// The choice between the paths of an event, once for each run.
public sealed partial class EventDifficultyMenu : BaseMenu
{
    readonly SceneObject ground;
    readonly Piece bg;
    readonly LoadedImage icon = LoadedImage.Create(Skin.Middle(56, 56));
    readonly Label desc = Skin.Words("", 38, wrap: false, smallest: 24);
    readonly SceneObject difficultyContainer = new(
        "Paths",
        Skin.Middle(1560, 530, 0, 143),
        new Row { spacing = 40, childAlignment = Anchor.MiddleCenter }
    );

    readonly SceneObject about;
    readonly Image dusk = new() { color = Skin.Night.WithAlpha(0.55f), raycastTarget = false };

    /// A choice is being sent.
    bool blocked;

    public EventDifficultyMenu()
    {
        headers =
        [
            new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT),
            new(HeaderEnum.TITLE, HeaderSide.LEFT),
            new(HeaderEnum.ICON_LIST, HeaderSide.RIGHT),
        ];
        musicConfigAsset = new("music/event");
        // The piece is kept in bg so that Init can exchange the picture for that of the event.
        ground = Skin.Ground("ground/moonrise", out bg);
        about = new(
            "About",
            RectTransform.At(Anchor.UpperCenter, 0, -112, 760, 72),
            new Piece("panel-glass") { raycastTarget = false },
            new Row { spacing = 14, childAlignment = Anchor.MiddleCenter }
        )
        {
            icon.owner,
            new SceneObject("Words", Skin.Middle(100, 62), desc),
        };
    }

    static EventHistoryManager History => UserInfo.Get().EventHistoryManager;

    /// <summary>
    /// The menu works only with a DifficultyNavigation whose event is a RulesEventData, as both
    /// casts throw otherwise.
    /// </summary>
    DifficultyNavigation Record => (DifficultyNavigation)data!;
    RulesEventData Event => (RulesEventData)Record.eventData;

    /// The id of the event's present run.
    int Run => History.enteredEvents.GetValueOrDefault(Event.internalId)?.schedulerEventId ?? -1;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        desc.text = TextProvider.GetText(Event.RulesSubtitleKey);
        icon.LoadIcon(Event.eventSharedData.icon);
        if (Record.eventData.DifficultyBg is { IsSet: true } ground)
            bg.Name = ground.Key;
        // A run that has just started has no present path. The value -1 matches no index, so no
        // card offers to continue.
        var current = Record.justStarted ? -1 : EventHistoryManager.GetPath(Event);
        var colors = GameDataManager.Current!.eventDifficultySettings;
        foreach (var (i, level) in Record.eventData.Difficulties.Index())
        {
            var card = EventDifficulty.Create();
            difficultyContainer.Add(card.owner);
            // The present path comes before the test of Available, so it can be continued even if
            // its level is not available. The loop has a new i in each pass, so every callback
            // keeps its own index.
            card.Init(
                i,
                level,
                i == current ? EventDifficulty.State.CONTINUE
                    : level.Available ? EventDifficulty.State.GO
                    : EventDifficulty.State.LOCKED,
                () => OpenDifficulty(i),
                level.IsNew(Event, i),
                colors.GetColor(i)
            );
        }
        // The figure needs the space of the missing cards, so it appears only with a single path
        // and a hero event that names a unit.
        if (Record.eventData.Difficulties.Count == 1 && Event is HeroEventData { unit: { } host })
            ShowHost(host);
        Layout.Rebuild(difficultyContainer.rect!);
    }

    /// A single path leaves room for the hero of the event, before a large moon.
    void ShowHost(UnitData host)
    {
        const float aside = -400;
        // Made transparent but left in the tree, because the figure takes its parent and its place
        // from it.
        dusk.color = Color.Clear;
        ground.localScale = new(1.5f);
        ground.rect!.anchoredPosition = new(190, 0);
        var figure = Skin.Figure(host.unitNameReference, Skin.Middle(0, 0, 350, 300), 1.7f, looksBack: true);
        dusk.owner.Parent!.Add(figure);
        // Directly after the dusk means before the about panel and the paths, which therefore stay
        // in front of the figure.
        figure.SiblingIndex = dusk.owner.SiblingIndex + 1;
        // Cards and about panel move by the same distance and so stay in line. The shift is added
        // to the present position, so a second call would move them again.
        difficultyContainer.rect!.anchoredPosition += new Vector2(aside, 0);
        about.rect!.anchoredPosition += new Vector2(aside, 0);
        about.rect.sizeDelta = new(640, 72);
    }

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText(Event.EventName));
        var (loca, icons) = Record.eventData.GetHeaderIconList();
        // A header without the icon list is left alone, and an empty list hides the component
        // instead of showing it blank.
        if (GetHeaderComponent<IconListHeader>() is not { } favoured)
            return;
        favoured.SetComponent(icons, loca);
        favoured.owner.Active = icons.Count > 0;
    }

    /// <summary>
    /// A press on the present path, when the player came from the event, just goes back, as there
    /// is nothing to save. Without fromEvent the same press takes the full way through the choice.
    /// </summary>
    public void OpenDifficulty(int difficulty)
    {
        if (blocked)
            return;
        blocked = true;
        // The event can end while the menu is open, so this is tested before anything is sent or
        // saved. The flag stays set in this case, since closing the popup leaves the menu.
        if (!Event.IsEventEnteredAndRunning())
            GenericErrorPopup
                .ShowError(
                    new TextProvider.LocaInfo("EVENT_RESET_TITLE", TextProvider.GetText(Event.EventName)),
                    "EVENT_IS_ALREADY_ENDED",
                    true,
                    null
                )
                ?.AddOnPostCloseCallback(OnReturnButton);
        else if (Record.fromEvent && difficulty == EventHistoryManager.GetPath(Event))
            OnReturnButton();
        else if (Event is HeroEventData tower)
            ChooseTower(tower.castleData.internalId, difficulty);
        else
            OnDifficultyValidated(difficulty, ScreenType.SPECIAL_EVENT_MENU);
    }

    /// The path changes how strong the enemies are that are still ahead.
    void ChooseTower(int castleId, int difficulty) =>
        Calls.ChooseCastleDifficulty.Send(new() { castleId = castleId, difficulty = difficulty }, result =>
        {
            // A successful answer without a castle is handled like a failure, as there would be no
            // run to store.
            if (result.Succeeded(out CastleStartResponse? answer) && answer.castle is { } run)
            {
                // The run is stored before the hero event's menu opens, so that the menu finds the
                // new state. The path saved next is the one in the answer, not the one that was
                // asked for.
                UserInfo.Get().CastleHistoryManager.UpdateAccountCastle(castleId, run);
                OnDifficultyValidated(run.difficulty, ScreenType.HERO_EVENT_MENU);
                return;
            }
            // The menu stays open after a failure, so the cards must accept presses again.
            blocked = false;
            result.Tell("EVENT_DIFFICULTY_ERROR");
        });

    void OnDifficultyValidated(int difficulty, ScreenType screen)
    {
        // Saved before the navigation, as the menu that opens next may ask for the path. The run
        // is part of the call, which ties the choice to this run; it is -1 if the event has no
        // entry.
        UserHelper.SetEventDifficulty(Event.internalId, Run, difficulty);
        Navigation.ForceBackMenuReconstruct(new EventMenuNavigationData(screen, Record.justStarted));
    }

    [Template("menu/EVENT_DIFFICULTY")]
    static SceneObject Create()
    {
        var menu = new EventDifficultyMenu();
        // The order of the children matters: ShowHost inserts the figure right behind Dusk.
        return new("Paths of an event", RectTransform.Fill(), menu)
        {
            menu.ground,
            new SceneObject("Dusk", RectTransform.Fill(), menu.dusk),
            menu.about,
            menu.difficultyContainer,
        };
    }
}
