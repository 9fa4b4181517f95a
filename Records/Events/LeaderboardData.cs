namespace Tarnwick.Records;

public enum LeaderboardTypeEnum
{
    PERSONAL,
    GUILD,
}

public enum RankingRewardObjectiveType
{
    RANKING_CUMULATIVE,
    RANKING_RELATIVE,
}

/// The message that brings a reward.
public sealed class InboxNotificationData
{
    public string title = "";
    public string content = "";
}

/// The rewards for the ranks of an event. The server keeps the ranks themselves.
public sealed class LeaderboardData : RegistryDataObject
{
    public enum LeaderboardTypeServerEnum
    {
        HERO_EVENT,
        COMMUNITY_GOAL,
        SPECIAL_EVENT,
        GUILD_EVENT,
        GUILD_ENTER,
    }

    public int eventInternalId = -1;
    public List<BracketData> brackets = [];
    public InboxNotificationData? rewardNotification;

    [Unread]
    public LeaderboardTypeServerEnum leaderboardTypeServer;
    public LeaderboardTypeEnum leaderboardType;
}

/// The rewards of one group of players, best ranks first.
[Short(nameof(rankingRewards))]
public sealed class BracketData
{
    public List<RankingRewardData> rankingRewards = [];
}

/// The ranks from the end of the previous tier to the goal of the first objective.
public sealed class RankingRewardData
{
    public int id;
    public List<RankingRewardObjective> objectives = [];
    public List<Loot> loots = [];
    public bool enabled;

    [Key("text")]
    public string localizationText = "";
}

[Short(nameof(type), nameof(goal))]
public sealed class RankingRewardObjective(RankingRewardObjectiveType type, int goal)
{
    public RankingRewardObjectiveType type = type;
    public int goal = goal;

    [Unread]
    public List<string> strParameters = [];

    public RankingRewardObjective()
        : this(RankingRewardObjectiveType.RANKING_CUMULATIVE, 1) { }
}
