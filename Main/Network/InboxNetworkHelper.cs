/*
 * Reads, lists, deletes and collects the player's inbox letters. Reading, listing and deleting
 * share Execute, which marks the call as needing the user id; collecting goes to NetworkHelper
 * directly because it is an account call that brings loot. Outcomes reach the caller through the
 * callback.
 */
using Tarnwick.Main.Player;

namespace Tarnwick.Main.Network;

public sealed class NotificationsListRequest : BaseRequest
{
    /// Whether it was delivered and taken.
    public bool outputStatus;
    /// <summary>
    /// On by default, so a caller who wants expired letters too must turn it off.
    /// </summary>
    public bool filterExpired = true;
}

public sealed class NotificationsDeliveredStatus
{
    public bool delivered,
        consumed;
    public string? deliveryTime;
}

public sealed class NotificationsLoadResponse : BaseResponse
{
    /// An unreadable letter keeps its place, so that the status beside it stays its own.
    public List<Message?>? notifications;
    /// <summary>
    /// Matched to notifications by position: status[1] belongs to notifications[1] even when that
    /// letter is null. Remove or sort entries in both lists alike.
    /// </summary>
    public List<NotificationsDeliveredStatus>? status;
}

public sealed class NotificationsListResponse : BaseResponse
{
    public List<long>? notifications;
}

public sealed class NotificationsDeleteRequest : BaseRequest
{
    public List<long> ids = [];
}

public sealed class NotificationCollectRequest : BaseRequest
{
    public List<long> notificationId = [];
}

/// Letters and presents.
public static class InboxNetworkHelper
{
    public static void LoadNotificationMessages(NotificationsListRequest request, NetworkCallback callback) =>
        Execute<NotificationsLoadResponse>(request, callback, ApiEndpoint.NOTIFICATION_INBOX_READ);

    public static void DeleteNotificationMessages(NotificationsDeleteRequest request, NetworkCallback callback) =>
        Execute<BaseResponse>(request, callback, ApiEndpoint.NOTIFICATION_INBOX_DELETE);

    public static void ListNotificationIds(NotificationsListRequest request, NetworkCallback callback) =>
        Execute<NotificationsListResponse>(request, callback, ApiEndpoint.NOTIFICATION_LIST);

    /// <summary>
    /// Covers the screen, unlike the other inbox calls, but a failure likewise goes to the callback
    /// without asking the player to retry.
    /// </summary>
    public static void CollectNotificationMessagesItems(NotificationCollectRequest request, NetworkCallback callback) =>
        NetworkHelper.instance!.Execute(
            new NetworkConnection<BaseLootResponse>(NetworkMethod.POST, ApiEndpoint.ACCOUNT_INBOX_COLLECTGIFT, request),
            callback,
            true,
            false,
            AnswerReaders.Changes
        );

    /// These are asked for by the player's own number, not by the account's.
    static void Execute<T>(BaseRequest request, NetworkCallback callback, ApiEndpoint endpoint)
        where T : BaseResponse, new()
    {
        var call = new NetworkConnection<T>(NetworkMethod.POST, endpoint, request);
        // Must be set before the call is handed over, as NetworkHelper may send it from then on.
        call.SetRequireUserId(true);
        NetworkHelper.instance!.Execute(call, callback, false, false, AnswerReaders.Messages);
    }
}
