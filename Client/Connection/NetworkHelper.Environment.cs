/*
 * Picks the base address for a call and keeps the game and CDN addresses up to date.
 * NetworkConnection gets its URL from GetUrl, which combines a base address with the path of the
 * endpoint. UpdateEnvironment stores the addresses that a status answer lists, and
 * CheckAndUpdateCurrentEnvironment requests that answer at intervals. While somebody is signed in,
 * a changed game address goes to the session instead of being stored here.
 */
using Tarnwick.Engine;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The addresses of the servers. They are requested at the start, and regularly while the game runs.
public sealed partial class NetworkHelper
{
    const string dlcServerUrlRevisionSuffix = "-2021329a1212";
    const float delayBetweenStatusCheck = 400;

    public string baseRegistryUrl = "";

    /// <summary>
    /// Changed only by UpdateEnvironment, so calls to the game server need an environment with a
    /// GAME service first.
    /// </summary>
    static string activeBaseServerUrl = ".";
    double nextStatusCheckTime;

    public static string DLCServerUrl { get; private set; } = "./";
    public AppEnvInfo? CurrentEnvironment { get; private set; }

    /// <summary>
    /// The name of the enum member decides the server: REGISTRY_FIND_ENVIRONMENT goes to
    /// baseRegistryUrl, API_STATUS to the game server. Renaming a member can therefore redirect its
    /// call.
    /// </summary>
    public static string GetServerUrl(ApiEndpoint endpoint) =>
        (endpoint.ToString().StartsWith("REGISTRY_", StringComparison.Ordinal) ? instance.baseRegistryUrl : activeBaseServerUrl)
        + Calls.PathOf(endpoint);

    public static string GetServerUrl(string? targetUrl, ApiEndpoint endpoint) =>
        targetUrl != null ? targetUrl + Calls.PathOf(endpoint) : GetServerUrl(endpoint);

    /// The full URL of a call. The addition only applies to the path, not to a given URL.
    internal static string GetUrl(string? targetUrl, ApiEndpoint endpoint, string addition) =>
        endpoint == ApiEndpoint.DIRECT_URL ? targetUrl + addition : GetServerUrl(targetUrl, endpoint).Replace("{0}", addition);

    /// <summary>
    /// Has two effects: NetworkConnection sends these calls without token and account number, and
    /// NetworkHelper.Run lets them pass during a renewal. A call that the renewal itself makes
    /// would otherwise wait for its own end.
    /// </summary>
    internal static bool IsWithoutSession(ApiEndpoint endpoint) =>
        endpoint
            is ApiEndpoint.DIRECT_URL
                or ApiEndpoint.API_MAPPING_CHECK
                or ApiEndpoint.API_BIND_SNS
                or ApiEndpoint.API_REFRESH_DEVICE
                or ApiEndpoint.API_STATUS
                or ApiEndpoint.API_SCHEDULER_SEARCH
                or ApiEndpoint.FEDERATED_AUTH
                or ApiEndpoint.FEDERATED_BIND;

    /// <summary>
    /// Tries up to four times, then passes the error to the callback without asking the player. The
    /// branch is escaped because it may contain characters with a meaning in a URL: "a/b" becomes
    /// "a%2Fb".
    /// </summary>
    public void GetCurrentServerFromRegistry(Action<NetworkResult<DefaultServerResponse>> callback) =>
        Execute(
            new NetworkConnection<DefaultServerResponse>(Calls.FindServer)
            {
                numRetries = 3,
                idempotencyEnabled = false,
                getAdditionalData =
                    $"?appId={GameConstants.appId}&version={Uri.EscapeDataString(Versioning.GetBuildBranch())}-{Versioning.GetGameVersion()}-{Versioning.GetPlatform()}",
            },
            callback,
            displayLoading: false,
            canRetry: false
        );

    /// <summary>
    /// A service missing from the list keeps its earlier address; if one is listed twice, the last
    /// entry counts.
    /// </summary>
    public void UpdateEnvironment(AppEnvInfo environment)
    {
        CurrentEnvironment = environment;
        foreach (var service in environment.endpoints)
        {
            if (service.name == Service.GAME)
                activeBaseServerUrl = service.urlPrefix;
            if (service.name == Service.CDN)
                DLCServerUrl = service.urlPrefix + dlcServerUrlRevisionSuffix;
        }
    }

    /// <summary>
    /// Without canRetry there is a single attempt and no question to the player, so a failure
    /// reaches the callback at once.
    /// </summary>
    public void GetCurrentEnvironmentStatus(Action<NetworkResult<ServerStatusResponse>> callback, bool canRetry) =>
        Execute(
            new NetworkConnection<ServerStatusResponse>(Calls.GetStatus)
            {
                numRetries = canRetry ? 3 : 0,
                idempotencyEnabled = false,
                getAdditionalData = "?appId=" + GameConstants.appId,
            },
            callback,
            displayLoading: false,
            canRetry
        );

    /// Checks whether a server is available.
    public static void GetEnvironmentStatus(ServerEnvironment server, Action<NetworkResult<ServerStatusResponse>> callback) =>
        instance.Execute(
            new NetworkConnection<ServerStatusResponse>(Calls.GetStatusOf)
            {
                idempotencyEnabled = false,
                targetUrl = server.GetStatusEndpoint(),
                getAdditionalData = "?appId=" + GameConstants.appId,
            },
            callback,
            displayLoading: false
        );

    /// The servers and their content have been checked again.
    public event Action<AppEnvInfo>? EnvironmentRead;

    /// Checks for a changed server address and newer content.
    public void CheckAndUpdateCurrentEnvironment(bool force)
    {
        if (!force && Clock.Real < nextStatusCheckTime)
            return;
        // Set before the answer arrives, so unforced checks do not pile up behind a slow one, and
        // a failed check also waits the full delay.
        nextStatusCheckTime = Clock.Real + delayBetweenStatusCheck;
        GetCurrentEnvironmentStatus(
            result =>
            {
                if (!result.Succeeded(out ServerStatusResponse? status))
                    return;
                // Listeners run before the new addresses are stored, so CurrentEnvironment and
                // DLCServerUrl still hold the old values for them.
                EnvironmentRead?.Invoke(status.app);
                // Storing a new game address now would send the calls of the running session to
                // another server. A change of the CDN alone is stored even while somebody is
                // signed in. HasAccount implies that Session is not null.
                if (HasAccount && status.app.endpoints.Exists(s => s.name == Service.GAME && s.urlPrefix != activeBaseServerUrl))
                    Session!.OnServerUpdate();
                else
                    UpdateEnvironment(status.app);
            },
            false
        );
    }
}
