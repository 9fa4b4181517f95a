using System.Net;

namespace Tarnwick.Server;

public sealed record ServerOptions
{
    /// Everything that the server keeps: accounts, keys, uploaded files, logs.
    public required string DataFolder { get; init; }

    /// The published content.
    public required string ContentFolder { get; init; }

    /// By default only this machine can connect.
    public IPAddress Listen { get; init; } = IPAddress.Loopback;

    /// 0 takes any free port.
    public int Port { get; init; }

    /// A proxy on another machine. One on this machine needs no option.
    public IPAddress? Proxy { get; init; }

    /// Opens the `/developer/…` calls, which shift the clock, give items and make calls fail.
    public bool Developer { get; init; }

    public TimeProvider Machine { get; init; } = TimeProvider.System;

    /// How long a day lasts, for daily presents, battles and prices. Developers may shorten it.
    public TimeSpan Day { get; init; } = TimeSpan.FromDays(1);

    /// How long a player who has left a guild must wait before joining another.
    public TimeSpan GuildRest { get; init; } = TimeSpan.FromHours(1);
}
