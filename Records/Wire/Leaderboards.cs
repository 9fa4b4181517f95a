/*
 * Carries the messages for reading leaderboards: scores of named players, a range of scores, ranks
 * for given scores, and a guild's past results. The requests name their board through a
 * LeaderboardRequestIdentifier, which adds the appId from GameConstants. Constructors turn plain
 * arguments into these nested objects, so callers need not build them.
 */
using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records.Wire;

/// An answer with the player's ranks on the boards that the call has changed.
public interface IHasBoards
{
    List<NetworkLeaderboardStateData>? leaderboards { get; set; }
}

public sealed class NetworkLeaderboardStateData
{
    public string leaderboardKey = "";
    public NetworkLeaderboardData? leaderboardData;
}

public sealed class NetworkLeaderboardData
{
    public long score;
    public string player = "";
    public int rank;
}

public sealed class LeaderboardRequestIdentifier(string name)
{
    public string appId = GameConstants.appId;
    public string name = name;

    public LeaderboardRequestIdentifier()
        : this("") { }
}

/// Asks for the scores of some players or guilds.
public sealed class LeaderboardPlayersScoreRequest(string name, List<string> players) : BaseRequest
{
    public LeaderboardRequestIdentifier leaderboard = new(name);
    public List<string> players = players;

    public LeaderboardPlayersScoreRequest()
        : this("", []) { }

    /// <summary>
    /// Wraps the one player in a list, so "A" gives players = ["A"].
    /// </summary>
    public LeaderboardPlayersScoreRequest(string name, string player)
        : this(name, [player]) { }
}

/// Asks for the entries between two scores, both included.
public sealed class LeaderboardRangeRequest(string name, long minValue, long maxValue, int limit, bool ascending) : BaseRequest
{
    public sealed class Query
    {
        public bool ascending = true;

        /// 0 asks for all.
        public int limit;
        /// <summary>
        /// Not among the constructor's arguments, so it stays 0 until a caller sets it.
        /// </summary>
        public int offset;
    }

    public sealed class Range
    {
        public long maxValue;
        public long minValue;
    }

    public LeaderboardRequestIdentifier leaderboard = new(name);
    public Query query = new() { ascending = ascending, limit = limit };
    public Range range = new() { minValue = minValue, maxValue = maxValue };

    /// <summary>
    /// The limit of 0 asks for all, but the range runs from 0 to 0, so only scores of 0 fit until
    /// the bounds are set.
    /// </summary>
    public LeaderboardRangeRequest()
        : this("", 0, 0, 0, true) { }
}

public sealed class LeaderboardScore
{
    public string player = "";
    public int rank;
    public long score;
}

public sealed class LeaderboardRangeResponse : BaseResponse
{
    public List<LeaderboardScore> entries = [];
}

/// Asks which rank each score would have.
public sealed class LeaderboardRanksRequest(string name) : BaseRequest
{
    public LeaderboardRequestIdentifier leaderboard = new(name);
    public List<long> scores = [];

    public LeaderboardRanksRequest()
        : this("") { }
}

public sealed class LeaderboardRanksResponse : BaseResponse
{
    public List<int> ranks = [];
}

/// A guild's result in one event.
public sealed class LeaderboardHistoryData
{
    public sealed class LeaderboardHistoryDataInfo
    {
        public int id;
        public int eventId;
    }

    public string key = "";
    /// <summary>
    /// The −1 here and below tells a value that was not filled in from a real 0.
    /// </summary>
    public long endTime = -1;
    public long score = -1;
    public int rank = -1;

    [OnWire("info")]
    public LeaderboardHistoryDataInfo infoLb = new();

    /// <summary>
    /// Reads through to infoLb, so it is kept off the wire, where the id already travels inside
    /// info. It throws if infoLb is null.
    /// </summary>
    [NotOnWire]
    public int EventId => infoLb.eventId;
}

public sealed class LeaderboardHistoryResponse : BaseResponse
{
    public List<LeaderboardHistoryData> list = [];
}
