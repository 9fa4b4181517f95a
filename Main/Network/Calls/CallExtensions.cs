using Tarnwick.Main.Player;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

/// Sends the calls of the contract: `Calls.CollectIdle.Send(new(), result => …)`.
public static class CallExtensions
{
    /// Everything behind this address changes what the player owns.
    const string ownAccount = "/accounts/";

    /// Puts the call into the line. The screen waits for it unless <paramref name="displayLoading"/> says no.
    public static void Send<TRequest, TResponse>(
        this Call<TRequest, TResponse> call,
        TRequest request,
        NetworkCallback? callback = null,
        bool displayLoading = true,
        bool canRetry = true
    )
        where TRequest : BaseRequest, new()
        where TResponse : BaseResponse =>
        NetworkHelper.instance!.Execute(
            new NetworkConnection<TResponse>(call, request),
            result =>
            {
                if (result.Succeeded(out BaseLootResponse? loots))
                    loots.readBefore = UserInfo.Get().ReadCount;
                callback?.Invoke(result);
                if (result.error != ServerError.NO_CONNECTION_ERROR)
                {
                    User.instance?.OnServerHeard();
                    LostCall.OnServerHeard();
                }
                else if (call.Path.StartsWith(ownAccount, StringComparison.Ordinal))
                    User.instance?.OnAnswerLost();
            },
            displayLoading,
            canRetry
        );
}
