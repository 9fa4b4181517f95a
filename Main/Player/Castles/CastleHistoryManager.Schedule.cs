/*
 * Ties castle runs to calendar entries and moves them between the running, expired and waiting
 * dictionaries as entries appear, change or vanish. Loading the account's runs starts the
 * listening, matches them with the calendar and then offers running castles that the player has
 * not begun. Later calendar notifications go through the same matching. Starting a castle asks the
 * server for a run unless one is still going, and storing that run clears the castle's expired and
 * waiting entries.
 */
using Tarnwick.Main.Core;
using Tarnwick.Main.Network;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Player;

/// Castles open and close with the calendar. A run belongs to one entry of it and shares its time.
public sealed partial class CastleHistoryManager
{
    /// <summary>
    /// Counts the first request too: with 3, a run that comes back already over is asked for twice
    /// more before the error shows.
    /// </summary>
    const int mostRequests = 3;

    /// <summary>
    /// Without a schedule manager the calendar counts as empty, so callers need no null check.
    /// </summary>
    static IEnumerable<ScheduleEvent> Entries => ScheduleManager.instance?.eventList.Values ?? Enumerable.Empty<ScheduleEvent>();

    /// <summary>
    /// Entries of another kind give −1, which callers use to pass over them.
    /// </summary>
    static int CastleOf(ScheduleEvent entry) => entry.GetDataAsIfKindMatch<CastleScheduleEventData>(ScheduleKind.Castle)?.CastleId ?? -1;

    static void Announce(int castleId, Notification.Type type = Notification.Type.CASTLE_UPDATE) =>
        NotificationManager.Post(new CastleUpdateNotification(type, castleId), true);

    /// Events announce their castles themselves.
    static void AnnounceNormal(int castleId)
    {
        // A castle without data is not equal to EVENT either, so it is announced here.
        if (Data(castleId)?.castleType != CastleType.EVENT)
            Announce(castleId);
    }

    /// Takes over the account's runs. Those at hand are newer until the player signs out.
    public void SetCastleHistory(Dictionary<int, AccountCastle>? runs)
    {
        // A second call changes nothing until Reset clears isLoaded.
        if (runs == null || isLoaded)
            return;
        castles = runs;
        isLoaded = true;
        // The runs must be in place first, because listening starts by matching them with the
        // calendar. That may expire some, and the offers made next depend on which castles are
        // still running or expired.
        StartScheduleListening();
        InitWaitingEventCastles();
    }

    /// <summary>
    /// Needed before another account's runs are taken over, since SetCastleHistory ignores them
    /// while isLoaded is set.
    /// </summary>
    public void Reset()
    {
        isLoaded = false;
        mayBeBehind = false;
        currentCastleId = -1;
        // A new dictionary is used because the present one may be the very object the caller
        // handed to SetCastleHistory; clearing would empty it there too.
        castles = [];
        expiredCastles.Clear();
        waitingCastles.Clear();
        EndScheduleListening();
    }

    public void StartScheduleListening()
    {
        NotificationManager.instance!.AddListener(Notification.Type.SCHEDULEDEVENT_UPDATED, OnScheduleEvent, true);
        RefreshScheduledEvents();
    }

    public void EndScheduleListening() =>
        NotificationManager.instance?.RemoveListener(Notification.Type.SCHEDULEDEVENT_UPDATED, OnScheduleEvent);

    /// <summary>
    /// An existing offer is updated in place, so whoever holds that object sees the new times.
    /// </summary>
    void Offer(int castleId, ScheduleEvent entry)
    {
        if (waitingCastles.TryGetValue(castleId, out var offer))
            offer.UpdateFromScheduler(entry);
        else
            waitingCastles[castleId] = new(castleId, entry);
    }

    public void InitWaitingEventCastles()
    {
        foreach (var entry in Entries)
        {
            var castleId = CastleOf(entry);
            // A castle with a run in progress gets no offer, nor does one without data or one
            // whose entry is not running now.
            if (castles.ContainsKey(castleId) || Data(castleId) == null || !entry.IsActiveAndRunning())
                continue;
            // An expired run only takes over the entry's times here; it stays expired and no offer
            // is made.
            if (expiredCastles.TryGetValue(castleId, out var expired))
                expired.UpdateFromScheduler(entry);
            else
            {
                Offer(castleId, entry);
                AnnounceNormal(castleId);
            }
        }
    }

    public void RefreshScheduledEvents()
    {
        // The copy is needed because refreshing can remove runs from castles during the loop.
        foreach (var (castleId, run) in castles.ToList())
            RefreshScheduledEvent(castleId, run);
    }

    /// <summary>
    /// Keeps the run with its own entry while that is running; otherwise tries the castle's entries
    /// until one settles the matter. A run that ends up with a different entry is over, as its
    /// progress belongs to the old one.
    /// </summary>
    public void RefreshScheduledEvent(int castleId, AccountCastle run)
    {
        var old = run.schedulerEventId;
        if (Data(castleId) == null)
            return;
        if (old != -1 && ScheduleManager.instance?.GetEventInfo(old) is { } own)
        {
            run.UpdateFromScheduler(own);
            if (run.IsActiveAndRunning())
                return;
        }
        foreach (var entry in Entries.Where(e => CastleOf(e) == castleId).ToList())
            if (CheckIfBestSuitedScheduleEvent(entry, run))
                break;
        // The last test protects a fresh offer: if the check above has already moved the run out
        // of castles, Expire would delete the offer it made.
        if (run.schedulerEventId == old || run.schedulerEventId <= 0 || !castles.ContainsKey(castleId))
            return;
        Expire(castleId);
        AnnounceNormal(castleId);
    }

    /// <summary>
    /// TryAdd keeps a run that had expired earlier. The offer goes even when there was no run to
    /// move.
    /// </summary>
    void Expire(int castleId)
    {
        if (castles.Remove(castleId, out var run))
            expiredCastles.TryAdd(castleId, run);
        waitingCastles.Remove(castleId);
    }

    /// Whether a run can stay with this entry, or need not look further.
    public bool CheckIfBestSuitedScheduleEvent(ScheduleEvent entry, AccountCastle run, int missionListId = 0)
    {
        // A run without an entry, or with this very one, simply takes its times.
        if (run.schedulerEventId == -1 || run.schedulerEventId == entry.id)
        {
            run.UpdateFromScheduler(entry);
            return run.IsActiveAndRunning();
        }
        if (run.IsActiveAndRunning())
        {
            // The run's own entry is still in the calendar, so no other may replace it.
            if (ScheduleManager.instance?.GetEventInfo(run.schedulerEventId) != null)
                return true;
            // Its entry is gone but its time is not over. A run ending at tick 500 outlasts an
            // entry ending at 400 and stays; an entry ending at 600 makes it expire.
            if (run.endTimeTick >= entry.endTimeTicks)
                return false;
            Expire(run.castleId);
            Announce(run.castleId);
            return true;
        }
        if (!entry.IsActiveAndRunning())
            return false;
        // The run is over and this entry is running: the old run remains viewable as expired,
        // while the castle is offered afresh.
        run.UpdateFromScheduler(entry);
        expiredCastles.TryAdd(run.castleId, run);
        castles.Remove(run.castleId);
        Offer(run.castleId, entry);
        Announce(run.castleId);
        return true;
    }

    public void OnScheduleEvent(Notification notification)
    {
        if (notification is not SchedulerNotification change)
            return;
        // A set, so a castle touched by several changes gets one update from the loop at the end.
        var changed = new HashSet<int>();
        foreach (var entry in change.removedEvents ?? [])
        {
            var castleId = CastleOf(entry);
            // A run is looked up before an offer, and the removal matters only if that one still
            // belongs to the removed entry.
            if (
                (castles.GetValueOrDefault(castleId) ?? waitingCastles.GetValueOrDefault(castleId)) is not { } run
                || run.schedulerEventId != entry.id
            )
                continue;
            RefreshScheduledEvent(castleId, run);
            // No other entry took its place, so the run is cut loose from the calendar.
            if (run.schedulerEventId == entry.id)
                run.UpdateFromScheduler(null);
            changed.Add(castleId);
        }
        foreach (var entry in change.updatedEvents ?? [])
        {
            var castleId = CastleOf(entry);
            if (castleId == -1)
                continue;
            if (castles.TryGetValue(castleId, out var run))
            {
                // Where the check moves a run it posts the update itself, so only the false case
                // is queued here.
                if (!CheckIfBestSuitedScheduleEvent(entry, run))
                    changed.Add(castleId);
            }
            else if (!entry.IsActiveAndRunning())
            {
                if (waitingCastles.ContainsKey(castleId))
                    Announce(castleId, Notification.Type.CASTLE_WAITING_UPDATE);
            }
            else if (expiredCastles.TryGetValue(castleId, out var expired))
                expired.UpdateFromScheduler(entry);
            else
            {
                Offer(castleId, entry);
                changed.Add(castleId);
            }
        }
        foreach (var castleId in changed)
            Announce(castleId);
    }

    /// Goes on with the run, or asks for a new one. <paramref name="failed"/> is called after the player has read what went wrong.
    public void StartCastle(int castleId, Action callback, Action? failed = null) => StartCastle(castleId, callback, failed, mostRequests);

    void StartCastle(int castleId, Action callback, Action? failed, int requests)
    {
        // Cleared first, so a failed start leaves no castle on screen.
        currentCastleId = -1;
        if (castles.GetValueOrDefault(castleId)?.IsActiveAndRunning() == true)
        {
            (currentCastleId, currentCastleType) = (castleId, CastleType.NORMAL);
            callback();
            return;
        }
        Calls.StartCastle.Send(new() { castleId = castleId }, result =>
        {
            if (result.Succeeded(out CastleStartResponse? answer) && answer.castle is { } run)
            {
                if (run.IsActiveAndRunning())
                {
                    // Stored before the callback, which can then already find the run and
                    // currentCastleId.
                    UpdateAccountCastle(castleId, run);
                    currentCastleType = CastleType.NORMAL;
                    callback();
                    return;
                }
                // Its time ran out on the way.
                if (requests > 1)
                {
                    // Only an answer with a run that is already over is retried; a failed call
                    // goes straight to the error.
                    StartCastle(castleId, callback, failed, requests - 1);
                    return;
                }
            }
            GenericErrorPopup.ShowError("CASTLE_ERROR_TITLE", "CASTLE_ERROR", true, null);
            failed?.Invoke();
        });
    }

    /// <summary>
    /// Keeps a castle from being running and expired or waiting at once, and also makes it the one
    /// on screen.
    /// </summary>
    public void UpdateAccountCastle(int castleId, AccountCastle run)
    {
        castles[castleId] = run;
        expiredCastles.Remove(castleId);
        waitingCastles.Remove(castleId);
        currentCastleId = castleId;
    }

    /// None for one that stays for ever.
    static string? Remaining(AccountCastle? run) =>
        run is { schedulerEventId: > 0, endTimeTick: not 0 } && run.IsActiveAndRunning()
            ? TimeSyncManager.GetTimeString(run.getMillissecondsBeforeEnd(), true)
            : null;

    /// −1 is the castle on screen, or that of castle mode.
    public string? GetRemainingTime(int castleId = -1)
    {
        // With no castle on screen either, the id comes from the loaded game data, or stays −1 if
        // there is none.
        if (castleId == -1)
            castleId = currentCastleId != -1 ? currentCastleId : GameDataManager.Current?.castleId ?? -1;
        return Remaining(GetAccountCastle(castleId));
    }

    /// The offer counts when there is no run.
    public string? GetRemainingTimeOnAllCastle(int castleId) =>
        GetRemainingTime(castleId) ?? Remaining(waitingCastles.GetValueOrDefault(castleId));
}
