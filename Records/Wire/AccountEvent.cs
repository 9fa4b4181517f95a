using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records.Wire;

/// The player's part in an event, as the account holds it.
public sealed class AccountEvent : ScheduledWindow
{
    public long guildId;
    public int castleId;
    public int gamePlayEventId;
    public string? leaderboardKey;
    public string? guildLb;
    public Dictionary<int, AccountEventEnergy> energyItemMap = [];
    public bool madeAPurchase;

    [OnWire("schedulerEventId")]
    int EntryOnWire
    {
        get => schedulerEventId;
        set => schedulerEventId = value;
    }

    [OnWire("startTimeTick")]
    long StartOnWire
    {
        get => startTimeTicks;
        set => startTimeTicks = value;
    }

    [OnWire("endTimeTick")]
    long EndOnWire
    {
        get => endTimeTicks;
        set => endTimeTicks = value;
    }
}

public sealed class AccountEventEnergy
{
    /// When the refill began, in server milliseconds.
    public long startTime;
}
