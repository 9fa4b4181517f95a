namespace Tarnwick.Client;

/// The settings with which the game starts.
public sealed record GameOptions
{
    /// The address of the list of servers.
    public required string RegistryUrl { get; init; }

    /// For preferences, statistics and crash reports.
    public required string DataFolder { get; init; }
    public string TermsUrl { get; init; } = "";
    public string PolicyUrl { get; init; } = "";
    public string StoreUrl { get; init; } = "";

    /// The path of the terms of use on a server.
    public const string Terms = "/terms";

    /// The path of the privacy policy on a server.
    public const string Policy = "/privacy";

    /// The path of the page on a server where players can write to its operator.
    public const string Letters = "/letters";

    /// The path of the page on a server that tells where to get a newer version.
    public const string Store = "/newest";

    /// The servers that developers can choose from. The first one is the default.
    public IReadOnlyList<ServerEnvironment> Servers { get; init; } = [];

    /// Whether there is a debug menu.
    public bool Developer { get; init; }

    /// The length of a day on a developer's server. 0 for a normal day.
    public int MinutesOfDay { get; init; }
}
