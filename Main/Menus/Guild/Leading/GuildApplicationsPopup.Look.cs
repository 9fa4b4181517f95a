using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;

namespace Tarnwick.Main.Menus.Guild;

public sealed partial class GuildApplication
{
    public static GuildApplication Create(float width)
    {
        GuildApplication made = null!;
        Label name = Skin.Print("", 36, wrap: false, smallest: 20, align: HorizontalAlignment.Left),
            power = Skin.Print("", 36, wrap: false, smallest: 20, align: HorizontalAlignment.Left);
        var infos = new CanvasGroup();
        var portrait = PlayerPicture.Create(Skin.At(18, 4, 86, 86), out var picture);
        made = new()
        {
            nameText = name,
            icon = picture,
            powerText = power,
            infosHolder = infos,
        };
        return new SceneObject(
            "Applicant",
            Skin.Middle(width, 100),
            new Piece("panel-paper"),
            new Button(() => made.OnClick()) { isSoft = false },
            new GenericButtonSFX(GenericButtonSfxEnum.Open)
        )
        {
            new SceneObject("Infos", RectTransform.Fill(), infos)
            {
                portrait,
                new SceneObject("Name", Skin.At(128, 22, width - 380, 50), name),
                Skin.Art("stats/Power", Skin.At(width - 243, 24, 46, 46)),
                new SceneObject("Power", Skin.At(width - 188, 22, 120, 50), power),
                new SceneObject(
                    "Next",
                    Skin.At(width - 58, 27, 40, 40),
                    new Piece("sign-next") { raycastTarget = false, color = Color.Hex("#B98A7A") }
                ),
            },
        }.Add(made);
    }
}

public sealed partial class GuildApplicationsPopup
{
    [Template("popup/GUILD_APPLICATIONS_POPUP")]
    static SceneObject Create()
    {
        GuildApplicationsPopup popup = null!;
        var count = GuildMenu.Fact("menus/Heroes", Skin.At(860, 66, 232, 66), 36, out var members);
        var banner = UIGuildIcon.CreateBanner(Skin.At(46, 40, 250, 367), out var icon, out _);
        var list = Skin.Scroll(
            Skin.At(320, 142, 790, 440),
            false,
            new Column { spacing = 8, childAlignment = Anchor.UpperCenter },
            out var scroll
        );
        SceneObject nobody = Skin.Text(Skin.Sentence("", 34), Skin.At(360, 290, 710, 90), "GUILD_NO_REQUESTS"),
            all = ButtonBase.Create(
                "GUILD_ACCEPT_ALL",
                Tone.Green,
                () => popup.UpdateAll(true),
                () => PopupManager.NotifyUserLoca("ERR_GUILD_IS_FULL"),
                Skin.At(720, 594, 372, 100),
                out var accept
            );
        nobody.SetActive(false);
        var answers = new SceneObject("Answers", RectTransform.Fill())
        {
            Skin.Button("GUILD_REFUSE_ALL", Tone.Rose, () => popup.UpdateAll(false), Skin.At(330, 594, 372, 100), 42),
            all,
        };
        answers.SetActive(false);
        popup = new()
        {
            memberCount = new() { text = members, color = Skin.Ink },
            noApp = nobody,
            answers = answers,
            container = scroll.content.owner,
            acceptAll = accept,
            banner = icon,
        };
        return new("Requests", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(1140, 740, 0, 30), Skin.Words(TextProvider.GetText("GUILD_REQUESTS"), 50), closes: true)
                .With(
                    count,
                    banner,
                    Skin.Art("ground-shadow", Skin.At(70, 670, 210, 44)),
                    Skin.Figure("ambrose", Skin.At(170, 694, 0, 0), 1.12f),
                    list,
                    nobody,
                    answers
                ),
        };
    }
}
