using Tarnwick.Main.Battle;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

/// Battles and blessings of a castle run. Its token is another one than that of battles on the map.
public static class CastleNetworkHelper
{
    static int battleToken;

    static CastleHistoryManager History => UserInfo.Get().CastleHistoryManager;

    public static void StartCastleBattle(CastleStartBattleRequest request, NetworkCallback callback)
    {
        BattleNetworkHelper.LowerCurtain(true);
        Calls.StartCastleBattle.Send(
            request,
            result =>
            {
                if (result.Succeeded(out StartBattleResponse? answer))
                {
                    battleToken = answer.battleToken;
                    UserInfo.Get().UpdateChanges(answer.changes, ReceivableSourceEnum.CASTLE_BATTLE, false);
                }
                else
                {
                    History.mayBeBehind = true;
                    BattleNetworkHelper.RaiseCurtain(true);
                }
                callback(result);
            },
            canRetry: false
        );
    }

    public static void EndCastleBattle(
        CastleEndBattleRequest request,
        BattleData battle,
        NetworkCallback callback,
        BattleLaunchConfig config
    )
    {
        request.battleToken = battleToken;
        Calls.EndCastleBattle.Send(request, result =>
        {
            if (result.Succeeded(out EndCastleBattleResponse? answer))
                OnEnded(request, battle, answer, config);
            else
                History.mayBeBehind = true;
            callback(result);
        });
    }

    static void OnEnded(CastleEndBattleRequest request, BattleData battle, EndCastleBattleResponse answer, BattleLaunchConfig config)
    {
        battleToken = -1;
        var info = UserInfo.Get();
        var run = History.castles.GetValueOrDefault(History.currentCastleId);
        if (run != null)
            (run.potionUsed, run.chooseOneBlessingList) = (false, answer.blessingsToChoose);
        if (answer.victory)
        {
            if (run != null)
                run.victoryCount++;
            info.MissionsStatusManager.SetSaveDependentDirty();
        }
        info.EventHistoryManager.OnBattleComplete(answer.leaderboards);
        History.UpdateUnitsHp(History.currentCastleId, request.listUnitHp);
        if (!request.isVictory)
        {
            info.BattleHistoryManager.lastBeatenBattle = null;
            History.SetEnemiesHp(History.currentCastleId, request.mapEnemyHp);
            return;
        }
        info.TakeLoots(answer, new MissionTransactionData("Battle_Transaction", battle, answer, config.eventData));
        run?.lastCastleBattle.Reset(false);
    }

    public static void ChooseBlessing(int castleId, int blessingId, Action? onSuccess) =>
        Calls.SelectBlessing.Send(new() { castleId = castleId, blessingId = blessingId }, result =>
        {
            if (result.error != null)
            {
                History.mayBeBehind = true;
                GenericErrorPopup.ShowError("CASTLE_ERROR_TITLE", result.error, true, null);
                return;
            }
            History.SelectBlessing(castleId, blessingId);
            onSuccess?.Invoke();
        });
}
