using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// A server, and the folder for the player's saved data there.
public sealed record ServerEnvironment(string env, string address, string folder)
{
    public string GetStatusEndpoint() => address + Calls.GetStatus.Path.Replace("{0}", "");
}
