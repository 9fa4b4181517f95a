/*
 * Opens and closes battles on the map and applies what the answers bring to the player's data.
 * StartBattle lowers the curtain and keeps the token from the answer, EndBattle sends that token
 * back, and OnEnded clears it and takes the rewards. The caller's callback runs last, after
 * success and failure alike, so on success it finds the data already updated.
 */
using Tarnwick.Main.Battle;
using Tarnwick.Main.Core;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

/// Reports the beginning and the end of a battle to the server. The end needs the token that the beginning got, so each battle is paid
/// once.
public static class BattleNetworkHelper
{
    /// −1 when no battle is open.
    static int battleToken;

    public static void StartBattle(StartBattleRequest request, BattleData battle, NetworkCallback callback, EventData? eventData = null)
    {
        LowerCurtain(false);
        // Builds the connection itself to set isAnswerNeeded, so the steps that
        // CallExtensions.Send wraps around a callback, such as setting readBefore, do not run for
        // this call.
        NetworkHelper.instance!.Execute(
            new NetworkConnection<StartBattleResponse>(Calls.StartBattle, request) { isAnswerNeeded = true },
            result =>
            {
                if (result.Succeeded(out StartBattleResponse? answer))
                {
                    battleToken = answer.battleToken;
                    UserInfo.Get().TakeLoots(answer, new MissionTransactionData("Battle_Start_Transaction", battle, answer, eventData));
                }
                else
                    RaiseCurtain(false);
                callback(result);
            },
            canRetry: false
        );
    }

    public static void EndBattle(EndBattleRequest request, NetworkCallback callback, BattleLaunchConfig config)
    {
        request.battleToken = battleToken;
        Calls.EndBattle.Send(request, result =>
        {
            // After a failure the token stays, so the same end can be sent again with it.
            if (result.Succeeded(out EndBattleResponse? answer))
                OnEnded(request, answer, config);
            callback(result);
        });
    }

    static void OnEnded(EndBattleRequest request, EndBattleResponse answer, BattleLaunchConfig config)
    {
        battleToken = -1;
        var info = UserInfo.Get();
        // A defeat stops here: loot, idle manager, towers and leaderboards in the answer are not
        // applied.
        if (!request.isVictory)
        {
            info.BattleHistoryManager.lastBeatenBattle = null;
            return;
        }
        // The battle from the launch config steps in when the game data is not loaded or does not
        // know the id.
        var battle = GameDataManager.Current?.registryBattleData.Find(request.battleId) ?? config.battle;
        info.TakeLoots(answer, new MissionTransactionData("Battle_Transaction", battle, answer, config.eventData));
        if (answer.idleManager != null)
            info.SetIdleManager(answer.idleManager);
        // The answer has all towers, not only new ones.
        var towers = info.BattleHistoryManager.GetTowersTaken().Count;
        // The old count has to be taken before this. Going from 3 towers to 5 posts one
        // notification, not two.
        info.BattleHistoryManager.SetTowersTaken(answer.takenTowers);
        if (info.BattleHistoryManager.GetTowersTaken().Count > towers)
            NotificationManager.Post(new TowerTakenNotification(), true);
        info.EventHistoryManager.OnBattleComplete(answer.leaderboards);
    }

    internal static void LowerCurtain(bool showText)
    {
        if (SceneFieldManager.instance?.GetFadingTransition() is not { } curtain)
            return;
        curtain.SetTransitionAnimation(AnimatedTransition.SCENE_TRANSITION, null);
        curtain.Transition(false, showText);
    }

    /// Shows the screen again when the battle does not begin.
    internal static void RaiseCurtain(bool showText) => SceneFieldManager.instance?.GetFadingTransition()?.Transition(true, showText);
}
