using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Menus.Profile;
using Tarnwick.Main.Menus.Units;
using Tarnwick.Main.Network;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;

namespace Tarnwick.Main.Menus.Guild;

/// A row of the guild's book: who it is, what they are there, how strong, and when they were last seen.
public sealed class GuildMemberPanel : PlayerListItem
{
    static readonly GuildInfo.Role[] roles = Enum.GetValues<GuildInfo.Role>();

    public required Label memberRole;
    public required Label memberConnection;
    public required MultiStateUI multiStateUIRole;
    public required MultiStateUI multiStateUIStatus;

    /// By role, in the order of their numbers.
    public required MultiStateUI.State[] states;

    /// By <see cref="OnlineTimeState"/>.
    public required MultiStateUI.State[] playerStatus;

    GuildInfo? guild;
    GuildInfo.Role role;

    public void Init(GuildInfo.Role newRole, PlayerData profile, GuildInfo newGuild)
    {
        base.Init(profile);
        (guild, role) = (newGuild, newRole);
        // The server last heard of oneself some time ago; but whoever reads this is here.
        var (seen, state) = OnlineTimeHelper.GetTimeGone(profile.lastOnline, true);
        if (IsMine)
            (seen, state) = (TextProvider.GetText("ONLINE_TIME_TEXT"), OnlineTimeState.ONLINE);
        owner.Need<Piece>().Name = IsMine ? "panel-ready" : "panel-paper";
        (memberConnection.text, memberRole.text) = (seen, TextProvider.GetText(GuildInfo.roleLoca.GetValueOrDefault(role, "")));
        multiStateUIRole.ChangeState(states[GetIndexOfRole(role)]);
        multiStateUIStatus.ChangeState(playerStatus[(int)state]);
    }

    public static int GetIndexOfRole(GuildInfo.Role role) => Math.Max(0, Array.IndexOf(roles, role));

    public void OnClick()
    {
        if (player != null)
            ProfilePopup.Open(new(player, new ProfilePopupData.Guild(guild!, role)));
    }

    public static GuildMemberPanel Create(float width)
    {
        Label name = Skin.Print("", 34, wrap: false, smallest: 20, align: HorizontalAlignment.Left),
            role = Skin.Sentence("", 27, align: HorizontalAlignment.Left),
            power = Skin.Print("", 36, wrap: false, smallest: 24, align: HorizontalAlignment.Left),
            seen = Skin.Sentence("", 27, smallest: 18, align: HorizontalAlignment.Left);
        var place = Skin.At(124, 58, 300, 40);
        Piece sign = new("gear/Crown") { raycastTarget = false, preserveAspect = true };
        var signHolder = new SceneObject("Sign", Skin.At(122, 60, 36, 36), sign);
        RoundImage light = new() { raycastTarget = false };

        MultiStateUI.State Look(string? piece, string color) =>
            new()
            {
                changes = () =>
                {
                    signHolder.SetActive(piece != null);
                    if (piece != null)
                        sign.Name = piece;
                    role.color = Color.Hex(color);
                    place.anchoredPosition = new(piece == null ? 124 : 164, place.anchoredPosition.Y);
                },
            };

        MultiStateUI.State Seen(bool isHere) =>
            new() { changes = () => (light.color, seen.color) = isHere ? (Skin.Leaf, Skin.Gain) : (Color.Hex("#A9A2C0"), Skin.Brown) };

        var (infos, rolesLook, seenLook) = (new CanvasGroup(), new MultiStateUI(), new MultiStateUI());
        var portrait = PlayerPicture.Create(Skin.At(16, 6, 92, 92), out var picture);
        var row = new GuildMemberPanel
        {
            nameText = name,
            icon = picture,
            powerText = power,
            infosHolder = infos,
            memberRole = role,
            memberConnection = seen,
            multiStateUIRole = rolesLook,
            multiStateUIStatus = seenLook,
            states = [Look(null, "#8C5A4E"), Look("gear/Crown", "#B5622F"), Look("items/DayStar", "#7A4BB8"), Look(null, "#8C5A4E")],
            playerStatus = [Seen(false), Seen(true), Seen(false)],
        };
        new SceneObject(
            "Member",
            Skin.Middle(width, 110),
            new Piece("panel-paper"),
            new Button(row.OnClick) { isSoft = false },
            new GenericButtonSFX(GenericButtonSfxEnum.Open)
        )
        {
            new SceneObject("Infos", RectTransform.Fill(), infos, rolesLook, seenLook)
            {
                portrait,
                new SceneObject(
                    "Name",
                    new RectTransform
                    {
                        anchorMin = new(0, 1),
                        anchorMax = new(1, 1),
                        offsetMin = new(124, -58),
                        offsetMax = new(-396, -12),
                    },
                    name
                ),
                signHolder,
                new SceneObject("Role", place, role),
                Skin.Art("stats/Power", Skin.AtRight(341, 29, 46, 46)),
                new SceneObject("Power", Skin.AtRight(204, 29, 130, 46), power),
                new SceneObject("Rim", Skin.AtRight(174, 42, 22, 22), new RoundImage { color = Skin.Outline, raycastTarget = false }),
                new SceneObject("Light", Skin.AtRight(178, 46, 14, 14), light),
                new SceneObject("Seen", Skin.AtRight(14, 33, 150, 40), seen),
            },
        }.Add(row);
        return row;
    }
}
