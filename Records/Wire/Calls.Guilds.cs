/*
 * Declares the calls around guilds, from finding and founding one to its applications, letters and
 * chat token. The type of a field decides what is read again after a lost answer: a GuildCall has
 * Part.Guild, which covers the guild and the account, and a Query has Part.Nothing. The HTTP
 * method does not tell the two apart, since SearchGuilds and GetGuildStatus are queries sent with
 * POST.
 */
using static Tarnwick.Records.Wire.ApiEndpoint;
using static Tarnwick.Records.Wire.NetworkMethod;

namespace Tarnwick.Records.Wire;

/// Guilds.
public static partial class Calls
{
    public static readonly Query<SearchRequest, GuildSearchResponse> SearchGuilds = new(POST, GUILD_SEARCH, "/api/guilds/search");
    public static readonly Query<BaseRequest, GuildGetResponse> GetGuild = new(GET, GUILD_GET, "/api/guilds/{0}");
    public static readonly Query<BaseRequest, GuildMembersResponse> GetGuildMembers = new(GET, GUILD_MEMBERS, "/api/guilds/{0}/members");
    public static readonly GuildCall<CreateRequest, GuildCreateResponse> CreateGuild = new(POST, GUILD_CREATE, "/accounts/guilds/create");
    /// <summary>
    /// Success does not prove membership: when the guild must accept the player first, the answer
    /// sets application.
    /// </summary>
    public static readonly GuildCall<GuildRequest, GuildJoinResponse> JoinGuild = new(POST, GUILD_JOIN, "/accounts/guilds/join");
    public static readonly Query<StatusRequest, GuildStatusResponse> GetGuildStatus = new(POST, GUILD_STATUS, "/api/guilds/player/status");
    /// <summary>
    /// Takes an APIRequest instead of a GuildRequest, so the guildId of that class is not part of
    /// it.
    /// </summary>
    public static readonly GuildCall<APIRequest, BaseResponse> LeaveGuild = new(POST, GUILD_LEAVE, "/api/guilds/leave");
    public static readonly GuildCall<RenameRequest, GuildCreateResponse> RenameGuild = new(POST, GUILD_RENAME, "/accounts/guilds/rename");
    public static readonly GuildCall<IconRequest, BaseResponse> ChangeGuildIcon = new(POST, GUILD_ICON, "/api/guilds/icon");
    public static readonly GuildCall<ChangeRoleRequest, GuildChangeRoleResponse> ChangeGuildRole = new(
        POST,
        GUILD_CHANGE_ROLE,
        "/api/guilds/role"
    );
    public static readonly GuildCall<AnnounceRequest, BaseResponse> AnnounceInGuild = new(POST, GUILD_ANNOUNCE, "/api/guilds/announcement");
    public static readonly GuildCall<SettingsRequest, BaseResponse> ChangeGuildSettings = new(POST, GUILD_SETTINGS, "/api/guilds/settings");
    public static readonly GuildCall<CancelApplicationRequest, BaseResponse> CancelApplication = new(
        POST,
        GUILD_CANCEL_APPLICATION,
        "/api/guilds/application/cancel"
    );
    public static readonly Query<BaseRequest, GuildApplicationResponse> GetApplications = new(
        GET,
        GUILD_APPLICATION,
        "/api/guilds/{0}/application"
    );
    /// <summary>
    /// Answers a whole list of players at once. Those who could not be accepted come back in
    /// issues, so look there even when the call itself succeeds.
    /// </summary>
    public static readonly GuildCall<UpdateApplicationRequest, GuildUpdateApplicationResponse> AcceptApplications = new(
        POST,
        GUILD_ACCEPT_APPLICATION,
        "/api/guilds/application/accept"
    );
    public static readonly GuildCall<UpdateApplicationRequest, GuildUpdateApplicationResponse> RefuseApplications = new(
        POST,
        GUILD_REFUSE_APPLICATION,
        "/api/guilds/application/reject"
    );
    /// <summary>
    /// The value for {0} lands in the query string, not in the path as with the guild's other GET
    /// calls.
    /// </summary>
    public static readonly Query<BaseRequest, ChatResponse> GetChatToken = new(GET, GET_CHAT_TOKEN, "/api/chat/get_token?user={0}");

    /// One rule of the server answers both: a letter to one member names the player.
    public static readonly GuildCall<GuildMailRequest, GuildApplicationResponse> WriteToMember = new(
        POST,
        GUILD_MAIL,
        "/api/guilds/mail/all"
    )
    {
        IsAnswerNeeded = true,
    };
    /// <summary>
    /// Shares address and types with WriteToMember and differs in its endpoint. The request's
    /// playerId stays null here, which addresses the whole guild.
    /// </summary>
    public static readonly GuildCall<GuildMailRequest, GuildApplicationResponse> WriteToGuild = new(
        POST,
        GUILD_MAIL_ALL,
        "/api/guilds/mail/all"
    )
    {
        IsAnswerNeeded = true,
    };
}
