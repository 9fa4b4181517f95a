using Tarnwick.Engine;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Sends all calls to the servers. Queued calls are sent one at a time, and an expired session is renewed in between. Every call ends in
/// <see cref="End"/>: answered, refused or lost. Calls that are still open when the session ends are dropped without a callback.
public sealed partial class NetworkHelper : Manager<NetworkHelper>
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

        /// It is sent after the calls queued before it.
        public bool isInLine;

        /// An attempt got no response, so the server may have carried it out.
        public bool mayHaveCounted;

        /// Shows the player's screen anew, for calls that change something.
        public Action? showAnew;
        public Routine? attempt;
    }

    /// After these errors the player is asked whether to try again.
    static readonly List<string> retryError =
    [
        ServerError.NO_CONNECTION_ERROR,
        "INTERNAL_ERROR",
        "PLATFORM_ERROR",
        "SERVICE_UNAVAILABLE",
        ServerError.DISK_ERROR,
    ];

    /// All calls that have not ended, oldest first.
    readonly List<QueuedNetworkConnection> open = [];

    QueuedNetworkConnection? currentConnection;

    /// Calls whose response was lost. If the same call is made again, the first one is repeated: the server returns the lost response, and
    /// nothing is paid twice.
    readonly List<INetworkConnection> lost = [];

    /// When to load the account, which a lost call may have changed. Null while game and server agree.
    double? nextReading;

    /// What has to be shown anew as soon as the account has been loaded.
    Action? whenRead;
    const double readingPause = 5;
    NetworkLoadingLayer? overlay;

    /// Creates the layer that covers the screen while a call runs.
    public Func<SceneObject>? overlayPrefab;

    /// Called with every successful response, before the caller's callback.
    public event NetworkCallback? genericNetworkCallback;

    /// Called with the endpoint of every successful call, after the caller's callback.
    public Action<ApiEndpoint>? OnConnectionCallback;

    /// Null until somebody can sign in.
    public ISession? Session { get; set; }

    /// Somebody is signed in.
    public bool HasAccount => Session?.IsAccountLoaded() == true;

    public float MinTresholdResponseTime { get; set; }
    public float MaxTresholdResponseTime { get; set; } = 10;

    protected override void OnStart()
    {
        if (overlayPrefab?.Invoke() is not { } layer)
            return;
        overlay = layer.Get<NetworkLoadingLayer>();
        layer.Active = false;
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
            Session?.CatchUp();
        }
        CoverScreen();
    }

    /// The layer covers the screen from the player's press to the response, except while an error message or question is open.
    void CoverScreen()
    {
        if (open.Exists(IsWaitedFor) && !Screens.Current.IsAsking)
            overlay?.ActivateZQ();
        else
            overlay?.DesactivateZQ();
    }

    /// A renewal of the session covers the screen only if a call that does so waits for it.
    bool IsWaitedFor(QueuedNetworkConnection entry) => entry.displayLoading && !(RefreshingToken && IsFreeOfSession(entry));

    public void Execute<T>(
        NetworkConnection<T> connection,
        Action<NetworkResult<T>>? callback = null,
        bool displayLoading = true,
        bool canRetry = true
    )
        where T : BaseResponse
    {
        Open(connection, Untyped(callback), displayLoading, canRetry).isInLine = true;
        CoverScreen();
    }

    /// Sends the call without queueing it.
    public void ExecuteImmediately<T>(
        NetworkConnection<T> connection,
        Action<NetworkResult<T>>? callback = null,
        bool displayLoading = true,
        bool canRetry = true
    )
        where T : BaseResponse => Run(Open(connection, Untyped(callback), displayLoading, canRetry));

    /// Sends the call when the queue is empty.
    public void ExecuteLowPrio<T>(
        NetworkConnection<T> connection,
        Action<NetworkResult<T>>? callback = null,
        bool displayLoading = true,
        bool canRetry = true
    )
        where T : BaseResponse
    {
        StartRoutine(WhenIdle());

        System.Collections.IEnumerator WhenIdle()
        {
            do yield return null;
            while (open.Exists(c => c.isInLine));
            ExecuteImmediately(connection, callback, displayLoading, canRetry);
        }
    }

    /// A connection answers with its own type.
    static NetworkCallback? Untyped<T>(Action<NetworkResult<T>>? callback)
        where T : BaseResponse => callback == null ? null : result => callback((NetworkResult<T>)result);

    QueuedNetworkConnection Open(INetworkConnection connection, NetworkCallback? callback, bool displayLoading, bool canRetry)
    {
        if (lost.Find(c => c.Content == connection.Content) is { } first)
            (connection = first).ResetRetryCount();
        // The server knows only the latest battle.
        else if (connection.IsAnswerNeeded)
            lost.RemoveAll(c => c.GetEndPoint() == connection.GetEndPoint());
        var entry = new QueuedNetworkConnection(connection, callback, displayLoading, canRetry);
        if (displayLoading && ChangesAccount(connection))
            entry.showAnew = Screens.Current.RememberScreen();
        open.Add(entry);
        return entry;
    }

    void Try(QueuedNetworkConnection entry) => entry.attempt = StartRoutine(entry.connection.Execute(result => Handle(entry, result)));

    void Handle(QueuedNetworkConnection entry, NetworkResult result)
    {
        var connection = entry.connection;
        entry.mayHaveCounted |= result.error == ServerError.NO_CONNECTION_ERROR;
        switch (result.error)
        {
            // The login handles this error of its own calls.
            case ServerError.TTL_ERROR when !IsFreeOfSession(entry):
                connection.DecrementCurrentTry();
                if (connection.GetNumRetriesLeft() < 0)
                    HandleError(entry, result);
                else
                    RefreshSession(entry, $"TTL ERROR {connection.GetEndPoint()}");
                break;
            case ServerError.LOCK_ERROR or ServerError.MAINTENANCE_MODE or ServerError.INVALID_GAME_VERSION:
                ClearCurrentConnections();
                Session?.OnRefused(result.error);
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
        var question = new Question(subject + "_TITLE", subject + "_TEXT")
        {
            Retry = Once(() =>
            {
                entry.connection.ResetRetryCount();
                Run(entry);
            }),
            Cancel = Once(() =>
            {
                result.isCancelled = true;
                if (Session?.EndsWithoutAnswer() != true)
                    End(entry, result);
            }),
            // If the scene closes with the question, the call has failed and the queue continues.
            Gone = Once(() => End(entry, result)),
        };
        if (entry.canRetry && retryError.Contains(result.error!) && Screens.Current.Ask(question))
            DisplayLoadingOverlay(false);
        else
            End(entry, result);

        Action Once(Action choice) =>
            () =>
            {
                if (!open.Contains(entry))
                    return;
                DisplayLoadingOverlay(wasWaiting, true);
                choice();
            };
    }

    /// The only place where a call ends. If it is lost, the account is loaded before the callback.
    void End(QueuedNetworkConnection entry, NetworkResult result)
    {
        var connection = entry.connection;
        var isLost = result.error == null ? result.responseData == null : entry.mayHaveCounted;
        lost.Remove(connection);
        if (!isLost || !ChangesAccount(connection) || !HasAccount)
        {
            Close(entry, result);
            return;
        }
        lost.Add(connection);
        nextReading = Clock.Real + readingPause;
        Session!.ReadAccount(connection.Changes == Part.Guild, isRead =>
        {
            result.isAccountRead = isRead;
            // The account may be gone, or in use on another machine.
            if (!open.Contains(entry))
                return;
            whenRead += entry.showAnew;
            Close(entry, result);
            if (nextReading == null)
                ShowAnew();
        });
    }

    /// Called when the account has been loaded.
    internal void ShowAnew()
    {
        var show = whenRead;
        whenRead = null;
        show?.Invoke();
    }

    static bool ChangesAccount(INetworkConnection connection) => connection.Changes is Part.Account or Part.Guild;

    void Close(QueuedNetworkConnection entry, NetworkResult result)
    {
        open.Remove(entry);
        if (currentConnection == entry)
            currentConnection = null;
        var endpoint = entry.connection.GetEndPoint();
        if (result.error == null)
            genericNetworkCallback?.Invoke(result);
        entry.callback?.Invoke(result);
        if (result.error != null)
            return;
        OnConnectionCallback?.Invoke(endpoint);
        // The server can be reached again. An answer that cannot be read may come from somebody else.
        if (HasAccount && result.responseData != null && (nextReading != null || result.isAgeUnknown))
            nextReading = 0;
    }

    /// The loaded account includes the effects of all lost calls.
    public void OnAccountRead()
    {
        nextReading = null;
        lost.RemoveAll(c => !c.IsAnswerNeeded);
    }

    /// Ends the session: drops its calls and a running renewal. Only the start screen's own calls continue.
    public void ClearCurrentConnections()
    {
        foreach (var entry in open.FindAll(IsOfSession))
        {
            open.Remove(entry);
            entry.attempt?.Stop();
        }
        if (currentConnection != null && IsOfSession(currentConnection))
            currentConnection = null;
        waitingRefreshConnections.Clear();
        lost.Clear();
        whenRead = null;
        nextReading = null;
        RefreshingToken = false;
    }

    static bool IsOfSession(QueuedNetworkConnection entry) =>
        entry.connection.GetEndPoint()
            is not (ApiEndpoint.REGISTRY_FIND_ENVIRONMENT or ApiEndpoint.API_STATUS or ApiEndpoint.API_SCHEDULER_SEARCH);

    /// No call is queued and the session is not being renewed.
    public bool IsIdle => !RefreshingToken && !open.Exists(c => c.isInLine);

    public void DisplayLoadingOverlay(bool display, bool instant = false)
    {
        if (display)
            overlay?.ActivateLocal(instant);
        else
            overlay?.DesactivateLocal();
    }

    /// Whether a screen, not a call, has requested the layer.
    public bool IsWaitingLocally => overlay?.IsActivatedLocal() == true;

    public bool IsLoadingOverlayActive() => overlay.IsAlive() && overlay.IsActive();
}
