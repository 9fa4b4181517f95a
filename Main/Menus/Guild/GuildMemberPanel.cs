/*
 * Shows one guild member as a row and opens the member's profile on a click. Create builds the row
 * once; Init fills it and may run again for another member, because GuildProfile reuses its rows.
 * Init therefore sets background, colours and sign for either case, through ShowStatus for the
 * online light and ShowRole for the role. The guild and role it stores are what OnClick passes on
 * to the profile popup.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Profile;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;

namespace Tarnwick.Main.Menus.Guild;

/// A member in the guild's list: name, role, power and last visit.
public sealed class GuildMemberPanel : PlayerListItem
{
    /// <summary>
    /// Holds the roles in the order of their values, so an index is a position in that order and
    /// need not equal the value.
    /// </summary>
    static readonly GuildInfo.Role[] roles = Enum.GetValues<GuildInfo.Role>();

    readonly Label memberRole = Skin.Sentence("", 27, align: HorizontalAlignment.Left);
    readonly Piece roleSign = new("gear/Crown") { raycastTarget = false, preserveAspect = true };
    readonly Label memberConnection = Skin.Sentence("", 27, smallest: 18, align: HorizontalAlignment.Left);
    readonly RoundImage light = new() { raycastTarget = false };

    GuildInfo? guild;
    GuildInfo.Role role;

    public void Init(GuildInfo.Role newRole, PlayerData profile, GuildInfo newGuild)
    {
        base.Init(profile);
        (guild, role) = (newGuild, newRole);
        // The player is online, whatever the last visit known to the server.
        var (seen, state) = OnlineTimeHelper.GetTimeGone(profile.lastOnline, true);
        if (IsMine)
            (seen, state) = (TextProvider.GetText("ONLINE_TIME_TEXT"), OnlineTimeState.ONLINE);
        // The second case matters too: a reused row may still carry the panel of the player's own
        // entry.
        owner.Need<Piece>().Name = IsMine ? "panel-ready" : "panel-paper";
        memberConnection.text = seen;
        ShowStatus(state == OnlineTimeState.ONLINE);
        // A role without an entry in roleLoca gives an empty key here instead of an exception.
        memberRole.text = TextProvider.GetText(GuildInfo.roleLoca.GetValueOrDefault(role, ""));
        switch (role)
        {
            case GuildInfo.Role.MASTER:
                ShowRole("gear/Crown", "#B5622F");
                break;
            case GuildInfo.Role.OFFICER:
                ShowRole("items/DayStar", "#7A4BB8");
                break;
            default:
                ShowRole(null, "#8C5A4E");
                break;
        }
    }

    /// <summary>
    /// A null sign hides the picture and lets the label move left into its place.
    /// </summary>
    void ShowRole(string? sign, string color)
    {
        roleSign.owner.Active = sign != null;
        if (sign != null)
            roleSign.Name = sign;
        memberRole.color = Color.Hex(color);
        var place = memberRole.owner.rect!;
        // The sign spans 122 to 158, so beside it the label starts at 164, 6 units further on.
        // Without a sign it starts at 124. Y keeps the value from Create.
        place.anchoredPosition = place.anchoredPosition with { X = sign == null ? 124 : 164 };
    }

    void ShowStatus(bool isHere)
    {
        light.color = isHere ? Skin.Leaf : Color.Hex("#A9A2C0");
        memberConnection.color = isHere ? Skin.Gain : Skin.Brown;
    }

    /// <summary>
    /// IndexOf gives -1 for a value the enum does not define; Max turns that into 0, the first
    /// role.
    /// </summary>
    public static int GetIndexOfRole(GuildInfo.Role role) => Math.Max(0, Array.IndexOf(roles, role));

    public void OnClick()
    {
        // A row is on screen before its profile has arrived, and a click without a player does
        // nothing.
        if (player != null)
            ProfilePopup.Open(new(player, new ProfilePopupData.Guild(guild!, role)));
    }

    /// <summary>
    /// The name stretches with the row, from 124 on the left to 396 before the right edge: a width
    /// of 856 leaves it 336, and 912 leaves it 392. Power and last visit are placed from the right
    /// edge, so they keep their distance from it.
    /// </summary>
    public static GuildMemberPanel Create(float width)
    {
        PlayerPicture.Create(Skin.At(16, 6, 92, 92), out var picture);
        var row = new GuildMemberPanel
        {
            nameText = Skin.Print("", 34, wrap: false, smallest: 20, align: HorizontalAlignment.Left),
            icon = picture,
            powerText = Skin.Print("", 36, wrap: false, smallest: 24, align: HorizontalAlignment.Left),
            infosHolder = new(),
        };
        return new SceneObject(
            "Member",
            Skin.Middle(width, 110),
            new Piece("panel-paper"),
            new Button(row.OnClick) { isSoft = false },
            new GenericButtonSFX(GenericButtonSfxEnum.Open)
        )
        {
            // Light lies in the middle of Rim: 14 units inside 22 leave a ring of 4.
            new SceneObject("Infos", RectTransform.Fill(), row.infosHolder)
            {
                row.icon.owner,
                new SceneObject(
                    "Name",
                    new RectTransform
                    {
                        anchorMin = new(0, 1),
                        anchorMax = new(1, 1),
                        offsetMin = new(124, -58),
                        offsetMax = new(-396, -12),
                    },
                    row.nameText
                ),
                new SceneObject("Sign", Skin.At(122, 60, 36, 36), row.roleSign),
                new SceneObject("Role", Skin.At(124, 58, 300, 40), row.memberRole),
                Skin.Art("stats/Power", Skin.AtRight(341, 29, 46, 46)),
                new SceneObject("Power", Skin.AtRight(204, 29, 130, 46), row.powerText),
                new SceneObject("Rim", Skin.AtRight(174, 42, 22, 22), new RoundImage { color = Skin.Outline, raycastTarget = false }),
                new SceneObject("Light", Skin.AtRight(178, 46, 14, 14), row.light),
                new SceneObject("Seen", Skin.AtRight(14, 33, 150, 40), row.memberConnection),
            },
        }.Add(row);
    }
}
