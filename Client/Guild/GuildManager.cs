using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The player's guild, and all guilds seen so far. There is one object per guild, shared by all screens.
public sealed class GuildManager
{
    const float secondsBetweenCounts = 60;

    readonly Dictionary<long, GuildInfo> guilds = [];
    bool waiting;

    /// Called when the state has been asked for.
    Action? refreshed;

    public GuildInfo? Guild { get; private set; }

    /// The player's pending application.
    public GuildInfo.Application? Application { get; private set; }
    public GuildInfo.Role Role { get; private set; }

    /// When the player can join or found a guild, in server milliseconds.
    public long JoinTime { get; private set; }

    /// The minimum time between two requests of the chat, in milliseconds.
    public int TimeToCheckRefresh => 60_000;

    /// In server milliseconds, like the lines of the chat.
    public long LastGuildUpdate { get; private set; }

    /// How many players want to join and wait for this player's answer.
    public int Requests { get; private set; }
    double nextCount;

    public bool HasGuild => Guild != null;
    public bool HasApplication => Application != null;

    public void Set(GuildInfo? guild, GuildInfo.Application? application, GuildInfo.Role role)
    {
        Role = role;
        if (Guild != null && guild != null && Guild.id == guild.id)
            Guild.Update(guild);
        else
            Guild = UpdateGuild(guild);
        Application = application;
        LastGuildUpdate = TimeSyncManager.GetCurrentServerTime();
        Tell(Notification.Type.GUILD_UPDATE);
        nextCount = 0;
        CountRequestsRegularly();
    }

    public void Set(GuildInfo? guild, GuildInfo.Application? application, GuildInfo.Role role, long joinTime)
    {
        JoinTime = joinTime;
        Set(guild, application, role);
    }

    static void Tell(Notification.Type type) => NotificationManager.Post(new Notification(type), true);

    public bool CheckIfChanged(GuildInfo guild, GuildInfo.Role role) => Guild != guild || Role != role;

    /// Updates the shared object of a guild and returns it.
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

    public void Refresh(Action? then = null)
    {
        refreshed += then;
        if (waiting)
            return;
        waiting = true;
        GuildNetworkHelper.Status(
            result =>
            {
                if (result.Succeeded(out GuildStatusResponse? answer))
                    Set(answer.guild, answer.app, answer.role, answer.joinTime);
                waiting = false;
                var listeners = refreshed;
                refreshed = null;
                listeners?.Invoke();
            },
            false
        );
    }

    /// Asks the server again if the last time was a while ago.
    public void CountRequestsRegularly()
    {
        if (Guild == null || Role > GuildInfo.Role.OFFICER)
            SetRequests(0);
        else if (Clock.Real >= nextCount)
        {
            nextCount = Clock.Real + secondsBetweenCounts;
            GuildNetworkHelper.GetApplications(
                Guild.id,
                result =>
                {
                    if (result.Succeeded(out GuildApplicationResponse? answer))
                        SetRequests(answer.playerIds.Count);
                },
                isQuiet: true
            );
        }
    }

    void SetRequests(int count)
    {
        if (count == Requests)
            return;
        Requests = count;
        Tell(Notification.Type.GUILD_REQUESTS);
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
}
