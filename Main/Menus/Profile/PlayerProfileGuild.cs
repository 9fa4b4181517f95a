/*
 * Shows the guild of a viewed player and the buttons the viewer gets there. Init either puts up
 * the answer to an application, takes the guild from the popup data, or asks the server for it.
 * The last two end in OnGuildLoaded, which draws through Display and RefreshRole and then starts
 * listening for guild changes. The handlers keep guild and role in step with those events. Changes
 * in what is visible are passed on by TellFoot, so that the popup can fit its height.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.Menus.Guild;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Menus.Profile;

/// The guild part of another player's profile. For members of the own guild it offers what the player's role allows, for applicants the
/// answer.
public sealed partial class PlayerProfileGuild : Component
{
    /// Called with whether there are buttons at the foot of the profile.
    public Action<bool>? footChanged;

    Action<bool>? applicationCallback;
    /// <summary>
    /// The role of the viewed player, not of the viewer. KICK stands for having no guild.
    /// </summary>
    GuildInfo.Role role;
    GuildInfo? guild;
    IPlayerData? playerData;
    bool init;

    static GuildManager guildManager => UserInfo.Get().GuildManager;

    string PlayerId => playerData?.UserId ?? "";

    /// <summary>
    /// An open application counts as a foot. The actions count when their container is shown and at
    /// least one button in it is active, so a container with all its buttons off gives no foot.
    /// </summary>
    void TellFoot() =>
        footChanged?.Invoke(application.Active || actionsContainer.Active && actionsContainer.Children.Any(button => button.Active));

    public void Init(IPlayerData player, ProfilePopupData.IGuild? context)
    {
        playerData = player;
        if (context is ProfilePopupData.Application asked)
        {
            applicationCallback = asked.onClick;
            application.Active = true;
            actionsContainer.Active = false;
            container.Active = false;
            loading.Active = false;
            // A full guild locks the accept button, but the application stays on show.
            accept.ChangeState(asked.full ? MultiStateButton.CommonState.LOCKED : MultiStateButton.CommonState.BASIC);
            TellFoot();
            return;
        }
        application.Active = false;
        owner.Active = true;
        var known = context as ProfilePopupData.Guild;
        if (known != null)
            (guild, role) = (known.guild, known.role);
        // A guild from the context or from an earlier Init saves the request. Without a user id
        // there is nobody to ask about, so what is known is drawn at once.
        if (guild != null || PlayerId.Length == 0)
        {
            OnGuildLoaded();
            return;
        }
        actionsContainer.Active = false;
        container.Active = false;
        TellFoot();
        GuildNetworkHelper.Status(
            PlayerId,
            result =>
            {
                // The answer can arrive after the popup has closed, and then nothing here may be
                // touched.
                if (!this.IsAlive())
                    return;
                (guild, role) = result.Succeeded(out GuildStatusResponse? answer)
                    ? (guildManager.UpdateGuild(answer.guild), answer.role)
                    : (null, GuildInfo.Role.KICK);
                OnGuildLoaded();
            },
            false
        );
    }

    void OnGuildLoaded()
    {
        Display();
        // Init can run again through ProfilePopup.Refresh. Without this check the handlers would
        // be registered a second time.
        if (init)
            return;
        init = true;
        this.Listen(OnMemberUpdate, Notification.Type.GUILD_MEMBER_UPDATE);
        this.Listen(OnGuildUpdate, Notification.Type.GUILD_UPDATE);
        this.Listen(OnOtherGuild, Notification.Type.OTHER_GUILD_UPDATE);
    }

    public void Display()
    {
        loading.Active = false;
        container.Active = guild != null;
        if (guild == null)
        {
            actionsContainer.Active = false;
            TellFoot();
            return;
        }
        application.Active = false;
        nameTxt.text = guild.name;
        icon.Init(guild.icon);
        RefreshRole();
    }

    public void RefreshRole()
    {
        // Actions need another player who is in the same guild as the viewer. The guilds are
        // compared by id, since the two may be different objects.
        actionsContainer.Active =
            PlayerId != UserHelper.GetUserId()
            && role != GuildInfo.Role.KICK
            && guild != null
            && guildManager.Guild is { } mine
            && mine.id == guild.id;
        myRoleExclusives.Init(guildManager.Role);
        profileRoleExclusives.Init(role);
        // Officers can remove members, but not other officers or the master.
        kick.Active = guildManager.Role < role && guildManager.Role is GuildInfo.Role.MASTER or GuildInfo.Role.OFFICER;
        promoteText.text = TextProvider.GetText(role == GuildInfo.Role.OFFICER ? "GUILD_DEMOTE_BUTTON" : "GUILD_PROMOTE_BUTTON");
        TellFoot();
    }

    void OnMemberUpdate(Notification notification)
    {
        var change = (MemberGuildNotification)notification;
        // A change of the viewer's own role also changes which buttons are allowed on this
        // profile.
        if (change.member.id == UserHelper.GetUserId())
            RefreshRole();
        if (change.member.id != PlayerId)
            return;
        // The removed player has no guild any more.
        var now = change.member.role == GuildInfo.Role.KICK ? null : change.guild;
        // Within the same guild the new role is enough. Otherwise the branch below acts when the
        // player went from no guild to one, or the reverse.
        if (now != null && guild != null && now.id == guild.id)
        {
            role = change.member.role;
            RefreshRole();
        }
        else if (now is null != guild is null)
        {
            (guild, role) = (now, change.member.role);
            if (guild == null)
                Display();
            else
                RefreshStatus();
        }
    }

    void OnGuildUpdate(Notification _)
    {
        // Takes over the manager's object for the own guild, so that later checks and OpenGuild
        // work with it.
        if (guild != null && guildManager.Guild is { } mine && mine.id == guild.id)
            guild = mine;
        RefreshRole();
    }

    void OnOtherGuild(Notification notification)
    {
        if (((OtherGuildNotification)notification).guildId == guild?.id)
            Display();
    }

    /// <summary>
    /// Call it with a guild loaded; Display hides the container while there is none.
    /// </summary>
    public void OpenGuild() => GuildProfilePopup.Open(new(guild!));

    public void OpenMail() => Navigation.OpenPopup(new GuildMailData(playerData));

    /// <summary>
    /// Does nothing unless Init was given an application, which supplies the callback.
    /// </summary>
    public void UpdateApplication(bool accepted) => applicationCallback?.Invoke(accepted);
}
