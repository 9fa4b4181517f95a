using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

public static class InboxNetworkHelper
{
    public static void LoadNotificationMessages(NotificationsListRequest request, NetworkCallback callback) =>
        Ask(Calls.ReadInbox, request, callback);

    public static void DeleteNotificationMessages(NotificationsDeleteRequest request, NetworkCallback callback) =>
        Ask(Calls.DeleteLetters, request, callback);

    public static void ListNotificationIds(NotificationsListRequest request, NetworkCallback callback) =>
        Ask(Calls.ListInbox, request, callback);

    public static void CollectNotificationMessagesItems(NotificationCollectRequest request, NetworkCallback callback) =>
        Calls.CollectGifts.Send(request, callback, canRetry: false);

    /// These calls send the user's id instead of the account's.
    static void Ask<TRequest, TResponse>(Call<TRequest, TResponse> call, TRequest request, NetworkCallback callback)
        where TRequest : BaseRequest, new()
        where TResponse : BaseResponse =>
        NetworkHelper.instance.Execute(
            new NetworkConnection<TResponse>(call, request) { requireUserId = true },
            callback,
            displayLoading: false,
            canRetry: false
        );
}
