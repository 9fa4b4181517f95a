using Tarnwick.Engine;

namespace Tarnwick.Records.Wire;

/// A letter as the server keeps it. Its payload is a text of its own, by the kind of letter.
public sealed class InboxMessage
{
    public int id;
    public string kind = "";
    public string title = "";
    public string content = "";
    public string payload = "";
    public string scheduledTime = "";
    public string expirationTime = "";
    public long deliveryTime;
    public bool delivered;
    public bool consumed;

    [NotOnWire]
    public bool IsGift => kind is "Gift" or "HERO_EVENT" or "LEADERBOARD_REWARD" or "IAP_PURCHASE_GIFT";
}

public sealed class NotificationsListRequest : BaseRequest
{
    /// Whether it was delivered and taken.
    public bool outputStatus;
    public bool filterExpired = true;
}

public sealed class NotificationsDeliveredStatus
{
    public bool delivered;
    public bool consumed;
    public string? deliveryTime;
}

public sealed class NotificationsLoadResponse : BaseResponse
{
    public List<InboxMessage> notifications = [];

    /// Letter by letter.
    public List<NotificationsDeliveredStatus> status = [];
}

public sealed class NotificationsListResponse : BaseResponse
{
    public List<long> notifications = [];
}

public sealed class NotificationsDeleteRequest : BaseRequest
{
    public List<long> ids = [];
}

public sealed class NotificationCollectRequest : BaseRequest
{
    public List<long> notificationId = [];
}
