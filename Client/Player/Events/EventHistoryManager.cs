/*
 * Holds the player's event runs and decides when the server must be asked to begin one.
 * SetEventHistory has to come first: it adopts the runs and starts listening to purchases and the
 * calendar, which Reset ends. StartEvent then either continues a known run through GoOn or sends a
 * call, whose answer Enter spreads over runs, ranks, castles, missions and boosts. Both ways set
 * currentEventId, which TryEndEvent and the rank refresh use to find the event.
 */
using Tarnwick.Records;
using Tarnwick.Records.Core;
using Tarnwick.Records.Wire;

namespace Tarnwick.Client;

/// The timed events that the player has entered, including the one on screen.
public sealed partial class EventHistoryManager
{
    /// <summary>
    /// The most StartEvent calls for one attempt, counting the first.
    /// </summary>
    const int mostRequests = 3;

    /// By the event's own id.
    public Dictionary<int, AccountEvent> enteredEvents = [];

    /// The event on screen; −1 for none.
    public int currentEventId = -1;
    /// <summary>
    /// Separates the first history, which is adopted whole, from later ones, which are merged.
    /// </summary>
    bool isLoaded;
    /// <summary>
    /// True from sending EndEvent until its result, so that TryEndEvent can be called repeatedly
    /// without sending it twice.
    /// </summary>
    bool isEnding;

    static CastleHistoryManager Castles => UserInfo.Get().CastleHistoryManager;

    static RegistryEventData? Records => GameDataManager.Current?.registryEventData;

    /// <summary>
    /// Takes the calendar's schedulerId, not the event's own id by which enteredEvents is keyed.
    /// </summary>
    static void Announce(int id) => NotificationManager.Post(new EventUpdateNotification(id), true);

    public void SetEventHistory(Dictionary<int, AccountEvent>? runs)
    {
        if (runs == null)
            return;
        if (isLoaded)
        {
            TakeMissedNews(runs);
            return;
        }
        NotificationManager.instance!.AddListener(Notification.Type.IAP_PURCHASE_DONE, Purchase, true);
        enteredEvents = runs;
        isLoaded = true;
        // The runs must be in place by now, because OnScheduleEvent looks them up in
        // enteredEvents.
        calendar.StartScheduleListening();
    }

    /// The account was loaded again after a lost response, which may have entered an event, started a refill or completed a purchase.
    void TakeMissedNews(Dictionary<int, AccountEvent> runs)
    {
        // A run is the same one if both its calendar entry and its playing time match. Then only
        // energy and purchase are copied into the known object, so references to it stay valid. A
        // different run is taken over only while it is running. Known runs that are missing from
        // the new history are kept.
        foreach (var (id, run) in runs)
            if (
                enteredEvents.TryGetValue(id, out var known)
                && (known.schedulerEventId, known.gamePlayEventId) == (run.schedulerEventId, run.gamePlayEventId)
            )
                (known.energyItemMap, known.madeAPurchase) = (run.energyItemMap, run.madeAPurchase);
            else if (run.IsActiveAndRunning())
                enteredEvents[id] = run;
    }

    public void Reset()
    {
        calendar.EndScheduleListening();
        NotificationManager.instance?.RemoveListener(Notification.Type.IAP_PURCHASE_DONE, Purchase);
    }

    public string? GetRemainingTime(int eventId) => enteredEvents.GetValueOrDefault(eventId)?.RemainingTime;

    public EventData? GetCurrentEventData() => Records?.Find(currentEventId);

    /// The chosen path, from 0; −1 before one is chosen. The account knows it for towers, and only this machine for fairs.
    public static int GetPath(EventData record) =>
        record is HeroEventData tower
            ? Castles.GetAccountCastle(tower.castleData.internalId)?.difficulty ?? -1
            : UserHelper.GetEventDifficulty(record.internalId).Difficulty;

    /// Whether the server must be called before the event can be shown.
    public bool DoesEventNeedStartRequest(EventData record)
    {
        var id = record.internalId;
        // This may remove an expired run, which is why the dictionary is read again below instead
        // of using the first result.
        if (enteredEvents.TryGetValue(id, out var known))
            RefreshScheduledEvent(id, record.schedulerId, known);
        if (!enteredEvents.TryGetValue(id, out var run))
            return true;
        // A tower's run without a castle, with a castleId of 0, is not enough to show the event.
        if (record.GetEventType() == EventType.HERO)
            return !run.IsActiveAndRunning() || run.castleId == 0;
        var gameplay = EventManager.instance.GetCurrentGameplaySchedulerId(id);
        // Another playing time needs a call only once it is active. With a run from playing time 7
        // and a current one of 9, the result is true while 9 is active and false otherwise; 0
        // means that there is no playing time.
        return gameplay != 0 && gameplay != run.gamePlayEventId && EventManager.instance.IsGameplayActive(id);
    }

    /// Enters an event, with a call to the server if necessary. The callback receives whether a new run has started, and whether an error
    /// occurred, of which the player has been informed.
    public void StartEvent(EventData record, Action<bool, bool> callback) => StartEvent(record, callback, mostRequests);

    void StartEvent(EventData record, Action<bool, bool> callback, int requests)
    {
        if (!DoesEventNeedStartRequest(record))
        {
            GoOn(record, callback);
            return;
        }
        Calls.StartEvent.Send(new() { playerEventId = record.internalId }, result =>
        {
            // Only the answer was lost: the run has just begun.
            if (result.isAccountRead && !DoesEventNeedStartRequest(record))
            {
                // Enter would have replaced the battle summaries from the answer. Without an
                // answer, the regions of the event's paths are closed here; other kinds of event
                // have no paths to go through.
                foreach (var path in (record as SpecialEventData)?.difficulties ?? [])
                    UserInfo.Get().BattleHistoryManager.CloseRegion(path.region.internalId);
                // GoOn always reports that no run has started, so its first value is replaced:
                // here success means a new run.
                GoOn(record, (_, isError) => callback(!isError, isError));
            }
            else if (!result.Succeeded(out EventStartResponse? answer) || answer.accountEvent is not { } run)
                Fail();
            else if (!run.IsFinished())
            {
                // The run and currentEventId must be set before the caller is told that the event
                // has started.
                Enter(record, run, answer);
                callback(true, false);
            }
            else
            {
                // The event closed before the response arrived, but the player keeps what it brought.
                TakeGains(answer);
                // The count goes 3, 2, 1, and the error appears when the third answer is finished
                // too. Each repeat checks again whether a call is still needed.
                if (requests > 1)
                    StartEvent(record, callback, requests - 1);
                else
                    Fail("EVENT_IS_ALREADY_ENDED");
            }

            void Fail(TextProvider.LocaInfo? text = null)
            {
                result.Tell("EVENT_ERROR_TITLE", text);
                callback(false, true);
            }
        });
    }

    void GoOn(EventData record, Action<bool, bool> callback)
    {
        currentEventId = record.internalId;
        if (record is RulesEventData rules)
        {
            RefreshEventCurrentRanks(rules);
            // The lookup cannot miss, because GoOn is only reached after DoesEventNeedStartRequest
            // has found a run.
            var castleId = enteredEvents[record.internalId].castleId;
            // The event has a new playing time, so its castle is a new one.
            if (
                Castles.castles.GetValueOrDefault(castleId)?.IsActiveAndRunning() != true
                && Castles.waitingCastles.GetValueOrDefault(castleId)?.IsActiveAndRunning() == true
            )
            {
                // Show waits for the relaunch, so a failure leaves the current castle unchanged,
                // although currentEventId already points to this event.
                RelaunchCastle(castleId, Show, () => callback(false, true));
                return;
            }
            Show();
            return;

            void Show()
            {
                (Castles.currentCastleId, Castles.currentCastleType) = (castleId, CastleType.EVENT);
                callback(false, false);
            }
        }
        callback(false, false);
    }

    void Enter(EventData record, AccountEvent run, EventStartResponse answer)
    {
        var id = record.internalId;
        // A known run of the same playing time keeps its object; otherwise the answer's run takes
        // its place.
        if (!enteredEvents.TryGetValue(id, out var entered) || entered.gamePlayEventId != run.gamePlayEventId)
            enteredEvents[id] = entered = run;
        // This can take the run out of the dictionary, so the code below works with the local
        // variable.
        RefreshScheduledEvent(id, record.schedulerId, entered);
        if (record is RulesEventData rules)
        {
            if (answer.leaderboardData is not { } place || rules.eventSharedData.isTutorial)
                SetLeaderboardRank(run.leaderboardKey, 1, 0);
            else
            {
                SetLeaderboardRank(run.leaderboardKey, place.rank, place.score);
                // The player's rank has just been stored, so only the other boards are requested.
                RefreshEventCurrentRanks(rules, [run.leaderboardKey ?? ""]);
            }
            if (rules is HeroEventData)
            {
                // The castle comes from the answer even if the known run was kept above.
                entered.castleId = run.castleId;
                if (answer.accountCastle != null)
                    Castles.UpdateAccountCastle(run.castleId, answer.accountCastle);
                Castles.currentCastleType = CastleType.EVENT;
            }
        }
        if (record is IDifficultyEvent)
            UserHelper.ClearEventDifficultySeen(id);
        var info = UserInfo.Get();
        // Parts that the answer lacks leave the present missions and battle summaries untouched.
        if (answer.accountMissionsManager is { } missions)
            info.MissionsStatusManager.SetMissionsStatus(missions.missions);
        if (answer.battleHistorySummaries is { } regions)
            info.BattleHistoryManager.ReplaceBattleHistorySummaries(regions);
        info.BoostManager.RemoveBoosts(record.GetAdsIds() ?? []);
        TakeGains(answer);
        currentEventId = id;
    }

    static void TakeGains(EventStartResponse answer)
    {
        // The source must be set before the answer is handed on, because TakeLoots receives
        // nothing else.
        answer.baseSource = ReceivableSourceEnum.SOURCE_PLAYER_EVENT;
        UserInfo.Get().TakeLoots(answer);
    }

    void RelaunchCastle(int castleId, Action callback, Action failed) =>
        Castles.StartCastle(
            castleId,
            () =>
            {
                // The callback comes first, so that the castle is already selected when
                // CastleRebuilt is raised.
                callback();
                User.instance.CastleRebuilt?.Invoke();
            },
            failed
        );

    /// Ends the tutorial's event when its castle is completed and no rewards are left to claim.
    public void TryEndEvent()
    {
        // An event without a mission list has nothing left to claim. The last check stops a second
        // ending, since success records the event's name as a finished lesson.
        if (
            isEnding
            || Castles.castles.GetValueOrDefault(Castles.currentCastleId)?.IsCompleted() != true
            || GetCurrentEventData() is not { eventSharedData.isTutorial: true } record
            || record.MissionList is { } missions
                && UserInfo.Get().MissionsStatusManager.GetNumberOfClaimableMissions(missions.internalId) > 0
            || UserInfo.Get().Guidance.IsFinished(record.EventName)
        )
            return;
        isEnding = true;
        Calls.EndEvent.Send(new() { playerEventId = currentEventId }, result =>
        {
            // Cleared before the result is examined, so that a later call can try again after a
            // failure.
            isEnding = false;
            if (!result.Succeeded(out _))
            {
                result.Tell("EVENT_ERROR_TITLE");
                return;
            }
            // Saved before the announcement, so that listeners already find the lesson finished.
            UserInfo.Get().Guidance.SaveTutoEvent(record.EventName);
            Announce(record.schedulerId);
        });
    }

    /// A purchase for an event starts its boost.
    public void Purchase(Notification notification)
    {
        // Purchases without an event, or for one that has not been entered, are ignored.
        if (
            notification is not IAPPurchasedNotification { shopData.eventData: { } record }
            || !enteredEvents.TryGetValue(record.internalId, out var run)
        )
            return;
        // Set before BOOST is posted, so that listeners read the new state.
        run.madeAPurchase = true;
        NotificationManager.Post(new Notification(Notification.Type.BOOST), true);
    }
}
