using Tarnwick.Main.Core;
using Tarnwick.Main.Network;
using Tarnwick.Records.Guilds;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Player;

/// The player's place in a guild, and every guild that was ever seen: one record for each, which all screens share.
public sealed class GuildManager
{
    readonly Dictionary<long, GuildInfo> guilds = [];
    bool waiting;

    public GuildInfo? Guild { get; private set; }

    /// Where the player has asked to be let in.
    public GuildInfo.Application? Application { get; private set; }
    public GuildInfo.Role Role { get; private set; }

    /// From this moment on, in server milliseconds, the player may join or found a guild.
    public long JoinTime { get; private set; }

    /// The chat asks no more often than this, in milliseconds.
    public int TimeToCheckRefresh => 60_000;
    public DateTime LastGuildUpdate { get; private set; } = DateTime.Now;

    public bool HasGuild => Guild != null;
    public bool HasApplication => Application != null;

    public void Set(GuildInfo? guild, GuildInfo.Application? application, GuildInfo.Role role)
    {
        Role = role;
        if (Guild != null && guild != null && Guild.id == guild.id)
            Guild.Update(guild);
        else
            Guild = UpdateGuild(guild);
        (Application, LastGuildUpdate) = (application, DateTime.Now);
        Tell(Notification.Type.GUILD_UPDATE);
    }

    public void Set(GuildInfo? guild, GuildInfo.Application? application, GuildInfo.Role role, long joinTime)
    {
        JoinTime = joinTime;
        Set(guild, application, role);
    }

    static void Tell(Notification.Type type) => NotificationManager.Post(new Notification(type), true);

    public bool CheckIfChanged(GuildInfo guild, GuildInfo.Role role) => Guild != guild || Role != role;

    /// The shared record of that guild, with the newest values.
    public GuildInfo? UpdateGuild(GuildInfo? guild)
    {
        if (guild == null)
            return null;
        if (!guilds.TryGetValue(guild.id, out var known))
            return guilds[guild.id] = guild;
        if (!ReferenceEquals(known, guild))
            known.Update(guild);
        return known;
    }

    public List<GuildInfo>? ProcessGuildList(IEnumerable<GuildInfo>? list) => list?.Select(g => UpdateGuild(g)!).ToList();

    public void Refresh(bool loading)
    {
        if (waiting)
            return;
        waiting = true;
        var user = UserHelper.GetUserId();
        GuildNetworkHelper.Status(
            result =>
            {
                // Somebody else has signed in meanwhile.
                if (user != UserHelper.GetUserId())
                    return;
                if (result.Succeeded(out GuildStatusResponse? answer))
                    Set(answer.guild, answer.app, answer.role, answer.joinTime);
                waiting = false;
            },
            loading
        );
    }

    public void Rename(string name)
    {
        Guild!.name = name;
        Tell(Notification.Type.GUILD_NAME_UPDATE);
    }

    public void ChangeIcon(GuildInfo.Icon icon)
    {
        Guild!.icon = icon;
        Tell(Notification.Type.GUILD_ICON_UPDATE);
    }

    public void Announce(string text)
    {
        Guild!.announcement = text;
        Tell(Notification.Type.GUILD_ANNOUNCE);
    }

    public void Settings(GuildInfo.Settings settings)
    {
        Guild!.settings = settings;
        Tell(Notification.Type.GUILD_SETTINGS);
    }

    public void SetApplication(GuildInfo.Application? application) => Application = application;

    public void Reset()
    {
        Guild = null;
        Application = null;
        Role = GuildInfo.Role.KICK;
        waiting = false;
        JoinTime = 0;
    }
}
