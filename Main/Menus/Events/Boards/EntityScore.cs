using Tarnwick.Client;
using Tarnwick.Records.Guilds;

namespace Tarnwick.Main.Menus.Events;

/// An entry of a leaderboard: a player or a guild. Sorted by score, then by name.
public sealed class EntityScore(long score, int rank) : IComparable<EntityScore>
{
    public PlayerData? playerData;
    public GuildInfo? guildData;
    public readonly long score = score;

    /// The place according to the server.
    public readonly int rank = rank;

    string Name => guildData?.name ?? playerData?.GetFriendlyName() ?? "";

    public int CompareTo(EntityScore? other) =>
        other == null ? -1
        : score != other.score ? other.score.CompareTo(score)
        : string.Compare(Name, other.Name, StringComparison.CurrentCulture);

    /// Whether both are for the same player or guild.
    public bool IsSame(EntityScore other) =>
        playerData != null ? ReferenceEquals(playerData, other.playerData) : guildData != null && guildData.Equals(other.guildData);
}
