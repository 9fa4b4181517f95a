/*
 * Builds what the applications popup looks like: the row for one applicant, and the window with
 * the guild's banner, the member count, the list and the two buttons for all. The objects are made
 * once and start without data. Refresh, RefreshCount and Display fill them and switch them on and
 * off later.
 */
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Guild;

public sealed partial class GuildApplication
{
    /// <summary>
    /// Places the right-hand parts from the row's width. At 762 the name ends at 510 and the power
    /// icon starts at 519; the power ends at 694 and the arrow starts at 704.
    /// </summary>
    public static GuildApplication Create(float width)
    {
        PlayerPicture.Create(Skin.At(18, 4, 86, 86), out var picture);
        var row = new GuildApplication
        {
            nameText = Skin.Print("", 36, wrap: false, smallest: 20, align: HorizontalAlignment.Left),
            icon = picture,
            powerText = Skin.Print("", 36, wrap: false, smallest: 20, align: HorizontalAlignment.Left),
            infosHolder = new(),
        };
        return new SceneObject(
            "Applicant",
            Skin.Middle(width, 100),
            new Piece("panel-paper"),
            new Button(row.OnClick) { isSoft = false },
            new GenericButtonSFX(GenericButtonSfxEnum.Open)
        )
        {
            // The arrow takes no raycasts, so a click on it is left to the row's button.
            new SceneObject("Infos", RectTransform.Fill(), row.infosHolder)
            {
                row.icon.owner,
                new SceneObject("Name", Skin.At(128, 22, width - 380, 50), row.nameText),
                Skin.Art("stats/Power", Skin.At(width - 243, 24, 46, 46)),
                new SceneObject("Power", Skin.At(width - 188, 22, 120, 50), row.powerText),
                new SceneObject(
                    "Next",
                    Skin.At(width - 58, 27, 40, 40),
                    new Piece("sign-next") { raycastTarget = false, color = Color.Hex("#B98A7A") }
                ),
            },
        }.Add(row);
    }
}

public sealed partial class GuildApplicationsPopup
{
    readonly ProgressText memberCount = new() { text = Skin.Print("", 36), color = Skin.Ink };
    readonly SceneObject hanging;
    readonly UIGuildIcon banner;
    readonly ScrollView applicants = Skin.Scroll(
        Skin.At(320, 142, 790, 440),
        false,
        new Column { spacing = 8, childAlignment = Anchor.UpperCenter }
    );
    /// <summary>
    /// Hidden at first, so that it does not claim there are no requests before the first answer is
    /// in.
    /// </summary>
    public readonly SceneObject noApp = Skin.Text(Skin.Sentence("", 34), Skin.At(360, 290, 710, 90), "GUILD_NO_REQUESTS").Hidden();
    readonly SceneObject answers;
    readonly ButtonBase acceptAll;

    /// <summary>
    /// Makes the banner and the buttons here because their out parameters fill readonly fields,
    /// which only a constructor may do.
    /// </summary>
    GuildApplicationsPopup()
    {
        hanging = UIGuildIcon.CreateBanner(Skin.At(46, 40, 250, 367), out banner, out _);
        // Hidden until Display has at least one application. The accept button has a second
        // action, which tells that the guild is full; RefreshCount locks the button when the
        // member limit is reached.
        answers = new SceneObject("Answers", RectTransform.Fill())
        {
            Skin.Button("GUILD_REFUSE_ALL", Tone.Rose, () => UpdateAll(false), Skin.At(330, 594, 372, 100), 42),
            ButtonBase.Create(
                "GUILD_ACCEPT_ALL",
                Tone.Green,
                () => UpdateAll(true),
                () => PopupManager.NotifyUserLoca("ERR_GUILD_IS_FULL"),
                Skin.At(720, 594, 372, 100),
                out acceptAll
            ),
        }.Hidden();
    }

    [Template("popup/GUILD_APPLICATIONS_POPUP")]
    static SceneObject Create()
    {
        // The popup comes first, as the window is put together from its fields.
        var popup = new GuildApplicationsPopup();
        return new("Requests", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(1140, 740, 0, 30), Skin.Words(TextProvider.GetText("GUILD_REQUESTS"), 50), closes: true)
                .With(
                    Skin.Recess("menus/Heroes", popup.memberCount.text, Skin.At(860, 66, 232, 66)),
                    popup.hanging,
                    Skin.Figure("ambrose", Skin.At(170, 694, 0, 0), 1.12f),
                    popup.applicants.owner,
                    popup.noApp,
                    popup.answers
                ),
        };
    }
}
