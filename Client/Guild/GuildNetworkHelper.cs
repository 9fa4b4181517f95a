using Tarnwick.Records.Guilds;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

public static class GuildNetworkHelper
{
    public static void Search(string name, NetworkCallback callback) => Calls.SearchGuilds.Send(new() { name = name }, callback);

    /// Is sent at once, outside the queue.
    public static void GetGuild(string id, NetworkCallback callback) =>
        NetworkHelper.instance.ExecuteImmediately(
            new NetworkConnection<GuildGetResponse>(Calls.GetGuild) { getAdditionalData = id },
            callback,
            displayLoading: false
        );

    public static void GetMembers(long id, bool displayLoading, NetworkCallback callback) =>
        NetworkHelper.instance.Execute(
            new NetworkConnection<GuildMembersResponse>(Calls.GetGuildMembers) { getAdditionalData = id.ToString() },
            callback,
            displayLoading
        );

    public static void Create(string name, GuildInfo.Icon icon, NetworkCallback callback) =>
        Calls.CreateGuild.Send(new() { name = name, icon = icon.Serialize() }, callback);

    public static void Join(long id, NetworkCallback callback) => Calls.JoinGuild.Send(new() { guildId = id }, callback);

    public static void Status(string player, NetworkCallback callback, bool loading) =>
        NetworkHelper.instance.ExecuteImmediately(
            new NetworkConnection<GuildStatusResponse>(Calls.GetGuildStatus, new StatusRequest { playerId = player }),
            callback,
            displayLoading: loading
        );

    public static void Status(NetworkCallback callback, bool loading) => Status(UserHelper.GetUserId(), callback, loading);

    public static void Leave(NetworkCallback callback) =>
        NetworkHelper.instance.Execute(
            new NetworkConnection<BaseResponse>(Calls.LeaveGuild, new APIRequest())
            {
                headers = new() { ["x-zq-uid"] = UserHelper.GetUserId() },
            },
            callback
        );

    public static void Rename(long id, string name, NetworkCallback callback) =>
        Calls.RenameGuild.Send(new() { guildId = id, name = name }, callback);

    public static void ChangeIcon(GuildInfo.Icon icon, long id, NetworkCallback callback) =>
        Calls.ChangeGuildIcon.Send(new() { guildId = id, icon = icon.Serialize() }, callback);

    public static void ChangeRole(long id, string player, GuildInfo.Role role, NetworkCallback callback) =>
        Calls.ChangeGuildRole.Send(new() { guildId = id, member = new(player, role) }, callback);

    public static void Announce(string text, long id, NetworkCallback callback) =>
        Calls.AnnounceInGuild.Send(new() { guildId = id, ann = text }, callback);

    public static void Settings(GuildInfo.Settings settings, long id, NetworkCallback callback) =>
        Calls.ChangeGuildSettings.Send(new() { guildId = id, settings = settings }, callback);

    public static void CancelApplication(long guild, long id, NetworkCallback callback) =>
        Calls.CancelApplication.Send(new() { guildId = guild, id = id }, callback);

    public static void GetApplications(long id, NetworkCallback callback) =>
        NetworkHelper.instance.Execute(
            new NetworkConnection<GuildApplicationResponse>(Calls.GetApplications) { getAdditionalData = id.ToString() },
            callback
        );

    public static void UpdateApplications(long id, List<string> players, bool accept, NetworkCallback callback) =>
        (accept ? Calls.AcceptApplications : Calls.RefuseApplications).Send(new() { guildId = id, playerIds = players }, callback);

    /// Without a player, to the whole guild. A letter whose answer was lost arrives only once if it is sent again.
    public static void Message(long id, string? player, string title, string body, NetworkCallback callback) =>
        NetworkHelper.instance.Execute(
            new NetworkConnection<GuildApplicationResponse>(
                Calls.WriteToGuild,
                new GuildMailRequest
                {
                    guildId = id,
                    playerId = player,
                    title = title,
                    body = body,
                }
            )
            {
                isAnswerNeeded = true,
            },
            callback
        );
}
