/*
 * Holds the plain records of the login calls, from loading, registering or deleting an account to
 * tokens and id mappings, with no logic of their own.
 */
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

public sealed class AccountLoadRequest : BaseRequest
{
    public string platform = "";
}

public sealed class AccountLoadResponse : BaseResponse
{
    public Account? account;
}

public sealed class AccountRegisterRequest : BaseRequest
{
    public string deviceId = "",
        platform = "",
        langKey = "";
    public string? desiredPlayerTemplate;
}

public sealed class DeleteAccountRequest : BaseRequest
{
    public Dictionary<string, string> opts = [];
}

public sealed class ZQTokenResponse : BaseResponse
{
    public string token = "";
    public Session? session;
}

/// <summary>
/// The expiry is text, so turn it into a number before comparing: as text, "999" sorts after
/// "1000".
/// </summary>
public sealed class Session
{
    /// Seconds since 1970.
    public string expirationTime = "";
    public string userId = "",
        accountId = "";
}

public sealed class MappingCheckResponse : BaseResponse
{
    public string externalId = "",
        playerId = "";
}
