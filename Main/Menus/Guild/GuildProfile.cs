/*
 * Writes a guild's facts into labels supplied by its creator and keeps them up to date through
 * notifications. Init stores the guild and calls Display, which fills the labels, registers the
 * listeners if needed and asks for the member list. Depending on the news, a handler redraws just
 * the part concerned or runs the whole Display with a new request. OnDisable clears the
 * registration flag, and OnEnable calls Display, which registers again and shows the guild's
 * present values.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;

namespace Tarnwick.Main.Menus.Guild;

/// Shows a guild, the player's own or another, and follows its changes.
public sealed partial class GuildProfile : Component
{
    public required UIGuildIcon icon;
    public required Label gName;
    public required Label gId;
    public required Label gTotalPower;
    public required Label gRequiredLevel;
    /// <summary>
    /// The hall sets gAnnouncement and the profile popup gIntro, so both are tested for null before
    /// use.
    /// </summary>
    public Label? gAnnouncement;
    public Label? gIntro;
    public required ProgressText gMemberCount;
    public required SceneObject membersContainer;
    public required Func<GuildMemberPanel> memberPrefab;

    /// Shown below the only member of a guild.
    public SceneObject? freeChairs;

    GuildInfo? guild;
    bool listens;

    static GuildManager Manager => UserInfo.Get().GuildManager;

    public void Init(GuildInfo shown)
    {
        guild = shown;
        Display();
    }

    /// <summary>
    /// Without a guild of the player's own, -1 is compared, so -1 must not be a guild's id.
    /// </summary>
    bool IsMine => (Manager.Guild?.id ?? -1) == guild!.id;

    void Listen()
    {
        listens = true;
        this.ListenWhileEnabled(
            OnOwnGuild,
            Notification.Type.GUILD_NAME_UPDATE,
            Notification.Type.GUILD_ICON_UPDATE,
            Notification.Type.GUILD_SETTINGS
        );
        // Redraws everything and asks for the members again, while the three types above lead to
        // name, icon and settings only.
        this.ListenWhileEnabled(OnGuildUpdate, Notification.Type.GUILD_UPDATE);
        this.ListenWhileEnabled(OnOtherGuild, Notification.Type.OTHER_GUILD_UPDATE);
        // Needs no id check, since the text is read from this view's own guild.
        this.ListenWhileEnabled(_ => ShowAnnouncement(), Notification.Type.GUILD_ANNOUNCE);
        this.ListenWhileEnabled(OnMemberUpdate, Notification.Type.GUILD_MEMBER_UPDATE);
        this.ListenWhileEnabled(OnCount, Notification.Type.GUILD_COUNT);
        this.ListenWhileEnabled(OnMembers, Notification.Type.GUILD_MEMBERS);
    }

    public void Display()
    {
        if (guild == null)
            return;
        gId.text = guild.id.ToString();
        ShowName();
        ShowAnnouncement();
        RefreshSettings();
        ShowCount();
        // The listeners must be in place before RefreshMembers, because its result comes back as a
        // GUILD_MEMBERS notification.
        if (!listens)
            Listen();
        RefreshMembers();
    }

    void ShowName()
    {
        gName.text = guild!.name;
        icon.Init(guild.icon);
    }

    void ShowAnnouncement()
    {
        if (gAnnouncement != null)
            gAnnouncement.text = guild!.announcement;
    }

    void ShowCount()
    {
        gMemberCount.Set(guild!.memberCount, GameConstants.guildMemberLimit);
        freeChairs?.Active = guild.memberCount == 1;
    }

    public void RefreshSettings()
    {
        if (gIntro != null)
            gIntro.text = guild!.settings.introduction;
        // A minimum of 0 or less is shown as "-", a minimum of 12 as "12".
        gRequiredLevel.text = guild!.settings.minLvl <= 0 ? "-" : guild.settings.minLvl.ToString();
    }

    /// Called when name, emblem or rules have changed.
    void OnOwnGuild(Notification _)
    {
        if (!IsMine)
            return;
        ShowName();
        RefreshSettings();
    }

    void OnGuildUpdate(Notification _)
    {
        if (Manager.Guild?.id == guild!.id)
            Display();
    }

    void OnOtherGuild(Notification notification)
    {
        if (((OtherGuildNotification)notification).guildId == guild!.id)
            Display();
    }

    void OnCount(Notification notification)
    {
        if (((OtherGuildNotification)notification).guildId == guild!.id)
            ShowCount();
    }

    /// Called when a member has changed or joined.
    void OnMemberUpdate(Notification notification)
    {
        var change = (MemberGuildNotification)notification;
        // A change of a listed member counts whatever the new role, KICK included. An unlisted
        // member counts only with this guild and a role other than KICK, which is the case of
        // someone joining.
        if (memberIds.Contains(change.member.id) || change.member.role != GuildInfo.Role.KICK && change.guild?.id == guild!.id)
            Display();
    }

    protected override void OnEnable()
    {
        // The component can be enabled before Init has given it a guild.
        if (guild != null)
            Display();
    }

    protected override void OnDisable() => listens = false;

    public void CopyGuildId()
    {
        Input.WriteClipboard(guild!.id.ToString());
        PopupManager.NotifyUserLoca("ACCOUNT_ID_COPIED");
    }
}
