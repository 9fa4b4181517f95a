using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Server.Accounts;

/// Carries over what older programs have written, so that their players go on where they were.
static class OlderAccounts
{
    /// How accounts are written today.
    public const int Version = 3;

    public static StoredAccount Renew(StoredAccount account)
    {
        if (account.ver < 2)
        {
            ExchangeBattles(account);
            CountVictoriesAnywhere(account.player.accountMissionsManager);
        }
        // Players without a name used to be stored with a default one in their language.
        if (account.ver < 3 && account.player.nameChangedCount == 0)
            account.player.name = "";
        account.ver = Version;
        return account;
    }

    /// Gear waits for the battle with a certain number. That used to be the story's last one, and is now an earlier one: the two have
    /// exchanged their numbers.
    static void ExchangeBattles(StoredAccount account)
    {
        const int other = 21;
        var progress = account.player.accountBattleHistoryManager;
        foreach (var region in progress.battleHistorySummaries.Values)
            region.regionBattleHistories = region.regionBattleHistories.ToDictionary(b => Now(b.Key), b => b.Value);
        progress.takenTowers = progress.takenTowers?.Select(Now).ToHashSet();
        if (account.server.battle is { } open)
            open.battleId = Now(open.battleId);

        static int Now(int battle) =>
            battle == other ? GameConstants.gearsBattleId
            : battle == GameConstants.gearsBattleId ? other
            : battle;
    }

    /// Errands that asked for victories in the story take those of other places, too. What was counted before counts on.
    static void CountVictoriesAnywhere(AccountMissionsManager missions)
    {
        const int victories = (int)MissionObjectiveType.CLEAR_BATTLE_IN_MODE;
        foreach (var page in missions.missions.Values)
            if (
                page.criteriaStatuses.FindAll(c => c.type == victories) is { Count: > 0 } known
                && known.TrueForAll(c => c.parameters.Count > 0)
            )
                page.criteriaStatuses.Add(new() { type = victories, value = known.Sum(c => c.value) });
    }
}
