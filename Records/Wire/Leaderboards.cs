namespace Tarnwick.Records.Wire;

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
