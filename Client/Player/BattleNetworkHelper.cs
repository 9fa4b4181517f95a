using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Reports the beginning and the end of a battle to the server. The end needs the token that the beginning got, so each battle is paid
/// once.
public static class BattleNetworkHelper
{
    /// 0 before the first battle, −1 after each.
    static int battleToken;

    public static void StartBattle(
        StartBattleRequest request,
        BattleData battle,
        Action<NetworkResult<StartBattleResponse>> callback,
        EventData? eventData = null
    )
    {
        var openCurtain = Screens.Current.CloseCurtain(false);
        NetworkHelper.instance.Execute(
            new NetworkConnection<StartBattleResponse>(Calls.StartBattle, request) { isAnswerNeeded = true },
            result =>
            {
                if (result.Succeeded(out StartBattleResponse? answer))
                {
                    battleToken = answer.battleToken;
                    UserInfo.Get().TakeLoots(answer, new MissionTransactionData("Battle_Start_Transaction", battle, answer, eventData));
                }
                else
                    openCurtain();
                callback(result);
            },
            canRetry: false
        );
    }

    public static void EndBattle(
        EndBattleRequest request,
        BattleData battle,
        Action<NetworkResult<EndBattleResponse>> callback,
        EventData? eventData = null
    )
    {
        request.battleToken = battleToken;
        Calls.EndBattle.Send(request, result =>
        {
            if (result.Succeeded(out EndBattleResponse? answer))
                OnEnded(request, answer, battle, eventData);
            callback(result);
        });
    }

    static void OnEnded(EndBattleRequest request, EndBattleResponse answer, BattleData battle, EventData? eventData)
    {
        battleToken = -1;
        var info = UserInfo.Get();
        if (!request.isVictory)
        {
            info.BattleHistoryManager.lastBeatenBattle = null;
            return;
        }
        info.TakeLoots(answer, new MissionTransactionData("Battle_Transaction", battle, answer, eventData));
        if (answer.idleManager != null)
            info.SetIdleManager(answer.idleManager);
        // The answer has all towers, not only new ones.
        var towers = info.BattleHistoryManager.GetTowersTaken().Count;
        info.BattleHistoryManager.SetTowersTaken(answer.takenTowers);
        if (info.BattleHistoryManager.GetTowersTaken().Count > towers)
            NotificationManager.Post(new TowerTakenNotification(), true);
        info.EventHistoryManager.OnBattleComplete(answer.leaderboards);
    }
}
