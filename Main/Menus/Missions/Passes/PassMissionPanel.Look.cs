/*
 * Creates the visible parts of the panel and wires their presses, while the menu decides where
 * they go. The constructor builds the scroll view with its strip, the hero, the progress bar and
 * the ticket offer, and Progress later joins the bar, points icon and timer in one box. Nothing
 * here reads the pass: Init and DisplayMissions fill the parts in afterwards.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Missions;

public sealed partial class PassMissionPanel
{
    readonly MenuSeasonPass menu;
    /// <summary>
    /// Hangs on the vertical middle of its parent, from 440 below to 196 above, so it is 636 high.
    /// Its width follows the parent, less the left column.
    /// </summary>
    internal readonly ScrollView scrollRect = Skin.Scroll(
        new()
        {
            anchorMin = new(0, 0.5f),
            anchorMax = new(1, 0.5f),
            offsetMin = new(MenuSeasonPass.left, -440),
            offsetMax = new(0, 196),
        },
        true,
        new Row { childAlignment = Anchor.UpperCenter }
    );
    public readonly StripWithSteps strip;

    /// The hero beside the road.
    readonly UnitViewerSimple walker = new();
    internal readonly SceneObject hero;
    readonly LoadedImage pointsIcon = LoadedImage.Create(Skin.At(20, 16, 92, 92));
    readonly CurrentMission uiCurrentMission;
    readonly MissionListTimer timer = new()
    {
        timerText = Skin.Words("", 30, Color.Hex("#FFE081"), wrap: false, smallest: 18, align: HorizontalAlignment.Left),
        container = new("Time", Skin.At(640, 8, 200, 52)),
    };
    readonly Label ticketName = Skin.Print("", 44, smallest: 24);
    internal readonly SceneObject offer;
    readonly MissionUnlockButton shopButton;

    public PassMissionPanel(MenuSeasonPass menu)
    {
        this.menu = menu;
        // A short pass stands in the middle.
        scrollRect.content.owner.Add(new FillsWindow());
        collecting = new(this);
        // Steps are created on demand by ShowSteps. There is no prefab for paths between them, as
        // the road is drawn by the menu, so ShowSteps hides paths through NullCheck.
        strip = new()
        {
            container = scrollRect.content.owner,
            stepPrefab = SeasonStep.Create,
            pathPrefab = null,
        };
        // Also fills in walker.viewer, which Init relies on when it gives the walker its hero.
        hero = UnitViewerImage.Create(Skin.At(4, 380, 200, 240), out walker.viewer);
        UIProgressAnimatedBar.Create(Skin.At(126, 62, 700, 46), out var progress, badge: false);
        progress.levelText2 = new()
        {
            key = "SEASON_STEP",
            text = Skin.Words("", 34, wrap: false, smallest: 20, align: HorizontalAlignment.Left),
        };
        // A press tells where the points come from.
        pointsIcon.icon!.raycastTarget = true;
        pointsIcon.owner.Add(new ClickToolTipOpener());
        uiCurrentMission = new() { scoreIcon = pointsIcon.owner.Add(new ItemIcon { icon = pointsIcon }), progress = progress };
        // The empty click is only a placeholder for the constructor call, as each state below
        // brings its own action.
        var button = Skin.Button("PASS_UNLOCK", Tone.Green, () => { }, Skin.AtRight(24, 124, 352, 112), 54);
        offer = new("Offer", RectTransform.Fill()) { Ticket.Create(Skin.AtRight(400, 100, 290, 141), ticketName), button };
        shopButton = button.Add(
            new MissionUnlockButton
            {
                button = button.Need<Button>(),
                states =
                [
                    State(Tone.Green, ActivateButton),
                    State(Tone.Off, () => PopupManager.NotifyUserLoca("NOT_AVAILABLE")),
                    State(Tone.Off, null, false),
                    State(Tone.Off, null),
                ],
            }
        );

        // Without a click the button disappears but the ticket picture stays; with seen false the
        // whole offer goes. The button is a child of the offer, so both have to be active for it
        // to show.
        MultiStateButton.ButtonState State(Tone tone, Action? click, bool seen = true) =>
            new()
            {
                onClick = click,
                changes = () =>
                {
                    offer.Active = seen;
                    button.Active = click != null;
                    Skin.Dress(button.Need<Button>(), button.Need<Piece>(), tone);
                },
            };
    }

    /// <summary>
    /// Moves the existing parts into a new object instead of creating copies, so it is called once,
    /// while the scene is built.
    /// </summary>
    internal SceneObject Progress()
    {
        // The constructor has assigned levelText2, which is why it can't be null here.
        var steps = uiCurrentMission.progress.levelText2!;
        timer.container!.Add(timer);
        return new("Progress", Skin.At(24, 116, 850, 128), new Piece("panel-dusk") { raycastTarget = false }, uiCurrentMission)
        {
            pointsIcon.owner.With(Skin.Art("sign-info", Skin.At(64, 62, 34, 34))),
            new SceneObject("Step", Skin.At(128, 12, 500, 46), steps.text, steps),
            timer.container.With(Skin.Art("sign-clock", Skin.At(0, 8, 38, 38)), Skin.Text(timer.timerText, Skin.At(46, 6, 150, 42))),
            uiCurrentMission.progress.owner,
        };
    }
}
