/*
 * Offers the guild actions that fit the player's role as a grid of tiles, and carries out leaving
 * the guild. Tiles that depend on the role start hidden; RefreshRole shows the right ones and fits
 * the window to them, first in Init and then on guild and member updates. Most tiles open another
 * popup, and OpenPopup has this one check on the child's closing whether there still is a guild.
 * Leave asks for confirmation, and OnLeft then clears the guild in the GuildManager from which the
 * popup reads its state.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Guild;

/// The actions that the player's role allows. Everybody may leave.
public sealed class GuildManagePopup : BasePopup
{
    readonly SceneObject window;
    readonly SceneObject tiles;
    readonly RoleExclusives roleExclusive;

    GuildManagePopup()
    {
        var title = Skin.Words(Manager.Guild?.name ?? TextProvider.GetText("GUILD_MANAGE"), 50, wrap: false);
        // Tags in other players' text are not applied.
        title.richText = false;
        window = Skin.Window("Window", Skin.Middle(940, 560), title, closes: true, ribbon: "ribbon-blue");
        SceneObject notice = Tile(Picture("hall-note"), "ANNOUNCEMENT", () => Open(ScreenType.GUILD_ANNOUNCEMENT_POPUP)).Hidden(),
            mail = Tile(Picture("mailbox"), "GUILD_WRITE_ALL", () => OpenPopup(new GuildMailData(null))).Hidden(),
            requests = Tile(Skin.Figure("ambrose", Skin.At(126, 132, 0, 0), 0.48f), "GUILD_REQUESTS", () =>
                    Open(ScreenType.GUILD_APPLICATIONS_POPUP)
                )
                .With(RequestsBadgeUpdater.Create())
                .Hidden(),
            settings = Tile(Picture("hall-book"), "SETTINGS_TITLE", () => Open(ScreenType.GUILD_SETTINGS_POPUP)).Hidden();
        // The entries have no keys, so their position ties them to a role and must follow the
        // order of the role enum. The second entry grants all four tiles, the third all but the
        // settings, the first and the last none. A new role needs an entry at its own place.
        roleExclusive = new() { roleExclusive = [new(), new(notice, mail, requests, settings), new(notice, mail, requests), new()] };
        tiles = new(
            "Tiles",
            Skin.At(54, 82, 832, 420),
            new GridLayout
            {
                cellSize = new(264, 196),
                spacing = new(20, 16),
                childAlignment = Anchor.UpperCenter,
                centresLastRow = true,
            }
        )
        {
            notice,
            mail,
            requests,
            settings,
            Tile(Banners(), "GUILD_OTHERS", () => Open(ScreenType.GUILD_SEARCH_POPUP)),
            Skin.Button("", Tone.Rose, Leave, Skin.Middle(264, 196))
                .With(Picture("hall-gate"), Skin.Text(Skin.Words("", 36, wrap: false, smallest: 20), Below, "GUILD_LEAVE")),
        };
    }

    static SceneObject Tile(SceneObject picture, string key, Action press) =>
        new(key, Skin.Middle(264, 196), new Piece("panel-paper"), new Button(press), new GenericButtonSFX(GenericButtonSfxEnum.Open))
        {
            picture,
            Skin.Text(Skin.Print("", 33, wrap: false, smallest: 20), Below, key),
        };

    /// <summary>
    /// Placed for a tile of 264 by 196: 62 + 140 + 62 = 264 centres the picture, and it ends at 10
    /// + 120 = 130, just above the words at 134. Changing one of these places means checking the
    /// others.
    /// </summary>
    static SceneObject Picture(string piece) =>
        new("Picture", Skin.At(62, 10, 140, 120), new Piece(piece) { raycastTarget = false, preserveAspect = true });

    /// Those of two other guilds.
    static SceneObject Banners()
    {
        SceneObject leaf = UIGuildIcon.CreateBanner(Skin.At(56, 8, 82, 123), out var first, out var green),
            sun = UIGuildIcon.CreateBanner(Skin.At(126, 8, 82, 123), out var second, out var rose);
        // The assignment is also the argument, so the cloth and the emblem on it get the same
        // colour from one place.
        first.Init(2, 3, green.color = Skin.Leaf);
        second.Init(4, 7, rose.color = Skin.Rose);
        return new("Banners", RectTransform.Fill()) { leaf, sun };
    }

    /// The place of the words of a tile.
    static RectTransform Below => Skin.At(12, 134, 240, 46);

    static GuildManager Manager => UserInfo.Get().GuildManager;

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        // The listener hears only later updates, so the first layout is asked for here. Null will
        // do, as RefreshRole does not read its argument.
        RefreshRole(null);
        this.Listen(RefreshRole, Notification.Type.GUILD_UPDATE, Notification.Type.GUILD_MEMBER_UPDATE);
    }

    /// The window's height follows from the number of actions.
    void RefreshRole(Notification? _)
    {
        // Has to run before the count, which goes by the tiles that are active for this role.
        roleExclusive.Init(Manager.Role);
        // Divides by three and rounds up, as 3 tiles of 264 and 2 gaps of 20 fill the width of
        // 832. Two active tiles give (2 + 2) / 3 = 1 row, and six give 8 / 3 = 2.
        var rows = (tiles.Children.Count(t => t.Active) + 2) / 3;
        // A row takes 196 for the tile and 16 for the gap, 212 together. One row makes the window
        // 348 high, two make it 560.
        window.rect!.sizeDelta = new(940, 136 + rows * 212);
    }

    /// Closes this popup, too, when the player leaves the guild in the other one.
    public void OpenPopup(NavigationLayerData record) => Navigation.OpenPopup(record, null, child => child.AddOnCloseCallback(() =>
            {
                // Asked when the other popup closes, not when it opens, so that what happened in
                // between counts.
                if (!Manager.HasGuild)
                    Close();
            }));

    void Open(ScreenType screen) => OpenPopup(new NavigationLayerData(SceneType.MENU, screen));

    public void Leave()
    {
        // An update may have taken the guild away before the press. There is nothing left to
        // confirm then.
        if (Manager.Guild is not { } guild)
        {
            Close();
            return;
        }
        var description = TextProvider.GetText("GUILD_LEAVE_DESC", guild.name);
        var key = $"GUILD_LEAVE_DESC_{Manager.Role}_ADD";
        // The role is part of the key, as in GUILD_LEAVE_DESC_MASTER_ADD, and not every role needs
        // such a text. An empty text or the key itself coming back counts as none, so the player
        // never sees a raw key.
        if (TextProvider.GetText(key) is { Length: > 0 } more && more != key)
            description += " " + more;
        Navigation.OpenPopup(
            new ConfirmPopupData(
                TextProvider.GetText("GUILD_LEAVE_TITLE"),
                description,
                () => GuildNetworkHelper.Leave(OnLeft),
                keepKey: "BUTTON_CANCEL"
            )
        );
    }

    void OnLeft(NetworkResult<BaseResponse> result)
    {
        // The order in this branch matters: the member count is lowered while Manager.Guild is
        // still there, because Set then puts null in its place.
        if (result.Succeeded(out _))
        {
            // A list of guilds that was loaded before still counts the player.
            Manager.Guild?.memberCount -= 1;
            // The refresh tells when the player may join the next guild.
            Manager.Set(null, null, GuildInfo.Role.KICK);
            Manager.Refresh();
            TrackingManager.TrackGuildEvent("LEAVE");
            Close();
            return;
        }
        // Either error means that the membership is already gone on the server. The local state is
        // then refreshed and the popup closes with the message; after other errors it stays open
        // for another try.
        var isGone = result.error is ServerError.ERR_MEMBER_NOT_FOUND or ServerError.ERR_GUILD_NOT_FOUND;
        if (isGone)
            Manager.Refresh();
        result.Tell("GUILD_LEAVE_ERROR", then: isGone ? Close : null);
    }

    [Template("popup/GUILD_MANAGE_POPUP")]
    static SceneObject Create()
    {
        var popup = new GuildManagePopup();
        return new("Manage guild", RectTransform.Fill(), popup) { popup.window.With(popup.tiles) };
    }
}
