using Tarnwick.Main.Network;
using Tarnwick.Records.Guilds;

namespace Tarnwick.Main.Menus.Events;

/// One place of a board: a player or a guild, and the points. The highest come first, equal ones by name.
public sealed class EntityScore(long score, int rank) : IComparable<EntityScore>
{
    public PlayerData? playerData;
    public GuildInfo? guildData;
    public readonly long score = score;

    /// As the server counts.
    public readonly int rank = rank;

    string Name => guildData?.name ?? playerData?.friendlyName ?? "";

    public int CompareTo(EntityScore? other) =>
        other == null ? -1
        : score != other.score ? other.score.CompareTo(score)
        : string.Compare(Name, other.Name, StringComparison.CurrentCulture);

    /// Whether both are of the same player or guild, whatever the points.
    public bool IsSame(EntityScore other) =>
        playerData != null ? ReferenceEquals(playerData, other.playerData) : guildData != null && guildData.Equals(other.guildData);
}
