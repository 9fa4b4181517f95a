using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Sends the calls of the contract: `Calls.CollectIdle.Send(new(), result => …)`.
public static class CallExtensions
{
    /// Puts the call into the queue. With <paramref name="displayLoading"/> the screen is blocked until the answer.
    public static void Send<TRequest, TResponse>(
        this Call<TRequest, TResponse> call,
        TRequest request,
        Action<NetworkResult<TResponse>>? callback = null,
        bool displayLoading = true,
        bool canRetry = true
    )
        where TRequest : BaseRequest, new()
        where TResponse : BaseResponse =>
        NetworkHelper.instance.Execute(new NetworkConnection<TResponse>(call, request), callback, displayLoading, canRetry);
}
