using Tarnwick.Engine;

namespace Tarnwick.Records.Wire;

/// Which battles the player has won, how well, and which are open.
public class AccountProgress
{
    /// By region.
    public Dictionary<int, RegionHistorySummary> battleHistorySummaries = [];

    /// Null until the server has sent them for the first time.
    public HashSet<int>? takenTowers;

    public int mirrorInstantRefreshedToday;

    /// The day to which the refreshes belong, in milliseconds.
    public long mirrorInstantRefreshedTime;

    /// How often another round of instant fights was bought on a day.
    public int RefreshesOn(long day) => mirrorInstantRefreshedTime >= day ? mirrorInstantRefreshedToday : 0;

    public void CountRefresh(long day) => (mirrorInstantRefreshedToday, mirrorInstantRefreshedTime) = (RefreshesOn(day) + 1, day);

    /// How often a battle can still be won on a day.
    public int PlaysLeft(BattleData battle, long day) =>
        battle.GetInstantModeConfig()?.NumPlaysPerDay is > 0 and var limit
            ? limit - ((GetBattleHistorySummary(battle) as MirrorBattleHistorySummary)?.PlaysOn(day) ?? 0)
            : int.MaxValue;

    /// How many of these can be instant fights.
    public int InstantsLeft(BattleData battle, long day) =>
        battle.GetInstantModeConfig()?.NumInstantsPerDay is > 0 and var limit
            ? Math.Min(
                PlaysLeft(battle, day),
                limit - ((GetBattleHistorySummary(battle) as MirrorBattleHistorySummary)?.InstantsOn(day) ?? 0)
            )
            : PlaysLeft(battle, day);

    public int GetStars(int regionId) => battleHistorySummaries.GetValueOrDefault(regionId)?.totalStars ?? 0;

    public BattleHistorySummary? GetBattleHistorySummary(int battleId) =>
        battleHistorySummaries.Values.Select(r => r.GetBattleHistoryIfExists(battleId)).FirstOrDefault(s => s != null);

    public BattleHistorySummary? GetBattleHistorySummary(BattleData battle) =>
        battleHistorySummaries.GetValueOrDefault(battle.regionDataId)?.GetBattleHistoryIfExists(battle.internalId);

    public BattleHistorySummary? GetBattleHistorySummaryIfBattleCompleted(int regionId, int battleId) =>
        battleHistorySummaries.GetValueOrDefault(regionId)?.GetBattleHistoryIfBattleCompleted(battleId);

    /// How far the player has come in a region. Star battles beside the path can be left out.
    protected int Completed(RegionData region)
    {
        var place = 0;
        if (battleHistorySummaries.TryGetValue(region.internalId, out var history))
            foreach (var (i, battle) in region.GetBattleDatas().Index())
                if (history.IsBattleCompleted(battle.internalId))
                    place = i + 1;
                else if (battle.nodeType != BattleNodeEnum.Type.SPOT_STAR)
                    break;
        return place;
    }

    public int GetLastBeatenBattleId(RegionData region) =>
        Completed(region) is > 0 and var completed ? region.battleDataIds[completed - 1] : 0;

    public int GetLastBeatenBattleId(RegionListData regions) =>
        regions.regionList.Select(GetLastBeatenBattleId).TakeWhile(id => id != 0).LastOrDefault();

    /// How many battles into the mode the player has come. Mines and the paths of fairs are open side by side, so there all regions count.
    public int GetLastBeatenBattleIndex(RegionListData regions)
    {
        var sum = 0;
        foreach (var region in regions.regionList)
        {
            var completed = Completed(region);
            sum += completed;
            if (completed < region.battleDataIds.Count && region.mode is not (BattleModeEnum.FARMING or BattleModeEnum.SPECIAL))
                break;
        }
        return sum;
    }

    /// The battle that stands for this number in profiles.
    public int GetProgress(RegionListData regions) =>
        regions.regionList.SelectMany(r => r.battleDataIds).ElementAtOrDefault(GetLastBeatenBattleIndex(regions) - 1);

    public bool CheckUnlockedBattle(BattleData battle)
    {
        if (battle.regionDataId == -1)
        {
            Log.Error("RegionData should not be null");
            return true;
        }
        return battle.unlockConditions.TrueForAll(IsUnlockConditionMet)
            && (
                battle.nodeType != BattleNodeEnum.Type.SPOT_STAR
                || !battleHistorySummaries.TryGetValue(battle.regionDataId, out var region)
                || region.totalStars >= battle.numUnlockStars
            );
    }

    public bool IsUnlockConditionMet(BattleData.UnlockCondition? condition)
    {
        if (condition == null)
            return true;
        if (condition.GetBattle() is not { } battle)
        {
            Log.Error("unlockCondition.battle is null");
            return false;
        }
        if (battle.regionDataId == -1)
        {
            Log.Error($"unlockCondition.battle has no region data: {battle.GetNodeText()}");
            return false;
        }
        return GetBattleHistorySummaryIfBattleCompleted(battle.regionDataId, battle.internalId) is { } summary
            && (!condition.require3Stars || summary.GetBestBattleStarCount() > 2);
    }
}
