using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Reports the beginning and the end of a battle to the server. The end needs the token that the beginning got, so each battle is paid
/// once. Battles on the map and in castles have tokens of their own.
sealed class RunningBattle(bool isInCastle)
{
    /// 0 before the first battle, −1 after each.
    int battleToken;

    public void Start<TRequest>(
        Call<TRequest, StartBattleResponse> call,
        TRequest request,
        Action<NetworkResult<StartBattleResponse>> callback,
        Func<StartBattleResponse, TrackingTransactionData>? track = null
    )
        where TRequest : BaseRequest, new()
    {
        var openCurtain = Screens.Current.CloseCurtain(isInCastle);
        call.Send(
            request,
            result =>
            {
                if (result.Succeeded(out StartBattleResponse? answer))
                {
                    battleToken = answer.battleToken;
                    UserInfo.Get().TakeLoots(answer, track?.Invoke(answer));
                }
                else
                    openCurtain();
                callback(result);
            },
            canRetry: false
        );
    }

    public void End<TRequest, TResponse>(
        Call<TRequest, TResponse> call,
        TRequest request,
        Predicate<TResponse> isWon,
        BattleData battle,
        Action<NetworkResult<TResponse>> callback,
        EventData? eventData
    )
        where TRequest : EndBattleRequest, new()
        where TResponse : EndBattleResponse
    {
        request.battleToken = battleToken;
        call.Send(request, result =>
        {
            if (result.Succeeded(out TResponse? answer))
            {
                battleToken = -1;
                var info = UserInfo.Get();
                var victory = isWon(answer);
                if (!victory)
                    info.BattleHistoryManager.lastBeatenBattle = null;
                // A defeat on the map brings nothing, but a castle's run goes on after it.
                if (victory || isInCastle)
                {
                    info.TakeLoots(answer, victory ? new MissionTransactionData("Battle_Transaction", battle, answer, eventData) : null);
                    info.EventHistoryManager.OnBattleComplete(answer.leaderboards);
                }
            }
            callback(result);
        });
    }
}
