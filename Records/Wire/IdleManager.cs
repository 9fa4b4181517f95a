using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records.Wire;

/// What the player's towers produce over time. Times are server milliseconds.
public sealed class IdleManager
{
    const int boostFactor = 2;
    static readonly long duration = GameConstants.idleModeDuration * TimeUnit.HOUR_IN_MS;

    public int? nextTowerCount;
    public Dictionary<int, IdleStatus> statusMap = [];

    /// In order of time. Only the last one can still run.
    public List<IdleBoost> idleBoosts = [];

    bool init;

    [NotOnWire]
    public long startTime = -1;

    [NotOnWire]
    public long endTime;

    [NotOnWire]
    public int towerCount;

    static long Now => TimeSyncManager.GetCurrentServerTime();

    static IdleModeLootData? Table => GameDataManager.Current?.GetJsonGameData<IdleModeLootData>(JsonGameDataType.IDLE_MODE);

    public void Init()
    {
        init = true;
        var last = 0L;
        foreach (var status in statusMap.Values)
        {
            startTime = startTime == -1 ? status.startTime : Math.Min(startTime, status.startTime);
            towerCount = Math.Max(towerCount, status.towerCount);
            last = Math.Max(last, status.startTime);
        }
        endTime = last + duration;
    }

    IdleManager Ready()
    {
        if (!init)
            Init();
        return this;
    }

    public int GetCurrentTowerCount() => Ready().towerCount;

    public bool IsStarted() => Ready().statusMap.Count > 0;

    public bool IsFinished() => Ready().endTime > 0 && Now >= endTime;

    public bool CanCollect() => IsStarted() && Math.Min(endTime, Now) - startTime >= GetMinimumTimeToDrop();

    /// Seconds.
    public float GetExpectedCollectableTime() => (GetMinimumTimeToDrop() + startTime - Now) / 1000f;

    public float GetExpectedRemainingDuration() => (Ready().endTime - Now) / 1000f + 1;

    public float GetTotalDuration() => IsStarted() ? (endTime - startTime) / 1000f + 1 : 0;

    /// How long the boost still lasts, and until when it cannot be renewed.
    public (long boostLeft, long renewIn) GetTimers()
    {
        if (idleBoosts is not [.., var boost])
            return (0, 0);
        var left = boost.endTime - Now;
        return (left, left - GameConstants.idleBoostDurationToUpdate * TimeUnit.HOUR_IN_MS);
    }

    /// How much faster the towers produce at a time.
    public int FactorAt(long time) => idleBoosts.Exists(b => b.startTime <= time && time < b.endTime) ? boostFactor : 1;

    /// The time in whole minutes. Those under a boost count several times.
    public long GetBoostedTime(long start, long end)
    {
        var time = Minutes(end - start);
        foreach (var boost in idleBoosts)
            if (Math.Min(boost.endTime, end) - Math.Max(boost.startTime, start) is > 0 and var overlap)
                time += (boostFactor - 1) * Minutes(overlap);
        return time;

        static long Minutes(long time) => time / TimeUnit.MIN_IN_MS * TimeUnit.MIN_IN_MS;
    }

    /// What can be collected now.
    public List<Receivable> GetRewards() => GetRewards(Now);

    /// What can be collected at a time. Used by the game to show it and by the server to give it.
    public List<Receivable> GetRewards(long now)
    {
        var rewards = new List<Receivable>();
        if (Table is not { } table)
            return rewards;
        foreach (var (itemId, status) in statusMap)
        {
            var parts = new List<FloatReceivable>();
            foreach (var state in status.stateList.Values.SelectMany(s => s))
                if (state.startTime != state.endTime && table.GetIdleModeLoot(state.towerCount) is { } loot)
                    loot.Drop(
                        parts,
                        GetBoostedTime(state.startTime, state.endTime != 0 ? state.endTime : Math.Min(status.GetEndTime(), now)),
                        itemId
                    );
            if (parts.Sum(p => p.quantity) is >= 1 and var sum)
                rewards.Add(new(parts[0]) { quantity = (long)sum });
        }
        return rewards;
    }

    /// −1 when there is nothing to wait for.
    public long GetMinimumTimeToDrop()
    {
        var shortest = -1L;
        if (!IsStarted() || Table is not { } table)
            return shortest;
        foreach (var (itemId, status) in statusMap)
        foreach (var states in status.stateList.Values)
            if (
                states is [var first, ..]
                && table.GetIdleModeLoot(first.towerCount)?.MinimumTimeToDrop(itemId) is { } time
                && (shortest == -1 || time < shortest)
            )
                shortest = time;
        return shortest;
    }
}

/// The production of one item.
public sealed class IdleStatus
{
    public long startTime;
    public Dictionary<int, List<IdleState>> stateList = [];
    public int towerOnHold;
    public int towerCount;

    /// When the storage is full, whatever the rates were.
    public long GetEndTime() => startTime + GameConstants.idleModeDuration * TimeUnit.HOUR_IN_MS;
}

/// A time with one rate. The present one has 0 as its end.
public sealed class IdleState
{
    public int type;
    public int towerCount;
    public long startTime;
    public long endTime;
}

public sealed class IdleBoost
{
    public long startTime;
    public long endTime;
}
