using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Guild;

public sealed partial class GuildMenu
{
    /// What is known of a guild stands in recesses of the paper.
    internal static SceneObject Fact(string icon, RectTransform rect, float size, out Label words)
    {
        words = Skin.Print("", size);
        return Skin.Recess(icon, words, rect);
    }

    static RectTransform Across(float y, float height, float edge) =>
        new()
        {
            anchorMin = new(0, 1),
            anchorMax = new(1, 1),
            offsetMin = new(edge, -y - height),
            offsetMax = new(-edge, -y),
        };

    [Template("menu/GUILD_HALL_MENU")]
    static SceneObject Create()
    {
        GuildMenu menu = null!;
        Label name = Skin.Words("", 34, wrap: false, smallest: 18),
            notice = Skin.Sentence("", 26, Color.Hex("#6B4A5E"), smallest: 15),
            count,
            level = Skin.Print("", 31, wrap: false, smallest: 18);
        // Others wrote them.
        (name.richText, notice.richText) = (false, false);
        var banner = UIGuildIcon.CreateBanner(Skin.At(44, 100, 300, 440), out var emblem, out _);
        SceneObject renaming = GuildHallLook.Pencil(340, 436, OpenRename),
            painting = GuildHallLook.Pencil(330, 160, OpenIcon);
        var list = Skin.Scroll(
            RectTransform.Fill(24, 24, 112, 20),
            false,
            new Column
            {
                spacing = 7,
                padding = new(16, 16, 0, 0),
                stretchAcross = true,
            },
            out var scroll
        );
        var members = new SceneObject("Members", RectTransform.Fill())
        {
            new SceneObject("Facts", Across(36, 66, 40), new Row { spacing = 8, stretchAlong = true })
            {
                Fact("sign-copy", Skin.Middle(208, 66), 34, out var id)
                    .With(Skin.Area("Copy", RectTransform.Fill(), () => menu.overviewPanel.CopyGuildId())),
                Fact("menus/Heroes", Skin.Middle(208, 66), 34, out count),
                Fact("stats/Power", Skin.Middle(208, 66), 34, out var power),
                Skin.Recess("currencies/PLAYER_XP", level, Skin.Middle(208, 66)),
            },
            list,
        };
        var profile = new GuildProfile
        {
            icon = emblem,
            gName = name,
            gId = id,
            gTotalPower = power,
            gRequiredLevel = level,
            gAnnouncement = notice,
            gMemberCount = new() { text = count, color = Skin.Ink },
            membersContainer = scroll.content.owner,
            memberPrefab = () => GuildMemberPanel.Create(856),
        };
        var row = new SceneObject("Tabs", Skin.At(42, -80, 700, 100), new Row { spacing = 12 });
        var hall = new SceneObject("Hall", RectTransform.Fill(), profile)
        {
            GuildHallLook.Room(
                Anchor.LowerLeft,
                361,
                0,
                ("tuft", 92, 752, 0.94f, false),
                ("tilda", 212, 764, 0.8f, false),
                ("honk", 338, 762, 0.9f, false),
                ("blot", 556, 762, 0.96f, true)
            ),
            banner,
            Skin.Art("ribbon-blue", Skin.At(20, 430, 348, 106)),
            new SceneObject("Name", Skin.At(76, 446, 236, 52), name),
            Skin.Art("notice", Skin.At(376, 136, 248, 280)),
            Skin.Text(Skin.Print("", 34), Skin.At(396, 160, 208, 48), "ANNOUNCEMENT"),
            new SceneObject("Notice", Skin.At(402, 212, 196, 180), notice),
            painting,
            renaming,
            Skin.Button("GUILD_MANAGE", Tone.Blue, OpenManage, Skin.AtBottom(24, 20, 226, 98), 34, "sign-settings"),
            Skin.Button("LEADERBOARDS", Tone.Blue, OpenLeaderboards, Skin.AtBottom(262, 20, 362, 98), 34, "menus/Leaderboard"),
            new SceneObject(
                "Page",
                new RectTransform
                {
                    anchorMin = new(0, 0),
                    anchorMax = new(1, 1),
                    offsetMin = new(640, 20),
                    offsetMax = new(-24, -188),
                }
            )
            {
                Skin.Art("shadow", RectTransform.Fill(-36, -36, -24, -48)),
                new SceneObject("Paper", RectTransform.Fill(), new Piece("panel-page")),
                row,
                members,
            },
        };
        var search = GuildSearchPanel.Create(RectTransform.Fill(), out var searchPanel);
        menu = new()
        {
            searchPanel = searchPanel,
            overviewPanel = profile,
            hall = hall,
            edit = [renaming, painting],
            tabContainter = row,
            tabPrefab = () => Tab.Create(216),
        };
        var talk = GuildChat.Create(RectTransform.Fill(), out _);
        talk.SetActive(false);
        members.Parent!.Add(talk);
        hall.SetActive(false);
        search.SetActive(false);
        menu.CreateTab(() => members.SetActive(true), () => members.SetActive(false), "GUILD_MEMBERS");
        menu.CreateTab(() => talk.SetActive(true), () => talk.SetActive(false), "GUILD_CHAT");
        return new("Guild hall", RectTransform.Fill(), menu) { hall, search };
    }
}
