/*
 * Sends the start and the end of a map battle through one shared RunningBattle. StartBattle also
 * passes a function that builds the mission transaction from the answer. EndBattle takes the
 * victory from the request and, after a won battle, updates the towers before the caller's
 * callback runs, so that the callback finds them up to date.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Battles on the map.
public static class BattleNetworkHelper
{
    static readonly RunningBattle running = new(false);

    public static void StartBattle(
        StartBattleRequest request,
        BattleData battle,
        Action<NetworkResult<StartBattleResponse>> callback,
        EventData? eventData = null
    ) =>
        running.Start(Calls.StartBattle, request, callback, answer => new MissionTransactionData(
            "Battle_Start_Transaction",
            battle,
            answer,
            eventData
        ));

    public static void EndBattle(
        EndBattleRequest request,
        BattleData battle,
        Action<NetworkResult<EndBattleResponse>> callback,
        EventData? eventData = null
    ) =>
        running.End(
            Calls.EndBattle,
            request,
            _ => request.isVictory,
            battle,
            result =>
            {
                if (request.isVictory && result.Succeeded(out EndBattleResponse? answer))
                    TakeTowers(answer);
                // The caller gets failures and defeats too; only the towers are skipped for them.
                callback(result);
            },
            eventData
        );

    static void TakeTowers(EndBattleResponse answer)
    {
        var info = UserInfo.Get();
        if (answer.idleManager != null)
            info.SetIdleManager(answer.idleManager);
        // The answer has all towers, not only new ones.
        var towers = info.BattleHistoryManager.GetTowersTaken().Count;
        // This replaces the set, so the old count is read first. Null in the answer keeps the old
        // set, and nothing is posted.
        info.BattleHistoryManager.SetTowersTaken(answer.takenTowers);
        if (info.BattleHistoryManager.GetTowersTaken().Count > towers)
            NotificationManager.Post(new TowerTakenNotification(), true);
    }
}
