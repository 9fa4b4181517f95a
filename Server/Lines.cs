using System.Net;
using Microsoft.AspNetCore.Connections;

namespace Tarnwick.Server;

/// Closes further lines of an address that has too many. The <see cref="Door"/> only knows those that have asked for something.
sealed class Lines(IPAddress? proxy)
{
    readonly Dictionary<IPAddress, int> open = [];

    public async Task Admit(ConnectionContext line, ConnectionDelegate next)
    {
        // A server that listens to all addresses sees the older ones in the form of the newer ones.
        var address = ((IPEndPoint)line.RemoteEndPoint!).Address.MapToIPv6();
        // All players behind a proxy share its address.
        if (IPAddress.IsLoopback(address) || address.Equals(proxy?.MapToIPv6()))
        {
            await next(line);
            return;
        }
        lock (open)
        {
            var lines = open.GetValueOrDefault(address);
            if (lines == Limits.Lines)
                return;
            open[address] = lines + 1;
        }
        try
        {
            await next(line);
        }
        finally
        {
            lock (open)
                if (--open[address] == 0)
                    open.Remove(address);
        }
    }
}
