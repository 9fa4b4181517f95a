namespace Tarnwick.Records.Wire;

/// The player's part in an event, as the account holds it. Times are date ticks; −1 once the event has left the calendar.
public sealed class AccountEvent
{
    public long startTimeTick,
        endTimeTick,
        guildId;
    public int castleId,
        schedulerEventId = -1,
        gamePlayEventId;
    public string? leaderboardKey,
        guildLb;
    public Dictionary<int, AccountEventEnergy> energyItemMap = [];
    public bool madeAPurchase;
}

public sealed class AccountEventEnergy
{
    /// When the refill began.
    public long startTime;
}
