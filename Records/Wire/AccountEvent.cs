using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records.Wire;

/// A run of an event that the player has entered.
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

/// An energy that comes back by itself. The account holds what there was when the refill began.
public sealed class AccountEventEnergy
{
    /// When the refill began, in server milliseconds.
    public long startTime;

    /// Returns what has come back, and begins the next refill.
    public long Take(EnergyConfig energy, long held, long now)
    {
        var back = energy.BackSince(startTime, now, held);
        startTime = held + back >= energy.Limit ? now : startTime + back * energy.RefillTime;
        return back;
    }
}
