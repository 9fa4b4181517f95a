/*
 * Records victories in summaries for each region and answers questions about completed battles,
 * towers and remaining plays. A victory comes in through FinishBattle, which counts it here, or
 * through UpdateBattleHistorySummary, which stores a finished summary; both add only the
 * difference to the earlier best to the region's stars. They store the result first and check for
 * unlocked battles last, because that check reads the stored summaries.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The player's progress in battles, and what has changed in it since a map was shown.
public sealed partial class BattleHistoryManager : AccountProgress
{
    /// Towers whose animation the map still has to play.
    public HashSet<int> newTowersTaken = [];
    public BattleData? lastBeatenBattle;

    /// Counts a victory whose answer has no summary, as in castles.
    public void FinishBattle(BattleData battle, BattleHistory result, List<int>? team)
    {
        AddBattleHistory(battle, result, team);
        lastBeatenBattle = battle;
        CheckUnlockedBattles(battle.regionDataId, true);
    }

    void AddBattleHistory(BattleData battle, BattleHistory result, List<int>? team)
    {
        if (!battleHistorySummaries.TryGetValue(battle.regionDataId, out var region))
            battleHistorySummaries[battle.regionDataId] = region = new();
        // Here, victories in SPOT_STAR battles are stored but add nothing to the region's stars.
        var countsStars = battle.nodeType != BattleNodeEnum.Type.SPOT_STAR;
        if (!region.regionBattleHistories.TryGetValue(battle.internalId, out var summary))
        {
            region.regionBattleHistories[battle.internalId] = summary = BattleHistorySummary.Of(battle.mode);
            summary.bestBattle = result;
            if (countsStars)
                region.totalStars += result.star;
        }
        summary.count++;
        if (summary is MirrorBattleHistorySummary daily)
        {
            daily.Count(TimeSyncManager.GetServerNewDayTime(), false);
            // The team is copied, so later changes to the caller's list do not reach the summary.
            // An empty or missing team keeps the earlier one.
            if (team is { Count: > 0 } && daily is SpecialBattleHistorySummary special)
                special.team = [.. team];
            NotificationManager.Post(new Notification(Notification.Type.DAILY_REMAINING_BATTLE), true);
        }
        // A first victory ends here, as its result was made the best above. Later ones go on only
        // with more stars: 3 after 2 adds 1, so the region holds 3, not 5.
        if (summary.bestBattle != null && summary.bestBattle.star >= result.star)
            return;
        if (countsStars)
            region.totalStars += result.star - summary.GetBestBattleStarCount();
        summary.bestBattle = result;
    }

    /// Stores the summary of an answer.
    public void UpdateBattleHistorySummary(BattleHistorySummary summary, BattleData battle, bool isBeatenBattle)
    {
        if (!battleHistorySummaries.TryGetValue(battle.regionDataId, out var region))
            battleHistorySummaries[battle.regionDataId] = region = new();
        // The old summary must be read before it is replaced below: going from 1 star to 3 adds 2,
        // and a battle without a summary counts from 0.
        region.totalStars +=
            summary.GetBestBattleStarCount() - (region.GetBattleHistoryIfExists(battle.internalId)?.GetBestBattleStarCount() ?? 0);
        region.regionBattleHistories[battle.internalId] = summary;
        if (summary is MirrorBattleHistorySummary)
            NotificationManager.Post(new Notification(Notification.Type.DAILY_REMAINING_BATTLE), true);
        if (isBeatenBattle)
        {
            lastBeatenBattle = battle;
            CheckUnlockedBattles(battle.regionDataId, true);
        }
        // Some missions depend on victories and stars.
        UserInfo.Get().MissionsStatusManager.SetSaveDependentDirty();
    }

    public void SetTowersTaken(HashSet<int>? towers)
    {
        // On the first call nothing is known yet, so no tower counts as new. Later, {1, 2}
        // followed by {1, 2, 5} adds 5 to the new ones.
        if (takenTowers != null && towers != null)
            newTowersTaken.UnionWith(towers.Except(takenTowers));
        // Null keeps the known set, or starts an empty one.
        takenTowers = towers ?? takenTowers ?? [];
    }

    public HashSet<int> GetTowersTaken() => takenTowers ?? [];

    public void ClearNewlyUnlockedTowers() => newTowersTaken.Clear();

    /// Replaces the progress in an event's regions when the event begins anew.
    public void ReplaceBattleHistorySummaries(Dictionary<int, RegionHistorySummary> regions)
    {
        foreach (var (id, region) in regions)
        {
            if (!battleHistorySummaries.ContainsKey(id))
                continue;
            battleHistorySummaries[id] = region;
            CloseRegion(id);
        }
    }

    /// Its battles are checked again when a map shows it.
    public void CloseRegion(int id)
    {
        unlockedBattles.Remove(id);
        // Register checks only regions that are missing here, so the entry must go before a map
        // can have the region checked again.
        allBattles.Remove(id);
    }

    public bool IsBattleCompleted(int battleId) => battleHistorySummaries.Values.Any(r => r.IsBattleCompleted(battleId));

    public bool IsBattleFinished(int battleId) => IsBattleCompleted(battleId);

    /// <summary>
    /// Looks only in the battle's own region, while the overload with an id searches all regions.
    /// </summary>
    public bool IsBattleFinished(BattleData battle) =>
        GetBattleHistorySummaryIfBattleCompleted(battle.regionDataId, battle.internalId) != null;

    public bool IsLastBeatenBattleFirstTime(BattleModeEnum mode) =>
        lastBeatenBattle?.mode == mode && GetBattleHistorySummary(lastBeatenBattle)?.count == 1;

    /// <summary>
    /// Capped at the last battle: of 5 battles, 2 completed give index 2, and 5 completed give 4,
    /// not 5. A region without battles gives −1.
    /// </summary>
    public int GetNextBattleIndex(RegionData region) => Math.Min(Completed(region), region.battleDataIds.Count - 1);

    public static int GetTotalBattleNumber(RegionListData regions) => regions.regionList.Sum(r => r.battleDataIds.Count);

    /// <summary>
    /// Counting stops at the first region whose end battle is not completed: with regions 1, 2 and
    /// 4 completed, the result is 2.
    /// </summary>
    public int GetCompletedRegionCount(RegionListData regions) =>
        regions
            .regionList.TakeWhile(r => battleHistorySummaries.GetValueOrDefault(r.internalId)?.IsBattleCompleted(r.EndBattleId) == true)
            .Count();

    /// How often a battle can still be won today.
    public int PlaysLeft(BattleData battle) => PlaysLeft(battle, TimeSyncManager.GetServerNewDayTime());

    /// How many of these can be instant fights.
    public int InstantsLeft(BattleData battle) => InstantsLeft(battle, TimeSyncManager.GetServerNewDayTime());

    public bool CanStart(BattleData battle) => PlaysLeft(battle) > 0;

    public int GetCurrentMirrorRefreshCount() => RefreshesOn(TimeSyncManager.GetServerNewDayTime());

    public void SetCurrentMirrorRefreshInfo(int count, long time) =>
        (mirrorInstantRefreshedToday, mirrorInstantRefreshedTime) = (count, time);

    public void IncrementMirrorRefreshCount() => CountRefresh(TimeSyncManager.GetServerNewDayTime());
}
