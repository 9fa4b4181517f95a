/*
 * Carries the messages around a player's account: loading, registering, updating and deleting it,
 * identifying the player, handing out a token with its session, and reporting tutorial steps. The
 * types hold data without logic. Their strings start empty rather than null, while nullable
 * members such as account may be missing from an answer and need a check.
 */
namespace Tarnwick.Records.Wire;

public sealed class AccountLoadRequest : BaseRequest
{
    public string platform = "";
    public string langKey = "";
}

public sealed class AccountLoadResponse : BaseResponse
{
    public Account? account;
}

public sealed class AccountRegisterRequest : BaseRequest
{
    public string deviceId = "";
    public string platform = "";
    public string langKey = "";
    /// <summary>
    /// Optional, unlike the other fields: null names no template.
    /// </summary>
    public string? desiredPlayerTemplate;
}

public sealed class DeleteAccountRequest : BaseRequest
{
    public Dictionary<string, string> opts = [];
}

/// The delay in minutes after which a deleted account is erased.
public sealed class DeleteAccountConfigResponse : BaseResponse
{
    public int delay;
}

/// What a program tells the identity service of its player.
public sealed class IdentityRequest : BaseRequest
{
    public string userId = "";
    public string secret = "";
    public string provider = "";
    public string name = "";
    public string word = "";

    /// The player has typed the word twice, so it may become that of a new name.
    public bool isWordRepeated;
}

public sealed class IdentityResponse : BaseResponse
{
    public string userId = "";
    public string secret = "";
    public string token = "";
    public List<string> providers = [];
}

public sealed class ZQTokenResponse : BaseResponse
{
    public string token = "";
    /// <summary>
    /// May be null even when token is filled, as the two are set independently.
    /// </summary>
    public Session? session;
}

public sealed class Session
{
    /// Seconds since 1970.
    public string expirationTime = "";
    public string userId = "";
    public string accountId = "";
}

public sealed class MappingCheckResponse : BaseResponse
{
    public string externalId = "";
    public string playerId = "";
}

public class TutorialSequenceRequest : BaseRequest
{
    public string tutorialSequenceName = "";
}

/// <summary>
/// Inherits the sequence's name, so a step is identified by both strings together.
/// </summary>
public sealed class TutorialStepRequest : TutorialSequenceRequest
{
    public string tutorialStepName = "";
}

public sealed class UpdateAccountRequest : BaseRequest
{
    public string platform = "";
}

public sealed class UpdateAccountResponse : BaseLootResponse
{
    public AccountDailyLoginManager? dailyLoginManager;

    /// <summary>
    /// Set on construction, so loot in this answer counts as a daily login reward unless someone
    /// changes it.
    /// </summary>
    public UpdateAccountResponse() => baseSource = ReceivableSourceEnum.DAILY_LOGIN;
}
