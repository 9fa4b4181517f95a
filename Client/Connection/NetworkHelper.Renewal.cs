using System.Collections;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Renews the session shortly before it ends, or when the server says that it has ended. The calls that need it wait meanwhile.
public sealed partial class NetworkHelper
{
    readonly List<QueuedNetworkConnection> waitingRefreshConnections = [];

    public bool RefreshingToken { get; private set; }

    /// These calls are sent during a renewal. Most are part of it.
    static bool IsFreeOfSession(QueuedNetworkConnection entry) =>
        entry.connection.GetEndPoint() is var endpoint
        && (IsWithoutSession(endpoint) || endpoint is ApiEndpoint.API_STEAL_LOCK or ApiEndpoint.API_LOCK);

    void Run(QueuedNetworkConnection entry)
    {
        if (IsFreeOfSession(entry))
            Try(entry);
        else if (RefreshingToken)
            waitingRefreshConnections.Add(entry);
        else if (HasAccount && UserHelper.ShouldRefreshToken())
            RefreshSession(entry, "Should refresh token");
        else
            Try(entry);
    }

    /// Waits until the session is valid. For requests that do not go through the queue.
    public IEnumerator WaitForSession()
    {
        if (HasAccount && UserHelper.ShouldRefreshToken())
            RefreshSession("Should refresh token");
        while (RefreshingToken)
            yield return null;
    }

    void RefreshSession(QueuedNetworkConnection entry, string reason)
    {
        waitingRefreshConnections.Add(entry);
        RefreshSession(reason);
    }

    /// One renewal serves all calls that wait for it.
    void RefreshSession(string reason)
    {
        if (RefreshingToken)
            return;
        RefreshingToken = true;
        Session?.Renew(reason, GoOn);
    }

    void GoOn()
    {
        RefreshingToken = false;
        var waiting = waitingRefreshConnections.ToArray();
        waitingRefreshConnections.Clear();
        foreach (var held in waiting)
            Run(held);
    }
}
