using System.Reflection;
using Tarnwick.Client;
using Tarnwick.Engine;
using Tarnwick.Records.Wire;
using static Tarnwick.Records.Wire.ApiEndpoint;

namespace Tarnwick.Tests.Main.Network;

/// What the player notices of each call. Most calls cover the screen, are sent a second time if the connection is lost, and then ask the
/// player whether to go on trying. Exceptions are listed here. Looks at the open calls in each frame.
sealed class CallHabits(ISet<string> unusual) : Component
{
    /// The player can go on playing, and is not told if they fail.
    static readonly ApiEndpoint[] background =
    [
        ACCOUNT_GENRATE_UPLOAD_URL,
        ACCOUNT_NOTIFY_UPLOAD_DONE,
        API_SCHEDULER_SEARCH,
        API_STATUS,
        API_UGC_READ,
        API_UGC_WRITE,
        GET_CHAT_TOKEN,
        GET_ONLINE_TIME,
        LEADERBOARD_SCORES_PLAYERS,
        NOTIFICATION_INBOX_DELETE,
        NOTIFICATION_INBOX_READ,
        NOTIFICATION_LIST,
        REGISTRY_FIND_ENVIRONMENT,
        SEGMENT_UPLOAD,
        SET_ONLINE_TIME,
    ];

    /// Their screens have a message of their own, and the player presses again.
    static readonly ApiEndpoint[] withOwnMessage =
    [
        ACCOUNT_BATTLE_START,
        ACCOUNT_CASTLE_START_BATTLE,
        ACCOUNT_CASTLE_USE_POTION,
        ACCOUNT_INBOX_COLLECTGIFT,
        ACCOUNT_INSTANT_REPLAY,
        ACCOUNT_INSTANT_REPLAY_REFRESH,
        ACCOUNT_MINIGAME_END,
        ACCOUNT_SHOP_ADS_PLAY,
        ACCOUNT_SHOP_ADS_REWARDED,
        ACCOUNT_SHOP_IAP_CANCEL,
        ACCOUNT_SHOP_IAP_RESERVE,
        ACCOUNT_SHOP_IAP_VALIDATE,
        API_CHANGE_PICTURE,
        API_RENAME_PROFILE,
        LEADERBOARD_RANGE,
        LEADERBOARD_ROOMS_RANGE,
        UPDATE_ACCOUNT,
    ];

    /// Sent by the screen of the guild and by what runs behind it, for example.
    static readonly ApiEndpoint[] various =
    [
        ACCOUNT_CASTLE_MOVETOCELL,
        ACCOUNT_LOAD,
        ACCOUNT_TUTORIAL_SAVE_SEQUENCE,
        DIRECT_URL,
        GUILD_APPLICATION,
        GUILD_GET,
        GUILD_MEMBERS,
        GUILD_STATUS,
        LEADERBOARD_RANKS,
        LEADERBOARD_ROOMS_RANKS,
    ];

    static readonly Dictionary<ApiEndpoint, int> repetitions = new()
    {
        [API_STATUS] = 0,
        [API_UGC_READ] = 0,
        [API_UGC_WRITE] = 3,
        [REGISTRY_FIND_ENVIRONMENT] = 3,
    };

    static readonly FieldInfo open = typeof(NetworkHelper).GetField("open", BindingFlags.Instance | BindingFlags.NonPublic)!;

    protected override void OnFrame()
    {
        if (NetworkHelper.instance is { } network)
            foreach (var call in (List<NetworkHelper.QueuedNetworkConnection>)open.GetValue(network)!)
                Check(call);
    }

    void Check(NetworkHelper.QueuedNetworkConnection call)
    {
        var endpoint = call.connection.GetEndPoint();
        var repeats = (int)call.connection.GetType().GetProperty("numRetries")!.GetValue(call.connection)!;
        if (repeats != repetitions.GetValueOrDefault(endpoint, 1))
            unusual.Add($"{endpoint} is repeated {repeats} times");
        if (various.Contains(endpoint))
            return;
        var isSilent = background.Contains(endpoint);
        if (call.displayLoading == isSilent)
            unusual.Add($"{endpoint} {(isSilent ? "covers the screen" : "leaves the screen free")}");
        if (call.canRetry == (isSilent || withOwnMessage.Contains(endpoint)))
            unusual.Add($"{endpoint} {(call.canRetry ? "asks the player after a failure" : "does not ask the player after a failure")}");
    }
}
