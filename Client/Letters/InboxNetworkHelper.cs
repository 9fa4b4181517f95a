/*
 * Sends the inbox's requests and hands each result to the caller's callback. Reading, listing and
 * deleting share `Ask`, while collecting gifts is sent directly by its call, without
 * `requireUserId`. No request here may be retried, so the callbacks must deal with failures.
 */
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

public static class InboxNetworkHelper
{
    public static void LoadNotificationMessages(
        NotificationsListRequest request,
        Action<NetworkResult<NotificationsLoadResponse>> callback
    ) => Ask(Calls.ReadInbox, request, callback);

    public static void DeleteNotificationMessages(NotificationsDeleteRequest request, Action<NetworkResult<BaseResponse>> callback) =>
        Ask(Calls.DeleteLetters, request, callback);

    /// <summary>
    /// Brings ids without contents, which is enough for `Inbox` to see which letters are new or
    /// gone.
    /// </summary>
    public static void ListNotificationIds(NotificationsListRequest request, Action<NetworkResult<NotificationsListResponse>> callback) =>
        Ask(Calls.ListInbox, request, callback);

    /// <summary>
    /// A later attempt can bring an answer with empty loots, which `Inbox.TakePresents` handles by
    /// catching up.
    /// </summary>
    public static void CollectNotificationMessagesItems(
        NotificationCollectRequest request,
        Action<NetworkResult<BaseLootResponse>> callback
    ) => Calls.CollectGifts.Send(request, callback, canRetry: false);

    /// These calls send the user's id instead of the account's.
    static void Ask<TRequest, TResponse>(Call<TRequest, TResponse> call, TRequest request, Action<NetworkResult<TResponse>> callback)
        where TRequest : BaseRequest, new()
        where TResponse : BaseResponse =>
        NetworkHelper.instance.Execute(
            new NetworkConnection<TResponse>(call, request) { requireUserId = true },
            callback,
            displayLoading: false,
            canRetry: false
        );
}
