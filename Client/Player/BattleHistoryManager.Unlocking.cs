/*
 * Keeps the ids of open battles for each region and, for each mode, those that opened as news.
 * Registering a region checks its battles once, and a victory checks them again through
 * CheckUnlockedBattles; both then try the first battle of each registered region. All of this ends
 * in Unlock, which only adds, so a battle stays open until CloseRegion drops its region.
 */
using Tarnwick.Records;

namespace Tarnwick.Client;

/// Which battles are open. A region is checked when a map shows it; open battles stay open.
public sealed partial class BattleHistoryManager
{
    readonly Dictionary<BattleModeEnum, BattleProgress> battleProgresses = [];
    readonly Dictionary<int, List<int>> unlockedBattles = [];
    readonly OrderedDictionary<int, IReadOnlyList<BattleData>> allBattles = [];
    readonly Dictionary<BattleModeEnum, List<int>> newlyUnlockedBattles = [];

    public void RegisterRegion(RegionData region) => Register(region, lastBeatenBattle?.mode == region.mode);

    public void RegisterRegion(int regionId)
    {
        if (GameDataManager.Current?.registryRegionData.Find(regionId) is { } region)
            Register(region, UserInfo.Get().Guidance.AreFirstStepsRunning && lastBeatenBattle != null);
    }

    void Register(RegionData region, bool tellsNews)
    {
        // TryAdd fails for a region that is already known, so showing its map again checks
        // nothing. Negative ids are left out.
        if (region.internalId >= 0 && allBattles.TryAdd(region.internalId, region.GetBattleDatas()))
            CheckUnlockedBattles(region.internalId, tellsNews);
    }

    public void CheckUnlockedBattles(int regionId, bool registerNewUnlocks)
    {
        if (!allBattles.TryGetValue(regionId, out var battles))
            return;
        foreach (var battle in battles)
            Unlock(battle, regionId, registerNewUnlocks);
        // The victory may have opened a region other than this one, whose battles the loop did not
        // visit.
        CheckNewlyUnlockedRegions(registerNewUnlocks);
    }

    /// A region's first battle opens with the last one of the region before.
    public void CheckNewlyUnlockedRegions(bool registerNewUnlocks)
    {
        foreach (var (_, battles) in allBattles)
            if (battles.Count > 0)
                Unlock(battles[0], battles[0].regionDataId, registerNewUnlocks);
    }

    void Unlock(BattleData battle, int regionId, bool registerNewUnlocks)
    {
        if (!unlockedBattles.TryGetValue(regionId, out var unlocked))
            unlockedBattles[regionId] = unlocked = [];
        if (unlocked.Contains(battle.internalId) || !CheckUnlockedBattle(battle))
            return;
        unlocked.Add(battle.internalId);
        // The list is made even when nothing is announced, so after a first unlock
        // GetNewlyUnlockedBattles returns an empty list instead of null.
        if (!newlyUnlockedBattles.TryGetValue(battle.mode, out var news))
            newlyUnlockedBattles[battle.mode] = news = [];
        // A battle that was already won opens without news, for example when its region is
        // registered.
        if (registerNewUnlocks && !IsBattleFinished(battle))
            news.Add(battle.internalId);
    }

    public bool IsUnlocked(BattleData battle) =>
        unlockedBattles.GetValueOrDefault(battle.regionDataId)?.Contains(battle.internalId) == true;

    public List<int>? GetNewlyUnlockedBattles(BattleModeEnum mode) => newlyUnlockedBattles.GetValueOrDefault(mode);

    public void ClearNewlyUnlockedBattles(BattleModeEnum mode) => GetNewlyUnlockedBattles(mode)?.Clear();

    public T? GetBattleProgress<T>(BattleModeEnum mode)
        where T : BattleProgress
    {
        if (!battleProgresses.TryGetValue(mode, out var progress))
            battleProgresses[mode] = progress = mode == BattleModeEnum.NORMAL ? new StoryProgress() : new BattleProgress();
        // StoryProgress is made for NORMAL only, so asking for it in another mode gives null.
        return progress as T;
    }

    public void ResetBattleProgress(BattleModeEnum mode) => battleProgresses.Remove(mode);
}
