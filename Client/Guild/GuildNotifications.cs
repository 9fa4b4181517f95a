using Tarnwick.Records.Guilds;

namespace Tarnwick.Client;

/// A guild has changed, usually not the player's own.
public sealed class OtherGuildNotification(Notification.Type type, long guildId) : Notification(type)
{
    public readonly long guildId = guildId;

    public override bool IsEquals(object? obj) => false;
}

/// A member has joined, left or got another role.
public sealed class MemberGuildNotification(GuildInfo? guild, GuildInfo.Member member) : Notification(Type.GUILD_MEMBER_UPDATE)
{
    public readonly GuildInfo? guild = guild;
    public readonly GuildInfo.Member member = member;

    public override bool IsEquals(object? obj) => false;
}

/// The current members of a guild, as received from the server.
public sealed class GuildMembersNotification(
    long guildId,
    long requestTime,
    SortedDictionary<GuildInfo.Role, List<GuildInfo.Member>> members,
    Dictionary<string, DateTime> onlineTimes,
    List<string> ids
) : Notification(Type.GUILD_MEMBERS)
{
    public readonly long guildId = guildId;
    public readonly long requestTime = requestTime;
    public readonly SortedDictionary<GuildInfo.Role, List<GuildInfo.Member>> members = members;
    public readonly Dictionary<string, DateTime> onlineTimes = onlineTimes;
    public readonly List<string> ids = ids;

    public override bool IsEquals(object? obj) => false;
}
