/*
 * Finds the address of an endpoint for code that has no call object at hand. The table starts with
 * the reserved addresses and is completed by reflection over the public static fields of Calls, so
 * a newly declared call needs no entry here. It is built once, at the first PathOf.
 */
using System.Reflection;
using static Tarnwick.Records.Wire.ApiEndpoint;

namespace Tarnwick.Records.Wire;

public static partial class Calls
{
    /// Addresses of calls that are not built yet. Remove them here when you declare the call.
    static readonly Dictionary<ApiEndpoint, string> reserved = new()
    {
        [ACCOUNT_AUTHENTICATE] = "/accounts/authenticate",
        [ACCOUNT_REGISTER] = "/accounts/register",
        [API_EXPIRE_ZQ_TOKEN] = "/api/auth/expire",
        [API_BIND_SNS] = "/api/auth/rebindTokens",
        [API_AUTHORIZE_DEVICE] = "/api/auth/authorize/device",
        [API_REFRESH_DEVICE] = "/api/auth/refresh/device",
        [ACCOUNT_REMOVE_TEAM] = "/accounts/removeTeam",
        [ACCOUNT_COLLECT_ACHIEVEMENT] = "/accounts/completeAchievement",
        [API_BALANCE_CHANGED_100110] = "/api/app/point/balance_changed/100110",
        [CHECK_BALANCE] = "/accounts/balanceChanged",
        [CHECK_IAP_CHANGES] = "/accounts/iapChanges",
        [ACCOUNT_EVENT_TUTO_START] = "/accounts/startTutorial",
        [GUILD_LOGS] = "/api/guilds/{0}/logs",
        [FEDERATED_BIND] = "/api/auth/bind/firebase",
        [LEADERBOARD_ROOMS_SCORES_PLAYERS] = "/api/leaderboards/rooms/scores/players",
    };

    /// <summary>
    /// Lazy, because the static fields of a partial class spread over files are initialized in no
    /// defined order. A table built along with them could miss calls that are still null.
    /// </summary>
    static readonly Lazy<Dictionary<ApiEndpoint, string>> paths = new(() =>
    {
        var all = new Dictionary<ApiEndpoint, string>(reserved);
        // Calls in private fields or in properties are not found. A call replaces a reserved
        // address of the same endpoint. Of several calls with one endpoint the last one read wins,
        // which is harmless for DIRECT_URL, as its three calls all have "{0}".
        foreach (var field in typeof(Calls).GetFields(BindingFlags.Static | BindingFlags.Public))
            if (field.GetValue(null) is WireCall call)
                all[call.Endpoint] = call.Path;
        return all;
    });

    /// <summary>
    /// Throws a KeyNotFoundException for an endpoint that is neither reserved nor declared. A {0}
    /// is still in the result, as in "/api/guilds/{0}/logs" for GUILD_LOGS.
    /// </summary>
    public static string PathOf(ApiEndpoint endpoint) => paths.Value[endpoint];
}
