using Tarnwick.Engine;
using Tarnwick.Main.Battle;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Missions;

public partial class MenuSeasonPass
{
    const float left = 222;

    [Template("menu/SEASON_PASS")]
    static SceneObject CreateSeason() =>
        Create(
            (land, road, panel) =>
                new MenuSeasonPass
                {
                    bg = land,
                    scenery = road,
                    missionPanel = panel,
                }
        );

    [Template("menu/EVENT_PASS")]
    static SceneObject CreateEvent() =>
        Create(
            (land, road, panel) =>
                new EventPassMenu
                {
                    bg = land,
                    scenery = road,
                    missionPanel = panel,
                }
        );

    static SceneObject Create(Func<LoadedImage, SceneryImage, PassMissionPanel, MenuSeasonPass> menu)
    {
        PassMissionPanel panel = null!;
        // Where a pass has no picture of its own, the road leads to the castle.
        var road = SceneryImage.Create(out var scenery);
        scenery.lift = 140;
        scenery.Load(new("stages/road"));
        var picture = new Icon { raycastTarget = false };
        var land = new LoadedImage { icon = picture };
        var hero = UnitViewerImage.Create(Skin.At(4, 380, 200, 240), out var viewer);
        var row = new Row { childAlignment = Anchor.UpperLeft };
        var list = Skin.Scroll(
            new()
            {
                anchorMin = new(0, 0.5f),
                anchorMax = new(1, 0.5f),
                offsetMin = new(left, -440),
                offsetMax = new(0, 196),
            },
            true,
            row,
            out var scroll
        );
        SceneObject progress = Progress(out var current, out var timer),
            offer = Offer(() => panel.ActivateButton(), out var shopButton, out var ticketName);
        panel = new()
        {
            strip = new()
            {
                container = scroll.content.owner,
                stepPrefab = SeasonStep.Create,
                pathPrefab = null,
            },
            scrollRect = scroll,
            timer = timer,
            shopButton = shopButton,
            uiCurrentMission = current,
            ticketName = ticketName,
            walker = new() { viewer = viewer },
        };
        return new("Season", RectTransform.Fill(), menu(land, scenery, panel), panel)
        {
            road,
            new SceneObject(
                "Land",
                RectTransform.Fill(),
                picture,
                land,
                new AspectFitter { aspectMode = AspectMode.EnvelopeParent, aspectRatio = 16 / 9f }
            ),
            Skin.Art("vignette", RectTransform.Fill()),
            new SceneObject("Left", RectTransform.At(Anchor.MiddleLeft, 0, 0, left, 900))
            {
                // Under the whole road at once: the steps bring pieces of it along, and shadows that overlap would show.
                new SceneObject(
                    "Shadow",
                    Skin.At(0, 518, 12 * SeasonStep.Width, 74),
                    new Image { color = Color.Hex("#2A1B3D59"), raycastTarget = false }
                ),
                Road(),
                Skin.Art("ground-shadow", Skin.At(20, 590, 190, 40)),
                hero,
                Sticker("sticker-new", "PASS_TICKET", Skin.At(-6, 266, 196, 66)),
                Sticker("sticker-done", "PASS_FREE", Skin.At(-6, 650, 180, 66)),
            },
            list,
            progress,
            offer,
        };
    }

    /// It goes on beyond the last step.
    static SceneObject Road()
    {
        const int pieces = 12;
        var road = new SceneObject("Road", Skin.At(left - SeasonStep.Width, 504, pieces * SeasonStep.Width, 100), new Row());
        for (var i = 0; i < pieces; i++)
            road.Add(Skin.Art("season-road", Skin.Middle(SeasonStep.Width, 100)));
        return road;
    }

    static SceneObject Sticker(string look, string key, RectTransform rect) =>
        new("Sticker", rect, new Piece(look) { raycastTarget = false })
        {
            Skin.Text(Skin.Words("", 36, wrap: false, smallest: 20), RectTransform.Fill(14, 28, 4, 10), key),
        };

    static SceneObject Progress(out CurrentMission current, out MissionListTimer timer)
    {
        Label desc = Skin.Words("", 34, wrap: false, smallest: 20, align: HorizontalAlignment.Left),
            time = Skin.Words("", 30, Color.Hex("#FFE081"), wrap: false, smallest: 18, align: HorizontalAlignment.Left),
            level = Skin.Words("", 34, wrap: false, smallest: 20);
        var bar = UIProgressAnimatedBar.Create(Skin.At(126, 62, 600, 46), out var progress, badge: false);
        SceneObject icon = LoadedImage.Create(Skin.At(20, 16, 92, 92), out var picture),
            clock =
                new("Time", Skin.At(640, 8, 200, 52))
                {
                    Skin.Art("sign-clock", Skin.At(0, 8, 38, 38)),
                    Skin.Text(time, Skin.At(46, 6, 150, 42)),
                };
        var points = new ItemIcon { icon = picture };
        icon.Add(points);
        var steps = new UiStrip { key = "PASS_STEP", text = level };
        progress.levelText2 = steps;
        current = new()
        {
            desc = desc,
            scoreIcon = points,
            progress = progress,
        };
        timer = new() { timerText = time, container = clock };
        clock.Add(timer);
        return new SceneObject("Progress", Skin.At(24, 116, 850, 128), new Piece("panel-dusk") { raycastTarget = false }, current)
        {
            icon,
            Skin.Text(desc, Skin.At(128, 12, 480, 46)),
            clock,
            bar,
            new SceneObject("Step", Skin.At(736, 62, 100, 46), level, steps),
        };
    }

    static SceneObject Offer(Action press, out MissionUnlockButton button, out Label name)
    {
        name = Skin.Print("", 44, smallest: 24);
        var shown = Skin.Button("PASS_UNLOCK", Tone.Green, () => { }, Skin.AtRight(24, 124, 352, 112), 54);
        var ticket = Ticket.Create(Skin.AtRight(400, 100, 290, 141), name);
        var (control, look) = (shown.Need<Button>(), shown.Need<Piece>());
        var offer = new SceneObject("Offer", RectTransform.Fill()) { ticket, shown };
        MultiStateButton.ButtonState State(Tone tone, Action? click, bool seen = true) =>
            new()
            {
                onClick = click,
                changes = () =>
                {
                    offer.SetActive(seen);
                    shown.SetActive(click != null);
                    Skin.Dress(control, look, tone);
                },
            };
        shown.Add(
            button = new()
            {
                button = control,
                states =
                [
                    State(Tone.Green, press),
                    State(Tone.Off, () => PopupManager.NotifyUserLoca("NOT_AVAILABLE")),
                    State(Tone.Off, null, false),
                    State(Tone.Off, null),
                ],
            }
        );
        return offer;
    }
}
