using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Missions;

public sealed partial class MenuMissions
{
    const float block = 188;
    const float gap = 8;

    static readonly Color Gold = Color.Hex("#FFE081");

    /// The name of the list and its time: on the picture of the chests, or on the paper above the missions.
    public required SceneObject heading;

    /// Says what opens a list that is not for sale.
    public required Label lockedText;

    /// What stands above the missions takes its place, and they get the rest.
    void Arrange()
    {
        var hasChests = chests.owner.Active;
        var reason = selectedMissionList is { shopUnlockShortcut: null } list ? UIMission.WhyLocked(list) : null;
        lockedText.owner.SetActive(reason != null);
        lockedText.text = reason ?? "";
        // On paper there is room for one line.
        (missionListTitle.color, missionListTitle.outline) = hasChests ? (Skin.Cream, 0.09f) : (Skin.Ink, 0);
        foreach (var words in (ReadOnlySpan<Label>)[timer.timerText!, lockedText])
            (words.color, words.outline) = hasChests ? (Gold, 0.09f) : (Skin.Brown, 0);
        timer.Container!.rect!.anchoredPosition = hasChests ? new(28, -64) : new(940, -20);
        lockedText.owner.rect!.anchoredPosition = hasChests ? new(190, -64) : new(560, -20);
        lockedText.owner.rect.sizeDelta = new(hasChests ? 116 : 360, 38);
        var top = hasChests ? block + gap : 76;
        var offer = unlockHeader.owner;
        offer.rect!.anchoredPosition = offer.rect.anchoredPosition with { Y = -top };
        missions.owner.rect!.offsetMax = missions.owner.rect.offsetMax with { Y = -top - (offer.Active ? block + gap : 0) };
    }

    [Template("menu/MISSIONS")]
    static SceneObject Create()
    {
        MenuMissions menu = null!;
        Label title = Skin.Words("", 40, wrap: false, smallest: 24, align: HorizontalAlignment.Left),
            time = Skin.Words("", 28, Gold, wrap: false, align: HorizontalAlignment.Left),
            locked = Skin.Words("", 28, Gold, wrap: false, smallest: 18, align: HorizontalAlignment.Left);
        SceneObject clock =
                new("Time", Skin.At(28, 64, 300, 40))
                {
                    Skin.Art("sign-clock", Skin.At(0, 2, 34, 34)),
                    new SceneObject("Left", Skin.At(42, 0, 250, 38), time),
                },
            heading =
                new("Heading", Skin.At(0, 0, 700, 150))
                {
                    new SceneObject("Name", Skin.At(32, 10, 440, 54), title),
                    clock,
                    new SceneObject("Lock", Skin.At(32, 104, 340, 38), locked),
                };
        var chests = Chests(RectTransform.At(Anchor.UpperCenter, 0, 0, 0, block), out var track);
        var offer = MissionUnlockHeader.Create(
            new()
            {
                anchorMin = new(0, 1),
                anchorMax = new(1, 1),
                pivot = new(0.5f, 1),
                sizeDelta = new(0, block),
            },
            () => menu.OnUnlockHeaderButton(),
            out var unlock
        );
        var list = Skin.Scroll(
            RectTransform.Fill(),
            false,
            new Column
            {
                spacing = 7,
                stretchAcross = true,
                padding = new(0, 0, 8, 12),
            },
            out var scroll
        );
        var panel = new MissionPanel { missionScrollRect = scroll };
        list.Add(panel);
        var season = Season(() => menu.OpenSeasonPass(), out var access);
        var tabs = Skin.Scroll(
            new()
            {
                anchorMin = new(0, 0),
                anchorMax = new(0, 1),
                offsetMin = new(0, 8),
                offsetMax = new(350, -104),
            },
            false,
            new Column
            {
                spacing = 8,
                padding = new(24, 0, 12, 16),
                childAlignment = Anchor.UpperLeft,
            },
            out var column
        );
        column.content.owner.Add(season);
        var nothing = Skin.Text(Skin.Sentence("", 36), Skin.Middle(900, 160), "MISSIONS_NONE");
        var page = new SceneObject("Content", RectTransform.Fill(40, 40, 34, 30)) { chests, heading, offer, list };
        menu = new()
        {
            tabContainter = column.content.owner,
            tabPrefab = MissionTab.Create,
            seasonTab = access,
            timer = new() { timerText = time, container = clock },
            missionListTitle = title,
            missions = panel,
            chests = track,
            unlockHeader = unlock,
            heading = heading,
            lockedText = locked,
            menuMissionsStateUI = new() { states = [State(true), State(false)] },
        };
        track.menu = menu;
        var tip = ChestTip.Create(out track.tip);
        clock.Add(menu.timer);
        return new("Errands", RectTransform.Fill(), menu, menu.menuMissionsStateUI)
        {
            Skin.Ground("backdrop"),
            Skin.Page(page, nothing),
            tabs,
            tip,
        };

        MultiStateUI.State State(bool hasMissions) =>
            new()
            {
                changes = () =>
                {
                    page.SetActive(hasMissions);
                    nothing.SetActive(!hasMissions);
                },
            };
    }

    /// An evening with a bar along its foot, on which the chests stand.
    static SceneObject Chests(RectTransform rect, out ChestsContainer track)
    {
        rect.anchorMin = new(0, 1);
        rect.anchorMax = new(1, 1);
        rect.sizeDelta = new(0, block);
        var points = Skin.Words("", 36, wrap: false, align: HorizontalAlignment.Left);
        var star = LoadedImage.Create(RectTransform.At(Anchor.MiddleLeft, -44, 0, 88, 88), out var icon);
        var holder = new SceneObject("Chests", RectTransform.Fill(0, 0, -90, 30));
        track = new()
        {
            chestHolder = holder,
            gaugeForeground = null!,
            chestAmountText = points,
            chestIcon = icon,
            destination = new(),
            menu = null!,
            tip = null!,
            gaugefillSound = SoundAssets.Sound("gauge-fill"),
            chestUnlockSound = SoundAssets.Sound("chest-ready"),
        };
        star.Add(track.destination);
        var bar = Skin.Bar(
            "honey",
            new()
            {
                anchorMin = new(0, 0),
                anchorMax = new(1, 0),
                pivot = new(0.5f, 0),
                offsetMin = new(116, 12),
                offsetMax = new(-24, 50),
            },
            out track.gaugeForeground
        );
        bar.With(holder, star, new SceneObject("Points", RectTransform.At(Anchor.MiddleLeft, 54, 1, 120, 44), points));
        return new("Chests", rect, track)
        {
            Skin.Framed(
                RectTransform.Fill(),
                new SceneObject(
                    "Evening",
                    RectTransform.Fill(),
                    new Piece("errand-evening") { raycastTarget = false },
                    new AspectFitter { aspectMode = AspectMode.EnvelopeParent, aspectRatio = 6 }
                )
            ),
            bar,
        };
    }

    /// The door to the season stands above the tabs.
    static SceneObject Season(Action press, out MissionListAccess access)
    {
        Label title = Skin.Words("", 36, wrap: false, smallest: 22),
            time = Skin.Words("", 28, Gold, wrap: false, align: HorizontalAlignment.Left);
        var badge = new Badge();
        access = new()
        {
            title = title,
            badge = badge,
            timer = new() { timerText = time },
        };
        return new SceneObject(
            "Season",
            Skin.Middle(288, 226),
            new Piece("pass-gold"),
            new Button(press),
            new GenericButtonSFX(GenericButtonSfxEnum.Open),
            access
        )
        {
            new SceneObject("Picture", RectTransform.Fill(14, 14, 14, 22), new RectMask())
            {
                Skin.Art("rays", Skin.Middle(420, 420, 0, -10)),
                Skin.Figure("tempest", RectTransform.At(Anchor.LowerCenter, 0, 22, 10, 10), 0.72f),
                new SceneObject(
                    "Shade",
                    new RectTransform
                    {
                        anchorMin = new(0, 0),
                        anchorMax = new(1, 0),
                        pivot = new(0.5f, 0),
                        sizeDelta = new(0, 92),
                    },
                    new Image { color = Skin.Night.WithAlpha(0.75f), raycastTarget = false }
                ),
            },
            new SceneObject("Name", Skin.At(20, 114, 248, 50), title),
            new SceneObject("Time", Skin.At(60, 162, 200, 38), access.timer)
            {
                Skin.Art("sign-clock", Skin.At(0, 2, 32, 32)),
                new SceneObject("Left", Skin.At(40, 0, 160, 36), time),
            },
            Badge.Create(RectTransform.At(Anchor.UpperRight, 10, 8, 0, 0), badge),
        };
    }
}
