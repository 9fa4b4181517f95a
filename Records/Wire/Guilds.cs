/*
 * Holds the requests and answers of the guild calls. Requests about an existing guild mostly
 * extend GuildRequest for its guildId, while those that cost something extend PurchaseRequest. Ids
 * of guilds and applications start at −1 and must be set before sending. Answers leave the guild
 * null when none was sent, so check it before use.
 */
using Tarnwick.Records.Core;
using Tarnwick.Records.Guilds;

namespace Tarnwick.Records.Wire;

public sealed class SearchRequest : APIRequest
{
    public string name = "";
}

public class GuildRequest : APIRequest
{
    public long guildId = -1;
}

public sealed class StatusRequest : APIRequest
{
    public string playerId = "";
}

public sealed class CreateRequest : PurchaseRequest
{
    public string name = "";
    public string icon = "";
    public string appId = GameConstants.appId;
    public GuildInfo.Settings settings = new();
}

/// <summary>
/// Extends PurchaseRequest, as renaming has a price, and therefore declares guildId itself instead
/// of inheriting it from GuildRequest.
/// </summary>
public sealed class RenameRequest : PurchaseRequest
{
    public string name = "";
    public string appId = GameConstants.appId;
    public long guildId = -1;
}

public sealed class IconRequest : GuildRequest
{
    public string icon = "";
}

public sealed class ChangeRoleRequest : GuildRequest
{
    public GuildInfo.Member member = new();
}

public sealed class AnnounceRequest : GuildRequest
{
    public string ann = "";
}

public sealed class SettingsRequest : GuildRequest
{
    public GuildInfo.Settings settings = new();
}

public sealed class CancelApplicationRequest : GuildRequest
{
    /// <summary>
    /// The id of the application, sent in addition to the inherited guildId.
    /// </summary>
    public long id = -1;
}

public sealed class UpdateApplicationRequest : GuildRequest
{
    public List<string> playerIds = [];
}

/// A letter to the whole guild, or to one player.
public sealed class GuildMailRequest : GuildRequest
{
    public string title = "";
    public string body = "";
    /// <summary>
    /// Null for a letter to the whole guild; set, it names the one recipient.
    /// </summary>
    public string? playerId;
}

public sealed class GuildSearchResponse : BaseResponse
{
    public List<GuildInfo> list = [];
}

public sealed class GuildMembersResponse : BaseResponse
{
    public List<GuildInfo.Member> list = [];
}

/// <summary>
/// Answers both founding and renaming. It extends BaseLootResponse, so the price can arrive as
/// changes along with the guild.
/// </summary>
public sealed class GuildCreateResponse : BaseLootResponse
{
    public GuildInfo? guild;

    /// When the player may join or found a guild again, in server milliseconds.
    public long joinTime;
}

public sealed class GuildGetResponse : BaseResponse
{
    public GuildInfo? guild;
}

public sealed class GuildChangeRoleResponse : BaseResponse
{
    public GuildInfo.Member? member;
}

public sealed class GuildJoinResponse : BaseResponse
{
    public GuildInfo? guild;

    /// Set when the guild must accept the player first.
    public GuildInfo.Application? application;
    public GuildInfo.Role role;
    /// <summary>
    /// The same kind of time as in GuildCreateResponse: server milliseconds, to be compared with
    /// the server's clock and not with the device's.
    /// </summary>
    public long joinTime;
}

public sealed class GuildStatusResponse : BaseResponse
{
    public GuildInfo? guild;
    public GuildInfo.Application? app;
    public GuildInfo.Role role;
    public long joinTime;
}

/// <summary>
/// Answers GetApplications and also both calls that write letters, so a change to it affects all
/// three.
/// </summary>
public sealed class GuildApplicationResponse : BaseResponse
{
    public List<string> playerIds = [];
}

public sealed class GuildUpdateApplicationResponse : BaseResponse
{
    /// An application that could not be answered, and why.
    public sealed class Issue
    {
        public string playerId = "";
        public string errMsg = "";
    }

    /// <summary>
    /// One entry for each player whose application failed. An accepted list of three with one issue
    /// means that the other two went through.
    /// </summary>
    public List<Issue> issues = [];
    public GuildInfo? guild;
}
