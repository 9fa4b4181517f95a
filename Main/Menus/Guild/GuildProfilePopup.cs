/*
 * Shows another guild in a popup and lets the player join it or apply to it. Open goes back to a
 * popup already open for that guild, or else opens one, whose Init fills the panel and sets the
 * button. JoinButton first has a pending application cancelled, then Join sends the request.
 * OnJoined stores the new state, while OnRefused tells the error and may fetch the guild again.
 * RefreshState works out the button's state and leaves the reason for a locked one in notif, where
 * Notify finds it.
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

public sealed class GuildProfileNavigationData(GuildInfo guildInfo) : NavigationLayerData(SceneType.MENU, ScreenType.GUILD_PROFILE_POPUP)
{
    /// <summary>
    /// The object itself is handed on, so guild.Update in the popup also changes what the GuildItem
    /// that opened it shows.
    /// </summary>
    public readonly GuildInfo guildInfo = guildInfo;
}

/// Shows another guild, with a button to join it.
public sealed partial class GuildProfilePopup : GuildCDRelatedPopup
{
    /// The values match the button's states.
    public enum JoinState
    {
        /// <summary>
        /// Show casts these by number, so their order must not be changed on its own.
        /// </summary>
        BASIC,
        LOCKED,
        HIDDEN,
    }

    static readonly OpenPopups<GuildProfilePopup, long> opened = new(p => p.guild!.id);

    GuildInfo? guild;
    TextProvider.LocaInfo notif = "";

    public static void Open(GuildProfileNavigationData record)
    {
        if (opened.ComeBackTo(record.guildInfo.id) == null)
            Navigation.OpenPopup(record);
    }

    public override void Init(NavigationLayerData navigationData)
    {
        base.Init(navigationData);
        guild = ((GuildProfileNavigationData)navigationData).guildInfo;
        // Must come after guild is set, because opened finds a popup by its guild's id.
        opened.Add(this);
        guildPanel.Init(guild);
        RefreshState(null);
        this.Listen(RefreshState, Notification.Type.GUILD_UPDATE);
        // The popup's own member list can correct the count, and that may fill the guild or free a
        // place.
        this.Listen(OnCount, Notification.Type.GUILD_COUNT);
    }

    protected override void OnDestroy() => opened.Remove(this);

    void OnCount(Notification notification)
    {
        if (((OtherGuildNotification)notification).guildId == guild!.id)
            RefreshState(null);
    }

    void RefreshState(Notification? _)
    {
        // The first match wins: closed, then level, then full. A player of level 7 gets
        // ERR_MIN_LVL from a guild that asks for 10, even if it is also full; level 10 is enough.
        TextProvider.LocaInfo? reason =
            guild!.settings.verification == GuildInfo.VerificationMode.LOCKED ? ("ERR_GUILD_IS_CLOSED_TO_JOIN", guild.name)
            : UserInfo.Get().Level < guild.settings.minLvl ? "ERR_MIN_LVL"
            : guild.memberCount >= GameConstants.guildMemberLimit ? ("ERR_GUILD_IS_FULL", guild.name)
            : null;
        if (reason != null)
            notif = reason;
        // A player who has a guild sees no button, whatever the reason.
        Show(
            guildManager.HasGuild ? JoinState.HIDDEN
            : reason != null ? JoinState.LOCKED
            : JoinState.BASIC
        );
    }

    void Show(JoinState state) => join.ChangeState((MultiStateButton.CommonState)state);

    public void Notify() => PopupManager.NotifyUserLoca(notif);

    /// A player can apply to one guild at a time.
    public void JoinButton()
    {
        if (guildManager.Application is not { } pending)
        {
            Join();
            return;
        }
        Navigation.OpenPopup(
            new ConfirmPopupData(
                "",
                TextProvider.GetText("GUILD_APPLICATION_CANCEL"),
                () => Calls.CancelApplication.Send(new() { guildId = pending.guildId, id = pending.id }, result =>
                    {
                        if (result.Succeeded(out _))
                        {
                            // The server has cancelled the application, so this is stored even if
                            // the popup has closed. Joining goes on only from an open one.
                            guildManager.SetApplication(null);
                            if (this.IsAlive())
                                Join();
                        }
                        else if (result.error == ServerError.ERR_PLAYER_HAS_GUILD)
                            guildManager.Refresh();
                    }),
                confirmKey: "OK_BUTTON"
            )
        );
    }

    public void Join()
    {
        // During the cooldown the player is told so and no request is sent.
        if (MustWait)
        {
            CDError("GUILD_JOIN_FAILED");
            return;
        }
        Calls.JoinGuild.Send(new() { guildId = guild!.id }, result =>
        {
            // A success is handled even after the popup has closed, because the membership must
            // still be stored. A refusal matters only to an open popup.
            if (result.Succeeded(out GuildJoinResponse? answer))
                OnJoined(answer);
            else if (this.IsAlive())
                OnRefused(result);
        });
    }

    void OnJoined(GuildJoinResponse answer)
    {
        UserGeneratedContentHelper.UploadPublicProfile();
        // Must come before the tests below, which read the new state from the manager. With an
        // application the popup stays open and the player is told to wait; with a guild it closes.
        guildManager.Set(answer.guild, answer.application, answer.role, answer.joinTime);
        TrackingManager.TrackGuildEvent("JOIN");
        if (!this.IsAlive())
            return;
        if (guildManager.HasApplication)
            TellPending();
        else if (guildManager.HasGuild)
        {
            SoundAssets.Play("welcome");
            Close();
        }
    }

    void TellPending() =>
        Navigation.OpenPopup(
            new ConfirmPopupData(
                "",
                TextProvider.GetText("GUILD_APPLICATION_PENDING", guild!.name),
                null,
                cancel: false,
                confirmKey: "OK_BUTTON"
            )
        );

    void OnRefused(NetworkResult result)
    {
        JoinError(result);
        // These errors match the three reasons in RefreshState, which had let the request through
        // on the facts it knew. Other errors say nothing new about the guild.
        if (result.error is not (ServerError.ERR_MIN_LVL or ServerError.ERR_GUILD_IS_CLOSED_TO_JOIN or ServerError.ERR_GUILD_IS_FULL))
            return;
        // The shown facts of the guild are outdated.
        notif = result.error;
        Show(JoinState.BASIC);
        GuildNetworkHelper.GetGuild(guild!.id.ToString(), news =>
        {
            if (!this.IsAlive() || !news.Succeeded(out GuildGetResponse? answer) || answer.guild == null)
                return;
            // Updated in place, so holders of the same GuildInfo have the new facts when the
            // notification below makes them redraw.
            guild.Update(answer.guild);
            RefreshState(null);
            NotificationManager.Post(new OtherGuildNotification(Notification.Type.OTHER_GUILD_UPDATE, guild.id));
        });
    }

    void JoinError(NetworkResult result)
    {
        switch (result.error)
        {
            // RefreshCooldown takes the place of Tell here, whereas ERR_PLAYER_HAS_GUILD goes on
            // to Tell after hiding the button.
            case ServerError.ERR_JOIN_ON_COOLDOWN:
                RefreshCooldown("GUILD_JOIN_FAILED");
                return;
            case ServerError.ERR_PLAYER_HAS_GUILD:
                guildManager.Refresh();
                Show(JoinState.HIDDEN);
                break;
        }
        result.Tell("GUILD_JOIN_FAILED", (result.Reason, guild!.name));
    }
}
