using Tarnwick.Engine;
using Tarnwick.Main.Onboarding;
using Tarnwick.Main.Player;
using Tarnwick.Main.UI;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Network;

/// The one way to the servers. Calls wait in a line, one of them under way; the session is renewed unseen.
/// Every call ends in <see cref="End"/>: answered, refused or lost. One that is still open when the session ends is dropped, and its caller hears nothing.
public sealed partial class NetworkHelper : Singleton<NetworkHelper>
{
    public sealed class QueuedNetworkConnection(
        INetworkConnection connection,
        NetworkCallback? callback,
        bool displayLoading,
        bool canRetry
    )
    {
        public readonly INetworkConnection connection = connection;
        public readonly NetworkCallback? callback = callback;
        public readonly bool displayLoading = displayLoading;
        public readonly bool canRetry = canRetry;

        /// Waits for the calls before it, and the next ones wait for it.
        public bool isInLine;

        /// An attempt got no answer, so the server may have acted on it.
        public bool mayHaveCounted;
        public Routine? attempt;
    }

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

    /// All calls that have not ended, oldest first.
    readonly List<QueuedNetworkConnection> open = [];

    /// Those that wait for a new session.
    readonly List<QueuedNetworkConnection> waitingRefreshConnections = [];
    QueuedNetworkConnection? currentConnection;

    /// Calls whose answer is still missed. The same call made again is sent as the first one: it gets that answer, and nothing is paid twice.
    readonly List<INetworkConnection> lost = [];

    /// When to read the account, which the server may have changed unheard. Nothing while the game knows what the server knows.
    double? nextReading;
    const double readingPause = 5;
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
        if (currentConnection == null && open.Find(c => c.isInLine) is { } next)
            Run(currentConnection = next);
        if (nextReading <= Clock.Real && !open.Exists(c => c.connection.GetEndPoint() == ApiEndpoint.ACCOUNT_LOAD))
        {
            nextReading = Clock.Real + readingPause;
            User.instance?.CatchUp();
        }
        CoverScreen();
    }

    /// What the player has asked for covers the screen from the press to the answer, unless there is a question to answer.
    void CoverScreen()
    {
        if (open.Exists(IsWaitedFor) && MenuManager.instance?.CurrentSceneHistory.Popups.Any(p => p is GenericErrorPopup) != true)
            overlay?.ActivateZQ();
        else
            overlay?.DesactivateZQ();
    }

    /// A renewal covers the screen for those who wait for it, and not by itself.
    bool IsWaitedFor(QueuedNetworkConnection entry) => entry.displayLoading && !(RefreshingToken && IsFreeOfSession(entry));

    public void Execute(INetworkConnection connection, NetworkCallback? callback = null, bool displayLoading = true, bool canRetry = true)
    {
        Open(connection, callback, displayLoading, canRetry).isInLine = true;
        CoverScreen();
    }

    /// Beside the line.
    public void ExecuteImmediately(
        INetworkConnection connection,
        NetworkCallback? callback = null,
        bool displayLoading = true,
        bool canRetry = true
    ) => Run(Open(connection, callback, displayLoading, canRetry));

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
            while (open.Exists(c => c.isInLine));
            ExecuteImmediately(connection, callback, displayLoading, canRetry);
        }
    }

    QueuedNetworkConnection Open(INetworkConnection connection, NetworkCallback? callback, bool displayLoading, bool canRetry)
    {
        if (lost.Find(c => c.Content == connection.Content) is { } first)
            (connection = first).ResetRetryCount();
        // A battle that begins ends the one before.
        else if (connection.isAnswerNeeded)
            lost.RemoveAll(c => c.GetEndPoint() == connection.GetEndPoint());
        var entry = new QueuedNetworkConnection(connection, callback, displayLoading, canRetry);
        open.Add(entry);
        return entry;
    }

    /// The login chain makes these calls while everybody else waits for it.
    static bool IsFreeOfSession(QueuedNetworkConnection entry) =>
        entry.connection.GetEndPoint() is var endpoint
        && (IsWithoutSession(endpoint) || endpoint is ApiEndpoint.API_STEAL_LOCK or ApiEndpoint.API_LOCK);

    void Run(QueuedNetworkConnection entry)
    {
        if (IsFreeOfSession(entry))
            Try(entry);
        else if (RefreshingToken)
            waitingRefreshConnections.Add(entry);
        else if (User.instance?.IsAccountLoaded() == true && UserHelper.ShouldRefreshToken())
        {
            User.instance.LoginLog("Should refresh token");
            RefreshSession(entry);
        }
        else
            Try(entry);
    }

    void Try(QueuedNetworkConnection entry) => entry.attempt = StartRoutine(entry.connection.Execute(result => Handle(entry, result)));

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
        entry.mayHaveCounted |= result.error == ServerError.NO_CONNECTION_ERROR;
        switch (result.error)
        {
            // The login chain sees to its own calls.
            case ServerError.TTL_ERROR when User.instance != null && !IsFreeOfSession(entry):
                User.instance.LoginLog($"TTL ERROR {connection.GetEndPoint()}");
                connection.DecrementCurrentTry();
                if (connection.GetNumRetriesLeft() < 0)
                    HandleError(entry, result);
                else
                    RefreshSession(entry);
                break;
            case ServerError.LOCK_ERROR:
                ClearCurrentConnections();
                User.instance?.OnLockedOut();
                break;
            case ServerError.MAINTENANCE_MODE:
                ClearCurrentConnections();
                User.instance?.OnMaitenance();
                break;
            case ServerError.INVALID_GAME_VERSION:
                ClearCurrentConnections();
                User.instance?.OnInvalidGameVersion();
                break;
            case ServerError.NO_CONNECTION_ERROR when connection.GetNumRetriesLeft() >= 0:
                Run(entry);
                break;
            case null:
                End(entry, result);
                break;
            default:
                HandleError(entry, result);
                break;
        }
    }

    void HandleError(QueuedNetworkConnection entry, NetworkResult result)
    {
        Log.Error($"{entry.connection.GetEndPoint()}: {result.error}");
        var subject = result.error == ServerError.DISK_ERROR ? "DISK_ERROR" : "GENERIC_NETWORK_ERROR";
        var wasWaiting = IsWaitingLocally;
        if (
            !entry.canRetry
            || !IsKnownToPlayer(result.error)
            || GenericErrorPopup.ShowError(subject + "_TITLE", subject + "_TEXT", false, null) is not { } popup
        )
        {
            End(entry, result);
            return;
        }
        popup.AddRetryButton(_ =>
            Answer(() =>
            {
                entry.connection.ResetRetryCount();
                Run(entry);
            })
        );
        popup.AddCancelButton(_ =>
            Answer(() =>
            {
                if (User.instance?.IsAccountLoaded() == true && FtueManager.instance?.isRunning == true)
                    User.instance.ClearLoadedAccountAndRedirectToSplashScreen();
                else
                    End(entry, result);
            })
        );
        // The scene may go under the question: then the call has failed, and the line moves on.
        popup.onDestroyWithoutActionCallback = _ => Answer(() => End(entry, result));
        popup.SetCanClickToClose(false);
        DisplayLoadingOverlay(false);

        void Answer(Action choice)
        {
            if (!open.Contains(entry))
                return;
            DisplayLoadingOverlay(wasWaiting, true);
            choice();
        }
    }

    /// The one place where a call ends. After a lost one the account is read before anybody hears of it.
    void End(QueuedNetworkConnection entry, NetworkResult result)
    {
        var connection = entry.connection;
        var isLost = result.error == null ? result.responseData == null : entry.mayHaveCounted;
        lost.Remove(connection);
        if (!isLost || !ChangesAccount(connection.GetEndPoint()) || User.instance?.IsAccountLoaded() != true)
        {
            Close(entry, result);
            return;
        }
        lost.Add(connection);
        nextReading = Clock.Real + readingPause;
        User.instance.ReadAccount(_ =>
        {
            result.isAccountRead = nextReading == null;
            Close(entry, result);
        });
    }

    static bool ChangesAccount(ApiEndpoint endpoint) =>
        endpoint != ApiEndpoint.ACCOUNT_LOAD && Calls.PathOf(endpoint).StartsWith("/accounts/", StringComparison.Ordinal);

    void Close(QueuedNetworkConnection entry, NetworkResult result)
    {
        open.Remove(entry);
        if (currentConnection == entry)
            currentConnection = null;
        var endpoint = entry.connection.GetEndPoint();
        if (result.error == null)
        {
            ParseMetadata(result.responseMetadata);
            genericNetworkCallback?.Invoke(result);
        }
        entry.callback?.Invoke(result);
        if (result.error != null)
            return;
        OnConnectionCallback?.Invoke(endpoint);
        // The server is there again.
        if (nextReading != null)
            nextReading = 0;
    }

    static void ParseMetadata(BaseResponseMetadata? metadata)
    {
        if (metadata?.activeDataRevision is { Length: > 1 } revision)
            DLCManager.instance?.SetDLCActiveDataRevision(revision);
    }

    /// The account has been read: it tells what the lost calls have done.
    public void OnAccountRead()
    {
        nextReading = null;
        lost.RemoveAll(c => !c.isAnswerNeeded);
    }

    /// The session is over. Whatever it has asked for ends without a word, a renewal too; only questions of the start screen go on.
    public void ClearCurrentConnections()
    {
        foreach (var entry in open.FindAll(IsOfSession))
        {
            open.Remove(entry);
            entry.attempt?.Stop();
        }
        currentConnection = null;
        waitingRefreshConnections.Clear();
        lost.Clear();
        nextReading = null;
        RefreshingToken = false;
        if (User.instance != null)
            User.instance.OnVornixTokenCallback = null;
    }

    static bool IsOfSession(QueuedNetworkConnection entry) =>
        entry.connection.GetEndPoint()
            is not (ApiEndpoint.REGISTRY_FIND_ENVIRONMENT or ApiEndpoint.API_STATUS or ApiEndpoint.API_SCHEDULER_SEARCH);

    /// Nothing waits and nothing is under way.
    public bool IsIdle => !RefreshingToken && !open.Exists(c => c.isInLine);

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
