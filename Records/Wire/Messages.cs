using Tarnwick.Engine;
using Tarnwick.Records.Core;

namespace Tarnwick.Records.Wire;

/// The body of a request.
public class BaseRequest;

/// A request to a service that serves several games.
public class APIRequest : BaseRequest
{
    public string appId = GameConstants.appId;
}

/// A request that spends something. Repetitions have the same number, but this server recognises them by their header "Request-Id".
public class PurchaseRequest : BaseRequest
{
    public int transaction_id = RandomHelper.GetNext();
}

public class BaseResponse
{
    /// Milliseconds since 1970; 0 if unknown.
    public long serverTime;

    /// How often the game had read the whole account when it asked for this.
    [NotOnWire]
    public int? readBefore;
}

/// The content of a header that each answer has.
public sealed class BaseResponseMetadata
{
    public long scheduleVersion;
    public long segmentVersion;
    public string? activeDataRevision;
}

/// Why a call was refused.
public sealed class ServerError
{
    public const string NO_CONNECTION_ERROR = nameof(NO_CONNECTION_ERROR);
    public const string UNKOWN_ERROR = nameof(UNKOWN_ERROR);
    public const string ACCOUNT_DOES_NOT_EXIST = nameof(ACCOUNT_DOES_NOT_EXIST);
    public const string IAP_DUPLICATE = "ERROR_SHOP_IAP_DUPLICATE";
    public const string IAP_PRODUCT_NOT_FOUND = "ERROR_SHOP_IAP_PRODUCT_NOT_FOUND";
    public const string IAP_RESERVATION_NOT_FOUND = "ERROR_SHOP_RESERVATION_NOT_FOUND";
    public const string IAP_CONSUMED_ERROR = "ERR_CONSUMED";
    public const string TTL_ERROR = nameof(TTL_ERROR);
    public const string LOCK_ERROR = nameof(LOCK_ERROR);
    public const string DISK_ERROR = nameof(DISK_ERROR);

    /// The server cannot read the published world.
    public const string WORLD_DAMAGED = nameof(WORLD_DAMAGED);
    public const string MAINTENANCE_MODE = nameof(MAINTENANCE_MODE);
    public const string INVALID_GAME_VERSION = nameof(INVALID_GAME_VERSION);
    public const string ERR_PLAYER_HAS_GUILD = nameof(ERR_PLAYER_HAS_GUILD);
    public const string ERR_NAME_IS_BAD = nameof(ERR_NAME_IS_BAD);
    public const string ERR_NAME_HAS_TAG = nameof(ERR_NAME_HAS_TAG);
    public const string ERR_USED_NAME = nameof(ERR_USED_NAME);
    public const string ERR_MIN_LVL = nameof(ERR_MIN_LVL);
    public const string ERR_GUILD_IS_FULL = nameof(ERR_GUILD_IS_FULL);
    public const string ERR_GUILD_IS_CLOSED_TO_JOIN = nameof(ERR_GUILD_IS_CLOSED_TO_JOIN);
    public const string ERR_JOIN_ON_COOLDOWN = nameof(ERR_JOIN_ON_COOLDOWN);
    public const string ERR_MEMBER_NOT_FOUND = nameof(ERR_MEMBER_NOT_FOUND);
    public const string ERR_FORBIDDEN_BY_ROLE = nameof(ERR_FORBIDDEN_BY_ROLE);
    public const string ERR_ROLE_EQ_CURRENT = nameof(ERR_ROLE_EQ_CURRENT);
    public const string ERR_GUILD_NOT_FOUND = nameof(ERR_GUILD_NOT_FOUND);
    public const string ERR_NO_APPLICATION_UPDATE_PERFORMED = nameof(ERR_NO_APPLICATION_UPDATE_PERFORMED);

    public string? error;

    public static string CodeIn(string body)
    {
        try
        {
            return Engine.Json.Read<ServerError>(body)?.error is { Length: > 0 } code ? code : UNKOWN_ERROR;
        }
        catch (Engine.JsonRecordException)
        {
            return UNKOWN_ERROR;
        }
    }
}
