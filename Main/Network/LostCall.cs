using Tarnwick.Main.Player;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

/// The last call whose answer got lost. Whoever tries the same again before anything else has changed sends the same call,
/// and gets the answer that was missed: nothing is paid twice.
public static class LostCall
{
    static (INetworkConnection Call, string What, UserInfo Player, int State)? lost;

    static bool CanBeRepeated => lost is { } last && last.Player == UserInfo.Get() && last.State == last.Player.ChangeCount;

    /// <param name="what">tells whether two calls want the same</param>
    public static void SendOnce<TRequest, TResponse>(
        this Call<TRequest, TResponse> call,
        TRequest request,
        string what,
        NetworkCallback callback,
        bool canRetry = true
    )
        where TRequest : BaseRequest, new()
        where TResponse : BaseResponse
    {
        var isRepeated = CanBeRepeated && lost!.Value.What == what;
        var connection = isRepeated ? lost!.Value.Call : new NetworkConnection<TResponse>(call, request);
        connection.ResetRetryCount();
        NetworkHelper.instance!.Execute(
            connection,
            result =>
            {
                // An answer that cannot be read is lost, too.
                if (result.error == ServerError.NO_CONNECTION_ERROR || result is { error: null, responseData: null })
                    lost = (connection, what, UserInfo.Get(), UserInfo.Get().ChangeCount);
                else if (isRepeated)
                    lost = null;
                callback(result);
                if (result.error != ServerError.NO_CONNECTION_ERROR)
                    OnServerHeard();
            },
            canRetry: canRetry
        );
    }

    /// Once something else has changed, nobody can ask for the missed answer any more. What it would have told is in the account.
    public static void OnServerHeard()
    {
        if (lost is not { } last || CanBeRepeated)
            return;
        lost = null;
        if (last.Player == UserInfo.Get())
            User.instance?.CatchUp();
    }
}
