/*
 * Lays out the guild hall screen: the hall with banner, notice, buttons and two tabs, and the
 * search panel for players without a guild. Create runs the constructor, which makes the labels
 * held by overviewPanel, and places those same labels in the scene, so the profile writes straight
 * to what is on screen. The tabs are made near the end, once the objects they switch exist. Hall
 * and search panel both start hidden, and Display shows one of them.
 */
using Tarnwick.Engine;
using Tarnwick.Main.UI;

namespace Tarnwick.Main.Menus.Guild;

public sealed partial class GuildMenu
{
    public readonly GuildSearchPanel searchPanel = new();
    public readonly SceneObject hall = new("Hall", RectTransform.Fill());
    readonly SceneObject banner;
    readonly GuildProfile overviewPanel;
    /// <summary>
    /// GuildProfile places rows by their sibling index, so the content must hold nothing but member
    /// rows.
    /// </summary>
    readonly ScrollView members = Skin.Scroll(
        RectTransform.Fill(24, 24, 112, 20),
        false,
        new Column
        {
            spacing = 7,
            padding = new(16, 16, 0, 0),
            stretchAcross = true,
        }
    );
    readonly GuildChat chat = new(RectTransform.Fill());

    /// Visible for the master only.
    public readonly SceneObject[] edit = [GuildHallLook.Pencil(330, 160, OpenIcon), GuildHallLook.Pencil(340, 436, OpenRename)];

    /// <summary>
    /// The chairs start at 236 from the top because the single row above them, 110 high in a list
    /// that begins at 112, ends at 222.
    /// </summary>
    static SceneObject FreeChairs() =>
        new("Free chairs", RectTransform.Fill(24, 24, 236, 20))
        {
            Skin.Art("ground-shadow", Skin.Middle(820, 60, 0, 72)),
            Skin.Art("hall-chairs", Skin.Middle(780, 260, 0, -44)),
            Skin.Text(Skin.Sentence("", 34, smallest: 24), Skin.Middle(820, 50, 0, 136), "GUILD_FREE_CHAIRS"),
        };

    /// <summary>
    /// Gives a strip hung from the top edge, with y counted downwards. Across(36, 66, 40) reaches
    /// from 36 to 102 below the top and keeps 40 free on both sides.
    /// </summary>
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
        var menu = new GuildMenu
        {
            tabContainter = new("Tabs", Skin.At(42, -80, 700, 100), new Row { spacing = 12 }),
            tabPrefab = () => Tab.Create(216),
        };
        var guild = menu.overviewPanel;
        // Tags in other players' text are not applied.
        guild.gName.richText = false;
        guild.gAnnouncement!.richText = false;
        // This local is the whole page of the members tab; menu.members is the scrolling list
        // inside it.
        var members = new SceneObject("Members", RectTransform.Fill())
        {
            new SceneObject("Facts", Across(36, 66, 40), new Row { spacing = 8, stretchAlong = true })
            {
                Fact("sign-copy", guild.gId).With(Skin.Copier(RectTransform.Fill(), guild.CopyGuildId)),
                Fact("menus/Heroes", guild.gMemberCount.text),
                Fact("stats/Power", guild.gTotalPower),
                Fact("currencies/PLAYER_XP", guild.gRequiredLevel),
            },
            menu.members.owner,
            guild.freeChairs,
        };
        // As a component of the hall, the profile is enabled and disabled with it, so showing the
        // hall again also runs the profile's OnEnable.
        menu.hall.Add(guild);
        menu.hall.With(
            GuildHallLook.Home(),
            menu.banner,
            Skin.Art("ribbon-blue", Skin.At(20, 430, 348, 106)),
            new SceneObject("Name", Skin.At(76, 446, 236, 52), guild.gName),
            Skin.Art("notice", Skin.At(376, 136, 248, 280)),
            Skin.Text(Skin.Print("", 34), Skin.At(396, 160, 208, 48), "ANNOUNCEMENT"),
            new SceneObject("Notice", Skin.At(402, 212, 196, 180), guild.gAnnouncement),
            menu.edit[0],
            menu.edit[1],
            Skin.Button("GUILD_MANAGE", Tone.Blue, OpenManage, Skin.AtBottom(24, 20, 226, 98), 34, "sign-settings")
                .With(RequestsBadgeUpdater.Create()),
            Skin.Button("LEADERBOARDS", Tone.Blue, OpenLeaderboards, Skin.AtBottom(262, 20, 362, 98), 34, "menus/Leaderboard"),
            GuildHallLook.Page(menu.tabContainter, members, menu.chat.owner.Hidden())
        );
        // Init opens tabs[0], so the members tab is made first.
        menu.CreateTab(() => members.Active = true, () => members.Active = false, "GUILD_MEMBERS");
        menu.CreateTab(() => menu.chat.owner.Active = true, () => menu.chat.owner.Active = false, "GUILD_CHAT");
        return new("Guild hall", RectTransform.Fill(), menu) { menu.hall.Hidden(), menu.searchPanel.owner.Hidden() };

        static SceneObject Fact(string icon, Label words) => Skin.Recess(icon, words, Skin.Middle(208, 66));
    }
}
