using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The calls of guilds that differ from others, and what a refusal means.
public static class GuildNetworkHelper
{
    /// The server refused because the guild, a member or the player's role has changed since the screen was opened.
    public static bool IsStale(NetworkResult result) =>
        result.error is ServerError.ERR_GUILD_NOT_FOUND or ServerError.ERR_FORBIDDEN_BY_ROLE or ServerError.ERR_MEMBER_NOT_FOUND;

    /// Is sent at once, outside the queue.
    public static void GetGuild(string id, Action<NetworkResult<GuildGetResponse>> callback) =>
        NetworkHelper.instance.ExecuteImmediately(
            new NetworkConnection<GuildGetResponse>(Calls.GetGuild) { getAdditionalData = id },
            callback,
            displayLoading: false
        );

    public static void GetMembers(long id, bool displayLoading, Action<NetworkResult<GuildMembersResponse>> callback) =>
        NetworkHelper.instance.Execute(
            new NetworkConnection<GuildMembersResponse>(Calls.GetGuildMembers) { getAdditionalData = id.ToString() },
            callback,
            displayLoading
        );

    public static void Status(string player, Action<NetworkResult<GuildStatusResponse>> callback, bool loading) =>
        NetworkHelper.instance.ExecuteImmediately(
            new NetworkConnection<GuildStatusResponse>(Calls.GetGuildStatus, new StatusRequest { playerId = player }),
            callback,
            displayLoading: loading
        );

    public static void Status(Action<NetworkResult<GuildStatusResponse>> callback, bool loading) =>
        Status(UserHelper.GetUserId(), callback, loading);

    public static void Leave(Action<NetworkResult<BaseResponse>> callback) =>
        NetworkHelper.instance.Execute(
            new NetworkConnection<BaseResponse>(Calls.LeaveGuild, new APIRequest())
            {
                headers = new() { ["x-zq-uid"] = UserHelper.GetUserId() },
            },
            callback
        );

    /// <param name="isQuiet">asks behind the player's back, who hears nothing of a failure either</param>
    public static void GetApplications(long id, Action<NetworkResult<GuildApplicationResponse>> callback, bool isQuiet = false) =>
        NetworkHelper.instance.Execute(
            new NetworkConnection<GuildApplicationResponse>(Calls.GetApplications) { getAdditionalData = id.ToString() },
            callback,
            displayLoading: !isQuiet,
            canRetry: !isQuiet
        );
}
