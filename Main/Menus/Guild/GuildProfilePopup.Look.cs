/*
 * Builds the window for another guild, with banner, facts and join button on the left and
 * introduction and members on the right. The constructor makes the labels, the list and the
 * button, and hands labels and list to guildPanel, which fills them once its Init runs. Create
 * then places the same objects in the window. The popup is a component of the outer object and
 * guildPanel of Profile inside it.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Guild;

public sealed partial class GuildProfilePopup
{
    readonly SceneObject banner;
    /// <summary>
    /// Rows are made 912 wide, so centring them in 944 leaves 16 on either side.
    /// </summary>
    readonly ScrollView members = Skin.Scroll(
        Skin.At(404, 196, 944, 548),
        false,
        new Column { spacing = 7, childAlignment = Anchor.UpperCenter }
    );
    readonly GuildProfile guildPanel;
    public readonly ButtonBase join;

    GuildProfilePopup()
    {
        banner = UIGuildIcon.CreateBanner(Skin.At(72, 20, 290, 425), out var emblem, out _);
        guildPanel = new()
        {
            icon = emblem,
            gName = Skin.Words("", 33, wrap: false, smallest: 18),
            gTotalPower = Skin.Print("", 28),
            gId = Skin.Print("", 28),
            gMemberCount = new() { text = Skin.Print("", 28), color = Skin.Ink },
            gRequiredLevel = Skin.Print("", 26, wrap: false, smallest: 15),
            gIntro = Skin.Sentence("", 28, Color.Hex("#6B4A5E"), smallest: 16),
            membersContainer = members.content.owner,
            memberPrefab = () => GuildMemberPanel.Create(912),
        };
        // Tags in other players' text are not applied.
        guildPanel.gName.richText = false;
        guildPanel.gIntro.richText = false;
        // The button gets two actions: JoinButton starts joining, and Notify tells the reason last
        // stored in notif. Its state is set later, by Show.
        ButtonBase.Create("GUILD_JOIN", Tone.Green, JoinButton, Notify, Skin.At(46, 626, 342, 106), out join, 52);
        // A double click on a guild in a list only opens this popup.
        join.multiState.button.isDear = true;
    }

    [Template("popup/GUILD_PROFILE_POPUP")]
    static SceneObject Create()
    {
        var popup = new GuildProfilePopup();
        var guild = popup.guildPanel;
        // The copier has the same rectangle as the recess of the guild's id, 160 by 60 at (220,
        // 558), so that a click on the id copies it. The two must be moved together.
        return new("Guild", RectTransform.Fill(), popup)
        {
            Skin.Window("Window", Skin.Middle(1380, 772, 0, 36), closes: true)
                .With(
                    new SceneObject("Profile", RectTransform.Fill(), guild)
                    {
                        Skin.Art("warm-glow", Skin.At(10, 20, 420, 420)),
                        popup.banner,
                        Skin.Art("ribbon", Skin.At(46, 370, 342, 100)),
                        new SceneObject("Name", Skin.At(96, 384, 242, 52), guild.gName),
                        Skin.Recess("menus/Heroes", guild.gMemberCount.text, Skin.At(50, 490, 160, 60)),
                        Skin.Recess("stats/Power", guild.gTotalPower, Skin.At(220, 490, 160, 60)),
                        Skin.Recess("currencies/PLAYER_XP", guild.gRequiredLevel, Skin.At(50, 558, 160, 60)),
                        Skin.Recess("sign-copy", guild.gId, Skin.At(220, 558, 160, 60)),
                        Skin.Copier(Skin.At(220, 558, 160, 60), guild.CopyGuildId),
                        popup.join.owner,
                        new SceneObject("Introduction", Skin.At(420, 42, 912, 144), new Piece("notice") { raycastTarget = false })
                        {
                            // The insets leave the text 820 by 104 of the notice's 912 by 144.
                            new SceneObject("Words", RectTransform.Fill(46, 46, 18, 22), guild.gIntro),
                        },
                        popup.members.owner,
                    }
                ),
        };
    }
}
