using Tarnwick.Main.Network;

namespace Tarnwick.Main;

/// What the game needs to know of its surroundings.
public sealed record GameOptions
{
    /// Where the registry answers.
    public required string RegistryUrl { get; init; }

    /// Preferences, statistics and crash reports.
    public required string DataFolder { get; init; }
    public string TermsUrl { get; init; } = "";
    public string PolicyUrl { get; init; } = "";
    public string StoreUrl { get; init; } = "";

    /// Where a server has them.
    public const string Terms = "/terms",
        Policy = "/privacy";

    /// For developers, who can go from one to the other; the first is where the game begins.
    public IReadOnlyList<ServerEnvironment> Servers { get; init; } = [];

    /// Whether the developers' drawer is there.
    public bool Developer { get; init; }

    /// How long a day lasts on a developer's server; 0 for a real one.
    public int MinutesOfDay { get; init; }
}
