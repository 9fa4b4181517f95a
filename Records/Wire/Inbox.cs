using Tarnwick.Engine;

namespace Tarnwick.Records.Wire;

/// A letter. Its payload is JSON, whose form depends on the kind.
public sealed class InboxMessage
{
    public int id;
    public string kind = "";
    public string title = "";
    public string content = "";

    /// The player who has written it; empty for letters of the house.
    public string from = "";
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
    /// Asks for the status of each letter, too.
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

    /// In the order of the letters.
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
