using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Guild;

public sealed partial class GuildProfilePopup
{
    [Template("popup/GUILD_PROFILE_POPUP")]
    static SceneObject Create()
    {
        GuildProfilePopup popup = null!;
        Label name = Skin.Words("", 33, wrap: false, smallest: 18),
            intro = Skin.Sentence("", 28, Color.Hex("#6B4A5E"), smallest: 16),
            level = Skin.Print("", 26, wrap: false, smallest: 15);
        (name.richText, intro.richText) = (false, false);
        var banner = UIGuildIcon.CreateBanner(Skin.At(72, 20, 290, 425), out var emblem, out _);
        var list = Skin.Scroll(
            Skin.At(404, 196, 944, 548),
            false,
            new Column { spacing = 7, childAlignment = Anchor.UpperCenter },
            out var scroll
        );
        var enter = ButtonBase.Create(
            "GUILD_JOIN",
            Tone.Green,
            () => popup.JoinButton(),
            () => popup.Notify(),
            Skin.At(46, 626, 342, 106),
            out var join,
            52
        );
        var profile = new GuildProfile
        {
            icon = emblem,
            gName = name,
            gTotalPower = Fact("stats/Power", 220, 490, out var power),
            gId = Fact("sign-copy", 220, 558, out var id),
            gMemberCount = new() { text = Fact("menus/Heroes", 50, 490, out var members), color = Skin.Ink },
            gRequiredLevel = level,
            gIntro = intro,
            membersContainer = scroll.content.owner,
            memberPrefab = () => GuildMemberPanel.Create(912),
        };
        popup = new() { guildPanel = profile, join = join };
        return new("Guild", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(1380, 772, 0, 36), closes: true)
                .With(
                    new SceneObject("Profile", RectTransform.Fill(), profile)
                    {
                        Skin.Art("warm-glow", Skin.At(10, 20, 420, 420)),
                        banner,
                        Skin.Art("ribbon", Skin.At(46, 370, 342, 100)),
                        new SceneObject("Name", Skin.At(96, 384, 242, 52), name),
                        members,
                        power,
                        Skin.Recess("currencies/PLAYER_XP", level, Skin.At(50, 558, 160, 60)),
                        id,
                        Skin.Area("Copy", Skin.At(220, 558, 160, 60), profile.CopyGuildId),
                        enter,
                        new SceneObject("Introduction", Skin.At(420, 42, 912, 144), new Piece("notice") { raycastTarget = false })
                        {
                            new SceneObject("Words", RectTransform.Fill(46, 46, 18, 22), intro),
                        },
                        list,
                    }
                ),
        };

        static Label Fact(string icon, float x, float y, out SceneObject recess)
        {
            recess = GuildMenu.Fact(icon, Skin.At(x, y, 160, 60), 28, out var words);
            return words;
        }
    }
}
