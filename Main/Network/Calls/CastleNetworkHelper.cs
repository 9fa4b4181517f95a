/*
 * Runs a castle battle from start to end and lets the player choose a blessing. StartCastleBattle
 * keeps the token that EndCastleBattle later sends, and OnEnded clears it once the server has
 * accepted the end. The curtain is borrowed from BattleNetworkHelper, here with its text shown.
 * For battles the caller's callback runs after the data is updated, and also on failure.
 */
using Tarnwick.Main.Battle;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

/// Battles and blessings in a castle. Their token is independent of that of battles on the map.
public static class CastleNetworkHelper
{
    static int battleToken;

    public static void StartCastleBattle(CastleStartBattleRequest request, NetworkCallback callback)
    {
        BattleNetworkHelper.LowerCurtain(true);
        Calls.StartCastleBattle.Send(
            request,
            result =>
            {
                // Only a failed start raises the curtain here; after a success it is still down
                // when the callback runs.
                if (result.Succeeded(out StartBattleResponse? answer))
                {
                    battleToken = answer.battleToken;
                    UserInfo.Get().TakeLoots(answer);
                }
                else
                    BattleNetworkHelper.RaiseCurtain(true);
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
            // A failed answer leaves the token in place for another attempt.
            if (result.Succeeded(out EndCastleBattleResponse? answer))
                OnEnded(battle, answer, config);
            callback(result);
        });
    }

    static void OnEnded(BattleData battle, EndCastleBattleResponse answer, BattleLaunchConfig config)
    {
        battleToken = -1;
        var info = UserInfo.Get();
        if (!answer.victory)
            info.BattleHistoryManager.lastBeatenBattle = null;
        // Loot is taken after a defeat too, unlike on the map, but then without transaction data.
        // The leaderboards below are also handed on in both cases.
        info.TakeLoots(answer, answer.victory ? new MissionTransactionData("Battle_Transaction", battle, answer, config.eventData) : null);
        info.EventHistoryManager.OnBattleComplete(answer.leaderboards);
    }

    public static void ChooseBlessing(int castleId, int blessingId, Action? onSuccess) =>
        Calls.SelectBlessing.Send(new() { castleId = castleId, blessingId = blessingId }, result =>
        {
            // A failure ends with the popup and onSuccess is not called, so a caller that waits
            // for it hears nothing.
            if (!result.Succeeded(out BaseLootResponse? answer))
            {
                GenericErrorPopup.ShowError("CASTLE_ERROR_TITLE", result.Reason, true, null);
                return;
            }
            UserInfo.Get().TakeLoots(answer);
            onSuccess?.Invoke();
        });
}
