using System.Net;

namespace Tarnwick.Server;

/// How a server is started. Everything it keeps lies in one folder.
public sealed record ServerOptions
{
    /// Accounts, keys and uploaded files.
    public required string DataFolder { get; init; }

    /// The published content: a folder for each revision.
    public required string ContentFolder { get; init; }

    /// Where it listens. Only this machine hears it, unless it is meant for friends on the same network.
    public IPAddress Listen { get; init; } = IPAddress.Loopback;

    /// 0 takes any free port.
    public int Port { get; init; }

    /// Opens the control with which developers shift the clock, give things and make calls fail.
    public bool Developer { get; init; }

    /// How long a day lasts for those who wait for its presents. Developers may not want to wait.
    public TimeSpan Day { get; init; } = TimeSpan.FromDays(1);

    /// So long nobody takes somebody in who has just left a guild.
    public TimeSpan GuildRest { get; init; } = TimeSpan.FromHours(1);
}
