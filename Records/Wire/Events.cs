namespace Tarnwick.Records.Wire;

/// Names an event by its id in the content, not by that of the calendar.
public sealed class EventStartRequest : BaseRequest
{
    public int playerEventId = -1;
}

public sealed class EventStartResponse : BaseLootResponse
{
    public AccountEvent? accountEvent;

    /// The run through a hero event's castle.
    public AccountCastle? accountCastle;
    public AccountMissionsManager? accountMissionsManager;

    /// The player's rank.
    public NetworkLeaderboardData? leaderboardData;

    /// The progress in the event's regions.
    public Dictionary<int, RegionHistorySummary>? battleHistorySummaries;

    public EventStartResponse() => baseSource = ReceivableSourceEnum.SOURCE_PLAYER_EVENT;
}

public sealed class CastleDifficultyRequest : CastleBaseRequest
{
    /// From 0.
    public int difficulty;
}

/// Buys a refill of an energy.
public sealed class RefillRequest : PurchaseRequest
{
    public int configId = -1;
}

public sealed class RefillResponse : BaseLootResponse
{
    public RefreshItemManager.State? state;

    public RefillResponse() => baseSource = ReceivableSourceEnum.REFRESH_ITEM;
}

/// Sent after an event's advert was watched.
public sealed class AdsBoostRequest : BaseRequest
{
    public int adsId = -1;
}

public sealed class AdsBoostResponse : BaseLootResponse
{
    public PlayerBoost? boost;

    public AdsBoostResponse() => baseSource = ReceivableSourceEnum.ADS;
}
