/*
 * Compares what the game holds about an account in memory with what it holds once that account has
 * been loaded again. Outdated collects the facts twice through Read, with the load in between, and
 * returns a sentence for each difference, so an empty list means that the state was up to date.
 * The load is done on the running UserInfo, so the game goes on with the loaded state afterwards.
 */
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Tests.Main.Network;

/// What the game works out from the account: strengths, open battles, numbers on badges. After any call it must be the same as after a new
/// start.
static class Conclusions
{
    /// Loads the account again, and returns what that changes.
    public static List<string> Outdated(Account account)
    {
        var user = UserInfo.Get();
        // Chosen once, before the load, so that both readings cover the same regions.
        var shown = Regions.Where(r => r.GetBattleDatas().Any(user.BattleHistoryManager.IsUnlocked)).ToList();
        // The facts are text by now, so the load cannot change them afterwards. The two readings
        // ask different methods whether a battle is open: IsUnlocked here, CheckUnlockedBattle
        // after the load.
        var before = Read(shown, user.BattleHistoryManager.IsUnlocked);
        user.Load(account);
        var after = Read(shown, user.BattleHistoryManager.CheckUnlockedBattle);
        // The names of both sides are joined, so a fact that one side lacks is reported too, as
        // "nothing".
        return
        [
            .. from name in before.Keys.Union(after.Keys)
            let pair = (before.GetValueOrDefault(name, "nothing"), after.GetValueOrDefault(name, "nothing"))
            where pair.Item1 != pair.Item2
            select $"{name} is {pair.Item1}, and {pair.Item2} after a new start",
        ];
    }

    static IEnumerable<RegionData> Regions => GameDataManager.Current!.registryRegionData.Records;

    static Dictionary<string, string> Read(List<RegionData> regions, Func<BattleData, bool> isOpen)
    {
        var user = UserInfo.Get();
        var (history, missions, facts) = (user.BattleHistoryManager, user.MissionsStatusManager, new Dictionary<string, string>());
        // As JSON, lists and objects are compared by their content and not by reference.
        void Add(string name, object? value) => facts[name] = Json.Write(value);
        Add("name", user.Name);
        Add("picture", user.ProfilePicture);
        Add("free name", user.NameChangedCount == 0);
        foreach (var hero in user.UnitManager.GetUnitList())
            Add($"hero {hero.unitData!.internalId}", new[] { hero.GetLevel(), hero.GetAttack(), hero.GetHealth(), hero.GetPower() });
        Add("lenders", user.LinkedLvlManager.Highest.Select(h => h.level).ToList());
        foreach (var currency in Enum.GetValues<CurrencyEnum>())
            Add($"room for {currency}", user.CurrencyManager.GetCurrencyMax(currency));
        // Sorted, so that the same towers in another order are no difference.
        Add("towers", history.GetTowersTaken().Order().ToList());
        Add("bought rounds", history.GetCurrentMirrorRefreshCount());
        foreach (var region in regions)
            Add(
                $"region {region.internalId}",
                new
                {
                    stars = history.GetStars(region.internalId),
                    open = region.GetBattleDatas().Where(isOpen).Select(b => b.internalId).ToList(),
                }
            );
        // A list that runs on one side alone has no entry on the other, and so appears as a
        // difference.
        foreach (var (id, list) in GameDataManager.Current!.GetMissionListDataList())
            if (missions.GetMissionListStatus(id)?.IsActiveAndRunning() == true)
                Add(
                    $"errands {id}",
                    new
                    {
                        ready = missions.GetNumberOfClaimableMissions(id),
                        chests = list.chestData?.chestSteps.Select((_, i) => missions.IsChestClaimed(id, i)).ToList(),
                    }
                );
        return facts;
    }
}
