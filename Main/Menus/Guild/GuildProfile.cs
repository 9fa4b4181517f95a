using Tarnwick.Engine;
using Tarnwick.Main.Core;
using Tarnwick.Main.Network;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;

namespace Tarnwick.Main.Menus.Guild;

/// Everything there is to know of a guild, the player's own or another. It follows whatever changes there.
public sealed partial class GuildProfile : Component
{
    public required UIGuildIcon icon;
    public required Label gName,
        gId,
        gTotalPower,
        gRequiredLevel;
    public Label? gAnnouncement,
        gIntro;
    public required ProgressText gMemberCount;
    public required SceneObject membersContainer;
    public required Func<GuildMemberPanel> memberPrefab;

    GuildInfo? guild;
    bool init,
        mine;

    static GuildManager Manager => UserInfo.Get().GuildManager;

    public void Init(GuildInfo shown)
    {
        guild = shown;
        Display();
    }

    bool IsMine => (Manager.Guild?.id ?? -1) == guild!.id;

    (Notification.Type, Action<Notification>)[] OwnNews =>
        [
            (Notification.Type.GUILD_NAME_UPDATE, _ => gName.text = guild!.name),
            (Notification.Type.GUILD_ICON_UPDATE, _ => icon.Init(guild!.icon)),
            (Notification.Type.GUILD_SETTINGS, _ => RefreshSettings()),
        ];

    (Notification.Type, Action<Notification>)[]? ownNews,
        news;

    static void Listen((Notification.Type, Action<Notification>)[] listeners, bool on)
    {
        foreach (var (type, listener) in listeners)
            if (on)
                NotificationManager.instance?.AddListener(type, listener, true);
            else
                NotificationManager.instance?.RemoveListener(type, listener);
    }

    public void Display()
    {
        if (guild == null)
            return;
        if (mine != IsMine)
            Listen(ownNews ??= OwnNews, mine = IsMine);
        icon.Init(guild.icon);
        (gName.text, gId.text) = (guild.name, guild.id.ToString());
        ShowAnnouncement();
        RefreshSettings();
        ShowCount();
        if (!init)
            Listen(
                news ??= [
                    (Notification.Type.GUILD_UPDATE, OnGuildUpdate),
                    (Notification.Type.OTHER_GUILD_UPDATE, OnOtherGuild),
                    (Notification.Type.GUILD_ANNOUNCE, _ => ShowAnnouncement()),
                    (Notification.Type.GUILD_MEMBER_UPDATE, OnMemberUpdate),
                    (Notification.Type.GUILD_COUNT, OnCount),
                    (Notification.Type.GUILD_MEMBERS, OnMembers),
                ],
                init = true
            );
        RefreshMembers();
    }

    void ShowAnnouncement()
    {
        if (gAnnouncement != null)
            gAnnouncement.text = guild!.announcement;
    }

    void ShowCount() => gMemberCount.Set(guild!.memberCount, GameConstants.guildMemberLimit);

    public void RefreshSettings()
    {
        if (gIntro != null)
            gIntro.text = guild!.settings.introduction;
        gRequiredLevel.text = guild!.settings.minLvl <= 0 ? "-" : TextProvider.GetText("GUILD_FROM_LEVEL", $"{guild.settings.minLvl}");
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

    /// Somebody shown here has changed, or somebody new has come.
    void OnMemberUpdate(Notification notification)
    {
        var change = (MemberGuildNotification)notification;
        if (memberIds.Contains(change.member.id) || change.member.role != GuildInfo.Role.KICK && change.guild?.id == guild!.id)
            Display();
    }

    protected override void OnEnable()
    {
        if (guild != null)
            Display();
    }

    protected override void OnDisable()
    {
        if (!init)
            return;
        if (mine)
            Listen(ownNews!, false);
        Listen(news!, false);
        (mine, init) = (false, false);
    }

    public void CopyGuildId()
    {
        Input.WriteClipboard(guild!.id.ToString());
        PopupManager.NotifyUserLoca("ACCOUNT_ID_COPIED");
    }
}
