/*
 * Keeps the player's runs of timed events and decides whether entering one needs the server.
 * StartEvent first asks DoesEventNeedStartRequest: if a known run will do, GoOn leads back into
 * it, otherwise a request is sent and Enter stores the answer. Either way the callback comes after
 * enteredEvents and currentEventId are set, because the screens opened from it read them.
 * SetEventHistory takes over a whole history once; until Reset, later ones only amend the runs
 * already known. TryEndEvent and Purchase act on runs that are under way.
 */
using System.Collections;
using Tarnwick.Main.Core;
using Tarnwick.Main.Network;
using Tarnwick.Main.Onboarding;
using Tarnwick.Main.UI;
using Tarnwick.Records;
using Tarnwick.Records.Wire;

namespace Tarnwick.Main.Player;

/// The timed events that the player has entered, and the way into them. One of them is the one on screen.
public sealed partial class EventHistoryManager
{
    /// <summary>
    /// Counts every request of one attempt, so the first one and at most two repeats.
    /// </summary>
    const int mostRequests = 3;

    /// By the event's own number.
    public Dictionary<int, AccountEvent> enteredEvents = [];

    /// The event on screen; −1 for none.
    public int currentEventId = -1;
    /// <summary>
    /// True from the first history until Reset; it decides whether SetEventHistory replaces the
    /// runs or only amends them.
    /// </summary>
    bool isLoaded;
    /// <summary>
    /// Outlives Reset, so that the purchase listener is added once for this object and not again
    /// with each history.
    /// </summary>
    bool notif;
    /// <summary>
    /// True while an EndEvent request is on its way; TryEndEvent does nothing in that time.
    /// </summary>
    bool isEnding;

    static CastleHistoryManager Castles => UserInfo.Get().CastleHistoryManager;

    static RegistryEventData? Records => GameDataManager.Current?.registryEventData;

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
        if (!notif)
        {
            notif = true;
            NotificationManager.instance!.AddListener(Notification.Type.IAP_PURCHASE_DONE, Purchase, true);
        }
        // The dictionary is taken over, not copied: runs entered or removed later change the
        // caller's one too.
        enteredEvents = runs;
        isLoaded = true;
        calendar.StartScheduleListening();
    }

    /// An answer got lost and the account was read again: a refill may have begun, or a purchase come through.
    void TakeMissedNews(Dictionary<int, AccountEvent> runs)
    {
        // Only a run with the same calendar entry and the same play is amended. Runs that are not
        // known here are passed over, and the known objects stay in place, so references to them
        // remain good.
        foreach (var (id, run) in runs)
            if (
                enteredEvents.TryGetValue(id, out var known)
                && (known.schedulerEventId, known.gamePlayEventId) == (run.schedulerEventId, run.gamePlayEventId)
            )
                (known.energyItemMap, known.madeAPurchase) = (run.energyItemMap, run.madeAPurchase);
    }

    public void Reset()
    {
        // A new dictionary instead of a cleared one, since the old one came from the caller of
        // SetEventHistory.
        enteredEvents = [];
        leaderboardRanks.Clear();
        calendar.EndScheduleListening();
        (isLoaded, currentEventId) = (false, -1);
    }

    public string? GetRemainingTime(int eventId) => enteredEvents.GetValueOrDefault(eventId)?.RemainingTime;

    public EventData? GetCurrentEventData() => Records?.Find(currentEventId);

    /// Whether the server has to be asked before the event can be shown.
    public bool DoesEventNeedStartRequest(EventData record)
    {
        var id = record.internalId;
        if (enteredEvents.TryGetValue(id, out var known))
            RefreshScheduledEvent(id, record.schedulerId, known);
        // Looked up a second time because RefreshScheduledEvent may just have removed the run.
        // Asking this question can therefore change enteredEvents and send out news.
        if (!enteredEvents.TryGetValue(id, out var run))
            return true;
        if (record.GetEventType() == EventType.HERO)
            return !run.IsActiveAndRunning() || run.castleId == 0;
        // 0 means that no play is known, and then the run goes on. With a run of play 7, a current
        // play 8 asks the server only if it is active; a current 7 never does.
        var gameplay = EventManager.instance?.GetCurrentGameplaySchedulerId(id) ?? 0;
        return gameplay != 0 && gameplay != run.gamePlayEventId && EventManager.instance!.IsGameplayActive(id);
    }

    /// Enters an event, asking the server where that is needed. The callback hears whether a new run has begun, and whether it failed;
    /// then the player has read why.
    public void StartEvent(EventData record, Action<bool, bool> callback) => StartEvent(record, callback, mostRequests);

    /// <summary>
    /// The last argument counts the requests still allowed, this one included: 3, 2, 1, then
    /// failure. Each repeat checks the need anew, so it may also end in GoOn.
    /// </summary>
    void StartEvent(EventData record, Action<bool, bool> callback, int requests)
    {
        if (!DoesEventNeedStartRequest(record))
        {
            GoOn(record, callback);
            return;
        }
        Calls.StartEvent.Send(new() { playerEventId = record.internalId }, result =>
        {
            if (!result.Succeeded(out EventStartResponse? answer) || answer.accountEvent is not { } run)
                Fail(result.error ?? "EVENT_ERROR_TITLE");
            else if (!run.IsFinished())
            {
                // Must come before the callback, which looks up the run in enteredEvents.
                Enter(record, run, answer);
                callback(true, false);
            }
            // Its time ran out on the way.
            else if (requests > 1)
                StartEvent(record, callback, requests - 1);
            else
                Fail("EVENT_IS_ALREADY_ENDED");
        });

        void Fail(string error)
        {
            GenericErrorPopup.ShowError("EVENT_ERROR_TITLE", error, true, null);
            callback(false, true);
        }
    }

    void GoOn(EventData record, Action<bool, bool> callback)
    {
        currentEventId = record.internalId;
        if (record is RulesEventData rules)
        {
            RefreshEventCurrentRanks(rules);
            // The run is surely there: GoOn is reached only when DoesEventNeedStartRequest has
            // found it.
            var castleId = enteredEvents[record.internalId].castleId;
            // The play has begun anew since: the old rooms are gone, new ones are offered.
            if (
                Castles.castles.GetValueOrDefault(castleId)?.IsActiveAndRunning() != true
                && Castles.waitingCastles.GetValueOrDefault(castleId)?.IsActiveAndRunning() == true
            )
            {
                // The callback waits for the castle: Show reports success, the other one failure.
                // The return keeps Show from running a second time.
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
        // For the same play the known object stays, so what it holds is not lost. That is why
        // castleId is copied from the answer below: a known run with castle 0 would otherwise keep
        // the 0 and ask the server each time.
        if (!enteredEvents.TryGetValue(id, out var entered) || entered.gamePlayEventId != run.gamePlayEventId)
            enteredEvents[id] = entered = run;
        RefreshScheduledEvent(id, record.schedulerId, entered);
        if (record is RulesEventData rules)
        {
            // A tutorial always shows the player in first place with no points, whatever the
            // answer says; so does an answer without a place.
            if (answer.leaderboardData is not { } place || rules.eventSharedData.isTutorial)
                SetLeaderboardRank(run.leaderboardKey, 1, 0);
            else
            {
                SetLeaderboardRank(run.leaderboardKey, place.rank, place.score);
                RefreshEventCurrentRanks(rules, [run.leaderboardKey ?? ""]);
            }
            if (rules is HeroEventData)
            {
                entered.castleId = run.castleId;
                if (answer.accountCastle != null)
                    Castles.UpdateAccountCastle(run.castleId, answer.accountCastle);
                Castles.currentCastleType = CastleType.EVENT;
            }
        }
        // The path seen for an earlier run must not count for this one, or TryDifficultyMenu could
        // skip the choice.
        if (record is IDifficultyEvent)
            UserHelper.ClearEventDifficultySeen(id);
        var info = UserInfo.Get();
        if (answer.accountMissionsManager is { } missions)
            info.MissionsStatusManager.SetMissionsStatus(missions.missions);
        if (answer.battleHistorySummaries is { } regions)
            info.BattleHistoryManager.ReplaceBattleHistorySummaries(regions);
        info.BoostManager.RemoveBoosts(record.GetAdsIds() ?? []);
        answer.baseSource = ReceivableSourceEnum.SOURCE_PLAYER_EVENT;
        info.TakeLoots(answer);
        currentEventId = id;
    }

    void RelaunchCastle(int castleId, Action callback, Action failed) =>
        Castles.StartCastle(
            castleId,
            () =>
            {
                callback();
                GameManager.instance?.StartRoutine(AppearPopupWhenMenuIsLoaded());
            },
            failed
        );

    /// Tells whoever comes back that the castle was built anew, once it can be seen.
    static IEnumerator AppearPopupWhenMenuIsLoaded()
    {
        // The conditions are tested again at each resumption. Another screen that is ready does
        // not end the wait; only the tower's menu does.
        while (
            MenuManager.instance?.CurrentMenu is not { IsReadyForDisplay: true } menu || menu.Data?.screenType != ScreenType.HERO_EVENT_MENU
        )
            yield return null;
        GenericErrorPopup.ShowError("EVENT_INFO_POPUP_TITLE", "EVENT_RESET_CASTLE_TITLE", true, null);
    }

    /// A newcomer's event is over when its castle is climbed and nothing is left to claim.
    public void TryEndEvent()
    {
        // An event without a mission list has nothing left to claim and passes that test.
        if (
            isEnding
            || Castles.castles.GetValueOrDefault(Castles.currentCastleId)?.castleIsCompleted != true
            || GetCurrentEventData() is not { eventSharedData.isTutorial: true } record
            || record.MissionList is { } missions
                && UserInfo.Get().MissionsStatusManager.GetNumberOfClaimableMissions(missions.internalId) > 0
            || TutorialManager.instance?.IsFinished(record.EventName) == true
        )
            return;
        isEnding = true;
        Calls.EndEvent.Send(new() { playerEventId = currentEventId }, result =>
        {
            // Cleared before the error is looked at, so that a failed request can be tried again.
            isEnding = false;
            if (result.error != null)
            {
                GenericErrorPopup.ShowError("EVENT_ERROR_TITLE", result.error, true, null);
                return;
            }
            // Uses the record caught when the request was sent, since currentEventId may have
            // changed by now.
            TutorialManager.instance?.SaveTutoEvent(record.EventName);
            Announce(record.schedulerId);
        });
    }

    /// Whoever buys something for an event is favoured in it from then on.
    public void Purchase(Notification notification)
    {
        // Purchases that belong to no event, or to one that was not entered, are ignored.
        if (
            notification is not IAPPurchasedNotification { shopData.eventData: { } record }
            || !enteredEvents.TryGetValue(record.internalId, out var run)
        )
            return;
        run.madeAPurchase = true;
        NotificationManager.Post(new Notification(Notification.Type.BOOST), true);
    }
}
