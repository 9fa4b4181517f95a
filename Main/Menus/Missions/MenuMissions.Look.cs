/*
 * Builds the missions screen and places its movable blocks. The field initialisers and the
 * constructor make the labels, timers and panels, and Create hangs them into one tree, with a
 * scrolling column of tabs on the left and the page beside it. Arrange shifts the heading, the
 * offer and the missions according to whether the chests and the offer are active. It therefore
 * has to run after those states or the selected list have changed.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Missions;

public sealed partial class MenuMissions
{
    /// <summary>
    /// Height of both the chests and the offer. Block and Arrange share it, so that what lies below
    /// moves along when it changes.
    /// </summary>
    const float block = 188;
    const float gap = 8;

    static readonly Color Gold = Color.Hex("#FFE081");

    /// <summary>
    /// Holds the parts of the season button by name. Season places them in the tree; a part added
    /// only here would not appear there.
    /// </summary>
    readonly MissionListAccess seasonTab = new()
    {
        title = Skin.Words("", 36, wrap: false, smallest: 22),
        badge = new(),
        timer = new() { timerText = Skin.Words("", 28, Gold, wrap: false, align: HorizontalAlignment.Left) },
        bg = LoadedImage.Create(RectTransform.Fill()),
        defaultBg = new SceneObject("Heroine", RectTransform.Fill())
        {
            Skin.Art("rays", Skin.Middle(420, 420, 0, -10)),
            Skin.Figure("tempest", RectTransform.At(Anchor.LowerCenter, 0, 22, 10, 10), 0.72f),
        },
    };
    readonly Label missionListTitle = Skin.Words("", 40, wrap: false, smallest: 24, align: HorizontalAlignment.Left);
    /// <summary>
    /// The container is still empty here; Create adds this timer, the clock and the text to it.
    /// </summary>
    readonly MissionListTimer timer = new()
    {
        timerText = Skin.Words("", 28, Gold, wrap: false, align: HorizontalAlignment.Left),
        container = new("Time", Skin.At(28, 64, 300, 40)),
    };

    /// Says what unlocks a list that is not for sale.
    readonly Label lockedText = Skin.Words("", 28, Gold, wrap: false, smallest: 18, align: HorizontalAlignment.Left);
    readonly ChestsContainer chests;
    readonly MissionUnlockHeader unlockHeader;
    public readonly MissionPanel missions = new();
    readonly SceneObject page = new("Content", RectTransform.Fill(40, 40, 34, 30));
    readonly SceneObject nothing = Skin.Text(Skin.Sentence("", 36), Skin.Middle(900, 160), "MISSIONS_NONE");
    readonly MenuMissionsStateUI menuMissionsStateUI;

    MenuMissions()
    {
        disableDuringLoading = false;
        headers =
        [
            new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT),
            new(HeaderEnum.TITLE, HeaderSide.LEFT),
            new(HeaderEnum.MILK, HeaderSide.RIGHT),
            new(HeaderEnum.GOLD, HeaderSide.RIGHT),
            new(HeaderEnum.HARD_CURRENCY, HeaderSide.RIGHT),
        ];
        musicConfigAsset = new("music/calm");
        increment = new([ReceivableSourceEnum.MISSION_CHEST, ReceivableSourceEnum.MISSION, ReceivableSourceEnum.ACHIEVEMENT]);
        // Made here and not with the fields, because it needs this menu itself, which a field
        // initialiser cannot refer to. Each call of Block gives a rectangle of its own, so Arrange
        // can move the offer without the chests.
        chests = new(this, Block());
        unlockHeader = MissionUnlockHeader.Create(Block(), OnUnlockHeaderButton);
        menuMissionsStateUI = new(page, nothing);
    }

    /// The full width at the top of the page.
    static RectTransform Block() =>
        new()
        {
            anchorMin = new(0, 1),
            anchorMax = new(1, 1),
            pivot = new(0.5f, 1),
            sizeDelta = new(0, block),
        };

    /// Places the heading, the chests and the offer, and gives the missions the remaining height.
    void Arrange()
    {
        var hasChests = chests.owner.Active;
        // Stays null when no list is selected, when the list has a shop shortcut, or when
        // WhyLocked gives null; the label is then hidden.
        var reason = selectedMissionList is { shopUnlockShortcut: null } list ? UIMission.WhyLocked(list) : null;
        lockedText.owner.Active = reason != null;
        lockedText.text = reason ?? "";
        // Without chests the heading stands on paper, where there is room for one line.
        (missionListTitle.color, missionListTitle.outline) = hasChests ? (Skin.Cream, 0.09f) : (Skin.Ink, 0);
        foreach (var words in (ReadOnlySpan<Label>)[timer.timerText, lockedText])
            (words.color, words.outline) = hasChests ? (Gold, 0.09f) : (Skin.Brown, 0);
        timer.container!.rect!.anchoredPosition = hasChests ? new(28, -64) : new(940, -20);
        lockedText.owner.rect!.anchoredPosition = hasChests ? new(190, -64) : new(560, -20);
        // With chests the label runs from 190 to 306. Without them it runs from 560 to 920 and
        // ends 20 before the time, which starts at 940.
        lockedText.owner.rect.sizeDelta = new(hasChests ? 116 : 360, 38);
        // The space above the offer: 188 + 8 = 196 with chests, 76 for the bare heading.
        var top = hasChests ? block + gap : 76;
        var offer = unlockHeader.owner;
        offer.rect!.anchoredPosition = offer.rect.anchoredPosition with { Y = -top };
        // An active offer takes another 196, so the offset is -392 with chests and offer, and -76
        // with neither. A hidden offer is moved as well, but takes no room.
        missions.owner.rect!.offsetMax = missions.owner.rect.offsetMax with { Y = -top - (offer.Active ? block + gap : 0) };
    }

    [Template("menu/MISSIONS")]
    static SceneObject Create()
    {
        // The tabs get a strip 350 wide at the left, from 8 above the lower edge to 104 below the
        // upper one.
        var column = Skin.Scroll(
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
            }
        );
        var menu = new MenuMissions { tabContainter = column.content.owner, tabPrefab = MissionTab.Create };
        // Added while the column is still empty, so that tabs added later come below it.
        menu.tabContainter.Add(menu.Season());
        menu.timer.container!.Add(menu.timer);
        return new("Errands", RectTransform.Fill(), menu, menu.menuMissionsStateUI)
        {
            Skin.Ground("backdrop"),
            Skin.Page(
                menu.page.With(
                    menu.chests.owner,
                    // On the picture of the chests, or on the paper above the missions.
                    new SceneObject("Heading", Skin.At(0, 0, 700, 150))
                    {
                        new SceneObject("Name", Skin.At(32, 10, 440, 54), menu.missionListTitle),
                        menu.timer.container.With(
                            Skin.Art("sign-clock", Skin.At(0, 2, 34, 34)),
                            new SceneObject("Left", Skin.At(42, 0, 250, 38), menu.timer.timerText)
                        ),
                        new SceneObject("Lock", Skin.At(32, 104, 340, 38), menu.lockedText),
                    },
                    menu.unlockHeader.owner,
                    menu.missions.owner
                ),
                menu.nothing
            ),
            column.owner,
        };
    }

    /// The button above the tabs that opens the season pass.
    SceneObject Season() =>
        new(
            "Season",
            Skin.Middle(288, 226),
            new Piece("pass-gold"),
            new Button(OpenSeasonPass),
            new GenericButtonSFX(GenericButtonSfxEnum.Open),
            seasonTab
        )
        {
            new SceneObject("Picture", RectTransform.Fill(14, 14, 14, 22), new RectMask())
            {
                // The rays are 420 wide but the whole button only 288, so the mask of this frame
                // has to cut off what sticks out.
                seasonTab.defaultBg,
                seasonTab.bg!.owner,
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
            new SceneObject("Name", Skin.At(20, 114, 248, 50), seasonTab.title),
            new SceneObject("Time", Skin.At(60, 162, 200, 38), seasonTab.timer)
            {
                Skin.Art("sign-clock", Skin.At(0, 2, 32, 32)),
                new SceneObject("Left", Skin.At(40, 0, 160, 36), seasonTab.timer!.timerText),
            },
            Badge.Create(RectTransform.At(Anchor.UpperRight, 10, 8, 0, 0), seasonTab.badge),
        };
}
