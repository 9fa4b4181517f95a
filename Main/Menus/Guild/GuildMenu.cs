/*
 * Runs the guild hall screen, which shows the player's own guild or, without one, the search
 * panel. Init registers Display for GUILD_UPDATE, draws the first state, opens the first tab and
 * starts a repeated check on a pending application. Display reads the current state from
 * GuildManager and ignores the notification's content. The static Open methods lead to popups and
 * leaderboards, and OpenIcon also sends the chosen icon to the server.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Guild;

/// The guild hall. Without a guild it shows the list of all guilds.
public sealed partial class GuildMenu : TabMenu<Tab>
{
    /// The name of the shown guild.
    string? shown;

    static GuildManager Manager => UserInfo.Get().GuildManager;

    GuildMenu()
    {
        // CreateBanner hands out the emblem inside the banner. The profile gets it as its icon, so
        // a changed guild icon appears on this banner.
        banner = UIGuildIcon.CreateBanner(Skin.At(44, 100, 300, 440), out var emblem, out _);
        overviewPanel = new()
        {
            icon = emblem,
            gName = Skin.Words("", 34, wrap: false, smallest: 18),
            gId = Skin.Print("", 34),
            gTotalPower = Skin.Print("", 34),
            gRequiredLevel = Skin.Print("", 31, wrap: false, smallest: 18),
            gAnnouncement = Skin.Sentence("", 26, Color.Hex("#6B4A5E"), smallest: 15),
            gMemberCount = new() { text = Skin.Print("", 34), color = Skin.Ink },
            membersContainer = members.content.owner,
            memberPrefab = () => GuildMemberPanel.Create(856),
            freeChairs = FreeChairs().Hidden(),
        };
        headers =
        [
            new(HeaderEnum.BACK_BUTTON, HeaderSide.LEFT),
            new(HeaderEnum.TITLE, HeaderSide.LEFT),
            new(HeaderEnum.HARD_CURRENCY, HeaderSide.RIGHT),
        ];
        musicConfigAsset = new("music/guild");
        increment = new([ReceivableSourceEnum.PLAYER_DETAILS_SPENDING], ScreenType.GUILD_CREATION_POPUP, ScreenType.GUILD_RENAME_POPUP);
    }

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        this.Listen(Display, Notification.Type.GUILD_UPDATE);
        Display(null);
        OnSelect(tabs[0]);
        AskForAnswer();
        // Each run tests HasApplication again, so the requests stop by themselves once no
        // application is pending.
        Repeat(AskForAnswer, 20, 20);
    }

    static void AskForAnswer()
    {
        if (Manager.HasApplication)
            Manager.Refresh();
    }

    /// <summary>
    /// ClearMembers makes the rows release their assets.
    /// </summary>
    protected override void OnDestroy() => overviewPanel.ClearMembers();

    /// <summary>
    /// Compares the guild shown last with the present one, so shown is written at the end. If "Oak"
    /// was shown and there is no guild now, the player gets the message with "Oak" and shown
    /// becomes null, which keeps the next update silent. A hall opened without a guild gives no
    /// message.
    /// </summary>
    void Display(Notification? _)
    {
        foreach (var thing in edit)
            thing.Active = Manager.Role == Records.Guilds.GuildInfo.Role.MASTER;
        // The hall goes active before overviewPanel.Init, since RefreshMembers shows the loading
        // overlay only for a list that is active in the hierarchy.
        hall.Active = Manager.HasGuild;
        searchPanel.owner.Active = !Manager.HasGuild;
        if (Manager.Guild is { } guild)
            overviewPanel.Init(guild);
        else if (shown != null)
            PopupManager.NotifyUserLoca("GUILD_KICKED_TEXT", shown);
        shown = Manager.Guild?.name;
    }

    public override void InitHeader()
    {
        base.InitHeader();
        headerInstance?.SetTitle(TextProvider.GetText("GUILD_HALL"));
    }

    /// Only the arrow in the header throws away a line that is being written.
    public override void OnReturnButton()
    {
        if (!chat.IsWriting)
            base.OnReturnButton();
    }

    static void Open(ScreenType popup) => Navigation.OpenPopup(new(SceneType.MENU, popup));

    public static void OpenRename() => Open(ScreenType.GUILD_RENAME_POPUP);

    public static void OpenManage() => Open(ScreenType.GUILD_MANAGE_POPUP);

    public static void OpenLeaderboards()
    {
        if (Manager.Guild is { } guild)
            Navigation.OpenMenu(new LeaderboardHistoryNavigationData(guild));
    }

    public static void OpenIcon()
    {
        // The callback needs the popup that OpenPopup has yet to return, so the variable is
        // declared first and captured.
        GuildIconPopup? popup = null;
        popup = Navigation.OpenPopup<GuildIconPopup>(
            new GuildIconPopupData(
                icon =>
                {
                    // The icon is compared with the guild's present one, not with the one the
                    // popup was opened with. Without a guild or a change the popup closes and
                    // nothing is sent.
                    if (Manager.Guild is not { } guild || !icon.HasChanged(guild.icon))
                    {
                        popup?.Close();
                        return;
                    }
                    Calls.ChangeGuildIcon.Send(new() { guildId = guild.id, icon = icon.Serialize() }, result =>
                    {
                        // After a failure the popup stays open, so the player can try again.
                        if (!result.Succeeded(out _))
                        {
                            result.Tell("GUILD_ICON_ERROR");
                            return;
                        }
                        SoundAssets.Play("signed");
                        // The player may have lost the guild while the request was under way.
                        if (Manager.HasGuild)
                            Manager.ChangeIcon(icon);
                        popup?.Close();
                    });
                },
                Manager.Guild?.icon
            )
        );
    }
}
