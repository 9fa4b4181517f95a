using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Battles and blessings in a castle. Their token is independent of that of battles on the map.
public static class CastleNetworkHelper
{
    static int battleToken;

    public static void StartCastleBattle(CastleStartBattleRequest request, Action<NetworkResult<StartBattleResponse>> callback)
    {
        var openCurtain = Screens.Current.CloseCurtain(true);
        Calls.StartCastleBattle.Send(
            request,
            result =>
            {
                if (result.Succeeded(out StartBattleResponse? answer))
                {
                    battleToken = answer.battleToken;
                    UserInfo.Get().TakeLoots(answer);
                }
                else
                    openCurtain();
                callback(result);
            },
            canRetry: false
        );
    }

    public static void EndCastleBattle(
        CastleEndBattleRequest request,
        BattleData battle,
        Action<NetworkResult<EndCastleBattleResponse>> callback,
        EventData? eventData = null
    )
    {
        request.battleToken = battleToken;
        Calls.EndCastleBattle.Send(request, result =>
        {
            if (result.Succeeded(out EndCastleBattleResponse? answer))
                OnEnded(battle, answer, eventData);
            callback(result);
        });
    }

    static void OnEnded(BattleData battle, EndCastleBattleResponse answer, EventData? eventData)
    {
        battleToken = -1;
        var info = UserInfo.Get();
        if (!answer.victory)
            info.BattleHistoryManager.lastBeatenBattle = null;
        info.TakeLoots(answer, answer.victory ? new MissionTransactionData("Battle_Transaction", battle, answer, eventData) : null);
        info.EventHistoryManager.OnBattleComplete(answer.leaderboards);
    }

    public static void ChooseBlessing(int castleId, int blessingId, Action? onSuccess) =>
        Calls.SelectBlessing.Send(new() { castleId = castleId, blessingId = blessingId }, result =>
        {
            if (!result.Succeeded(out BaseLootResponse? answer))
            {
                Screens.Tell("CASTLE_ERROR_TITLE", result.Reason);
                return;
            }
            UserInfo.Get().TakeLoots(answer);
            onSuccess?.Invoke();
        });
}
