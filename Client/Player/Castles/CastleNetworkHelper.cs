/*
 * Sends castle battles through a RunningBattle of their own, separate from the one for map
 * battles. The end of a battle takes the victory from the server's answer, not from the request.
 * ChooseBlessing is a call of its own, which stores the loot of its answer.
 */
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Battles and blessings in a castle.
public static class CastleNetworkHelper
{
    static readonly RunningBattle running = new(true);

    public static void StartCastleBattle(CastleStartBattleRequest request, Action<NetworkResult<StartBattleResponse>> callback) =>
        running.Start(Calls.StartCastleBattle, request, callback);

    public static void EndCastleBattle(
        CastleEndBattleRequest request,
        BattleData battle,
        Action<NetworkResult<EndCastleBattleResponse>> callback,
        EventData? eventData = null
    ) => running.End(Calls.EndCastleBattle, request, answer => answer.victory, battle, callback, eventData);

    public static void ChooseBlessing(int castleId, int blessingId, Action? onSuccess) =>
        Calls.SelectBlessing.Send(new() { castleId = castleId, blessingId = blessingId }, result =>
        {
            if (!result.Succeeded(out BaseLootResponse? answer))
            {
                result.Tell("CASTLE_ERROR_TITLE");
                return;
            }
            // The loot is stored first, so onSuccess already finds it.
            UserInfo.Get().TakeLoots(answer);
            onSuccess?.Invoke();
        });
}
