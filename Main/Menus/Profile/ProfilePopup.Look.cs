/*
 * Holds the visible parts of the profile popup and puts them together. The field initialisers
 * create the labels, counters and sub-parts, and Create places them in a window around a
 * landscape. The other half of the class later fills the same fields with the data of a player.
 * The window height follows the guild part, which reports through footChanged whether it has
 * buttons at the foot.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records;

namespace Tarnwick.Main.Menus.Profile;

public sealed partial class ProfilePopup
{
    public readonly Label uiName = Skin.Words("", 50, wrap: false);
    public readonly Label uiID = Skin.Print("", 30);
    readonly Label lvl = Skin.Words("", 34, wrap: false, smallest: 20);
    /// <summary>
    /// Create hands this to Picture, which puts both the component and its icon into the tree.
    /// </summary>
    readonly PlayerPicture icon = new() { icon = new Icon { raycastTarget = false } };
    readonly UIFavoriteUnits team = new();

    /// By <see cref="BattleModeEnum"/>.
    readonly ProgressText[] modeProgress = Array.ConvertAll(Enum.GetValues<BattleModeEnum>(), _ => Progress());
    readonly ProgressText heroesCount = Progress();
    readonly Label totalPower = Skin.Print("", 32);
    readonly ProfileXP xp = new(Skin.At(58, 594, 1314, 150));
    readonly PlayerProfileGuild guildPart = new();
    /// <summary>
    /// Init shows these on the player's own profile and hides them on others. The handlers are
    /// static because a field initialiser cannot refer to instance methods.
    /// </summary>
    public readonly SceneObject[] mineOnly =
    [
        Skin.Button("PLAYER_ICON_TITLE", Tone.Blue, OnEditIconButton, Skin.At(58, 484, 300, 92), 38, "sign-edit"),
        Skin.Button("", Tone.Blue, OnRenameButton, Skin.At(1156, -36, 92, 88), 42, "sign-edit"),
    ];

    /// <summary>
    /// Makes a new label per call, since a label can have one place in the tree.
    /// </summary>
    static ProgressText Progress() => new() { text = Skin.Print("", 32), color = Skin.Ink };

    /// A picture in its frame, which is drawn on top.
    static SceneObject Picture(RectTransform rect, Color ground, string frame, PlayerPicture picture)
    {
        // The inner measures are drawn for a frame 240 wide and scale with the real width. At 300
        // the unit is 1.25, so the window starts at 30 and 52.5 and is 240 in size. The rect
        // therefore needs its true width in sizeDelta.
        var unit = rect.sizeDelta.X / 240;
        return new("Picture", rect)
        {
            new SceneObject(
                "Window",
                Skin.At(24 * unit, 42 * unit, 192 * unit, 192 * unit),
                new Image { color = ground, raycastTarget = false },
                new RectMask()
            )
            {
                // The face is clipped by the mask, while the frame is added outside it and covers
                // the edge.
                Skin.Art("warm-glow", RectTransform.Fill()),
                new SceneObject("Face", RectTransform.Fill(), picture.icon, picture),
            },
            Skin.Art(frame, RectTransform.Fill()),
        };
    }

    /// One of the numbers below the landscape. A press explains it.
    static SceneObject Fact(int place, string icon, string key, Label words)
    {
        // Four facts to a row, counted from 0. Place 6 gives column 2 and row 1, thus x = 496 and
        // y = 76. Places 0 to 7 end at 984 by 144, inside the area of 990 by 150.
        var fact = Skin.Recess(icon, words, Skin.At(place % 4 * 248, place / 4 * 76, 240, 68));
        // Without this the recess would not receive the press that Explained needs.
        fact.Need<Piece>().raycastTarget = true;
        fact.Add(new Explained(icon, $"PROFILE_{key}_NAME", $"PROFILE_{key}_TEXT"));
        return fact;
    }

    [Template("popup/PROFILE_POPUP")]
    static SceneObject Create()
    {
        const float width = 1420;
        const float height = 784;
        // The height without a foot. The facts end at 432 + 150 = 582, so they still fit.
        const float footless = 650;
        var popup = new ProfilePopup();
        // Players choose their names, so tags in a name are shown as plain text and not applied.
        popup.uiName.richText = false;
        var place = Skin.Middle(width, height, 0, 38);
        // Must be set before Init runs, because the guild part reports from there. The own profile
        // never starts the guild part and keeps the full height, where the XP panel ends at 594 +
        // 150 = 744.
        popup.guildPart.footChanged = hasFoot => place.sizeDelta = new(width, hasFoot ? height : footless);
        var land = SceneryImage.Create(out var scenery);
        scenery.Load(new("stages/family"));
        // Order matters among the children, as later ones are drawn over earlier ones. The modes
        // use their enum value both as place and as index into modeProgress, so the values must
        // run from 0 without gaps and stay below 6, where the heroes begin.
        return new("Profile", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", place, popup.uiName, true, ribbon: "ribbon-blue")
                .With(
                    Picture(Skin.At(58, 44, 300, 325), Color.Hex("#5B54B8"), "picture-chosen", popup.icon),
                    Skin.Recess("sign-copy", popup.uiID, Skin.At(58, 404, 300, 62)),
                    Skin.Copier(Skin.At(58, 404, 300, 62), popup.OnCopyId),
                    Skin.Framed(
                        Skin.At(388, 70, 984, 346),
                        land,
                        new SceneObject(
                            "Shade",
                            new RectTransform
                            {
                                anchorMin = new(0, 0),
                                anchorMax = new(1, 0),
                                pivot = new(0.5f, 0),
                                sizeDelta = new(0, 80),
                            },
                            new Image { color = Skin.Night.WithAlpha(0.5f), raycastTarget = false }
                        ),
                        popup.team.owner
                    ),
                    // After the landscape, so that it shares a draw call with the badge of the team.
                    new SceneObject("Level", Skin.At(118, 330, 180, 60), new Piece("badge-level") { raycastTarget = false })
                    {
                        new SceneObject("Words", RectTransform.Fill(10, 10, 0, 6), popup.lvl),
                    },
                    new SceneObject("Team", Skin.At(450, 50, 262, 54), new Piece("badge-level") { raycastTarget = false })
                    {
                        // The other power, below, is that of all heroes.
                        Skin.Text(Skin.Words("", 28, wrap: false, smallest: 20), Skin.At(14, 5, 96, 42), "BATTLE_TO_TEAM"),
                        Skin.Art("stats/Power", Skin.At(112, 6, 40, 40)),
                        new SceneObject("Words", RectTransform.Fill(150, 10, 0, 4), popup.team.teamPower),
                    },
                    new SceneObject("Facts", Skin.At(388, 432, 990, 150))
                    {
                        Enum.GetValues<BattleModeEnum>()
                            .Select(mode => Fact((int)mode, "modes/" + mode, mode.ToString(), popup.modeProgress[(int)mode].text)),
                        Fact(6, "menus/Heroes", "HEROES", popup.heroesCount.text),
                        Fact(7, "stats/Power", "POWER", popup.totalPower),
                    }
                )
                .With(popup.mineOnly)
                .With(popup.xp.owner, popup.guildPart.owner),
        };
    }
}
