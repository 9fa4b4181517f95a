using Tarnwick.Engine;
using Tarnwick.Main.Onboarding;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

/// The one way to the servers. Calls wait in a line, one of them under way; the session is renewed unseen; what the player must know is said in plain words.
public sealed partial class NetworkHelper : Singleton<NetworkHelper>
{
    public sealed record QueuedNetworkConnection(
        INetworkConnection connection,
        NetworkCallback? callback,
        bool displayLoading,
        bool canRetry
    );

    static readonly List<string> retryError =
    [
        ServerError.NO_CONNECTION_ERROR,
        "INTERNAL_ERROR",
        "PLATFORM_ERROR",
        "SERVICE_UNAVAILABLE",
        ServerError.DISK_ERROR,
    ];

    /// For these the player has been asked whether to try again.
    public static bool IsKnownToPlayer(string? error) => error != null && retryError.Contains(error);

    /// Calls that wait for a new session, in the order in which they came.
    readonly List<QueuedNetworkConnection> waitingRefreshConnections = [];
    readonly Queue<QueuedNetworkConnection> networkConnectionQueue = [];
    QueuedNetworkConnection? currentConnection;
    NetworkLoadingLayer? overlay;

    /// Makes the layer that covers the screen while a call runs.
    public Func<SceneObject>? overlayPrefab;

    /// Heard with every success, before whoever made the call.
    public event NetworkCallback? genericNetworkCallback;

    /// Told the endpoint of each success, after its caller.
    public Action<ApiEndpoint>? OnConnectionCallback;

    public bool RefreshingToken { get; private set; }
    public float MinTresholdResponseTime { get; set; }
    public float MaxTresholdResponseTime { get; set; } = 10;

    protected override void OnStart()
    {
        if (overlayPrefab?.Invoke() is not { } layer)
            return;
        overlay = layer.Get<NetworkLoadingLayer>();
        layer.SetActive(false);
        Scenes.Active.Add(layer);
        layer.KeepAcrossScenes();
    }

    protected override void OnFrame()
    {
        if (currentConnection != null)
            return;
        if (networkConnectionQueue.TryDequeue(out var next))
        {
            currentConnection = next;
            Run(next);
        }
        else
            overlay?.DesactivateZQ();
    }

    public void Execute(
        INetworkConnection connection,
        NetworkCallback? callback = null,
        bool displayLoading = true,
        bool canRetry = true
    ) => networkConnectionQueue.Enqueue(new(connection, callback, displayLoading, canRetry));

    /// Beside the line.
    public void ExecuteImmediately(
        INetworkConnection connection,
        NetworkCallback? callback = null,
        bool displayLoading = true,
        bool canRetry = true
    ) => Run(new(connection, callback, displayLoading, canRetry));

    /// Once nothing else is to be done.
    public void ExecuteLowPrio(
        INetworkConnection connection,
        NetworkCallback? callback = null,
        bool displayLoading = true,
        bool canRetry = true
    )
    {
        StartRoutine(WhenIdle());

        System.Collections.IEnumerator WhenIdle()
        {
            do yield return null;
            while (networkConnectionQueue.Count > 0 || currentConnection != null);
            ExecuteImmediately(connection, callback, displayLoading, canRetry);
        }
    }

    /// The login chain makes these calls while everybody else waits for it.
    static bool RenewsSession(QueuedNetworkConnection entry) =>
        entry.connection.GetEndPoint()
            is ApiEndpoint.FEDERATED_AUTH
                or ApiEndpoint.API_STEAL_LOCK
                or ApiEndpoint.API_MAPPING_CHECK
                or ApiEndpoint.API_LOCK;

    void Run(QueuedNetworkConnection entry)
    {
        var renewsSession = RenewsSession(entry);
        if (RefreshingToken && !renewsSession)
        {
            waitingRefreshConnections.Add(entry);
            return;
        }
        // A renewal covers the screen for those who wait for it, and not by itself.
        if (RefreshingToken ? waitingRefreshConnections.Exists(c => c.displayLoading) : entry.displayLoading)
            overlay?.ActivateZQ();
        if (!renewsSession && User.instance?.IsAccountLoaded() == true && UserHelper.ShouldRefreshToken())
        {
            User.instance.LoginLog("Should refresh token");
            RefreshSession(entry);
            return;
        }
        StartRoutine(entry.connection.Execute(result => Handle(entry, result)));
    }

    /// Whoever needs a session waits; one renewal serves all.
    void RefreshSession(QueuedNetworkConnection entry)
    {
        waitingRefreshConnections.Add(entry);
        if (RefreshingToken)
            return;
        RefreshingToken = true;
        User.instance!.OnVornixTokenCallback = () =>
        {
            User.instance.OnVornixTokenCallback = null;
            RefreshingToken = false;
            var waiting = waitingRefreshConnections.ToArray();
            waitingRefreshConnections.Clear();
            foreach (var held in waiting)
                Run(held);
        };
        User.instance.RefreshVornixToken();
    }

    void Handle(QueuedNetworkConnection entry, NetworkResult result)
    {
        var connection = entry.connection;
        switch (result.error)
        {
            case null:
                try
                {
                    ParseMetadata(result.responseMetadata);
                    genericNetworkCallback?.Invoke(result);
                    entry.callback?.Invoke(result);
                    OnConnectionCallback?.Invoke(connection.GetEndPoint());
                }
                finally
                {
                    Free(entry);
                }
                break;
            // The login chain sees to its own calls.
            case ServerError.TTL_ERROR when User.instance != null && !RenewsSession(entry):
                User.instance.LoginLog($"TTL ERROR {connection.GetEndPoint()}");
                connection.DecrementCurrentTry();
                if (connection.GetNumRetriesLeft() < 0)
                    HandleError(entry, result);
                else
                    RefreshSession(entry);
                break;
            case ServerError.LOCK_ERROR:
                Stop();
                User.instance?.OnLockedOut();
                break;
            case ServerError.MAINTENANCE_MODE:
                Stop();
                User.instance?.OnMaitenance();
                break;
            case ServerError.INVALID_GAME_VERSION:
                Stop();
                User.instance?.OnInvalidGameVersion();
                break;
            case ServerError.NO_CONNECTION_ERROR when connection.GetNumRetriesLeft() >= 0:
                Run(entry);
                break;
            default:
                HandleError(entry, result);
                break;
        }
    }

    /// Nothing that waits has a future; a renewal under way ends with it.
    void Stop()
    {
        ClearCurrentConnections();
        if (RefreshingToken)
            OnErrorDuringTokenRefresh();
    }

    void Free(QueuedNetworkConnection entry)
    {
        if (currentConnection == entry)
            currentConnection = null;
    }

    static void ParseMetadata(BaseResponseMetadata? metadata)
    {
        if (metadata?.activeDataRevision is { Length: > 1 } revision)
            DLCManager.instance?.SetDLCActiveDataRevision(revision);
    }

    void HandleError(QueuedNetworkConnection entry, NetworkResult result)
    {
        Log.Error($"{entry.connection.GetEndPoint()}: {result.error}");
        if (!entry.canRetry || !IsKnownToPlayer(result.error))
        {
            HandleErrorValidated(entry, result);
            return;
        }
        var wasWaiting = overlay?.IsActivatedLocal() == true;
        var subject = result.error == ServerError.DISK_ERROR ? "DISK_ERROR" : "GENERIC_NETWORK_ERROR";
        var popup = GenericErrorPopup.ShowError(subject + "_TITLE", subject + "_TEXT", false, null);
        if (popup == null)
        {
            HandleErrorValidated(entry, result);
            return;
        }
        popup.AddRetryButton(_ =>
        {
            entry.connection.ResetRetryCount();
            if (wasWaiting)
                overlay?.ActivateLocal(true);
            Run(entry);
        });
        popup.AddCancelButton(_ =>
        {
            if (wasWaiting)
                overlay?.ActivateLocal(true);
            if (User.instance?.IsAccountLoaded() == true && FtueManager.instance?.isRunning == true)
            {
                Free(entry);
                FtueManager.instance.OnFTUEBreak();
                User.instance.ClearLoadedAccountAndRedirectToSplashScreen();
            }
            else
                HandleErrorValidated(entry, result);
        });
        // The scene may go under the question: then the call has failed, and the line moves on.
        popup.onDestroyWithoutActionCallback = _ => HandleErrorValidated(entry, result);
        popup.SetCanClickToClose(false);
        overlay?.DesactivateZQ();
        overlay?.DesactivateLocal();
    }

    void HandleErrorValidated(QueuedNetworkConnection entry, NetworkResult result)
    {
        try
        {
            entry.callback?.Invoke(result);
        }
        finally
        {
            Free(entry);
        }
    }

    public void ClearNetworkQueue() => networkConnectionQueue.Clear();

    public void ClearCurrentConnections()
    {
        networkConnectionQueue.Clear();
        currentConnection = null;
    }

    /// Nothing waits and nothing is under way.
    public bool IsIdle => currentConnection == null && networkConnectionQueue.Count == 0 && !RefreshingToken;

    /// No new session will come. Whoever waited for one is dropped, and the line is free again.
    public void OnErrorDuringTokenRefresh()
    {
        if (User.instance != null)
            User.instance.OnVornixTokenCallback = null;
        ClearCurrentConnections();
        RefreshingToken = false;
        waitingRefreshConnections.Clear();
    }

    public void DisplayLoadingOverlay(bool display, bool instant = false)
    {
        if (display)
            overlay?.ActivateLocal(instant);
        else
            overlay?.DesactivateLocal();
    }

    /// A screen asked for the layer, not a call.
    public bool IsWaitingLocally => overlay?.IsActivatedLocal() == true;

    public bool IsLoadingOverlayActive() => overlay.IsAlive() && overlay.IsActive();
}
