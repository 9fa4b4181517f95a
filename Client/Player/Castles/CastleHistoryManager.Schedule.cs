using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// Castles open and close with the calendar. A run belongs to one calendar entry and ends with it.
public sealed partial class CastleHistoryManager
{
    const int mostRequests = 3;

    readonly ScheduleFollower calendar;

    public CastleHistoryManager() => calendar = new(ScheduleKind.Castle, RefreshScheduledEvent);

    public void SetCastleHistory(Dictionary<int, AccountCastle>? runs)
    {
        if (runs == null)
            return;
        if (isLoaded)
        {
            TakeMissedNews(runs);
            return;
        }
        castles = runs;
        isLoaded = true;
        calendar.StartScheduleListening();
    }

    /// The account was loaded again after a lost response, which may have started a run or continued it.
    void TakeMissedNews(Dictionary<int, AccountCastle> runs)
    {
        foreach (var (id, run) in runs.Where(r => r.Value.IsActiveAndRunning()))
            if (castles.GetValueOrDefault(id) is { } own && own.schedulerEventId == run.schedulerEventId)
                Take(run);
            else
            {
                castles[id] = run;
                expiredCastles.Remove(id);
                waitingCastles.Remove(id);
            }
    }

    public void Reset() => calendar.EndScheduleListening();

    /// A run ends with its calendar entry. When the castle opens again, the run is expired and the castle can be started again.
    void RefreshScheduledEvent(int castleId)
    {
        if (Data(castleId) == null)
            return;
        var entries = calendar.GetEntries(castleId);
        if (castles.TryGetValue(castleId, out var run))
        {
            if (run.Follow(entries))
            {
                castles.Remove(castleId);
                expiredCastles[castleId] = run;
            }
        }
        else
            expiredCastles.GetValueOrDefault(castleId)?.Follow(entries);
        var isOpen = entries.Exists(e => e.IsActiveAndRunning());
        if (isOpen && !castles.ContainsKey(castleId))
        {
            if (!waitingCastles.TryGetValue(castleId, out var waiting))
                waitingCastles[castleId] = waiting = new() { castleId = castleId };
            waiting.Follow(entries);
        }
        NotificationManager.Post(
            new CastleUpdateNotification(
                isOpen || run != null ? Notification.Type.CASTLE_UPDATE : Notification.Type.CASTLE_WAITING_UPDATE,
                castleId
            ),
            true
        );
    }

    /// Continues the run, or requests a new one. If that fails, the player is told, and <paramref name="failed"/> is called.
    public void StartCastle(int castleId, Action callback, Action? failed = null) => StartCastle(castleId, callback, failed, mostRequests);

    void StartCastle(int castleId, Action callback, Action? failed, int requests)
    {
        currentCastleId = -1;
        if (Continues())
            return;
        Calls.StartCastle.Send(new() { castleId = castleId }, result =>
        {
            if (result.Succeeded(out CastleStartResponse? answer) && answer.castle is { } run)
            {
                if (run.IsActiveAndRunning())
                {
                    UpdateAccountCastle(castleId, run);
                    currentCastleType = CastleType.NORMAL;
                    callback();
                    return;
                }
                // The castle closed before the response arrived.
                if (requests > 1)
                {
                    StartCastle(castleId, callback, failed, requests - 1);
                    return;
                }
            }
            // The castle is open, although its answer got lost.
            if (result.isAccountRead && Continues())
                return;
            result.Tell("CASTLE_ERROR_TITLE", "CASTLE_ERROR");
            failed?.Invoke();
        });

        bool Continues()
        {
            if (castles.GetValueOrDefault(castleId)?.IsActiveAndRunning() != true)
                return false;
            (currentCastleId, currentCastleType) = (castleId, CastleType.NORMAL);
            callback();
            return true;
        }
    }

    public void UpdateAccountCastle(int castleId, AccountCastle run)
    {
        castles[castleId] = run;
        expiredCastles.Remove(castleId);
        waitingCastles.Remove(castleId);
        currentCastleId = castleId;
    }

    /// −1 stands for the castle on screen, or else that of castle mode.
    public string? GetRemainingTime(int castleId = -1)
    {
        if (castleId == -1)
            castleId = currentCastleId != -1 ? currentCastleId : GameDataManager.Current?.castleId ?? -1;
        return GetAccountCastle(castleId)?.RemainingTime;
    }

    /// Without a run, the time until the castle closes.
    public string? GetRemainingTimeOnAllCastle(int castleId) =>
        GetRemainingTime(castleId) ?? waitingCastles.GetValueOrDefault(castleId)?.RemainingTime;
}
